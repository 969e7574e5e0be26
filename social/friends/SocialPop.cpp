/*
 * Shows the state that SocialSystem keeps and turns button presses into its requests; no friend
 * data is stored here. Initialize listens for changes, Begin asks for fresh data, and both lead to
 * ResetList, which redraws counts, buttons and red dots together. Gifts and the bonus run their
 * request first and redraw afterwards. An answer may come when the popup is already closed, so
 * code that touches the screen after a wait first checks that the popup is still there.
 */
#include "social/friends/SocialPop.h"

#include "economy/items/MessageGetItemPop.h"
#include "engine/scene/Tween.h"
#include "framework/ui/UIManager.h"
#include "shell/KivoExtension.h"
#include "shell/Notice.h"
#include "shell/RedDotSystem.h"
#include "shell/Services.h"
#include "social/friends/AddFriendPop.h"
#include "social/friends/FriendCells.h"
#include "social/friends/FriendListPops.h"
#include "social/friends/SocialSystem.h"
#include "social/friends/StagePointRewardPop.h"
#include "social/friends/SupportMonsterSetPop.h"
#include "story/help/HelperPops.h"

static SocialSystem& Social() { return *System<SocialSystem>(); }

void SocialPop::Initialize() {
    FriendList->DataSetEvent.Add(this, &SocialPop::FriendDataSetSlot);
    // The popups above this one may be closed before the answer comes.
    Social().FriendsChanged.Add(this, &SocialPop::ResetList);
    Social().RequestsChanged.Add(this, &SocialPop::ResetList);
    Social().StagePointRewardsUpdated.Add(this, &SocialPop::ResetList);
}

// The list that the player sees is today's.
Task<> SocialPop::Begin() {
    // UpdateAll gives no result, so the list is drawn and the wait panel goes away whether or not
    // the requests went well.
    co_await Social().UpdateAll();
    if (!Alive()) co_return;
    ResetList();
    WaitPanel->SetActive(false);
}

void SocialPop::OnUIFocus(bool isFocus) {
    if (isFocus) ResetList();
}

// ---------------------------------------------------------------- what is shown

void SocialPop::FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e) {
    // The index counts in MyFriendList as it was when ResetList last gave its size to ShowRows.
    // Whoever changes that list must raise FriendsChanged, or at() may throw for a row that is
    // gone.
    dynamic_cast<ScrollCell_Friend&>(cell).SetFriendData(Social().MyFriendList.at(size_t(e.index)),
                                                         Enum_FriendMode::Normal);
}

// Red once there can be no more.
static bool ShowCount(UIText& text, int count, int most) {
    // With 30 of 30 this shows "30/30" in red and returns true; with 29 the colour goes back to
    // the default.
    text.SetText(std::to_string(count) + "/" + std::to_string(most));
    text.SetColor(count >= most ? Color::Hex(0xFF8A7AFF) : Color());
    return count >= most;
}

void SocialPop::ResetList() {
    constexpr int kBoth = 559, kSend = 958, kCollect = 959;
    SocialSystem& social = Social();
    FriendList->ShowRows(int(social.MyFriendList.size()));
    // totalCount is read here and for the delete button, so ShowRows has to come first.
    bool full = ShowCount(*FriendCount, FriendList->totalCount, int(SocialSystem::kMostFriends));
    bool allSent = ShowCount(*SendCount, social.DailySendGiftCount, SocialSystem::kMostGifts);
    bool allGot = ShowCount(*GetCount, social.DailyGetGiftCount, SocialSystem::kMostGifts);
    FriendPoint->SetText(KivoExtension::CountFormat(User().FriendPoint));
    // The label names what is still possible. With 30 gifts sent and 12 collected, allSent differs
    // from allGot and the text is kCollect; when both or neither are used up it is kBoth.
    AllGetStr->SetText(Text(allSent == allGot ? kBoth : allSent ? kCollect : kSend));
    btnAllGet->SetInteractable(!allSent || !allGot);
    btnBonus->SetInteractable(social.OffLineCount > 0);
    AddFriendBtn->SetInteractable(!full);
    DelFriendBtn->SetInteractable(FriendList->totalCount > 0);

    auto dots = System<RedDotSystem>();
    OffLineBonusTip->SetActive(dots->GetRedDot(Enum_RedDotType::Social_OfflineBonus));
    FriendGiftTip->SetActive(dots->GetRedDot(Enum_RedDotType::Social_FriedGift));
    WaitListTip->SetActive(dots->GetRedDot(Enum_RedDotType::Social_WaitList));
    SupportRedDot->SetActive(dots->GetRedDot(Enum_RedDotType::Social_Support));
    StageRewardTip->SetActive(dots->GetRedDot(Enum_RedDotType::StageReward));
}

