// How hard the tower, the daily challenge and the material stages are: nobody is let in too early, and nobody
// is done with them at once.
#include "data/tables/Modes.h"
#include "data/tables/StageBonus.h"
#include "data/tables/Stages.h"
#include "tests/battle/DuelFixture.h"

TEST_F(DuelTest, MaterialStagesOpenWhenTheyCanBeWon) {
    BattleSetting::StageType = BattleSetting::Material;
    for (const auto& stage : SelectAllMaterialActive()) {
        auto enemies = OpponentsOf(SelectGameStage(stage.StageId));
        int seconds = SelectStageInfo(stage.StageId)->TimeLimit;
        // One stage past the limit must win and a third of the limit must lose, so the limit
        // cannot be far off in either direction. The division drops the remainder: a limit of 50
        // is tried with 51 and with 16.
        EXPECT_TRUE(Wins(TeamAt(stage.LimitStage + 1), enemies, seconds)) << stage.ActiveId;
        EXPECT_FALSE(Wins(TeamAt(stage.LimitStage / 3), enemies, seconds)) << stage.ActiveId;
    }
}

TEST_F(DuelTest, TheDailyChallengeOpensWhenItCanBeWonWithItsBonus) {
    BattleSetting::StageType = BattleSetting::Daily_Challenge;
    auto power = [](const Opponents& team) {
        int64_t sum = 0;
        for (const auto& member : team)
            sum += MonsterBattlePower::MonsterFullAP(*member.monster, member.equipment);
        return int32_t(sum);
    };
    for (int id = 1; id <= 14; ++id) {
        auto enemies = OpponentsOf(SelectDailyChallengeEnemyByStageId(id));
        auto stage = SelectDailyChallengeStage(id);
        auto team = TeamAt(71);
        EXPECT_TRUE(Wins(team, enemies, stage->TimeLimit)) << id;
        // The team that wins must also stay within the ceiling reckoned from its enemies' power. A
        // stage without a ceiling counts as 0 here, which a team with power exceeds, so it fails.
        EXPECT_LE(power(team), PowerCeiling(*stage, power(enemies)).value_or(0)) << id;
        EXPECT_FALSE(Wins(TeamAt(45), enemies, stage->TimeLimit)) << id;
    }
}

// Only the rarest may climb it, six at most.
TEST_F(DuelTest, TheTowerGrowsWithItsClimbers) {
    BattleSetting::StageType = BattleSetting::MagicTower;
    // Keeps members of rarity 3 and up, then repeats them from the front until there are enough:
    // two left for a wanted five become 0, 1, 0, 1, 0. If none is left, at() throws.
    auto climbers = [](int stage, size_t count) {
        Opponents team = TeamAt(stage);
        std::erase_if(team, [](const auto& member) { return member.monster->RarityId < 3; });
        for (size_t i = 0; team.size() < count; ++i) team.push_back(team.at(i));
        team.resize(count);
        return team;
    };
    auto wins = [&](int stage, size_t count, int floor) {
        return Wins(climbers(stage, count), OpponentsOf(SelectTowerStagetByLayerId(floor)),
                    SelectTowerReward(floor, 1)->TimeLimit);
    };
    struct {
        int stage;
        size_t count;
        // The first floor must be won and the second lost; 0 means that no losing floor is
        // checked.
        int wins, loses;
    } cases[] = {
        {101, 1, 5, 60}, {101, 4, 50, 110}, {140, 4, 85, 140}, {200, 5, 150, 200}, {260, 6, 200, 0},
    };
    for (auto& c : cases) {
        EXPECT_TRUE(wins(c.stage, c.count, c.wins)) << c.stage << ", floor " << c.wins;
        if (c.loses) EXPECT_FALSE(wins(c.stage, c.count, c.loses)) << c.stage << ", floor " << c.loses;
    }
}

// Whichever kind it meets, a team that is clearly stronger wins; else players ask what power is for.
TEST_F(DuelTest, NoKindIsMuchStrongerThanItsPowerSays) {
    constexpr int kKinds = 27, kSprout = 120001;
    auto team = [](int count, int level, auto kind) {
        Opponents sprouts;
        for (int i = 0; i < count; ++i)
            sprouts.push_back({i + 1, MakeMonster(12001 + kind(i), 1, kSprout, level, 0, 1, 1), {}});
        return sprouts;
    };
    auto power = [](const Opponents& members) {
        int64_t sum = 0;
        for (const auto& member : members) sum += MonsterBattlePower::MonsterFullAP(*member.monster, {});
        return double(sum);
    };
    for (int kind = 0; kind < kKinds; ++kind) {
        Opponents enemies = team(6, 20, [=](int) { return kind; }), ours;
        // Starts with an empty team of power 0 and raises the level until ours has at least 1.25
        // times their power, so enemies of 1000 meet the first level that reaches 1250. Steps of 5
        // through 27 kinds give our nine members kinds 0, 5, 10, 15, 20, 25, 3, 8 and 13, all
        // different.
        for (int level = 1; power(ours) < 1.25 * power(enemies); ++level)
            ours = team(9, level, [](int i) { return 5 * i % kKinds; });
        EXPECT_TRUE(Wins(ours, enemies, 90)) << 12001 + kind;
    }
}
