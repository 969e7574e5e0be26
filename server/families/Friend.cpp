// Friends: who they are, who asks to become one, and what they have done for the player.
#include "net/packets/FriendPacket.h"
#include "net/records/Account.h"
#include "server/GameServer.h"
#include "server/World.h"

static constexpr size_t kFirstRequests = 2;

static World WorldOf(RequestContext& context) { return World(context.store, context.request._ServerId); }

// What is kept of a friend is who it is and the day's gifts; the rest is as others see it now.
static ZVRR_FriendGetList GetFriendList(RequestContext& context, Player& player, const ZVR_FriendGetList&) {
    World world = WorldOf(context);
    ZVRR_FriendGetList answer = world.Friends(player);
    for (auto& row : answer._DataList) {
        auto card = world.Card(row._FriendUserId);
        static_cast<SupportMonsters&>(row) = card;
        row._FriendName = card._FriendName;
        row._HeadMarkId = card._HeadMarkId;
        row._HeadFrameId = card._HeadFrameId;
        row._LastRequestTime = card._LastRequestTime;
        row._GameStage = card._GameStage;
    }
    return answer;
}

static ZVRR_FriendGetWaitList GetWaitList(RequestContext& context, Player& player,
                                          const ZVR_FriendGetWaitList&) {
    World world = WorldOf(context);
    auto& requests = player.Part<ZVRR_FriendGetWaitList>([&](ZVRR_FriendGetWaitList& requests) {
        auto ids = world.Neighbours();
        for (size_t i = World::kFirstFriends; i < std::min(ids.size(), World::kFirstFriends + kFirstRequests);
             ++i) {
            auto& row = requests._DataList.emplace_back();
            row._FriendUserId = ids[i];
            row._ApplyTime = world.Card(ids[i])._LastRequestTime;
        }
    });
    ZVRR_FriendGetWaitList answer;
    for (const auto& row : requests._DataList) {
        answer._DataList.push_back(world.Card(row._FriendUserId));
        answer._DataList.back()._ApplyTime = row._ApplyTime;
    }
    return answer;
}

// One entry for each reward that waits to be collected.
static ZVRR_FriendGetRewardList SeeRewards(Player& player, const ZVR_FriendGetRewardList&) {
    ZVRR_FriendGetRewardList answer;
    for (const auto& item : player.Part<ZVRR_FriendGetReward>()._DataList) answer._DataList.push_back(item);
    return answer;
}

static ZVRR_FriendGetLoveInfo GetLoveInfo(Player& player, const ZVR_FriendGetLoveInfo&) {
    const auto& profile = player.Part<ZVRR_AccountAUTH>();
    ZVRR_FriendGetLoveInfo answer;
    answer._RewardCount = profile._FriendLoveCount;
    answer._NextLoveRewardTick = profile._NextLoveRewardTick;
    return answer;
}

// The stages that all friends have cleared. What was reached stays so when a friend is lost.
static ZVRR_FriendGetStageRewardFinishList GetStageRewards(RequestContext& context, Player& player,
                                                           const ZVR_FriendGetStageRewardFinishList&) {
    World world = WorldOf(context);
    int cleared = 0;
    for (const auto& row : world.Friends(player)._DataList)
        cleared += std::max(world.Card(row._FriendUserId)._GameStage - 1, 0);
    auto& rewards = player.Part<ZVRR_FriendGetStageRewardFinishList>();
    rewards._FriendStagePoint = std::max(rewards._FriendStagePoint, cleared);
    return rewards;
}

using Purpose = FriendPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetFriendList, GetFriendList}, {Purpose::GetWaitList, GetWaitList},
                  {Purpose::SeeFriendReward, SeeRewards},
                  {Purpose::GetSupportTeam, Kept<ZVRR_FriendGetSupportTeam, ZVR_FriendGetSupportTeam>},
                  {Purpose::GetFriendLoveInfo, GetLoveInfo},
                  {Purpose::GetAlreadyGetRewardList, GetStageRewards})
