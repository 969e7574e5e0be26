// The arena's ladder: one record for each who fights there, neighbours and players alike. Points decide the
// tier, from 1 to 20.
#pragma once

#include "server/World.h"

struct ArenaRecord {
    int64_t _Player = 0;
    int32_t _Points = 0;
    int32_t _LastTier = 0;  // at the end of the last season
    int32_t _Power = 0;     // of the team that defends; 0: none was set
    WIRE(ArenaRecord, property(_Player), property(_Points), property(_LastTier), property(_Power))
};

// How a battle ended for who attacked, as the protocol has it.
enum class ArenaOutcome { Won, Lost, TimeOver };

// A battle that others have fought against the player's team.
struct ArenaAttack {
    int64_t _Attacker = 0;
    int64_t _Time = 0;
    int32_t _Points = 0;  // that it brought the player: above 0 when its team has won, never 0
    WIRE(ArenaAttack, property(_Attacker), property(_Time), property(_Points))
};

class Arena {
public:
    explicit Arena(World& world) : _world(world) {}

    static constexpr int kTiers = 20, kFirstPoints = 700;
    static int TierOf(int points);

    // Whoever is asked for has entered the arena.
    ArenaRecord& Of(int64_t player);
    std::vector<ArenaRecord> Ranking();  // the best first
    int RankOf(int64_t player);          // from 1
    // Some who are about as good, and have a team; a seed always deals the same ones.
    std::vector<int64_t> Opponents(int64_t player, size_t count, uint64_t seed);

    // Both gain or lose points by who was expected to win. Returns those of the attacker; never 0.
    int Fight(int64_t attacker, int64_t defender, ArenaOutcome outcome);
    // Against one of the stand-ins that nobody plays, who has so many points.
    int FightStandIn(int64_t attacker, int points, ArenaOutcome outcome);
    // The last ones against the player, the latest first.
    std::vector<ArenaAttack> Attacks(int64_t player);

    // Nobody fights on Mondays before 8, while a new season begins.
    static bool IsClosed(int64_t ticks);

private:
    World& _world;
};
