// The altars.
#include "net/packets/AltarPacket.h"
#include "server/GameServer.h"

// The team of each altar, as it was sent.
struct AltarTeams {
    std::vector<ZVR_AltarTeamSet> _Teams;
    WIRE(AltarTeams, plain(_Teams))
};
WIRE_RECORDS(AltarTeams)

static ZVR_AltarTeamSet& TeamOf(Player& player, int type) {
    if (type < 1 || type > 5) throw ServerError(kBadRequest);
    auto& teams = player.Part<AltarTeams>()._Teams;
    teams.resize(5);
    return teams[type - 1];
}

static ZVRR_AltarTeamSet SetTeam(Player& player, const ZVR_AltarTeamSet& request) {
    TeamOf(player, request._AltarType) = request;
    return {};
}
static ZVRR_AltarTeamGet GetTeam(Player& player, const ZVR_AltarTeamGet& request) {
    return {TeamOf(player, request._AltarType)._DataList};
}

using Purpose = AltarPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::AltarTeamSet, SetTeam}, {Purpose::AltarTeamGet, GetTeam})
