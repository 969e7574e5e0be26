// The tower, climbed floor by floor.
#include "data/CheckpointDataAssets.h"
#include "data/tables/Modes.h"
#include "net/packets/ItemPacket.h"
#include "net/packets/TowerPacket.h"
#include "net/records/Account.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/GameServer.h"

static ZVRR_GetTowerReward Climb(Player& player, const ZVR_GetTowerReward& request) {
    constexpr int kSeasonOver = 20700;
    auto seasons = SelectTowerSchedule(DateTime::Now());
    // Only the first season running now counts, and both ids must be its own. A client that still
    // shows another season gets a code of its own for that.
    if (seasons.empty() || seasons.front().TowerId != request._TowerId ||
        seasons.front().RewardId != request._RewardId)
        throw ServerError(kSeasonOver);
    auto floor = SelectTowerReward(request._LayerId, request._RewardId);
    // A reference into the account, so raising it below changes what GetHighest answers as well.
    int& next = player.Part<ZVRR_AccountAUTH>()._LayerId;
    // Floors go strictly in order. With _LayerId at 7 only a request for 7 passes and makes it 8;
    // asking for 7 again then fails, which is what keeps a floor's reward to one time.
    if (!floor || request._LayerId != next) throw ServerError(kNothingToClaim);
    ++next;
    BringGrail(player);
    return {Give(player, ItemsOf(floor->GetItemDataEnumerable()))._ItemList};
}

// The limit for SetTeam comes from the data assets, so a change of capacity there needs none here.
static int Quota(const CheckpointDataAssets& limits, RequestContext&, Player&) {
    return limits.MagicTowerData.Capacity();
}
static ZVRR_TowerTeamSet SetTeam(Player& player, const ZVR_TowerTeamSet& request) {
    // The list sent replaces the stored one as a whole; teams left out of it are gone.
    player.Part<ZVRR_TowerTeamGet>()._DataList = request._DataList;
    return {};
}

// ---------------------------------------------------------------- rewards for reaching a floor

static ZVRR_GetTowerMaxPass GetHighest(Player& player, const ZVR_GetTowerMaxPass&) {
    // The account holds the next floor to climb, so the highest one passed is one less: 8 stored
    // means 7 passed.
    return {player.Part<ZVRR_AccountAUTH>()._LayerId - 1};
}

// Once each, for those with the tower's pass.
static ZVRR_GetTowerReachReward ClaimReached(Player& player, const ZVR_GetTowerReachReward& request) {
    constexpr int kPass = 9003;
    auto reward = SelectTowerReachReward(request._LayerId);
    auto& claimed = player.Part<ZVRR_GetTowerReachRewardHistory>()._DataList;
    // Takes its bound from GetHighest, so both operations agree on what is reached. With 8 stored,
    // floors up to 7 can be claimed in any order, each until it stands in the history.
    if (!reward || !IsValid(player, kPass) || request._LayerId > GetHighest(player, {})._MaxLayerId ||
        std::find(claimed.begin(), claimed.end(), request._LayerId) != claimed.end())
        throw ServerError(kNothingToClaim);
    claimed.push_back(request._LayerId);
    return Give(player, ItemsOf(reward->GetItemDataEnumerable()));
}

using Purpose = TowerPacket::NetSysEvt;
using Reached = ItemPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Tower_Get_Reward, Climb, BattleBehind(TowerUnLockLv)},
                  {Purpose::Tower_Set_Team, SetTeam, {.quota = Quota}},
                  {Purpose::Tower_Get_Team, Kept<ZVRR_TowerTeamGet, ZVR_TowerTeamGet>},
                  {Reached::GET_TOWER_MAX_PASS, GetHighest}, {Reached::GET_TOWER_REACH_REWARD, ClaimReached},
                  {Reached::GET_TOWER_REACH_REWARD_HISTORY,
                   Kept<ZVRR_GetTowerReachRewardHistory, ZVR_GetTowerReachRewardHistory>})
