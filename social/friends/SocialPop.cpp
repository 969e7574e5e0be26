#include "social/friends/SocialPop.h"

#include "battle/KivoExtension.h"
#include "economy/items/MessageGetItemPop.h"
#include "engine/scene/Tween.h"
#include "framework/ui/UIManager.h"
#include "shell/RedDotSystem.h"
#include "shell/Services.h"
#include "social/friends/AddFriendPop.h"
#include "social/friends/FriendCells.h"
#include "social/friends/FriendListPops.h"
#include "social/friends/SocialSystem.h"
#include "social/friends/StagePointRewardPop.h"
#include "social/friends/SupportMonsterSetPop.h"

static SocialSystem& Social() { return *GameApplication::Instance()->GetSystem<SocialSystem>(); }

void SocialPop::Initialize() {
    FriendList->DataSetEvent.Add(this, &SocialPop::FriendDataSetSlot);
    // The popups above this one may be closed before the answer comes.
    Social().FriendsChanged.Add(this, &SocialPop::ResetList);
}

// The list that the player sees is today's.
Task<> SocialPop::Begin() {
    co_await Social().CheckOfflineReward(false);
    co_await Social().UpdateMyFriendList(false);
    co_await Social().UpdateWaitCheckList(false);
    if (!Alive()) co_return;
    Social().HasOffLine();
    Social().CheckGetGiftStatus();
    ResetList();
    WaitPanel->SetActive(false);
}

void SocialPop::OnUIFocus(bool isFocus) {
    if (isFocus) ResetList();
}

// ---------------------------------------------------------------- what is shown

void SocialPop::FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e) {
    dynamic_cast<ScrollCell_Friend&>(cell).SetFriendData(Social().MyFriendList.at(size_t(e.index)),
                                                         Enum_FriendMode::Normal);
}

// Red once there can be no more.
static bool ShowCount(UIText& text, int count, int most) {
    text.SetText(std::to_string(count) + "/" + std::to_string(most));
    text.SetColor(count >= most ? Color::Hex(0xFF8A7AFF) : Color());
    return count >= most;
}

void SocialPop::ResetList() {
    constexpr int kBoth = 559, kCollect = 958, kSend = 959;
    SocialSystem& social = Social();
    FriendList->totalCount = int(social.MyFriendList.size());
    FriendList->RefillCells();
    bool full = ShowCount(*FriendCount, FriendList->totalCount, int(SocialSystem::kMostFriends));
    bool allSent = ShowCount(*SendCount, social.DailySendGiftCount, SocialSystem::kMostGifts);
    bool allGot = ShowCount(*GetCount, social.DailyGetGiftCount, SocialSystem::kMostGifts);
    FriendPoint->SetText(KivoExtension::CountFormat(User().FriendPoint));
    AllGetStr->SetText(Text(allSent == allGot ? kBoth : allSent ? kCollect : kSend));
    btnAllGet->SetInteractable(!allSent || !allGot);
    btnBonus->SetInteractable(social.OffLineCount > 0);
    AddFriendBtn->SetInteractable(!full);
    DelFriendBtn->SetInteractable(FriendList->totalCount > 0);

    auto dots = GameApplication::Instance()->GetSystem<RedDotSystem>();
    OffLineBonusTip->SetActive(dots->GetRedDot(Enum_RedDotType::Social_OfflineBonus));
    FriendGiftTip->SetActive(dots->GetRedDot(Enum_RedDotType::Social_FriedGift));
    WaitListTip->SetActive(dots->GetRedDot(Enum_RedDotType::Social_WaitList));
    SupportRedDot->SetActive(dots->GetRedDot(Enum_RedDotType::Social_Support));
    StageRewardTip->SetActive(dots->GetRedDot(Enum_RedDotType::StageReward));
}

// ---------------------------------------------------------------- gifts

void SocialPop::GetBonus() {
    Social().GetMyFReward([self = Ref<SocialPop>(this)](const std::vector<ZVItemList>& items) {
        constexpr int kTitle = 557_text, kContent = 558;
        ShowReceived(items, Text(kContent), kTitle);
        if (self) self->ResetList();
    });
}

void SocialPop::GetAllGifts() {
    if (!Social().CheckCanSendGift()) return ResetList();
    Social().OnSocialRequstReturn.Add(this, &SocialPop::AfterGetAllGifts);
    Social().GetAllFriendsGifts();
}

void SocialPop::AfterGetAllGifts() {
    constexpr float kSeconds = 1.2f, kRise = 70;
    GameApplication::Instance()->GetSystem<RedDotSystem>()->SetRedDot(Enum_RedDotType::Social_FriedGift,
                                                                      false);
    ResetList();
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
                     UIRect::Ensure(text->Holder()).SetAnchoredPosition(place);
                     text->SetActive(false);
                 }});
}

// ---------------------------------------------------------------- ways on

static void EnterAddFriend() { UIManager::Instance()->OpenPopAsync<AddFriendPop>(); }
static void EnterSupportMonster() { UIManager::Instance()->OpenPopAsync<SupportMonsterSetPop>(); }

void SocialPop::OpenAddFriend() {
    if (!Social().RecommandList.empty()) return EnterAddFriend();
    Social().OnSocialRequstReturn.Add(EnterAddFriend);
    Social().GetRecommandFriendList();
}
void SocialPop::OpenFriendDelMode() { UIManager::Instance()->OpenPopAsync<FriendDelModePop>(); }
void SocialPop::OpenPlayerInviteList() { UIManager::Instance()->OpenPopAsync<PlayerInviteListPop>(); }
void SocialPop::OpenSupportMonsterSet() {
    Social().OnSocialRequstReturn.Add(EnterSupportMonster);
    Social().GetSupportTeam();
}
void SocialPop::OpenStagePointReward() {
    constexpr int kAboveFriends = 23;
    UIManager::Instance()->OpenPopAsync<StagePointRewardPop>({}, kAboveFriends);
}

COMPONENTS(SocialPop)
