// Friends, their requests and gifts, and the monsters they lend.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Friend.h"

// Carries the whole life of a friendship to the server: searching and applying, answering those
// who wait, gifts, lent monsters, and rewards for love and stage points. Questions go through
// AskAsync and changes through SendAsync, each with its own record and answer type. The methods
// keep no state and enforce no order, so a screen that shows a list has to ask for it again, or
// mend its copy, after a change.
class FriendPacket : public PacketBase {
public:
    // Each purpose has its number written out, so adding or moving one doesn't shift the rest. The
    // numbers have a gap: GetFriendList is 21307 and GetFriendGift 21309.
    PURPOSES(FriendPacket, FriendApply = 21301, GetWaitList = 21302, WaitApprove = 21303,
             WaitRejectAll = 21304, SeeFriendReward = 21305, FriendSearch = 21306, GetFriendList = 21307,
             GetFriendGift = 21309, FriendDelete = 21310, GetFriendReward = 21311, GetRecommendList = 21312,
             SetSupportTeam = 21313, GetSupportTeam = 21314, GetFriendLoveInfo = 21315,
             GetFriendLoveReward = 21316, GetAlreadyGetRewardList = 21317, GetPointReward = 21318,
             GetAllPointRewards = 21319)

    Task<bool> SendFriendApply(std::vector<ZVFriendIdList> dataList,
                               PacketCallback<ZVRR_FriendApply> callback) {
        // The list was taken by value and is moved into the record, so a caller that still needs
        // its own passes a copy. One call can apply to several friends.
        return SendAsync(NetSysEvt::FriendApply, ZVR_FriendApply{std::move(dataList)}, std::move(callback));
    }
    // The two flags stand side by side and are both bool, so a swapped pair compiles. A caller
    // that leaves out insists gets false, while isLoading must be chosen each time.
    Task<bool> GetFriendWaitList(PacketCallback<ZVRR_FriendGetWaitList> callback, bool isLoading,
                                 bool insists = false) {
        return AskAsync(NetSysEvt::GetWaitList, ZVR_FriendGetWaitList{}, std::move(callback),
                        {.insists = insists, .isLoading = isLoading});
    }
    // Answers one waiting friend; approveType is handed on as it is and carries the decision.
    Task<bool> CheckWaitFriend(int64_t friendUserId, int approveType,
                               PacketCallback<ZVRR_FriendWaitApprove> callback) {
        return SendAsync(NetSysEvt::WaitApprove, ZVR_FriendWaitApprove{friendUserId, approveType},
                         std::move(callback));
    }
    // Names no friend, so it can't spare any: to keep some of those waiting, answer them one at a
    // time with CheckWaitFriend.
    Task<bool> RejectAllWaitFriend(PacketCallback<ZVRR_FriendWaitRejectAll> callback) {
        return SendAsync(NetSysEvt::WaitRejectAll, ZVR_FriendWaitRejectAll{}, std::move(callback));
    }
    // Only looks at the rewards, through AskAsync; GetMyFReward is the call that collects them.
    Task<bool> CheckReward(PacketCallback<ZVRR_FriendGetRewardList> callback, bool isLoading,
                           bool insists = false) {
        return AskAsync(NetSysEvt::SeeFriendReward, ZVR_FriendGetRewardList{}, std::move(callback),
                        {.insists = insists, .isLoading = isLoading});
    }
    // Searches by the numeric user id, not by a name, so typed text must be turned into a number
    // first.
    Task<bool> SearchFriend(int64_t friendUserId, PacketCallback<ZVRR_FriendSearch> callback) {
        return AskAsync(NetSysEvt::FriendSearch, ZVR_FriendSearch{friendUserId}, std::move(callback));
    }
    Task<bool> GetMyFriendList(PacketCallback<ZVRR_FriendGetList> callback, bool isLoading,
                               bool insists = false) {
        return AskAsync(NetSysEvt::GetFriendList, ZVR_FriendGetList{}, std::move(callback),
                        {.insists = insists, .isLoading = isLoading});
    }
    // Sent under the purpose GetFriendGift, yet it is a change and not a question, hence
    // SendAsync.
    Task<bool> ExcuteFriendGift(PacketCallback<ZVRR_FriendRunGift> callback) {
        return SendAsync(NetSysEvt::GetFriendGift, ZVR_FriendRunGift{}, std::move(callback));
    }
    Task<bool> DelFriends(std::vector<ZVFriendIdList> dataList, PacketCallback<ZVRR_FriendDelete> callback) {
        return SendAsync(NetSysEvt::FriendDelete, ZVR_FriendDelete{std::move(dataList)}, std::move(callback));
    }
    Task<bool> GetMyFReward(PacketCallback<ZVRR_FriendGetReward> callback) {
        return SendAsync(NetSysEvt::GetFriendReward, ZVR_FriendGetReward{}, std::move(callback));
    }
    Task<bool> GetRecommendFList(PacketCallback<ZVRR_FriendGetRecommendList> callback) {
        return AskAsync(NetSysEvt::GetRecommendList, ZVR_FriendGetRecommendList{}, std::move(callback));
    }
    // The five places are filled in the order given, and the whole team goes in one request, so
    // changing one monster means passing the other four again.
    Task<bool> SetSupportFriendTeam(int monster1, int monster2, int monster3, int monster4, int monster5,
                                    PacketCallback<ZVRR_FriendSetSupportTeam> callback) {
        return SendAsync(NetSysEvt::SetSupportTeam,
                         ZVR_FriendSetSupportTeam{monster1, monster2, monster3, monster4, monster5},
                         std::move(callback));
    }
    Task<bool> GetSupportFriendTeam(PacketCallback<ZVRR_FriendGetSupportTeam> callback) {
        return AskAsync(NetSysEvt::GetSupportTeam, ZVR_FriendGetSupportTeam{}, std::move(callback));
    }
    Task<bool> GetFriendLoveInfo(PacketCallback<ZVRR_FriendGetLoveInfo> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GetFriendLoveInfo, ZVR_FriendGetLoveInfo{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    // Collects for one friend at a time, by id; GetFriendLoveInfo is the matching question.
    Task<bool> GetFriendLoveReward(int64_t friendId, PacketCallback<ZVRR_FriendGetLoveReward> callback) {
        return SendAsync(NetSysEvt::GetFriendLoveReward, ZVR_FriendGetLoveReward{friendId},
                         std::move(callback));
    }
    Task<bool> GetAlreadyGetRewardList(PacketCallback<ZVRR_FriendGetStageRewardFinishList> callback,
                                       bool isLoading, bool insists = false) {
        return AskAsync(NetSysEvt::GetAlreadyGetRewardList, ZVR_FriendGetStageRewardFinishList{},
                        std::move(callback), {.insists = insists, .isLoading = isLoading});
    }
    // Claims a single reward by its stagePoint, whereas GetAllStagePointRewards claims by groupId.
    // Both are ints, so one passed for the other would compile.
    Task<bool> GetFriendStagePointReward(int stagePoint, PacketCallback<ZVRR_FriendGetStageReward> callback) {
        return SendAsync(NetSysEvt::GetPointReward, ZVR_FriendGetStageReward{stagePoint},
                         std::move(callback));
    }
    Task<bool> GetAllStagePointRewards(int groupId, PacketCallback<ZVRR_FriendGetStageRewardAll> callback) {
        return SendAsync(NetSysEvt::GetAllPointRewards, ZVR_FriendGetStageRewardAll{groupId},
                         std::move(callback));
    }
};
