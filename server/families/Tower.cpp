// The tower, climbed floor by floor.
#include "data/tables/Modes.h"
#include "net/packets/TowerPacket.h"
#include "net/records/Account.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/Errands.h"
#include "server/GameServer.h"

static ZVRR_GetTowerReward Climb(Player& player, const ZVR_GetTowerReward& request) {
    auto floor = SelectTowerReward(request._LayerId, request._RewardId);
    int& next = player.Part<ZVRR_AccountAUTH>()._LayerId;
    if (!floor || request._LayerId != next) throw ServerError(kNothingToClaim);
    ++next;
    return {Give(player, ItemsOf(floor->GetItemDataEnumerable()))._ItemList};
}

static ZVRR_TowerTeamSet SetTeam(Player& player, const ZVR_TowerTeamSet& request) {
    RefuseAway(player, request._DataList);
    player.Part<ZVRR_TowerTeamGet>()._DataList = request._DataList;
    return {};
}

using Purpose = TowerPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Tower_Get_Reward, Climb}, {Purpose::Tower_Set_Team, SetTeam},
                  {Purpose::Tower_Get_Team, Kept<ZVRR_TowerTeamGet, ZVR_TowerTeamGet>})
