/*
 * Fills a scrolling list with the stages of the chosen tab and turns taps on them into battles,
 * refills or clearings. ActionSystem holds the stages; the page takes shared pointers to them into
 * MenuDataList, and a row's index in that list ties a cell to its stage for both drawing and
 * tapping. Requests go through ActionSystem, which changes the stages when an answer comes, and
 * UpdateMenu or Load then has the page read them again. Because a reload there makes new stage
 * objects, UpdatePage must run after it, or the cells go on showing the former ones.
 */
#include "modes/material/ActionMenuUIPage.h"

#include "battle/BattleSetting.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"
#include "economy/shop/PremiumAccountInfoPop.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "modes/material/CrystalBallSkipPop.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "shell/RedDotSystem.h"
#include "story/help/HelperPops.h"

static constexpr int kNote = 21515, kConfirm = 9903, kNoneLeft = 238;

static Ref<ItemSystem> Items() { return System<ItemSystem>(); }
static Ref<ActionSystem> Stages() { return System<ActionSystem>(); }

// ---------------------------------------------------------------- a stage

// While the player has a ticket for it, there is nothing to pay for.
bool ScrollCell_Action::IsSkipTicketExpired() {
    constexpr int kTicket = 708;
    return !Items()->RemoveTime({kTicket}, GameSetting::CurrentTime());
}

void ScrollCell_Action::SetAction(ActionSystem::Stage data) {
    constexpr int kOpensBehind = 236, kLeft = 232, kRefill = 233, kSoldOut = 234;
    ActionData = data;
    ShowPicture(ActionBG, Format("{0}_Material_BG", data->BackPicId));
    ActionName->SetText(DataText("ACTIVEMATERIAL_NAME_", data->ActionID));
    // The parts below are set for both outcomes, because a cell can be handed another stage later
    // and would keep what the former one left.
    bool left = data->CanChallegeTimes > 0, open = data->IsUnlocked(),
         more = data->CBuseTimes < data->CBLimit;
    challegeTime->SetText(Text(kLeft) + Format(left ? "{0}/{1}" : "<color=#EB476F>{0}/{1}</color>",
                                               data->CanChallegeTimes, data->MaxChallegeTimes));
    Mask->SetActive(!left || !open);
    CondtionText->SetText(open ? "" : Format(Text(kOpensBehind), data->LimitStage));
    ObjMask->SetActive(left);

    // Refilling is offered when no battle is left and the stage allows refills. With CBLimit 2 and
    // CBuseTimes 1 the button works and shows the refill text; at 2 of 2 it stays visible but
    // dead, with the other text; with CBLimit 0 it is hidden.
    _resumeButton->SetActive(!left && data->CBLimit > 0);
    _resumeButton->SetInteractable(more);
    _resumeText->SetActive(more);
    _resumeText->SetText(Text(kRefill));
    _resumeOutText->SetActive(!more);
    _resumeOutText->SetText(Text(kSoldOut));
    _resumeImage->SetActive(more);
    ShowItemIcon(_resumeImage, kDiamondBalls);

    _buttonUseSkipTicket->SetActive(data->CanClearance && IsSkipTicketExpired());
    _buttonUseSkipTicket->SetInteractable(left);
    _imageUseSkipTicketMask->SetActive(!left);
}

void ScrollCell_Action::ResumeQuest() {
    constexpr int kNotEnough = 853, kQuestion = 241, kRefill = 233;
    if (ActionData->CBuseTimes >= ActionData->CBLimit) return void(ShowNotice(kNote, kNoneLeft));
    if (Items()->GetOwnItemCount(kDiamondBalls) < ActionData->CBCostBase)
        return void(ShowNotice(kNote, kNotEnough));
    // The pop-up may outlast the cell, so its callback holds a Ref and tests it before calling
    // Resume.
    GameApplication::Instance()->OpenOKCancelPop(Format(Text(kQuestion), ActionData->CBCostBase),
                                                 Text(kRefill), Text(kConfirm),
                                                 [self = Ref<ScrollCell_Action>(this)] {
                                                     if (self) self->Resume();
                                                 });
}

static void UpdateMenu() {
    // The page is looked up at the moment of the call, since it may have been closed while a
    // request or a pop-up was running.
    if (auto menu = UIManager::Instance()->GetSceneUI<ActionMenuUIPage>()) menu->UpdatePage();
}

// Midnight may have brought them back while the player was asked.
Task<> ScrollCell_Action::Resume() {
    if (ActionData->CanChallegeTimes > 0) co_return;
    co_await Stages()->SendMaterialCBResetAsync(ActionData->ActionID, {});
    UpdateMenu();
}

