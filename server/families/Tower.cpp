// The tower.
#include "net/packets/TowerPacket.h"
#include "server/GameServer.h"

static ZVRR_TowerTeamSet SetTeam(Player& player, const ZVR_TowerTeamSet& request) {
    player.Part<ZVRR_TowerTeamGet>()._DataList = request._DataList;
    return {};
}

using Purpose = TowerPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Tower_Set_Team, SetTeam},
                  {Purpose::Tower_Get_Team, Kept<ZVRR_TowerTeamGet, ZVR_TowerTeamGet>})
