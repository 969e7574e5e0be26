// The player's friends, who asks to become one, and what friends do for each other: gifts, rewards while the
// player is away, monsters to borrow, and rewards for the stages they have won together.
//
//     social->OnSocialRequstReturn.Add(this, &SocialPop::Refresh);   // hears of the next answer only
//     social->UpdateMyFriendList(true);
#pragma once

#include "app/FeatureSystem.h"
#include "net/packets/FriendPacket.h"
#include "social/friends/FriendData.h"
#include "social/friends/StagePointRewards.h"

class SocialSystem : public FeatureSystem, public StagePointRewards {
public:
    FriendList MyFriendList;                          // whoever was here last comes first
    FriendList WaitCheckList;                         // who asks to become a friend
    std::vector<SimpleMonsterData> MonsterSequences;  // what the player lends, up to five
    int OffLineCount = 0;                             // rewards from friends that wait
    int DailySendGiftCount = 0, DailyGetGiftCount = 0;

    // Raised once, after the next list or support team has been applied, and then forgotten; when that fails,
    // it is only forgotten.
    Event<> OnSocialRequstReturn;

    Task<bool> UpdateMyFriendList(bool bLoading);
    Task<bool> UpdateWaitCheckList(bool bLoading);
    Task<bool> CheckOfflineReward(bool bLoading);
    Task<bool> GetSupportTeam();
    Task<bool> GetFriendLoveInfo(PacketCallback<ZVRR_FriendGetLoveInfo> callback, bool bLoadMask);
    // The callback only hears of success.
    Task<bool> UpdateStagePointRewardList(Done callback, bool bLoadMask);

    // Each also sets its red dot.
    bool HasOffLine();
    bool CheckWaitList();
    bool CheckGetGiftStatus();  // a gift can be collected

protected:
    void Initialize() override { Load(); }

private:
    void TellReturn(bool applied);
    bool SetDot(Enum_RedDotType dot, bool shines);
    void SetSupportTeam(const ZVRR_FriendGetSupportTeam& answer);

    FriendPacket m_friendPacket;
};
