/*
 * Checks what holds for the tables as a whole: their declarations, the parameters, doubled keys
 * and databases that lack a part. The first test goes through all declared tables, so a new one is
 * covered without a change here. The others fill or damage single tables and look at what the
 * lookups make of it.
 */
#include "data/tables/Growth.h"
#include "data/tables/Monsters.h"
#include "data/tables/Stages.h"
#include "tests/data/TablesFixture.h"

using namespace Zavel::Data;

namespace {

using Tables = TablesTest;

TEST_F(Tables, EveryTableHasItsKeyAmongItsColumns) {
    EXPECT_FALSE(TableData::All().empty());
    for (auto* table : TableData::All())
        for (std::string_view key : table->PrimaryKey)
            EXPECT_TRUE(table->Column(key)) << table->TableName << "." << key;
}

TEST_F(Tables, ParametersAreReadAnewAndMustExist) {
    // Spaces around a number do no harm, and of two rows with one key the later one counts. A
    // value that is empty and a key that is absent fail in different ways.
    Fill("clientrparameter", {"Key", "Value"},
         {{"ReleasesPort", " 8010 "},
          {"MainLineMaxStage", "100"},
          {"MainSceneId", ""},
          {"Monster.Defender.EnemyATK", "1.5"},
          {"ReleasesHost", "127.0.0.1"},
          {"ReleasesHost", "10.0.0.1"}});
    EXPECT_EQ(ServerPort(), 8010);
    EXPECT_EQ(ServerHost(), "10.0.0.1");
    EXPECT_EQ(EnemyATK(), 1.5f);
    EXPECT_EQ(MainLineMaxStage(), 100);
    // Parameters aren't kept like skills, so the change shows in the next call.
    sql.Update("clientrparameter", {"Value"}, {"200"}, {"Key"}, {"MainLineMaxStage"});
    EXPECT_EQ(MainLineMaxStage(), 200);
    EXPECT_THROW(MainSceneId(), FormatException);
    EXPECT_THROW(HellMainLineMaxStage(), KeyNotFoundException);
}

TEST_F(Tables, TwoRowsWithOneKeyAreRefusedWhereRowsAreMapped) {
    // The table itself takes both rows; the refusal comes when they are put into a map by level
    // and rarity.
    Fill("MonsterLevel", {"Level", "RarityId"}, {{1, 2}, {1, 2}});
    EXPECT_THROW(SelectMonsterLevelAll(), ArgumentException);
}

TEST_F(Tables, AnotherServersNeedNotHaveWhatOnlyOurServerHas) {
    // Takes away a column and a whole table after the fixture has made them. The lookups must do
    // without: Life falls back to 1, and no monster is held back as yet to come.
    sql.ExecuteReader("ALTER TABLE gametrain DROP COLUMN Life", {});
    sql.ExecuteReader("DROP TABLE monsterarrival", {});
    Fill("gametrain", {"StageId", "SetPoint", "TeamType", "TargetPower"}, {{3, 1, 1, 60}});
    Fill("monsterbase", {"Id"}, {{11101}});
    auto enemies = SelectGameTrain(3, 1);
    ASSERT_EQ(enemies.size(), 1u);
    EXPECT_EQ(enemies[0].Life, 1) << "as much as usual";
    EXPECT_EQ(enemies[0].TargetPower, 60);
    auto kinds = SelectAllMonsterIdMonsterBase();
    EraseMonstersToCome(kinds, 1, &MonsterBaseDataModel::Id);
    EXPECT_EQ(kinds.size(), 1u) << "they were always there";
}

}  // namespace
