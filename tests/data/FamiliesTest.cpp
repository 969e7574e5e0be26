/*
 * Exercises the table query functions against small tables that the tests write with Fill, naming
 * just the columns they need. Columns left out read back as zero or empty text, and several
 * expectations rest on that. A query is then called and its rows, order, or absence of a result
 * are compared with what was filled in. The shared fixture also gathers reported errors in a
 * string, so a test can check what was reported and how often.
 */
#include <gmock/gmock.h>

#include "data/tables/CollectionBook.h"
#include "data/tables/Dispatches.h"
#include "data/tables/Equipment.h"
#include "data/tables/Events.h"
#include "data/tables/Guilds.h"
#include "data/tables/Items.h"
#include "data/tables/Shop.h"
#include "data/tables/Stages.h"
#include "data/tables/Tasks.h"
#include "data/tables/Texts.h"
#include "engine/core/Log.h"
#include "tests/data/TablesFixture.h"

namespace {

using testing::ElementsAre;
using testing::Field;

class Families : public TablesTest {
protected:
    // The sink holds a pointer to this fixture, so it must be replaced before log is destroyed.
    // The destructor body does that, since it runs before the members go. One newline per message
    // lets a test count reports by counting line ends.
    Families() {
        SetErrorSink([this](const std::string& message) { log += message + "\n"; });
    }
    ~Families() override { SetErrorSink({}); }
    std::string log;
};

// True means the text is allowed. A stored word forbids a text that contains it anywhere, with
// case respected, so "BAD WORD" passes. The empty word in row 3 must match nothing, or every text
// would be refused. Quotes are compared as ordinary characters: "it's me" is refused for
// containing "it's", while "' OR 1=1 --" passes.
TEST_F(Families, WordsAreForbiddenAnywhereInAText) {
    Fill("disabletext", {"Id", "Text"}, {{1, "壞"}, {2, "bad word"}, {3, ""}, {4, "it's"}, {5, "😈"}});
    struct {
        const char* text;
        bool allowed;
    } cases[] = {
        {"", true},      {"好人", true},     {"很壞的人", false}, {"a bad word!", false},
        {"a bad", true}, {"BAD WORD", true}, {"it's me", false},  {"' OR 1=1 --", true},
        {"me 😈", false}, {"me 😀", true},
    };
    for (auto& c : cases) EXPECT_EQ(SelectDisableText(c.text), c.allowed) << c.text;
    EXPECT_TRUE(SelectDisableText(std::string(100'000, 'x')));
}

TEST_F(Families, ARowWithABadTimeSpoilsNoOther) {
    Fill("activetask", {"TaskId", "ServerId", "StarTime", "EndTime", "OrderBy"},
         {{40001, 1, "2096/01/05 10:00:00", "2096/02/05 10:00:00 000", 7},
          {40002, 1, " 2096/01/05 10:00:00 250", "2096/02/05 10:00:00 000", 8}});
    // Task 40001 has a start time without milliseconds, which does not parse, so it is dropped and
    // reported. Task 40002 has a leading space, which is tolerated.
    auto all = SelectAllActiveTask();
    ASSERT_EQ(all.Count(), 1);
    EXPECT_EQ(all.At(40002).StartTime, DateTime(2096, 1, 5, 10) + TimeSpan::FromMilliseconds(250));
    EXPECT_EQ(all.At(40002).OrderBy, 8);
    EXPECT_THAT(log, testing::HasSubstr("activetask.StarTime"));
    // Reading the same bad row again must add no second message; the count of line ends stays at
    // 1.
    SelectAllActiveTask();
    EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;

    // Asked for singly, the bad row still comes back, but filled only up to the failing column:
    // TaskId is set, while EndTime and OrderBy keep their defaults although their cells are good.
    auto spoilt = SelectActiveTask(40001, 1);
    EXPECT_EQ(spoilt->TaskId, 40001);
    EXPECT_EQ(spoilt->EndTime, DateTime());
    EXPECT_EQ(spoilt->OrderBy, 0);
}

// Both "0" and an empty cell stand for an open time and give the default value. Other text that
// fails to parse, such as "soon" or an hour of 25, makes the whole row come back as nothing,
// unlike the partly filled active task above.
TEST_F(Families, SomeTimesMayBeLeftOpen) {
    Fill("sendspeedupcost", {"SendId", "DiscountStart", "DailyDiscountStart", "DailyDiscountEnd"},
         {{1, "0", "", "18:30:00 000"}, {2, "soon", "0", "0"}, {3, "", "0", "25:00:00 000"}});
    auto cost = SelectSendSpeedUpCost(1);
    ASSERT_TRUE(cost);
    EXPECT_EQ(cost->DiscountStart, DateTime());
    EXPECT_EQ(cost->DailyDiscountEnd, TimeSpan::FromHours(18.5));
    EXPECT_FALSE(SelectSendSpeedUpCost(2));
    EXPECT_FALSE(SelectSendSpeedUpCost(3));
}

TEST_F(Families, TasksAreMappedByTheirIdAlone) {
    Fill("task", {"TaskId", "ServerId", "TaskType"}, {{10001, 1, 1}, {10001, 2, 2}});
    EXPECT_EQ(SelectTask(10001, 2)->TaskType, 2);
    EXPECT_EQ(SelectTask(10001, 3), nullptr);
    // The single lookup uses task and server, but the full map is keyed by TaskId alone, so the
    // two rows for 10001 collide and the call throws.
    EXPECT_THROW(SelectAllTask(), ArgumentException);
}

TEST_F(Families, GrailsHaveGoalsAndRewardsWithoutEmptyPlaces) {
    Fill("grailtask",
         {"GrailId", "ServerGoal", "PersonalGoal", "RewardItemId1", "RewardQuantity1", "RewardItemId2"},
         {{3, 100, 5, 201, 10, 202}});
    auto grail = SelectAllGrailTasks().at(0);
    EXPECT_EQ(grail.RewardId, 3);
    // Both goals must be reached, and reaching one exactly is enough: 100 and 5 pass, while one
    // less on either side fails.
    EXPECT_TRUE(grail.Condition.IsMet(100, 5));
    EXPECT_FALSE(grail.Condition.IsMet(99, 5));
    EXPECT_FALSE(grail.Condition.IsMet(100, 4));
    // Item 202 has no quantity column, so its quantity is zero and the place is left out.
    EXPECT_THAT(grail.Rewards(), ElementsAre(RewardItem{201, 10}));
}

TEST_F(Families, GuildRanksFallIntoBandsAndPeriodsIncludeTheirEnds) {
    Fill("guildsendreward", {"RewardId", "SendType", "StartListId", "EndListId", "RewardItemId1"},
         {{1, 3, 1, 1, 11}, {1, 3, 2, 10, 12}, {1, 4, 2, 10, 13}, {2, 3, 2, 10, 14}});
    struct {
        int ranking, item;
    } cases[] = {{1, 11}, {2, 12}, {10, 12}, {11, 0}};
    // Bands include both ends: ranks 2 and 10 give item 12, and rank 11 gives no row. The SendType
    // 4 row covers the same ranks, so the weekly query has to filter by type to return at most one
    // row.
    for (auto& c : cases) {
        auto rows = SelectGuildSendRewardWeekly(1, c.ranking);
        EXPECT_EQ(rows.empty() ? 0 : rows[0].GetRewardItemSets()[0].ItemId, c.item) << c.ranking;
        EXPECT_LE(rows.size(), 1u);
    }
    EXPECT_EQ(SelectGuildSendReward(1).size(), 3u);

    Fill("guildschedule", {"GuildBattleId", "StartTime", "EndTime"},
         {{5, "2026/01/01 00:00:00 000", "2026/01/07 23:59:59 999"}, {6, "2026/01/08 00:00:00 000", {}}});
    EXPECT_EQ(SelectGuildSchedule(DateTime(2026, 1, 1)).size(), 1u);
    // One millisecond before 8 January is 23:59:59 999 on the 7th, the last moment of battle 5.
    // Battle 6 has no end time and is not returned even at its own start.
    EXPECT_EQ(SelectGuildSchedule(DateTime(2026, 1, 8) - TimeSpan::FromMilliseconds(1)).size(), 1u);
    EXPECT_EQ(SelectGuildSchedule(DateTime(2026, 1, 8)).size(), 0u);
}

TEST_F(Families, BattlesReadTheRowsOfAllModesAlike) {
    Fill("guildstage", {"GuildStageId", "MonsterId", "SizeScale", "EquipId2", "EquipIdFluxing2", "TimeLimit"},
         {{9, 11101, 1.5f, 77, 3, 60}});
    auto boss = SelectGuildStage(9);
    // These references point into boss, which must outlive them. Through them GuildStageId reads
    // as StageId, and EquipId2 is found at index 1 because the list counts from zero.
    IStageData& stage = *boss;
    IEnemyData& enemy = *boss;
    EXPECT_EQ(stage.StageId, 9);
    EXPECT_EQ(stage.TimeLimit, 60);
    EXPECT_EQ(enemy.MonsterId, 11101);
    EXPECT_EQ(enemy.SizeScale, 1.5f);
    EXPECT_EQ(enemy.GetEquipDatas().at(1).EquipId, 77);
    EXPECT_EQ(StageInfoData(stage).TimeLimit, 60);

    Fill("gametrain", {"StageId", "SetPoint", "TeamType", "Level"},
         {{3, 1, 0, 5}, {3, 1, 1, 6}, {4, 1, 1, 7}});
    // Two rows share stage 3 and set point 1; only the one with TeamType 1 is returned, hence
    // level 6.
    auto trained = SelectGameTrain(3, 1);
    ASSERT_EQ(trained.size(), 1u);
    EXPECT_EQ(trained[0].Level, 6);
    EXPECT_EQ(trained[0].GetEquipDatas().size(), 1u);

    Fill("hellstage", {"StageId", "RainstoneLv", "RewardItemId2", "RewardQuantity2"}, {{1, 4, 201, 30}});
    auto hell = SelectHellStage(1);
    EXPECT_EQ(hell->RainstoneLv, 4);
    EXPECT_EQ(StageInfoData(*hell).RainstoneLv, 4);
    // Empty reward places are kept here, so position still matters, unlike the grail rewards.
    EXPECT_THAT(hell->GetItemDataEnumerable(), ElementsAre(RewardItem{}, RewardItem{201, 30}, RewardItem{}));

    Fill("stagebonus", {"StageId", "StageType", "BonusType", "BonusValue", "ItemId1", "Quantity1"},
         {{1, 1, 1, 0.5f, 1001, 2}});
    EXPECT_EQ(SelectStageBonus(1, 1)->BonusItemId(), 1001);
    EXPECT_EQ(SelectStageBonus(1, 1)->BonusValue, 0.5f);
    EXPECT_EQ(SelectStageBonus(1, 2), nullptr);
}

TEST_F(Families, IslandsAreListedOnceInOrder) {
    Fill("stageinfo", {"StageId", "IslandsId"}, {{1, 102}, {2, 0}, {3, 101}, {4, 101}});
    Fill("hellstage", {"StageId", "IslandsId"}, {{1, 0}, {2, 205}, {3, 201}});
    // Ids come back distinct and ascending. Island 0 is left out for ordinary stages but kept for
    // hell stages.
    EXPECT_THAT(SelectStageInfoIslandsIds(), ElementsAre(101, 102));
    EXPECT_THAT(SelectHellStageIslandsIds(), ElementsAre(0, 201, 205));
    // With no rows filled in yet, the maximum is 0 rather than an error.
    EXPECT_EQ(SelectSendLimitMax(), 0);
    Fill("sendlimitcost", {"SendLimit"}, {{3}, {5}, {4}});
    EXPECT_EQ(SelectSendLimitMax(), 5);
}

TEST_F(Families, ListsForPlayersComeInTheirOrder) {
    Fill("itemexchange", {"ItemId", "SequenceId"}, {{1, 3}, {1, 1}, {2, 1}, {1, 2}});
    Fill("giftpackprobability", {"ItemId", "RewardItemId", "OrderId"}, {{1, 10, 2}, {1, 11, 1}});
    EXPECT_THAT(SelectItemExchange(1), ElementsAre(Field(&ItemExchangeDataModel::SequenceId, 1),
                                                   Field(&ItemExchangeDataModel::SequenceId, 2),
                                                   Field(&ItemExchangeDataModel::SequenceId, 3)));
    EXPECT_THAT(SelectGiftPackProbability(1),
                ElementsAre(Field(&GiftPackProbabilityDataModel::RewardItemId, 11),
                            Field(&GiftPackProbabilityDataModel::RewardItemId, 10)));
}

TEST_F(Families, SuitsNameTheirPiecesAndEffects) {
    Fill("equipmentsuit", {"EquipSuitId", "EquipId1", "EquipId3", "EquipId4", "SuitVFXId0", "SuitVFXId9"},
         {{1, 31, 33, -1, "glow", "blaze"}});
    auto suit = SelectEquipMentSuit().at(0);
    // Unset pieces are skipped whether the cell is zero, like EquipId2, or -1, like EquipId4.
    EXPECT_THAT(suit.GetEqIDs(), ElementsAre(31, 33));
    EXPECT_EQ(suit.GetSuitVFX(0), "glow");
    // An unfilled effect from 0 to 9 is empty text; an index outside that range gives nullopt. The
    // full list keeps all ten places.
    EXPECT_EQ(suit.GetSuitVFX(3), "");
    EXPECT_EQ(suit.GetSuitVFX(9), "blaze");
    EXPECT_EQ(suit.GetSuitVFX(10), std::nullopt);
    EXPECT_EQ(suit.GetSuitVFX(-1), std::nullopt);
    EXPECT_THAT(suit.GetSuitVFXs(), ElementsAre("glow", "", "", "", "", "", "", "", "", "blaze"));
}

TEST_F(Families, KeysAreGivenInTheirOwnOrder) {
    Fill("illustratedbookoccupation", {"MonsterId", "RarityId", "OccupationId", "OrderId"}, {{1, 2, 3, 9}});
    Fill("playerhead", {"ItemId", "MonsterId", "RarityId", "OccupationId"}, {{2501, 1, 2, 3}});
    // The first two lookups take monster, occupation, rarity, while SelectPlayerHeadOf takes
    // monster, rarity, occupation. All are plain numbers, so a swapped pair still compiles and
    // merely finds nothing.
    EXPECT_EQ(SelectIllustratedBookOccupation(1, 3, 2)->OrderId, 9);
    EXPECT_EQ(SelectIllustratedBookOccupation(1, 2, 3), nullptr);
    EXPECT_EQ(SelectPlayerHeadByMonster(1, 3, 2)->ItemId, 2501);
    EXPECT_EQ(SelectPlayerHeadByMonster(1, 2, 3), nullptr);
    EXPECT_EQ(SelectPlayerHeadOf(1, 2, 3)->ItemId, 2501);
}

TEST_F(Families, ARarityOfTheBookKnowsItsTab) {
    Fill("illustratedbookarms", {"Id", "Arms"}, {{1, 2}, {2, 3}});
    Fill("illustratedbookrarity", {"Id", "IllustratedBookArmsId"}, {{11, 1}, {21, 2}, {22, 2}});
    // The lookup takes two steps: rarity 22 points to arms row 2, whose Arms is 3. An unknown id
    // gives an empty list.
    ASSERT_EQ(SelectIllustratedBookArmsByBookId(22).size(), 1u);
    EXPECT_EQ(SelectIllustratedBookArmsByBookId(22)[0].Arms, 3);
    EXPECT_TRUE(SelectIllustratedBookArmsByBookId(99).empty());
}

}  // namespace
