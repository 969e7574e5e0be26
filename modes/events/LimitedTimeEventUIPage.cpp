/*
 * Shows events as a row of banners and, for the selected one, its picture, period, music and
 * buttons. Initialize takes the list of events; banners and selection are indexes into it, and
 * SetSlotSelected keeps the index in range and redraws what depends on it. Gaining focus draws the
 * page and starts a clock for a running event, losing it stops the clock. The entrance, task,
 * lottery and exchange buttons test the event's time again when pressed, because it can end while
 * the page is open.
 */
#include "modes/events/LimitedTimeEventUIPage.h"

#include "economy/shop/StorePops.h"
#include "framework/ui/UIManager.h"
#include "home/TaskUIPop.h"
#include "modes/events/LimitedTimeActionLotteryPop.h"
#include "modes/events/card_duel/ThanSizeActivityPage.h"
#include "modes/events/dice_board/RichManActivityPage.h"
#include "shell/Notice.h"
#include "story/help/HelperPops.h"

using Events = NewActivitySystem;

static constexpr const char* kMinutes = "yyyy/MM/dd HH:mm";

static std::string PictureKey(const MainActivityDataModel& event, const char* pattern,
                              const std::string& announced) {
    // An event that runs, pays out or is past its ReceiveEndDay gets a picture named after its
    // activity id; otherwise the caller's announced key is used.
    bool began = Events::IsRunning(event) || Events::IsPayingOut(event) ||
                 Events::IsDateExpired(event.ReceiveEndDay);  // while the page was open
    return began ? Format(pattern, Events::GetSpecficActivityId(event)) : announced;
}

// ---------------------------------------------------------------- a banner

void Slot_LimitedTimeEventBanner::Show(const MainActivityDataModel& event) {
    constexpr int kExchange = 40006, kSoon = 40013, kBegins = 40014, kEndOfExchange = 9906, kTimeIsUp = 60851;
    bool announced = Events::IsAnnounced(event), running = Events::IsRunning(event),
         payingOut = Events::IsPayingOut(event), began = running || payingOut;
    ShowPicture(bannerBackgroundImage,
                PictureKey(event, "{0}_Activity_Banner", announced ? "Activityannounce_Banner" : ""));
    // A first text, which the next line replaces with the time left while MainEndDay has not
    // passed. So the exchange text stays only on events that pay out after their main part.
    topFrameText->SetText(!began ? Text(announced ? kSoon : kTimeIsUp) : Text(kExchange));
    if (began && !Events::IsDateExpired(event.MainEndDay)) ShowTimeLeft(event);
    announcementStartDateText->SetActive(announced && !began);
    announcementStartDateText->SetText(
        Format(Text(kBegins), event.MainStartDay.Local().ToString("yyyy/MM/dd")));
    bottomFrameObject->SetActive(payingOut && !announced && !running);
    bottomFrameText->SetText(event.ReceiveEndDay.Local().ToString(kMinutes) + " " + Text(kEndOfExchange));
    // A banner that is neither announced nor begun can still be seen but not pressed.
    slotButton->SetInteractable(announced || began);
}

void Slot_LimitedTimeEventBanner::ShowTimeLeft(const MainActivityDataModel& event) {
    constexpr int kHours = 40004, kDays = 40005;
    // Held at zero, because the clock goes on after the end. Only the largest unit is shown: 2
    // days and 5 hours give 2 days, 5 hours and 40 minutes give 5 hours, and below an hour it is
    // minutes and seconds.
    TimeSpan left = std::max(TimeSpan(), event.MainEndDay - GameSetting::CurrentTime());
    topFrameText->SetText(left.Days() >= 1    ? Format(Text(kDays), left.Days())
                          : left.Hours() >= 1 ? Format(Text(kHours), left.Hours())
                                              : left.ToString("mm\\:ss"));
}

// ---------------------------------------------------------------- what is shown

void LimitedTimeEventUIPage::Initialize() {
    // The system's data is updated before the list is taken from it.
    System<Events>()->UpdateActivityData();
    activities = System<Events>()->activities;
    for (int i = 0; i < std::ssize(bannerSlots); ++i)
        bannerSlots[size_t(i)]->SlotButton()->onClick.Add([this, i] {
            if (i != selectedIndex) SetSlotSelected(i);
        });
}

// The whole page is drawn again on each return, since events may have begun or ended meanwhile.
void LimitedTimeEventUIPage::OnUIFocus(bool isFocus) { isFocus ? SetPage() : StopAllRoutines(); }

