/*
 * Checks the helpers of KivoExtension that sit between stored data and the screens: which team a
 * monster belongs to in each kind of battle, which texts players may write, how numbers are shown,
 * and how hit points and battle power are added up. The fixture fills the tables these helpers
 * read. The team helpers also depend on the static StageType and StageAltarType, which a test sets
 * before calling them.
 */
#include "battle/BattleSetting.h"
#include "battle/flow/TeamMarks.h"
#include "data/StageEnemies.h"
#include "shell/KivoExtension.h"
#include "tests/app/StartersFixture.h"

namespace {

class KivoExtensionTest : public StartersTest {
protected:
    // Adds the rows the tests below rely on: one forbidden word, and three enemies for stage 6, of
    // which the second names a monster that has no stats.
    void FillMore() override {
        Fill("disabletext", {"Id", "Text"}, {{1, "gold4u"}});
        Fill("gamestage",
             {"StageId", "SetPoint", "MonsterId", "RarityId", "OccupationId", "Level", "Star", "SizeScale",
              "Strength"},
             {{6, 1, 12001, 1, 120001, 1, 1, 1.0f, 1.0f},
              {6, 2, 99, 1, 120001, 1, 0, 1.0f, 1.0f},
              {6, 3, 12001, 1, 120001, 1, 0, 1.0f, 1.0f}});
    }
    // Both settings are static, so they are put back or the next test would start in the last
    // battle used here.
    ~KivoExtensionTest() override {
        BattleSetting::StageType = BattleSetting::Main_Line;
        BattleSetting::StageAltarType = BattleSetting::Sun_Door;
    }
};

}  // namespace

TEST_F(KivoExtensionTest, EveryBattleHasItsTeam) {
    using Battle = BattleSetting;
    // The two ids differ so that reading the wrong one shows up in the table below.
    User().NowTeamId = 1, User().NowHellTeamId = 2;
    struct {
        Battle::BattleType battle;
        int altar;
        // Looks at the monster's own mark for that battle, which catches a setter and getter that
        // agree with each other but use the wrong field.
        bool (*joined)(const UserMonsterDataModel&);
        int team;
    } cases[] = {
        {Battle::Main_Line, 1, [](auto& m) { return m.CheakMonsterBattle(4); }, 1},
        {Battle::Guild, 1, [](auto& m) { return m.CheakMonsterBattle(4); }, 1},
        {Battle::Hell_Main_Line, 1, [](auto& m) { return m.CheakHellMonsterBattle(4); }, 2},
        {Battle::Arena_Virtual, 1, [](auto& m) { return m.IsArenaAtkBattle; }, 1},
        {Battle::Arena_BattleLayout, 1, [](auto& m) { return m.IsArenaDefBattle; }, 1},
        {Battle::MagicTower, 1, [](auto& m) { return m.IsMagicTowerBattle; }, 1},
        {Battle::Altar, Battle::Thunder_Door, [](auto& m) { return m.IsAltarThunderDoorBattle; }, 1},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.battle);
        Battle::StageType = c.battle;
        Battle::StageAltarType = Battle::AltarType(c.altar);
        // A new monster for each battle, because a mark left from an earlier case would hide one
        // that was never set.
        UserMonsterDataModel monster;
        // Lowered first, so the check below proves that joining a team raised it.
        User().BattlePowerIsDirty = false;
        KivoExtension::SetMonsterIsBattle(monster, 4, true);
        EXPECT_TRUE(c.joined(monster) && KivoExtension::GetMonsterIsBattle(monster, 4));
        EXPECT_TRUE(User().BattlePowerIsDirty);
        KivoExtension::SetMonsterIsBattle(monster, 4, false);
        EXPECT_FALSE(c.joined(monster) || KivoExtension::GetMonsterIsBattle(monster, 4));
        EXPECT_EQ(KivoExtension::GetNowTeamId(User()), c.team);
    }
    // StageType is still Altar from the last case, and only therefore does the altar matter here.
    // An unknown one must leave the monster unmarked.
    Battle::StageAltarType = Battle::AltarType(6);
    UserMonsterDataModel monster;
    KivoExtension::SetMonsterIsBattle(monster, 4, true);
    EXPECT_FALSE(KivoExtension::GetMonsterIsBattle(monster, 4)) << "no such altar";
}

