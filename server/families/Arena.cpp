// The arena.
#include "net/packets/ArenaPacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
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

// A second shield begins where the first one ends.
static ZVRR_ArenaProtect Protect(Player& player, const ZVR_ArenaProtect&) {
    constexpr int kShield = 3001, kHours = 8;
    TakeItem(player, kShield, 1);
    int64_t& end = player.Part<ZVRR_AccountAUTH>()._ArenaProtectCloseTime;
    end = (std::max(DateTime(end), DateTime::Now()) + TimeSpan::FromHours(kHours)).Ticks();
    return {end, ItemCount(player, kShield)};
}

using Purpose = ArenaPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Arena_Team_Set, SetTeam}, {Purpose::Arena_Team_Get, GetTeam},
                  {Purpose::Arena_Protect, Protect})
