// The grail that all players of a server fill together, and the rewards for its goals.
#include "data/tables/Tasks.h"
#include "net/packets/ItemPacket.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/GameServer.h"

static ZVRR_GetGrailCount GetCount(RequestContext& context, Player& player, const ZVR_GetGrailCount&) {
    ZVRR_GetGrailCount answer = player.Part<ZVRR_GetGrailCount>();
    for (int64_t id : context.world.Players()) answer._ServerCount += context.world.Meet(id).grails;
    return answer;
}

// Each once, when everybody together and the player alone have brought enough.
static ZVRR_GetGrailReward Claim(RequestContext& context, Player& player, const ZVR_GetGrailReward& request) {
    auto count = GetCount(context, player, {});
    auto& claimed = player.Part<ZVRR_GetGrailHistory>()._DataList;
    for (const auto& task : SelectAllGrailTasks()) {
        if (task.RewardId != request._GrailId || std::ranges::count(claimed, task.RewardId) ||
            !task.Condition.IsMet(count._ServerCount, count._PersonalCount))
            continue;
        claimed.push_back(task.RewardId);
        return GiveCounted(player, ItemsOf(task.Rewards()));
    }
    throw ServerError(kNothingToClaim);
}

using Purpose = ItemPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GET_GRAIL_COUNT, GetCount}, {Purpose::GET_GRAIL_REWARD, Claim},
                  {Purpose::GET_GRAIL_HISTORY, Kept<ZVRR_GetGrailHistory, ZVR_GetGrailHistory>})
