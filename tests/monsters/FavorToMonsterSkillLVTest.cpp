/*
 * Looks up, by a monster's favour level, the level of its skills and the highest level it can
 * reach, on a small table.
 */
#include "framework/Exceptions.h"
#include "monsters/FavorToMonsterSkillLV.h"
#include "tests/data/TablesFixture.h"

TEST_F(TablesTest, FavourTellsTheLevelOfSkills) {
    std::vector<ValueList> rows;
    for (int level = 1; level <= 10; ++level) rows.push_back({12001, 2, level, 100 + level, 10 + level / 10});
    Fill("favorabilityexp", {"MonsterId", "RarityId", "Level", "SkillLevel", "MaxLevel"}, rows);
    // The skill level comes from the row before: favour 5 reads row 4, hence 104. The maximum
    // comes from the level's own row, so 10 already gives 11.
    struct {
        int favour, skill, highest;
    } cases[] = {{1, 101, 10}, {5, 104, 10}, {10, 109, 11}, {11, 110, 11}};
    for (auto& c : cases) {
        EXPECT_EQ(FavorToMonsterSkillLV::ConvertToMonsterSkillLevel(12001, 2, c.favour), c.skill);
        EXPECT_EQ(FavorToMonsterSkillLV::GetFavorLevelMax(12001, 2, c.favour), c.highest);
    }
    EXPECT_THROW(FavorToMonsterSkillLV::ConvertToMonsterSkillLevel(12001, 3, 1), Zavel::ZVException);
    EXPECT_THROW(FavorToMonsterSkillLV::GetFavorLevelMax(12009, 2, 12), Zavel::ZVException);
}
