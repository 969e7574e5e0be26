// The arena.
#include "net/packets/ArenaPacket.h"
#include "server/GameServer.h"

// The team to attack with and the one that defends, each as it was sent.
struct ArenaTeams {
    std::vector<ZVR_ArenaTeamSet> _Teams;
    WIRE(ArenaTeams, plain(_Teams))
};
WIRE_RECORDS(ArenaTeams)

static ZVR_ArenaTeamSet& TeamOf(Player& player, int type) {
    if (type < 1 || type > 2) throw ServerError(kBadRequest);
    auto& teams = player.Part<ArenaTeams>()._Teams;
    teams.resize(2);
    return teams[type - 1];
}

static ZVRR_ReturnSpace SetTeam(Player& player, const ZVR_ArenaTeamSet& request) {
    TeamOf(player, request._TeamType) = request;
    return {};
}
static ZVRR_ArenaTeamGet GetTeam(Player& player, const ZVR_ArenaTeamGet& request) {
    return {TeamOf(player, request._TeamType)._DataList};
}

using Purpose = ArenaPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Arena_Team_Set, SetTeam}, {Purpose::Arena_Team_Get, GetTeam})
