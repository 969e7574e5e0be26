/*
 * Checks how skills, strengthenings, conversions, monster pools and room sizes are looked up, each
 * test against rows it has filled in itself. Growth is another name for the fixture, which opens a
 * database in memory for every test, so the rows of one test don't reach the next. The lookups are
 * called as inherited members; changing a table between two calls, or comparing addresses, shows
 * whether a row was read anew or kept.
 */
#include <gmock/gmock.h>

#include "data/tables/Growth.h"
#include "data/tables/Skills.h"
#include "tests/data/TablesFixture.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;
using Growth = TablesTest;

TEST_F(Growth, SkillsAreReadOnceAndSharedAlsoWhenMissing) {
    Fill("skill", {"SkillId", "SkillLevel", "HarmRatio", "EffectName"}, {{10, 1, 1.25f, "100066"}});
    const SkillDataModel* first = SelectSkill(10, 1).get();
    ASSERT_TRUE(first);
    EXPECT_EQ(first->HarmRatio, 1.25f);
    // The list has five places, and those without a name hold empty strings.
    EXPECT_THAT(first->GetVFXId(), ElementsAre("100066", "", "", "", ""));
    EXPECT_FALSE(SelectSkill(10, 2));
    // The row becomes level 2 in the table, yet neither answer changes: level 1 is still the same
    // object and level 2 is still missing, since a miss is kept as well as a hit.
    sql.Update("skill", {"SkillLevel"}, {2}, {"SkillId"}, {10});
    EXPECT_EQ(SelectSkill(10, 1).get(), first);
    EXPECT_FALSE(SelectSkill(10, 2));
}

TEST_F(Growth, SkillsAreReadInPairs) {
    Fill("skill", {"SkillId", "SkillLevel"}, {{10, 1}, {10, 2}, {20, 1}, {20, 2}});
    auto found = [&](std::vector<int32_t> ids, std::vector<int32_t> levels) {
        std::vector<int> skills;
        for (auto& skill : SelectSkill(ids, levels)) skills.push_back(skill.SkillId * 10 + skill.SkillLevel);
        return skills;
    };
    // Ids and levels go together by position: 10 with 1 and 20 with 2, but not 10 with 2. The pair
    // 30 and 1 has no row, and the repeated 10 and 1 is found once.
    EXPECT_THAT(found({10, 20, 30, 10}, {1, 2, 1, 1}), UnorderedElementsAre(101, 202));
    // 20 has no level beside it and is passed over.
    EXPECT_THAT(found({10, 20}, {1}), ElementsAre(101));
    EXPECT_THAT(found({}, {}), ElementsAre());
}

TEST_F(Growth, StrengtheningsKeepTheOrderOfTheTable) {
    Fill("strengthen", {"StrengthenId", "OccupationId", "RarityId"},
         {{9, 7, 1}, {3, 7, 1}, {5, 7, 2}, {4, 7, 1}});
    std::vector<int> steps;
    for (auto& step : SelectStrengthen(7, 1)) steps.push_back(step.StrengthenId);
    // The rows aren't sorted by StrengthenId; 5 is left out for its rarity.
    EXPECT_THAT(steps, ElementsAre(9, 3, 4));
    // Equal addresses: both calls hand out the same list, not copies.
    EXPECT_EQ(&SelectStrengthen(7, 1), &SelectStrengthen(7, 1));
    EXPECT_TRUE(SelectStrengthen(8, 1).empty());
}

TEST_F(Growth, ConversionsAreFoundByTheirFourKeys) {
    Fill("monsterdecomposes", {"OccupationId", "RarityId", "Strength", "PayType", "ItemId1", "Quantity1"},
         {{7, 1, 2, 0, 101, 50}, {7, 1, 2, 3, 101, 60}});
    // The two rows share the other three keys, so the quantity 60 shows that PayType decides.
    EXPECT_THAT(SelectMonsterDecomposeS(7, 1, 2, 3)->GetItemIdAndQuantitys(),
                ElementsAre(RewardItem{101, 60}, RewardItem{}, RewardItem{}));
    EXPECT_FALSE(SelectMonsterDecomposeS(7, 1, 3, 0));
    EXPECT_EQ(SelectMonsterDecomposeSByOccupationIdAndStar(7, 1, 2).size(), 2u);
}

TEST_F(Growth, PoolsAreSortedAndRoomHasALargestSize) {
    Fill("monsterprobability", {"CachaponId", "MonsterId", "OrderBy"}, {{1, 11, 3}, {1, 12, 1}, {2, 13, 2}});
    auto pool = SelectMonsterProbabilityByCachaponId(1);
    ASSERT_EQ(pool.size(), 2u);
    // OrderBy 1 goes before 3, against the order in which the rows were filled in.
    EXPECT_EQ(pool[0].MonsterId, 12);

    EXPECT_EQ(SelectMonsterBackpackExpansionQuantityMax(), 0);
    Fill("monsterbackpackexpansion", {"BackpackQuantity"}, {{50}, {60}, {55}});
    EXPECT_EQ(SelectMonsterBackpackExpansionQuantityMax(), 60);
    // Sizes must match exactly; 52 isn't taken to a neighbouring 50 or 55.
    EXPECT_FALSE(SelectMonsterBackpackExpansion(52));
}

// Most of these are asked for seldom; a column misspelt in one would fail here.
TEST_F(Growth, WhatIsMissingIsNone) {
    EXPECT_TRUE(SelectEnergySkill().empty());
    EXPECT_FALSE(SelectStarupGrade(7, 1, 5));
    EXPECT_TRUE(SelectTransferOccupation(101, 1, 7).empty());
    EXPECT_FALSE(SelectByMonsterIdAndOccupationId(101, 7));
    EXPECT_FALSE(SelectFavorabilityExp(101, 1, 99));
    EXPECT_TRUE(SelectAllFavorabilityExp().empty());
    EXPECT_FALSE(SelectSoulStone(1, 51));
    EXPECT_FALSE(SelectMonsterDecomposeL(1, 1, 0, 0));
    EXPECT_TRUE(SelectMonsterDecomposeLByLevelAndRarityAndStar(1, 1, 0).empty());
    EXPECT_TRUE(SelectMonsterCall(10).empty());
    EXPECT_FALSE(SelectMonsterCPIndex(34));
    EXPECT_TRUE(SelectMonsterCPIndexAll().Empty());
}

}  // namespace
