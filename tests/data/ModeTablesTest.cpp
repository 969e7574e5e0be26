/*
 * Checks the tables behind the arena, the tower, the altar and the daily challenge. Each test
 * fills the few rows it needs through the fixture and then asks the inherited lookups for them,
 * with neighbouring rows added that must not be found. Where several modes share an interface for
 * stages, rewards or enemies, the rows are read through that interface, so that all of them must
 * fill it in the same way.
 */
#include <gmock/gmock.h>

#include "data/tables/Modes.h"
#include "tests/data/TablesFixture.h"

namespace {

using testing::ElementsAre;
using Modes = TablesTest;

TEST_F(Modes, SeasonsLastFromTheirFirstToTheirLastMillisecond) {
    // Both ends belong to a season. Seasons 1 and 4 overlap in the first half of January, and the
    // third row has times that can't be read, so it must never turn up and must not stop the
    // search either.
    Fill("arenaschedule", {"StartTime", "EndTime", "ArenaId"},
         {{"2026/01/01 00:00:00 000", "2026/01/31 23:59:59 999", 1},
          {"2026/02/01 00:00:00 000", "2026/02/28 23:59:59 999", 2},
          {"soon", "", 3},
          {"2025/12/01 00:00:00 000", "2026/01/15 23:59:59 999", 4}});  // the first in the table goes first
    // The times sit on the edges: the last millisecond before season 4, the first and last of
    // season 1, the first of season 2 and the first after it.
    struct {
        const char* time;
        std::vector<int> seasons;
    } cases[] = {
        {"2025/11/30 23:59:59 999", {}},  {"2026/01/01 00:00:00 000", {1, 4}},
        {"2026/01/31 23:59:59 999", {1}}, {"2026/02/01 00:00:00 000", {2}},
        {"2026/03/01 00:00:00 000", {}},
    };
    for (auto& c : cases) {
        std::vector<int> seasons;
        for (auto& season : SelectArenaSchedule(DateTime::ParseExact(c.time, "yyyy/MM/dd HH:mm:ss fff")))
            seasons.push_back(season.ArenaId);
        EXPECT_EQ(seasons, c.seasons) << c.time;
    }
}

TEST_F(Modes, ArenaRewardsGoByBandsOfPlaces) {
    // RewardType 1 is given daily and 2 weekly, and both ends of a band count: place 9 still
    // belongs to 1 to 9, and place 10 already to 10 to 100.
    Fill("arenareward", {"ArenaId", "RewardType", "StartListId", "EndListId"},
         {{1, 1, 1, 9}, {1, 1, 10, 100}, {1, 2, 1, 100}, {2, 1, 1, 100}});
    auto daily = [&](int ranking) {
        auto rows = SelectArenaRewardDaily(1, ranking);
        // 0 stands for no row, as no band begins there.
        return rows.empty() ? 0 : rows.at(0).StartListId;
    };
    EXPECT_EQ(daily(9), 1);
    EXPECT_EQ(daily(10), 10);
    EXPECT_EQ(daily(101), 0);
    EXPECT_EQ(SelectArenaRewardWeekly(1, 10).size(), 1u);
    // Both types of arena 1, without the row of arena 2.
    EXPECT_EQ(SelectArenaReward(1).size(), 3u);
}

TEST_F(Modes, TheFirstOpponentOfATierStandsForIt) {
    Fill("arenaenemy", {"Id", "RankId", "StageId"}, {{5, 6, 50}, {4, 6, 40}});
    // Two rows share the tier 6. The one that comes first in the table is taken, although its Id
    // is the higher one.
    EXPECT_EQ(SelectArenaEnemyinfo(6)->StageId, 50);
    EXPECT_FALSE(SelectArenaEnemyinfo(0));
    EXPECT_EQ(SelectArenaEnemy(4, 6)->StageId, 40);
}

TEST_F(Modes, FloorsComeInTheOrderOfTheTable) {
    Fill("towerreward", {"LayerId", "RewardId", "RewardItemId1", "RewardQuantity1", "TimeLimit"},
         {{3, 1, 101, 5, 90}, {2, 1, 101, 4, 90}, {1, 1, 101, 3, 90}, {1, 2, 0, 0, 60}});
    std::vector<int> layers;
    // The argument is compared with RewardId, so the second row of layer 1 is left out.
    for (auto& floor : SelectTowerReward(1)) layers.push_back(floor.LayerId);
    EXPECT_THAT(layers, ElementsAre(3, 2, 1));

    // Layer 1 has a row for each RewardId; 90 rather than 60 shows that the right one was taken.
    // StageId stays 0 although the layer is 1.
    std::shared_ptr<IStageData> stage = SelectTowerReward(1, 1);
    EXPECT_EQ(stage->TimeLimit, 90);
    EXPECT_EQ(stage->StageId, 0);
    // The stage interface doesn't lead to the rewards by itself. The cast goes by the real type of
    // the object and gives null if that type has no rewards.
    auto* rewards = dynamic_cast<IRewardItem*>(stage.get());
    ASSERT_TRUE(rewards);
    EXPECT_THAT(rewards->GetItemDataEnumerable(), ElementsAre(RewardItem{101, 3}, RewardItem{}));
}

TEST_F(Modes, EnemiesAreReadAlikeInEveryMode) {
    ValueList enemy{9, 3, 101, 1.25f, 11, 2, 16, 5, 7'000};
    // The three tables differ only in the name of the column that holds the stage, so one row of
    // values serves them all.
    auto fill = [&](const char* table, const char* stage) {
        Fill(table,
             {stage, "SetPoint", "MonsterId", "Strength", "EquipId1", "EquipIdFluxing1", "EquipId6",
              "EquipIdFluxing6", "TargetPower"},
             {enemy});
    };
    fill("towerstage", "LayerId");
    fill("altarstage", "AltarId");
    fill("dailychallengeenemy", "StageId");
    // The lists are kept in variables because the loop below works with the addresses of their
    // first rows.
    auto tower = SelectTowerStagetByLayerId(9);
    auto altar = SelectAltarStage(9);
    auto daily = SelectDailyChallengeEnemyByStageId(9);
    for (const IEnemyData* found :
         std::initializer_list<IEnemyData*>{&tower.at(0), &altar.at(0), &daily.at(0)}) {
        EXPECT_EQ(found->SetPoint, 3);
        EXPECT_EQ(found->Strength, 1.25f);
        EXPECT_EQ(found->TargetPower, 7'000);
        auto equipment = found->GetEquipDatas();
        // All six places are given, empty ones too, so a position in the list is the place of the
        // equipment: EquipId6 is found at index 5 and isn't moved up behind the first.
        ASSERT_EQ(equipment.size(), 6u);
        EXPECT_EQ(equipment[0].EquipId, 11);
        EXPECT_EQ(equipment[1].EquipId, 0);
        EXPECT_EQ(equipment[5].EquipIdFluxing, 5);
    }
}

TEST_F(Modes, TheDailyChallengeKeepsItsBonusApart) {
    Fill("dailychallengestage",
         {"StageId", "BonusType", "BonusValue", "RewardItemId1", "RewardQuantity1", "RewardItemId3",
          "RewardQuantity3", "BattleMusicId"},
         {{5, 1, 0.5f, 101, 10, 2001, 2, 11001}});
    auto stage = SelectDailyChallengeStage(5);
    EXPECT_EQ(stage->BattleMusic, 11001);
    // The third reward is the bonus. It is asked for by calls that answer in floats, is left out
    // of the ordinary list and comes last in the full one.
    EXPECT_EQ(stage->BonusItemId(), 2001.f);
    EXPECT_EQ(stage->BonusItemQuantity(), 2.f);
    EXPECT_THAT(stage->GetItemDataEnumerable(), ElementsAre(RewardItem{101, 10}, RewardItem{}));
    EXPECT_THAT(stage->GetAllItemDataEnumerable(),
                ElementsAre(RewardItem{101, 10}, RewardItem{}, RewardItem{2001, 2}));
}

// Most of these are asked for seldom; a column misspelt in one would fail here.
TEST_F(Modes, WhatIsMissingIsNone) {
    EXPECT_TRUE(SelectTowerSchedule(DateTime(2026, 1, 1)).empty());
    EXPECT_TRUE(SelectTowerStage().empty());
    EXPECT_FALSE(SelectTowerReachReward(1));
    EXPECT_TRUE(SelectTowerReachRewardAll().empty());
    EXPECT_FALSE(SelectAltarDefine(1));
    EXPECT_FALSE(SelectAltarReward(1));
    EXPECT_FALSE(SelectDailyChallenge(0));
    EXPECT_FALSE(SelectDareReward(11000));
    EXPECT_FALSE(SelectMaterialActive(1));
    EXPECT_TRUE(SelectAllMaterialActive().empty());
}

}  // namespace
