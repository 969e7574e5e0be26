// The battle that the application has been asked for, fought to its end without its scene: the kind of battle
// says who may join, who waits and what is reported, as it does to the screens.
#pragma once

#include "battle/flow/BattleReport.h"
#include "monsters/MonsterLists.h"

// The best of these monsters that the battle has places for.
MonsterList LineUp(MonsterList monsters, int enemies);

// How many times as strong the team must be to win that battle, about.
double StrengthToWin(const MonsterList& team);

// Fights, without the soul balls that a watchful player taps. Whoever has won a battle wins it again with a
// team that is no weaker, and who has lost it comes back stronger: neither is fought once more.
class FightMemory {
public:
    BattleEnd Fight(const MonsterList& team, int tries);
    // Another day brings other luck: what was lost is tried once more.
    void HopeAgain();

private:
    struct Known {
        int64_t won = INT64_MAX, lost = 0;  // with that battle power
    };
    std::map<std::tuple<int, std::string, int64_t>, Known> _known;  // by kind, name and enemies' power
};
