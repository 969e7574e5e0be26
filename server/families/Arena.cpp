// The arena.
#include "net/packets/ArenaPacket.h"
#include "server/GameServer.h"

// The team to attack with and the one that defends, each as it was sent.
struct ArenaTeams {
    std::vector<ZVR_ArenaTeamSet> _Teams;
    WIRE(ArenaTeams, plain(_Teams))
};
WIRE_RECORDS(ArenaTeams)

static constexpr int kTeams = 2;

static ZVRR_ReturnSpace SetTeam(Player& player, const ZVR_ArenaTeamSet& request) {
    TeamOf<ArenaTeams>(player, request._TeamType, kTeams) = request;
    return {};
}
static ZVRR_ArenaTeamGet GetTeam(Player& player, const ZVR_ArenaTeamGet& request) {
    return {TeamOf<ArenaTeams>(player, request._TeamType, kTeams)._DataList};
}

using Purpose = ArenaPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Arena_Team_Set, SetTeam}, {Purpose::Arena_Team_Get, GetTeam})
