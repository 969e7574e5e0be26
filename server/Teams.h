// The monsters that a player shows to others: the team that defends it in the arena, those that it lends to
// friends, and its altar's stones. Neighbours have what fits how far they have come, by
// content/tables/neighbourteam.
#pragma once

#include "net/records/Altar.h"
#include "net/records/Arena.h"
#include "server/World.h"

using Team = std::vector<ZVArenaEnemyMonsterTeamList>;

// The team of each altar, as it was sent.
struct AltarTeams {
    std::vector<ZVR_AltarTeamSet> _Teams;
    WIRE(AltarTeams, plain(_Teams))
};

// The five teams that a record holds, whichever record it is.
template <class TTeams>
auto TeamsIn(TTeams& teams) {
    return std::array{&teams._DataList1, &teams._DataList2, &teams._DataList3, &teams._DataList4,
                      &teams._DataList5};
}

// In every mode.
void LeaveTeams(Player& player, int monsterSequence);

// One of the player's own, with what it wears. Raises ServerError when it isn't there.
ZVArenaEnemyMonsterTeamList MonsterForOthers(Player& player, int sequenceId, int point = 0);
SupportMonsters Lend(const Team& team);  // the first five of them

Team DefenceOf(World& world, int64_t player);  // empty: the player has set none
ZVSoulStoneList StonesOf(World& world, int64_t player);
// As the protocol carries it: at most 32 bits.
int32_t PowerOf(const Team& team);