Task<> ScrollCell_Action::OpenCrystalBallSkipPop() {
    auto stage = ActionData;
    int error = 0;
    co_await Stages()->SendStageGetClearanceCrystalQuantityAsync(
        stage->PageType, stage->ActionID, [&](int errorCode, const auto&) { error = errorCode; });
    // The stages may have come anew meanwhile; only the present one knows the price.
    stage = Stages()->GetActivityData(stage->ActionID);
    // A stage that has dropped out of the service is null here, and no pop-up opens.
    if (error == 0 && stage) co_await CrystalBallSkipPop::Open(stage, UpdateMenu);
}

// ---------------------------------------------------------------- the page

void ActionMenuUIPage::Initialize() {
    ActionList->DataSetEvent.Add([this](ScrollCellBase& cell, const DataSetEventArgs& e) {
        dynamic_cast<ScrollCell_Action&>(cell).SetAction(MenuDataList.at(size_t(e.index)));
    });
    ActionList->Clicked.Add([this](ScrollCellBase&, const MyButtonEventArgs& e) { Fight(e.index); });
}

void ActionMenuUIPage::OnEnable() {
    UIPageBase::OnEnable();
    StartRoutine(CountDown());
    System<RedDotSystem>()->OnRedPoint.Add(this, &ActionMenuUIPage::ShowDots);
    ShowDots();
}

void ActionMenuUIPage::OnDisable() {
    System<RedDotSystem>()->OnRedPoint.Remove(this, &ActionMenuUIPage::ShowDots);
    UIPageBase::OnDisable();
}

// Where there is more than usual at this hour.
void ActionMenuUIPage::ShowDots() {
    constexpr Enum_RedDotType kDots[] = {Enum_RedDotType::Active_PgDaily, Enum_RedDotType::Active_PgChallege,
                                         Enum_RedDotType::Active_PgSpecial};
    // kDots follows the order of the tabs, and _activeTips must hold its entries in the same
    // order; at() throws if it has fewer than three.
    for (size_t page = 0; page < std::size(kDots); ++page)
        _activeTips.at(page)->SetActive(System<RedDotSystem>()->GetRedDot(kDots[page]));
}

void ActionMenuUIPage::OnStart() {
    UIPageBase::OnStart();
    SetToggle(curPageType);
    Load();
}

void ActionMenuUIPage::SetToggle(Page page) {
    auto& toggle = page == Page::DailyPage      ? _DailyPage
                   : page == Page::ChallegePage ? _ChallegePage
                                                : _SpecialPage;
    toggle->SetIsOnWithoutNotify(true);
}

void ActionMenuUIPage::Switch(bool on, Page page) {
    // The tab that is being left reports too, with false; the one that is entered does the work.
    if (!on) return;
    curPageType = page;
    UpdatePage();
    ActionList->RefillCells();
}

Task<> ActionMenuUIPage::Load() {
    // Draws what is already held, so that the page does not wait for the request. The answer makes
    // new stage objects, so the list is fetched again after it; the page may be gone by then,
    // hence Alive.
    UpdatePage();
    co_await Stages()->SendAllMaterialRecordGet({}, true);
    if (Alive()) UpdatePage();
}

void ActionMenuUIPage::OnUIFocus(bool isFocus) {
    constexpr int kDrops = 501;
    if (!isFocus) return;
    GameApplication::Instance()->SetPageTopBar(
        {{kMonsterExperience, false}, {kSoulGold, false}, {kDrops, false}, {kDiamondBalls, true}});
    UpdatePage();  // the language may be another one
}

// Where nothing is open today.
static std::string WhenOpen(Enum_ActionPageType page) {
    constexpr int kToday = 60601, kTomorrow = 61872, kInDays = 61873;
    // Reads the table itself, because ActionSystem leaves out rows that begin more than a day from
    // now.
    auto rows = SelectAllMaterialActive();
    // Looks at this same hour on the following seven days, which takes in every weekday. Asked on
    // a Monday with the next stage on Wednesday, day 1 finds nothing and day 2 gives the kInDays
    // text with 2.
    for (int days = 1; days <= 7; ++days) {
        DateTime then = GameSetting::CurrentTime() + TimeSpan(days * TimeSpan::kDay);
        if (std::any_of(rows.begin(), rows.end(),
                        [&](const auto& row) { return row.PageType == int(page) && row.IsOpen(then); }))
            return days == 1 ? Text(kTomorrow) : Format(Text(kInDays), days);
    }
    return Text(kToday);
}