TEST_F(KivoExtensionTest, PlayersWriteOnlyWhatOthersMayRead) {
    using enum KivoExtension::AvailableStringPattern;
    // Content allows spaces and punctuation that a name doesn't. A forbidden word is found inside
    // longer text as well, a line break is refused in both, and the byte 0xFF can't occur in valid
    // UTF-8.
    struct {
        const char* text;
        bool name, content;
    } cases[] = {
        {"Kivo7龍", true, true},
        {"two words", false, true},
        {"嗨！「龍」", false, true},
        {"a\n", false, false},
        {"é", false, false},
        {"a\xff", false, false},
        {"buy gold4u", false, false},
        {"gold4u", false, false},
        {"", false, false},
        {"　 ", false, false},
        {"きょうのキヴォ", true, true},
        {"ねむい…", false, true},
    };
    for (auto& c : cases) {
        EXPECT_EQ(KivoExtension::IsAvailableString(c.text, Name), c.name) << c.text;
        EXPECT_EQ(KivoExtension::IsAvailableString(c.text, Content), c.content) << c.text;
    }
    EXPECT_TRUE(KivoExtension::IsAvailableString("", Name, true));
    // The value 2 is no pattern, and it must throw rather than pass as one of the two.
    EXPECT_THROW(KivoExtension::IsAvailableString("a", KivoExtension::AvailableStringPattern(2)),
                 ArgumentOutOfRangeException);
}

TEST_F(KivoExtensionTest, NumbersAsScreensShowThem) {
    // Shortening starts at 100,000 and cuts instead of rounding, so 1,999,999 shows as 1999K.
    // Negative numbers lie below that limit and stay in full.
    EXPECT_EQ(KivoExtension::CountFormat(99'999), "99999");
    EXPECT_EQ(KivoExtension::CountFormat(100'000), "100K");
    EXPECT_EQ(KivoExtension::CountFormat(1'999'999), "1999K");
    EXPECT_EQ(KivoExtension::CountFormat(-100'000), "-100000");

    MonsterSkill skill(21, 2, 4);
    skill.StoredLevel = 3;
    EXPECT_EQ(KivoExtension::SkillToBattlePower(skill), 3000);
    // The level is still 3, so it is the index alone that brings the power to 0.
    skill.Index = 9;
    EXPECT_EQ(KivoExtension::SkillToBattlePower(skill), 0);

    UserMonsterDataModel monster;
    monster.MonsterData.RoleHP = 1000;
    constexpr int kFlat = 0, kRate = 1, kHP = 1, kATK = 3;
    // Makes a piece of equipment with two bonuses, each given as the stat it adds to, flat or
    // rate, and the amount.
    auto piece = [](int add1, int type1, float value1, int add2, int type2, float value2) {
        MonsterEquipDataModel row;
        row.BuffAdd1 = add1, row.BuffType1 = type1, row.BuffValue1 = value1;
        row.BuffAdd2 = add2, row.BuffType2 = type2, row.BuffValue2 = value2;
        return row;
    };
    // The rate applies to the monster's own 1000 and not to flat bonuses: 1000 + 500 + 30 + 5 =
    // 1535. The 7 goes to another stat, and the 9 is dropped with its piece.
    EXPECT_EQ(KivoExtension::GetMonsterAllHp(
                  monster, {piece(kHP, kFlat, 30, kHP, kRate, 0.5f), piece(kATK, kFlat, 7, kHP, kFlat, 5),
                            piece(0, kFlat, 0, kHP, kFlat, 9)}),
              1535)
        << "a piece without a first bonus gives nothing";
}

TEST_F(KivoExtensionTest, AStagesEnemiesAreMonsters) {
    auto enemies = KivoExtension::ToMonsterDatas(6);
    // Stops the test on a wrong count, since the next line reads the first enemy.
    ASSERT_EQ(enemies.size(), 2u) << "one has no stats";
    EXPECT_FALSE(enemies[0]->SkillSelect());
    // The enemy without stats is left out of the sum too, and a stage without rows comes to 0.
    EXPECT_EQ(KivoExtension::StageBattlePower(6), 2 * 894);
    EXPECT_EQ(KivoExtension::StageBattlePower(7), 0);
}