void LimitedTimeEventUIPage::SetPage() {
    constexpr int kGrailCoins = 710;
    GameApplication::Instance()->SetPageTopBar({{kGrailCoins, false}, {kDiamondBalls, true}});
    for (size_t i = 0; i < bannerSlots.size(); ++i) {
        bannerSlots[i]->SetActive(i < activities.size());
        if (i >= activities.size()) continue;
        bannerSlots[i]->Show(activities[i]);
        // If several events run, the last of them in the row keeps the ticking clock; the others
        // show the time from this drawing.
        if (!Events::IsRunning(activities[i])) continue;
        StopAllRoutines();  // one clock runs at a time
        StartRoutine(CountDown(i));
    }
    SetSlotSelected(selectedIndex);
}

Routine LimitedTimeEventUIPage::CountDown(size_t banner) {
    // Has no end of its own; StopAllRoutines ends it, on losing focus or before another clock
    // starts.
    while (true) {
        bannerSlots[banner]->ShowTimeLeft(activities[banner]);
        co_await WaitSeconds(1);
    }
}

// Null when the list is empty, so callers test it first. The pointer leads into activities and
// holds only as long as that list is unchanged.
const MainActivityDataModel* LimitedTimeEventUIPage::Selected() const {
    bool any = selectedIndex >= 0 && selectedIndex < std::ssize(activities);
    return any ? &activities[size_t(selectedIndex)] : nullptr;
}

void LimitedTimeEventUIPage::SetSlotSelected(int index) {
    constexpr int kSpendTokens = 40009;
    // Only events that have a banner can be selected: 3 banners and 5 events give last 2, and an
    // index of 7 becomes 2. Without events last is -1; the max keeps the clamp's bounds in order,
    // and both arrows are hidden.
    int last = int(std::min(bannerSlots.size(), activities.size())) - 1;
    selectedIndex = std::clamp(index, 0, std::max(0, last));
    for (int i = 0; i < std::ssize(bannerSlots); ++i)
        bannerSlots[size_t(i)]->SetMaskActive(i != selectedIndex);
    leftPageButton->SetActive(selectedIndex > 0);
    rightPageButton->SetActive(selectedIndex < last);

    const auto* event = Selected();
    // Without an event an empty one takes its place, so that the buttons below are set all the
    // same.
    auto shown = event ? *event : MainActivityDataModel();
    bool running = Events::IsRunning(shown), payingOut = Events::IsPayingOut(shown);
    SetButton(entranceButtonStyles, shown.EntranceButtonStyleId, running, shown.EntranceButtonTextId);
    SetButton(limitedTimeTaskButtonStyles, shown.TaskButtonStyleId, Events::HasTasks(shown),
              shown.TaskButtonTextId);
    SetButton(lotteryButtonStyles, shown.DrawButtonStyleId, shown.DrawButtonShow && payingOut,
              shown.DrawButtonTextId);
    SetButton(rewardExchangeButtonStyles, shown.ShopButtonStyleId, shown.ShopButtonShow && payingOut,
              shown.ShopButtonTextId);
    rewardExchangeTipTextFrame->SetActive(payingOut && !running);
    if (!event) return startEndDateText->SetText("");

    auto period = [&](DateTime start, DateTime end) {
        return start.Local().ToString(kMinutes) + "~" + end.Local().ToString(kMinutes);
    };
    startEndDateText->SetText(period(event->MainStartDay, event->MainEndDay));
    rewardExchangeTipText->SetText(Text(kSpendTokens) + "\n" +
                                   period(event->ReceiveStartDay, event->ReceiveEndDay));
    mainVisualImage->Show(PictureKey(*event, "{0}_Activity_MainVisual", event->ActivityBeforehandMainVisual));
    ShowMusic(event->ActivityMusicId);
}

void LimitedTimeEventUIPage::SetButton(const Buttons& styles, int style, bool shown, int textId) {
    for (int i = 0; i < std::ssize(styles); ++i) {
        UIButton& button = *styles[size_t(i)];
        // At most one button of the list is visible, the one at the style's index. A style outside
        // the list hides them all.
        button.SetActive(shown && i == style);
        if (shown && i == style) button.Holder().GetInChildren<UIText>()->SetText(Text(textId));
    }
}

void LimitedTimeEventUIPage::ShowMusic(const std::string& id) {
    // Selecting again does not restart music that is already playing, as exchange stores the new
    // id and returns the old one. An event without music leaves both the music and _music as they
    // are.
    if (id.empty() || std::exchange(_music, id) == id) return;
    GameApplication::Instance()->SwitchMainMusic(id, true);
}

// ---------------------------------------------------------------- which event

void LimitedTimeEventUIPage::ReceiveMessage(const ValueList& parameters) {
    // Without parameters the selection stays as it is. The named message carries an event id and
    // whether to open its page; other messages select the default.
    if (parameters.empty()) return;
    if (parameters[0].As<std::string>() == "SelectActivityTypeSlot")
        SelectActivityTypeSlot(parameters.at(1).As<int>(), parameters.at(2).As<bool>());
    else
        SelectDefaultActivitySlot();
}

