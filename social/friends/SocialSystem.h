// The player's friends, who asks to become one, and what friends do for each other: gifts, rewards while the
// player is away, monsters to borrow, and rewards for the stages they have won together.
//
//     social->FriendsChanged.Add(this, &SocialPop::ResetList);
//     social->UpdateMyFriendList(true);
#pragma once

#include "net/packets/FriendPacket.h"
#include "shell/FeatureSystem.h"
#include "social/friends/FriendData.h"
#include "social/friends/StagePointRewards.h"

enum class Enum_RedDotType;

class SocialSystem : public FeatureSystem, public StagePointRewards {
public:
    std::vector<LoginLoad> LoginLoads() override;
    static constexpr size_t kMostFriends = 30;
    static constexpr int kMostGifts = 30;  // a day, each way

    FriendList MyFriendList;                          // whoever was here last comes first
    FriendList WaitCheckList;                         // who asks to become a friend
    FriendList RecommandList;                         // strangers that the player might ask
    std::vector<SimpleMonsterData> MonsterSequences;  // what the player lends, up to five
    int OffLineCount = 0;                             // rewards from friends that wait
    int DailySendGiftCount = 0, DailyGetGiftCount = 0;
    int FriendPoint_DiffCount = 0;  // what the last exchange of gifts brought

    // Raised once, after the next list or support team has been applied, and then forgotten; when that fails,
    // it is only forgotten.
    Event<> OnSocialRequstReturn;
    // Somebody's request to become a friend was accepted, or refused.
    Event<> AfterCheckYesReturn, AfterCheckNoReturn;
    Event<> FriendsChanged;   // the list is another one, or a longer or shorter one
    Event<> RequestsChanged;  // the same of those who ask

    // All that others may have done since: the friends with their gifts and rewards, and who asks to become
    // one. The red dots follow.
    Task<> UpdateAll(bool insists = false);
    Task<bool> UpdateMyFriendList(bool bLoading, bool insists = false);
    Task<bool> UpdateWaitCheckList(bool bLoading, bool insists = false);
    Task<bool> CheckOfflineReward(bool bLoading, bool insists = false);
    Task<bool> GetRecommandFriendList();
    Task<bool> GetSupportTeam();
    Task<bool> GetFriendLoveInfo(PacketCallback<ZVRR_FriendGetLoveInfo> callback, bool bLoadMask);
    // The callback only hears of success.
    Task<bool> UpdateStagePointRewardList(Done callback, bool bLoadMask, bool insists = false);

    // ---- making friends, and parting with them
    std::shared_ptr<FriendData> Find(int64_t player) const;  // among the friends, or none
    bool IsStranger(int64_t player) const;                   // neither the player nor a friend
    Task<bool> SearchFriend(int64_t id,
                            std::function<void(const std::shared_ptr<FriendData>& found)> callback);
    // Some agree at once, so the list comes anew.
    Task<bool> SendFriendApplyAsync(std::vector<ZVFriendIdList> players, Done callback);
    Task<bool> CheckPlayerInviteRequest(std::shared_ptr<FriendData> data, bool bApprove);
    Task<bool> RejectAllWaitFriend();
    Task<bool> DelFriends(std::vector<int64_t> players);

    // ---- what friends do for each other
    Task<bool> GetAllFriendsGifts();  // sends one to each and collects all that wait
    // The rewards that friends have left.
    Task<bool> GetMyFReward(std::function<void(const std::vector<ZVItemList>&)> callback);
    Task<bool> GetFriendLoveReward(int64_t FriendID, Done callback);
    // One of the player's monsters, as friends see it.
    static SimpleMonsterData Lent(const UserMonsterDataModel& monster);
    // Up to five of them; the callback only hears of success.
    Task<bool> SetSupportFriendTeam(std::vector<SimpleMonsterData> team, std::function<void()> callback);
    FriendList GetFriendListforEachIsland(const std::string& IslandName) const;

    // ---- rewards for stages; the items are the player's when a callback runs, which only hears of success.
    // After each claim, also a refused one, the list comes anew.
    Event<> StagePointRewardsUpdated;
    Task<bool> GetStagePointReward(int StagePoint, PacketCallback<ZVRR_FriendGetStageReward> callback);
    Task<bool> GetAllStagePointReward(int GroupID, PacketCallback<ZVRR_FriendGetStageRewardAll> callback);

    // Each also sets its red dot.
    bool HasOffLine();
    bool CheckWaitList();
    bool CheckGetGiftStatus();  // a gift can be collected
    bool CheckCanSendGift();    // or sent

protected:
    void Initialize() override;

private:
    void BeginDay(GameApplication::TimeUpdateType turn);
    Done TellReturn();
    void TellOfRequests();
    template <class TAnswer>
    PacketCallback<TAnswer> TakeStageRewards(PacketCallback<TAnswer> callback);
    bool SetDot(Enum_RedDotType dot, bool shines);
    bool SetGiftDot(bool (*waits)(const FriendData&));
    void SetSupportTeam(const ZVRR_FriendGetSupportTeam& answer);

    FriendPacket m_friendPacket;
    bool _pointsKnown = false;
};
