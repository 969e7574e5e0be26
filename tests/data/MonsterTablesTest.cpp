/*
 * Checks how a monster's stats are put together from its kind, its occupation and its level, and
 * how powers and shown numbers follow from them. The fixture fills two kinds, two occupations and
 * two levels before each test, with values chosen so that growth leaves fractions. SelectMonster
 * brings the three tables together: a missing kind or occupation gives null, while a missing level
 * only costs its experience.
 */
#include <gmock/gmock.h>

#include "data/tables/Monsters.h"
#include "tests/data/TablesFixture.h"

namespace {

using testing::ElementsAre;

class MonsterTables : public TablesTest {
protected:
    MonsterTables() {
        Fill("monsterbase", {"Id", "Type", "SkillId"}, {{101, 1, 900}, {102, 2, 901}});
        Fill("occupationbase",
             {"Id", "RarityId", "Star", "SizeScale", "Arms", "HP", "HPGrowing", "ATK", "ATKGrowing", "DEF",
              "DR", "MS", "AttackId", "SkillId1", "SkillId10"},
             {{7, 2, 0, 1.2f, 3, 1001, 10.5f, 55, 0.3f, 7, 0.125f, 0.0005f, 800, 801, 810},
              {6, 1, 0, 1.f, 3, 10, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0}});
        Fill("MonsterLevel", {"Level", "RarityId", "EXP", "Money"}, {{1, 2, 30, 400}, {2, 2, 31, 401}});
    }
};

TEST_F(MonsterTables, StatsGrowWithLevelAndStrengthAndAreCut) {
    // Growth counts from level 1 and the result is multiplied by the strength, then cut: level 2
    // has 1001 + 10.5 = 1011 life, and half strength makes 500 of 500.5. Level 0 goes one step
    // below the base, to 990. In the last case life is as exact as a float allows, while attack
    // and defence stop at the largest int. Experience isn't multiplied, and is 0 for levels
    // without a row.
    struct {
        int level;
        float strength;
        int64_t hp;
        int atk, def, exp;
    } cases[] = {
        {1, 1, 1001, 55, 7, 30},
        {2, 1, 1011, 55, 7, 31},
        {11, 1, 1106, 58, 7, 0},
        {1, 0.5f, 500, 27, 3, 30},
        {1, 0, 0, 0, 0, 30},
        {0, 1, 990, 54, 7, 0},
        {1, 1e12f, 1'000'999'976'173'568, INT32_MAX, INT32_MAX, 30},
    };
    for (auto& c : cases) {
        auto stats = SelectMonster(101, 2, 7, c.level, 0, 1.2f, c.strength);
        ASSERT_TRUE(stats);
        EXPECT_EQ(stats->RoleHP, c.hp) << c.level << " " << c.strength;
        EXPECT_EQ(stats->RoleATK, c.atk);
        EXPECT_EQ(stats->RoleDEF, c.def);
        EXPECT_EQ(stats->LevelEXP, c.exp);
        // Twelve places: the attack, the skill of the monster's kind, then SkillId1 to SkillId10,
        // with 0 where there is none.
        EXPECT_THAT(stats->GetSkillIds(), ElementsAre(800, 900, 801, 0, 0, 0, 0, 0, 0, 0, 0, 810));
    }
}

TEST_F(MonsterTables, LevelsCostNothingBeyondTheLast) {
    EXPECT_EQ(ConvertLevelExp(2, 2), 31);
    EXPECT_EQ(ConvertLevelMoney(2, 2), 401);
    EXPECT_EQ(ConvertLevelMoney(3, 2), 0);
}

TEST_F(MonsterTables, StatsBelongToTheCallerAndTheirRowsAreKept) {
    SelectMonster(101, 2, 7, 1, 0, 1.2f, 1)->RoleHP = 5;
    // This miss has to happen before the tables change, because the last line relies on its being
    // kept.
    EXPECT_EQ(SelectMonster(999, 2, 7, 1, 0, 1.2f, 1), nullptr);
    // The size is part of the key, so 1.3 doesn't find the row of 1.2.
    EXPECT_EQ(SelectMonster(101, 2, 7, 1, 0, 1.3f, 1), nullptr);
    // From here on the tables say the opposite of what was read: the occupation is gone and kind
    // 999 exists. Both answers stay as they were, and the life set to 5 above touched only the
    // caller's object.
    sql.Delete("occupationbase", {"Id"}, {7});
    Fill("monsterbase", {"Id"}, {{999}});
    EXPECT_EQ(SelectMonster(101, 2, 7, 1, 0, 1.2f, 1)->RoleHP, 1001);
    EXPECT_EQ(SelectMonster(999, 2, 7, 1, 0, 1.2f, 1), nullptr);
}

TEST_F(MonsterTables, EachSkillIsWorthWhatItsPlaceSays) {
    Fill("clientrparameter", {"Key", "Value"},
         {{"Monster.Defender.EnemyATK", "1"}, {"Monster.Defender.DEFOffset", "1"}});
    Fill("monstercpindex", {"CPId", "Ratio", "CPValue"},
         {{1, 10.f, 1},
          {3, 1.f, 2},
          {5, 1.f, 3},
          {101, 1.f, 100},
          {102, 1.f, 20},
          {104, 1.f, 7000},
          {112, 1.f, 5}});
    // The skill in place n is worth the row 100 + n: 100 for the first, 20 for the second and 5
    // for the twelfth. The third has no row and adds nothing.
    EXPECT_EQ(SelectMonster(101, 2, 7, 1, 0, 1.2f, 1)->DefaultSkillAP(), 125) << "the fourth place is empty";
    // Each value is divided by its Ratio and multiplied by its CPValue: 50 / 10 * 1, 4 * 2 and 2 *
    // 3.
    EXPECT_EQ(OccupationQualityDataModel::CalculationPower(50, 4, 2), 5 + 8 + 6);
}

TEST_F(MonsterTables, NumbersAreShownWithADecimalWhereNeeded) {
    std::map<std::string, std::string> numbers;
    for (auto& line : SelectMonster(101, 2, 7, 1, 0, 1.2f, 1)->GetNumbers())
        numbers[line.titleId] = line.number;
    // The map is keyed by title, so fourteen entries mean that no two of these lines share one.
    EXPECT_EQ(numbers.size(), 14u);
    EXPECT_EQ(numbers["3001"], "1001");
    EXPECT_EQ(numbers["3008"], "5");
    // The rate 0.125, shown in hundredths.
    EXPECT_EQ(numbers["3009"], "12.5");
    EXPECT_EQ(numbers["3010"], "0");
}

TEST_F(MonsterTables, OccupationsAreFoundByWeaponClass) {
    EXPECT_EQ(SelectOccupationBaseConvertArms(7), 3);
    EXPECT_EQ(SelectOccupationBaseConvertArms(8), std::nullopt);
    // In the order of the table, not by id.
    EXPECT_THAT(SelectOccupationBaseConvertOccupationId(3), ElementsAre(7, 6));
    auto all = SelectOccupationBaseAll();
    EXPECT_EQ(all.Count(), 2);
    EXPECT_EQ(all.begin()->second.Id, 7);
    // The key is made of id, rarity, star and size.
    EXPECT_EQ(all.At({7, 2, 0, 1.2f}).HP, 1001);
}

}  // namespace
