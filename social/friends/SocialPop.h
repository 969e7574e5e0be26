// The player's friends, the day's gifts, and the ways to find, accept and part with friends.
#pragma once

#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"
#include "story/help/HelperAsset.h"

// Puts the friends popup together: PANEL ties the fields and button actions to the scene by name,
// and the private methods serve them. OnStart starts Begin, which loads the data, and ResetList
// then draws from SocialSystem, as it does after each change and whenever the popup gets the focus
// back. The popup keeps no copy of the friends, so it can be redrawn at any time.
class SocialPop : public MessagePopBase {
    PANEL(SocialPop, MessagePopBase, field(FriendCount), field(FriendList), field(FriendPoint),
          field(btnBonus), field(btnAllGet), field(AllGetStr), field(SendCount), field(GetCount),
          field(AddFriendBtn), field(DelFriendBtn), field(GetEffect), field(OffLineBonusTip),
          field(FriendGiftTip), field(WaitListTip), field(SupportRedDot), field(StageRewardTip),
          field(WaitPanel), field(ThisHelperPage), action(GetBonus), action(GetAllGifts),
          action(OpenAddFriend), action(OpenFriendDelMode), action(OpenPlayerInviteList),
          action(OpenSupportMonsterSet), action(OpenStagePointReward), action(LinkHelper),
          action(CrossDayUpdate), action(Close))

public:
    // What the popups above it have changed.
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void OnStart() override { Begin(); }

private:
    Task<> Begin();
    void ResetList();
    // Fills one row; e.index is a place in SocialSystem's MyFriendList.
    void FriendDataSetSlot(ScrollCellBase& cell, DataSetEventArgs e);

    void GetBonus();
    // Starts the exchange without waiting for it; ExchangeGifts itself checks whether the popup is
    // still there.
    void GetAllGifts() { ExchangeGifts(); }
    Task<> ExchangeGifts();
    void ShowGain();
    void OpenAddFriend();
    void OpenFriendDelMode();
    void OpenPlayerInviteList();
    void OpenSupportMonsterSet();
    void OpenStagePointReward();
    void LinkHelper();
    void CrossDayUpdate();

    Ref<RecycleVerticalScrollRect> FriendList;
    Ref<UIText> FriendCount, FriendPoint, SendCount, GetCount, AllGetStr;
    Ref<UIText> GetEffect;  // the points that gifts have just brought
    Ref<UIButton> btnBonus, btnAllGet, AddFriendBtn, DelFriendBtn;
    // WaitPanel is hidden by Begin once the first load is over.
    Ref<SceneObject> OffLineBonusTip, FriendGiftTip, WaitListTip, SupportRedDot, StageRewardTip, WaitPanel;
    std::shared_ptr<HelperAsset> ThisHelperPage;
};