void LimitedTimeEventUIPage::SelectDefaultActivitySlot() {
    auto count = ptrdiff_t(std::min(bannerSlots.size(), activities.size()));
    auto end = activities.begin() + count;
    // The first running event wins. If none runs, it is the one with the latest MainStartDay, and
    // the earlier in the list on a tie. Both searches stop at the last banner.
    auto best = std::find_if(activities.begin(), end, Events::IsRunning);
    if (best == end)
        best = std::max_element(activities.begin(), end,
                                [](const auto& a, const auto& b) { return a.MainStartDay < b.MainStartDay; });
    if (best != end) SetSlotSelected(int(best - activities.begin()));
}

Task<> LimitedTimeEventUIPage::SelectActivityTypeSlot(int activityTypeId, bool withOpenActivityPage) {
    auto event = std::ranges::find(activities, activityTypeId, &MainActivityDataModel::Id);
    if (event == activities.end()) co_return;
    SetSlotSelected(int(event - activities.begin()));
    if (!withOpenActivityPage || Events::IsDateExpired(event->MainEndDay)) co_return;
    // Back from a battle, the board shows how it ended.
    if (activityTypeId == kDiceBoardEvent && System<Events>()->RichManBattleResult == 0) co_return;
    co_await OpenActivityPage(*event, false);
}

// ---------------------------------------------------------------- its ways

bool LimitedTimeEventUIPage::StillOpen(bool isOpen) {
    constexpr int kTimeIsUp = 60851, kOver = 60852;
    // Hands the answer through, so callers can use it as a condition. When the time is up, the
    // page closes once the notice calls back, provided it still exists.
    if (!isOpen)
        ShowNotice(kTimeIsUp, kOver, [self = Ref<LimitedTimeEventUIPage>(this)] {
            if (self) self->Close();
        });
    return isOpen;
}

Task<> LimitedTimeEventUIPage::OnEntranceButtonClicked() {
    const auto* event = Selected();
    if (event && StillOpen(Events::IsRunning(*event))) co_await OpenActivityPage(*event, true);
}

// The board takes the whole screen; the card duel comes back here.
Task<> LimitedTimeEventUIPage::OpenActivityPage(MainActivityDataModel event, bool withTips) {
    // Keeps a second press from opening the page twice; it is released only after the tips. The
    // event comes by value, so it does not depend on the list of a page that may be closed below.
    if (std::exchange(_opening, true)) co_return;
    if (event.Id == kDiceBoardEvent) {
        co_await RichManActivityPage::Open(event.RichManActivityId);
        // CloseUI is called directly because Close would switch back to the home music.
        if (Alive()) UIManager::Instance()->CloseUI(*this, true);  // the festival's music goes on
    } else {
        co_await ThanSizeActivityPage::Open(event);
    }
    // Only the entrance button asks for tips; SelectActivityTypeSlot opens the page without them.
    if (withTips) co_await System<Events>()->CheckShowFirstTimeTipPop(event);
    _opening = false;
}

Task<> LimitedTimeEventUIPage::OnLimitedTimeTaskButtonClicked() {
    const auto* event = Selected();
    if (!event || !StillOpen(Events::HasTasks(*event))) co_return;
    // Awaited first, so the popup opens after the update has finished.
    co_await System<TaskSystem>()->UpdateAllTaskInfo(true);
    co_await UIManager::Instance()->OpenPopAsync<TaskUIPop>(
        [](TaskUIPop& pop) { pop.SetActiveTaskSwitched(); });
}

void LimitedTimeEventUIPage::OnLotteryButtonClicked() {
    const auto* event = Selected();
    // Lottery and exchange depend on the payout period, not on the event running. Both popups are
    // opened from a copy of the event, so they do not lean on this page's list.
    if (event && StillOpen(Events::IsPayingOut(*event))) LimitedTimeActionLotteryPop::Open(*event);
}

void LimitedTimeEventUIPage::OnRewardExchangeButtonClicked() {
    const auto* event = Selected();
    if (event && StillOpen(Events::IsPayingOut(*event)))
        OpenWith<LimitedTimeActionShopPop>({std::make_shared<MainActivityDataModel>(*event)});
}

void LimitedTimeEventUIPage::OnHelperButtonClicked() { HelperPop::Open(helperAsset); }

void LimitedTimeEventUIPage::Close() {
    // _music is empty if no selected event brought its own music; then there is nothing to switch
    // back.
    if (!_music.empty()) GameApplication::Instance()->SwitchMainMusic("10002_Home", false);
    UIManager::Instance()->CloseUI(*this, true);
}

COMPONENTS(Slot_LimitedTimeEventBanner, LimitedTimeEventUIPage)
