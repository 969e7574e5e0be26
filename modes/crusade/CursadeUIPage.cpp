/*
 * Draws the crusade page from what CursadeSystem and User() hold, and passes the player's choices
 * on to them. PageStatus decides which stage list and which counters are shown; UpdatePage
 * rebuilds everything from these and is called after each change of tab, focus, data or doubling
 * time. Load and Refresh wait for the server and check that the page is still alive before
 * drawing. A stale stage list locks the cells and turns the refresh button into a free reload.
 */
#include "modes/crusade/CursadeUIPage.h"

#include "data/MonsterKeys.h"
#include "economy/items/ItemPops.h"
#include "framework/ui/UIManager.h"
#include "modes/crusade/FriendHelpListPop.h"
#include "monsters/MonsterSystem.h"
#include "shell/Notice.h"
#include "story/help/HelperPops.h"

static CursadeSystem& Crusade() { return *System<CursadeSystem>(); }

// ---------------------------------------------------------------- a giant

void ScrollCell_Cursade::SetContent(const CursadeMenuDeta& stage, bool bNoCanUse) {
    // A copy, because the buttons use it later, when the lists in CursadeSystem may have been
    // cleared and refilled.
    CursadeDeta = stage;
    slot_name->SetText(DataText("CURSADE_TITLE_", stage.Stage_ID));
    ShowPicture(_Head_Frame_Img, Format("{0}_CrusadeDifficulty", int(stage.Difficulty)));
    auto boss = MonsterSystem::GetStageBoss(stage.Stage_ID);
    ShowPicture(slot_image, boss ? MonsterIconKey((*boss)[1], (*boss)[2]) : "");
    _Cursade_Over_Stamp_Img->SetActive(stage.IsClearToday);
    // Closed when the page forbids it, or when this stage was already cleared.
    bool closed = bNoCanUse || stage.IsClearToday;
    StartBtn->SetInteractable(!closed);
    wholeSizeMaskObject->SetActive(closed);
    FriendCost->SetActive(stage.Type == Enum_CursadeType::Friend);
    DoubleIcon->SetActive(stage.RewardDouble_Statememt());
    // Slots beyond the rewards are hidden; rewards beyond the slots don't appear here, but
    // ShowReward passes on the full list.
    for (size_t i = 0; i < RewardGroup.size(); ++i) {
        bool filled = i < stage.Cursade_Reward_ItemID.size();
        RewardGroup[i]->SetActive(filled);
        if (filled)
            RewardGroup[i]->SetItem(stage.Cursade_Reward_ItemID[i], stage.Cursade_Reward_Item_Count[i],
                                    stage.Cursade_Reward_Chance[i]);
    }
}

// A friend stage first goes through the choice of helpers, which starts the battle itself.
void ScrollCell_Cursade::StartCursade() {
    if (CursadeDeta.Type == Enum_CursadeType::Friend)
        FriendHelpListPop::Open(CursadeDeta.Stage_ID);
    else
        Crusade().StartCursadeBattle(CursadeDeta.Stage_ID, Enum_CursadeType::Single);
}

void ScrollCell_Cursade::ShowReward() {
    ItemBackpackUIPop::Open(CursadeDeta.Cursade_Reward_ItemID, CursadeDeta.Cursade_Reward_Item_Count);
}

// ---------------------------------------------------------------- the page

void CursadeUIPage::Initialize() {
    for (auto [toggle, type] :
         {std::pair(_toggle_Single, Enum_CursadeType::Single), {_toggle_Friend, Enum_CursadeType::Friend}})
        toggle->onValueChanged.Add([this, type = type](bool isOn) {
            // The toggle that goes off is ignored; the one that goes on sets the page.
            if (!isOn) return;
            PageStatus = type;
            UpdatePage();
        });
}

void CursadeUIPage::OnEnable() {
    UIPageBase::OnEnable();
    // Set directly and not left to the toggle's handler, so it is right even if the toggle was on
    // already and reports no change.
    PageStatus = Crusade().Cur_CursadeType;
    (PageStatus == Enum_CursadeType::Single ? _toggle_Single : _toggle_Friend)->SetIsOn(true);
    Load();
    StartRoutine(WatchDoubleTime());
}

void CursadeUIPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    GameApplication::Instance()->SetPageTopBar({{kFriendPoints, false}, {kDiamondBalls, true}});
    UpdatePage();
}

// Draws what is known first, so the page isn't blank during the request, and fetches only when the
// lists are stale or the single one is empty.
Task<> CursadeUIPage::Load() {
    UpdatePage();
    if (Crusade().bReGetStageList || Crusade().DailyCursadeList_Single.empty())
        co_await Crusade().GetCursadeStageList(true);
    if (Alive()) UpdatePage();
}

