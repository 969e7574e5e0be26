// The arena's ladder: one record for each who fights there, neighbours and players alike. Points decide the
// tier (data/ArenaTiers.h).
#pragma once

#include "net/records/Arena.h"
#include "server/World.h"

struct ArenaRecord {
    int64_t _UserId = 0;
    int32_t _PT = 0;
    int32_t _LastRANK = 0;  // the tier at the end of the last season; 0: none
    int32_t _Battles = 0;   // in which it took part; who has had none is not ranked
    int32_t _FPMT = 0;      // power of the team that defends a player; 0: none was set. Ask Arena::PowerOf
    WIRE(ArenaRecord, property(_UserId), property(_PT), property(_LastRANK), property(_Battles),
         property(_FPMT))
};

// A battle that somebody else has fought against the player's team.
struct ArenaAttack {
    int64_t _UserId = 0;
    int64_t _Time = 0;
    int32_t _PT = 0;  // what it brought the player: above 0 when its team has won, never 0
    WIRE(ArenaAttack, property(_UserId), property(_Time), property(_PT))
};

// The team to attack with and the one that defends, each as it was sent.
struct ArenaTeams {
    static constexpr int kAttack = 1, kDefence = 2;
    std::vector<ZVR_ArenaTeamSet> _Teams;
    WIRE(ArenaTeams, plain(_Teams))
};

class Arena {
public:
    explicit Arena(World& world);

    // Whoever is asked for has entered the arena.
    ArenaRecord& Of(int64_t player);
    std::vector<ArenaRecord> Ranking() const;  // the best first
    int RankOf(int64_t player) const;          // from 1; 0: not ranked yet
    // Some who have a team and about as many points, or so many more; the same seed deals the same ones as
    // long as nothing changes.
    std::vector<int64_t> Opponents(int64_t player, size_t count, uint64_t seed, int above = 0);

    // The battle power of who defends.
    int32_t PowerOf(int64_t player);
    static std::vector<ZVMonsterTeamList> DefendersOf(Player& player);
    // To be called when the player has set a team.
    void TeamChanged(Player& player);

    // Both gain or lose by who was expected to win. Returns what the attacker does; never 0.
    int Fight(int64_t attacker, int64_t defender, bool won);
    // Against one of those whom nobody plays (arenaenemy), who have fixed points.
    int FightStandIn(int64_t attacker, int points, bool won);
    // The last ones against the player, the latest first.
    std::vector<ArenaAttack> AttacksOn(Player& player) const;

    // ---- for those who fight without a battle
    const std::vector<ArenaRecord>& All() const;
    bool CanBeAttacked(const ArenaRecord& record) const;  // has a team and no shield
    // How likely somebody is to win against who has so many points more.
    static double ChanceAgainst(int more);
    // Players get their rewards by mail.
    void EndDay();
    void EndSeason();  // every Monday

private:
    struct ArenaLadder& Ladder() const;
    std::vector<int64_t> Rewarded() const;
    World& _world;
};
