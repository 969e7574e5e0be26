// The tower.
#include "net/packets/TowerPacket.h"
#include "server/GameServer.h"

static ZVRR_TowerTeamSet SetTeam(Player& player, const ZVR_TowerTeamSet& request) {
    player.Part<ZVRR_TowerTeamGet>()._DataList = request._DataList;
    return {};
}
static ZVRR_TowerTeamGet GetTeam(Player& player, const ZVR_TowerTeamGet&) {
    return player.Part<ZVRR_TowerTeamGet>();
}

using Purpose = TowerPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Tower_Set_Team, SetTeam}, {Purpose::Tower_Get_Team, GetTeam})