// ---------------------------------------------------------------- gifts

void SocialPop::GetBonus() {
    // The rewards are shown even if this popup has been closed; just the redraw needs it.
    Social().GetMyFReward([self = Ref<SocialPop>(this)](const std::vector<ZVItemList>& items) {
        constexpr int kTitle = 557_text, kContent = 558;
        ShowReceived(items, Text(kContent), kTitle);
        if (self) self->ResetList();
    });
}

Task<> SocialPop::ExchangeGifts() {
    // True if a gift can be sent or collected. The check also lights the gift dot for gifts that
    // can merely be sent, so the dot is put out after the exchange. With nothing to exchange, no
    // request is made and the list is still redrawn.
    if (Social().CheckCanSendGift()) {
        if (!co_await Social().GetAllFriendsGifts()) co_return;
        System<RedDotSystem>()->SetRedDot(Enum_RedDotType::Social_FriedGift, false);
        if (Alive()) ShowGain();
    }
    if (Alive()) ResetList();
}

void SocialPop::ShowGain() {
    constexpr float kSeconds = 1.2f, kRise = 70;
    // A second start during the rise would take the raised position as the resting place, and the
    // text would stay too high afterwards.
    if (Tween::Running(GetEffect->Holder())) return;
    GetEffect->SetText("+" + std::to_string(Social().FriendPoint_DiffCount));
    GetEffect->SetActive(true);
    Vec2 place = UIRect::Ensure(GetEffect->Holder()).AnchoredPosition();
    Tween::Value(GetEffect->Holder(), 0, 1, kSeconds,
                 [text = GetEffect, place](float part) {
                     UIRect::Ensure(text->Holder()).SetAnchoredPosition(place + Vec2{0, kRise * part});
                     text->SetAlpha(1 - part);
                 },
                 {.done = [text = GetEffect, place] {
                     // Put back because the next ShowGain reads its starting place from here.
                     UIRect::Ensure(text->Holder()).SetAnchoredPosition(place);
                     text->SetActive(false);
                 }});
}

// ---------------------------------------------------------------- ways on

// Each opens once what it shows is there, and not without it.
template <class TPop>
static Task<> OpenAfter(Task<bool> request) {
    if (co_await request) UIManager::Instance()->OpenPopAsync<TPop>();
}
// Stands in for a request when the data is already there, so that OpenAfter has one path.
static Task<bool> Nothing() { co_return true; }

void SocialPop::OpenAddFriend() {
    // Strangers fetched earlier are shown again without a new request.
    OpenAfter<AddFriendPop>(Social().RecommandList.empty() ? Social().GetRecommandFriendList() : Nothing());
}
void SocialPop::OpenFriendDelMode() { UIManager::Instance()->OpenPopAsync<FriendDelModePop>(); }
void SocialPop::OpenPlayerInviteList() { UIManager::Instance()->OpenPopAsync<PlayerInviteListPop>(); }
void SocialPop::OpenSupportMonsterSet() { OpenAfter<SupportMonsterSetPop>(Social().GetSupportTeam()); }
void SocialPop::LinkHelper() { HelperPop::Open(ThisHelperPage); }
void SocialPop::OpenStagePointReward() {
    constexpr int kAboveFriends = 23;
    UIManager::Instance()->OpenPopAsync<StagePointRewardPop>({}, kAboveFriends);
}

// Yesterday's lists are closed once the player knows, with whatever was opened from here.
void SocialPop::CrossDayUpdate() {
    constexpr int kNewDay = 262, kNewDayText = 261;
    ShowNotice(kNewDay, kNewDayText, [] {
        // The callback captures nothing of this popup, so it may run after the popup is gone.
        // Panels that aren't open are skipped, and this one comes last, after those opened from
        // it.
        UIManager& panels = *UIManager::Instance();
        for (const char* panel : {"Pop_FriendDelMode", "Pop_PlayerInviteList", "Pop_AddFriend",
                                  "Pop_SupportMonsterSet", "Pop_SupportSetOK", "Pop_Social"})
            if (auto open = panels.GetSceneUI(panel)) panels.CloseUI(*open, true);
    });
}

COMPONENTS(SocialPop)