// Filled by position: used, most, refreshes. Another order in the struct would compile and show
// wrong numbers.
CursadeUIPage::Uses CursadeUIPage::UsesNow() const {
    const UserDataModel& user = User();
    if (PageStatus == Enum_CursadeType::Single)
        return {user.DareDailyPersonalUse, user.DarePersonalMax, user.DareDailyPersonalRefresh};
    return {user.DareDailyMultiUse, user.DareMultiMax, user.DareDailyMultiRefresh};
}

void CursadeUIPage::UpdatePage() {
    constexpr int kAlone = 281, kWithFriends = 308, kOthers = 271, kNoMore = 315;
    bool single = PageStatus == Enum_CursadeType::Single, stale = Crusade().bReGetStageList;
    Uses uses = UsesNow();
    Cursade_Time_Text->SetText(
        Format("{0}{1}/{2}", Text(single ? kAlone : kWithFriends), uses.Left(), uses.most));
    const auto& stages = single ? Crusade().DailyCursadeList_Single : Crusade().DailyCursadeList_Friend;
    for (size_t i = 0; i < Cell.size(); ++i) {
        Cell[i]->SetActive(i < stages.size());
        // Stale stages remain visible but can't be started.
        if (i < stages.size()) Cell[i]->SetContent(stages[i], uses.Left() == 0 || stale);
    }
    bool affordable = CursadeSystem::RefreshPrice(uses.refreshes) <= int(User().OwnDiamond);
    // When stale, diamonds don't matter, since the button then only fetches what is due.
    // Otherwise, after 2 refreshes the price is 40 and 39 diamonds leave it disabled.
    Refresh_Button->SetInteractable(uses.Left() > 0 && (affordable || stale));
    // Shown just when the next refresh costs something: not for the first one, nor for a reload.
    Refresh_Button_IMG->SetActive(uses.Left() > 0 && uses.refreshes > 0 && !stale);
    Refresh_Text->SetText(Text(uses.Left() > 0 ? kOthers : kNoMore));
}

// Rewards are doubled at a certain time of the day.
Routine CursadeUIPage::WatchDoubleTime() {
    // The first single stage speaks for the whole page; with an empty list the answer is false.
    auto doubled = [] {
        const auto& stages = Crusade().DailyCursadeList_Single;
        return !stages.empty() && stages.front().RewardDouble_Statememt();
    };
    // Looks every second but redraws only when the state flips, then takes the new state as the
    // one to compare with.
    for (bool before = doubled();; before = doubled()) {
        co_await WaitSeconds(1);
        if (doubled() != before) UpdatePage();
    }
}

// ---------------------------------------------------------------- other giants

void CursadeUIPage::RefreshCursade() {
    constexpr int kFree = 126, kTitle = 312, kForGems = 278;
    if (Crusade().bReGetStageList) return void(Load());  // they are paid for
    auto refresh = [self = Ref<CursadeUIPage>(this)] {
        if (self) self->Refresh();
    };
    // Zero only while no refresh has been made: 0 asks for a plain confirmation, 1 costs 20, 2
    // costs 40.
    int price = CursadeSystem::RefreshPrice(UsesNow().refreshes);
    if (price == 0)
        AskToConfirm(kTitle, Text(kFree), refresh);
    else
        GameApplication::Instance()->OpenitemComsumeUIPop(Format(Text(kForGems), price), Text(kTitle),
                                                          std::to_string(price),
                                                          std::to_string(int(User().OwnDiamond)), refresh);
}

Task<> CursadeUIPage::Refresh() {
    constexpr int kNote = 21515, kOthersCame = 279;
    bool came = co_await Crusade().RefreshCursadeStageList(PageStatus);
    if (!Alive()) co_return;
    // Also after a failure: the payment may have gone through without new stages, and the page
    // must then show the changed counter and the locked cells.
    UpdatePage();
    if (came) ShowNotice(kNote, kOthersCame);
}

// ---------------------------------------------------------------- around it

void CursadeUIPage::OpenCursadeDoubleTimePage() {
    constexpr int kTitle = 404, kWhen = 287;
    ShowNotice(kTitle, kWhen);
}

void CursadeUIPage::LinkHelper() { HelperPop::Open(ThisHelperPage); }

// The giants change shifts.
void CursadeUIPage::DailyReset() {
    constexpr int kNote = 21515, kChooseAgain = 283;
    if (IsActive()) ShowNotice(kNote, kChooseAgain);  // not to who has left it by the menu
    ClosePage();
}

void CursadeUIPage::ClosePage() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(ScrollCell_Cursade, CursadeUIPage)