void ActionMenuUIPage::UpdatePage() {
    MenuDataList = Stages()->GetCurPageDataList(curPageType);
    std::stable_sort(MenuDataList.begin(), MenuDataList.end(), [](const auto& a, const auto& b) {
        // Unlocked stages come first, since false sorts before true, then ShowOrderBy decides:
        // (false, 9) stands before (true, 1). The stable sort leaves equal ones in the order they
        // came.
        return std::pair(!a->IsUnlocked(), a->ShowOrderBy) < std::pair(!b->IsUnlocked(), b->ShowOrderBy);
    });
    _nothing->SetActive(MenuDataList.empty());
    if (MenuDataList.empty()) _nothing->SetText(WhenOpen(curPageType));
    ActionList->ShowRows(int(MenuDataList.size()));
    CheckSkipTicket();
}

void ActionMenuUIPage::Fight(int index) {
    auto stage = MenuDataList.at(size_t(index));
    // The lock is tested before the count, so a locked stage does not bring the notice about
    // battles left.
    if (!MainMainPage::CheckUnLock(stage->LimitStage)) return;
    if (stage->CanChallegeTimes <= 0) return void(ShowNotice(kNote, kNoneLeft));
    GameApplication::Instance()->StartBattle(stage->StageID, BattleSetting::Material, stage->ActionID);
}

// To midnight, when all stages have their battles again.
Routine ActionMenuUIPage::CountDown() {
    constexpr int kLeft = 21533;
    while (true) {
        // One tick short of the whole day, so that midnight itself reads 23:59:59 and not a full
        // day, whose hours part would be 00. At 18:30:00 it shows 05:29:59.
        TimeSpan left(TimeSpan::kDay - 1 - GameSetting::CurrentTime().TimeOfDay().Ticks());
        RemainTime->SetText(Format(Text(kLeft), left.ToString("hh\\:mm\\:ss")));
        co_await WaitSeconds(1);
    }
}

// ---------------------------------------------------------------- the pass

void ActionMenuUIPage::CheckSkipTicket() {
    constexpr int kBuy = 983, kSweep = 9001, kAllDone = 9009, kWinFirst = 60603, kUntil = 9002;
    auto end = PremiumAccountInfoPop::HasPremiumAccountAvailabled();
    auto count = [&](auto which) { return std::count_if(MenuDataList.begin(), MenuDataList.end(), which); };
    bool any = count([](const auto& stage) { return stage->CanClearance; }) > 0;
    bool left =
        count([](const auto& stage) { return stage->CanClearance && stage->CanChallegeTimes > 0; }) > 0;
    // The first case that fits wins: no running pass, then a stage that can be cleared and has
    // battles left, then nothing left to clear. An empty tab counts as done, so kWinFirst is for
    // tabs that have stages but none won before.
    _textSkipTicket->SetText(Text(!end                          ? kBuy
                                  : left                        ? kSweep
                                  : any || MenuDataList.empty() ? kAllDone
                                                                : kWinFirst));
    // Without a running pass the button stays usable, because a press then leads to the offer or
    // to the notice that the pass has ended.
    _buttonSkipTicket->SetInteractable(left || !end);
    _imageSkipTicket->SetActive(end && any);
    _imageSkipTicketMask->SetActive(end && !left);
    _pass->SetActive(end.has_value());
    if (end) _textSkipTicketDateLine->SetText(Format(Text(kUntil), end->Local().ToString("MM/dd HH:mm")));
}

void ActionMenuUIPage::ClearanceRewardPage() {
    constexpr int kPass = PremiumAccountInfoPop::ItemId, kEnded = 9007, kEndedText = 9008;
    // Three states: no pass among the items opens the offer, a pass that is held but has run out
    // is put away after a notice, and a running one clears the whole tab.
    if (!Items()->RemoveTime({kPass}))
        UIManager::Instance()->OpenPopAsync<PremiumAccountInfoPop>();
    else if (!PremiumAccountInfoPop::HasPremiumAccountAvailabled())
        ShowNotice(kEnded, kEndedText, [self = Ref<ActionMenuUIPage>(this)] {
            // The item is removed even if the page has closed meanwhile; just the redraw needs the
            // page.
            Items()->ModifyUserItem(kPass, 0, QuantityChange::Replace);
            Items()->DeleteCycList(kPass);
            Items()->SendGetCycleItemListPacket({}, true);  // the server lets go of it too
            if (self) self->CheckSkipTicket();
        });
    else
        Stages()->ClearanceReward(curPageType, 0, [](int) { UpdateMenu(); });
}

void ActionMenuUIPage::OpenNoticePage() {
    constexpr int kDouble = 404, kWhen = 264;
    ShowNotice(kDouble, kWhen);
}

void ActionMenuUIPage::LinkHelper() { HelperPop::Open(ThisHelperPage); }
void ActionMenuUIPage::ClosePage() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(ScrollCell_Action, ActionMenuUIPage)
