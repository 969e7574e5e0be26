// The altars.
#include "net/packets/AltarPacket.h"
#include "server/GameServer.h"

// The team of each altar, as it was sent.
struct AltarTeams {
    std::vector<ZVR_AltarTeamSet> _Teams;
    WIRE(AltarTeams, plain(_Teams))
};
WIRE_RECORDS(AltarTeams)

static constexpr int kTeams = 5;

static ZVRR_AltarTeamSet SetTeam(Player& player, const ZVR_AltarTeamSet& request) {
    TeamOf<AltarTeams>(player, request._AltarType, kTeams) = request;
    return {};
}
static ZVRR_AltarTeamGet GetTeam(Player& player, const ZVR_AltarTeamGet& request) {
    return {TeamOf<AltarTeams>(player, request._AltarType, kTeams)._DataList};
}

// Nobody has polished a stone yet.
static ZVRR_GetSoulStoneList GetStones(Player&, const ZVR_GetSoulStoneList&) { return {{ZVSoulStoneList{}}}; }

using Purpose = AltarPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::AltarTeamSet, SetTeam}, {Purpose::AltarTeamGet, GetTeam},
                  {Purpose::GetSoulStoneList, GetStones})
