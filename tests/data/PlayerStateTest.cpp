/*
 * Checks what a player owns and how strong it is: the growth of a monster, battle power,
 * equipment, items, the treasure chest and the power a stage asks for. SetUp fills a small world
 * of round numbers, so that the expected powers can be worked out by hand, and creates one monster
 * from it. The tests change that monster or the player and ask again, which shows what follows a
 * change and what is a copy. The test of the chest also takes over the clock and the loop, which
 * the whole program shares, and has to give them back.
 */
#include "data/MonsterBattlePower.h"
#include "data/state/SimpleMonsterData.h"
#include "data/state/UserData.h"
#include "data/tables/Modes.h"
#include "data/tables/Monsters.h"
#include "data/tables/Skills.h"
#include "data/tables/Stages.h"
#include "engine/core/Clock.h"
#include "engine/core/Number.h"
#include "engine/scene/Loop.h"
#include "framework/ThreadBehaviour.h"
#include "tests/data/TablesFixture.h"

namespace {

// One monster with two special skills, four steps of strengthening, a blade and a stage of two enemies.
class PlayerState : public TablesTest {
protected:
    void SetUp() override {
        // With both parameters at 100, a defence of 100 halves an enemy's attack of 100. This is
        // the 50 by which the powers further down are divided.
        Fill("clientrparameter", {"Key", "Value"},
             {{"Monster.Defender.EnemyATK", "100"}, {"Monster.Defender.DEFOffset", "100"}});
        Fill("monsterbase", {"Id", "Type", "SkillId"}, {{11101, 1, 20}});
        // Star 1 doubles life and attack, so a test can tell whether a value was worked out anew
        // after the star changed.
        Fill("occupationbase",
             {"Id", "RarityId", "Star", "SizeScale", "Arms", "MaxLevel", "TransferLevel", "HP", "HPGrowing",
              "ATK", "DEF", "AS", "AR", "CD", "AttackId", "SkillId1", "SkillId2"},
             {{111101, 1, 0, 1.0f, 2, 60, 30, 1000, 10.0f, 100, 100, 1.0f, 1.0f, 1.5f, 10, 21, 22},
              {111101, 1, 1, 1.0f, 2, 70, 30, 2000, 10.0f, 200, 100, 1.0f, 1.0f, 1.5f, 10, 21, 22}});
        Fill("skill", {"SkillId", "SkillLevel", "SkillTemp", "SkillGainRate"},
             {{10, 1, 1, 0.0f}, {20, 1, 1, 0.0f}, {21, 1, 2, 0.1f}, {22, 1, 2, 0.5f}, {22, 2, 2, 0.6f}});
        // PreposeId makes a chain: step 1 adds a tenth of the attack, step 2 unlocks skill 22 and
        // step 3 raises it to level 2. Step 4 waits for a step 9 that has no row, so it never
        // comes next.
        Fill("strengthen",
             {"StrengthenId", "OccupationId", "RarityId", "PreposeId", "QualityType", "SkillId", "SkillLevel",
              "DataType", "QualityNumber"},
             {{1, 111101, 1, 0, 102, 0, 0, 2, 0.1f},
              {2, 111101, 1, 1, 107, 22, 0, 1, 0.0f},
              {3, 111101, 1, 2, 108, 22, 2, 1, 0.0f},
              {4, 111101, 1, 9, 130, 0, 0, 1, 50.0f}});
        Fill("monstercpindex", {"CPId", "Ratio", "CPValue"},
             {{1, 10.0f, 1}, {3, 1.0f, 2}, {31, 5.0f, 1}, {111, 1.0f, 30}, {112, 1.0f, 7}});
        Fill("item", {"ItemId", "Place"}, {{101, 1}, {401, 1}});
        // One piece with both kinds of buff: type 0 adds a flat 25 to the attack, type 1 adds a
        // share, here half of the life.
        Fill("equipment",
             {"EquipId", "Fluxing", "EquipPlace", "BuffType1", "BuffAdd1", "BuffValue1", "BuffType2",
              "BuffAdd2", "BuffValue2"},
             {{7, 0, 1, 0, 3, 25.0f, 1, 1, 0.5f}});
        monster = UserMonsterDataModel::Create({5, 11101, 1, 111101}, 1, 0, 1);
        // A fatal check needs a function that returns void, which is why this is done here and not
        // in a constructor. If it fails, the body of the test doesn't run, so the tests may use
        // the monster without asking.
        ASSERT_TRUE(monster);
    }
    std::shared_ptr<UserMonsterDataModel> monster;
    UserDataModel player;
};

}  // namespace

TEST_F(PlayerState, StrengtheningFollowsItsTableAndTheMonstersStats) {
    // Taken once and asked again after the monster has changed: the counts below show that it
    // follows the monster.
    auto steps = monster->Strengthens();
    EXPECT_TRUE(monster->Skill(22)->IsLock);
    EXPECT_EQ(monster->Skill(22)->UnlockStrengthenLevel, 2);
    ASSERT_EQ(steps.NextStrengthen().size(), 1u)
        << "one waits for the first, one for a step that doesn't exist";
    EXPECT_EQ(steps.NextStrengthenAP(), 20) << "a tenth of 100 attack, two points each";
    // Takes the whole chain, steps 1 to 3, so that skill 22 is first unlocked and then raised.
    monster->StrengthenAbilitys(3);
    EXPECT_EQ(steps.StrengthenCount(), 3);
    EXPECT_FLOAT_EQ(steps.StrengthenATK(), 10);
    EXPECT_EQ(monster->Skill(22)->SkillLevel(), 2);

    auto copy = *monster;
    monster->RemoveStrengthens(3);
    // A locked skill counts as level 0, whatever level is stored for it.
    EXPECT_EQ(monster->Skill(22)->SkillLevel(), 0);
    EXPECT_EQ(monster->Skill(22)->StoredLevel, 1) << "as if it had never been raised";
    EXPECT_EQ(copy.Strengthens().StrengthenCount(), 3) << "copies share nothing";
}

TEST_F(PlayerState, GrowthKeepsWhatWasStrengthened) {
    monster->StrengthenAbilitys(3);
    monster->SelectSkill(22);
    // Level 5 with star 1, so the attack is now 200 and the tenth from step 1 becomes 20.
    auto stronger = SelectMonster(11101, 1, 111101, 5, 1, 1, 1);
    monster->StarUpdate(*stronger, FirstLevelSkills(*stronger));
    EXPECT_EQ(monster->Level, 5);
    EXPECT_FLOAT_EQ(monster->Strengthens().StrengthenATK(), 20) << "a factor follows the new stats";
    EXPECT_EQ(monster->Skill(22)->SkillLevel(), 2);
    EXPECT_EQ(monster->SkillSelect()->SkillId, 22) << "the player's choice";
    // TransferLevel is the limit here, although MaxLevel would allow 70.
    EXPECT_EQ(monster->LevelUpMax(), 30);
    // This is the place of skill 22: the attack and the skill of the monster's kind come before
    // SkillId1, so SkillId2 is the fourth. With it gone, the choice falls back to a skill that is
    // left.
    stronger->SkillId4 = 0;
    monster->StarUpdate(*stronger, FirstLevelSkills(*stronger));
    EXPECT_EQ(monster->SkillSelect()->SkillId, 21) << "the other one is gone";
    // Growth may change the stats but not the kind of monster.
    auto other = *stronger;
    other.MonsterId = 1;
    EXPECT_THROW(monster->LevelUpdate(other), ArgumentException);
}

TEST_F(PlayerState, BattlePowerCountsEverything) {
    EXPECT_FLOAT_EQ(MonsterBattlePower::MonsterHitValue(100, 0, 0, 0, 0), 50);
    MonsterBattlePower::Stats stats{.atk = 100, .def = 100, .hp = 1000, .as = 1, .ar = 1, .cd = 1.5f};
    // sqrt(attack * life / hit) * 20, with sqrt(100 * 1000 / 50) * 20 = 894.4, cut to 894. A gain
    // of 0.1 makes it 983.
    EXPECT_EQ(MonsterBattlePower::NewBaseAP(stats, 0), 894);
    EXPECT_EQ(MonsterBattlePower::NewBaseAP(stats, 0.1f), 983);
    EXPECT_EQ(MonsterBattlePower::MonsterFullAP(*monster, {}), 983)
        << "the selected skill adds a tenth, the other nothing";

    player.UserMonsters.Set(5, monster);
    // Piece 9 of equipment 7 goes to monster 5. The monster in turn names the piece by its own
    // number 9, not by the number of the equipment.
    player.ReplaceMonsterEquip(9, 7, 5, 0);
    monster->EquipItems.Set(Enum_EquipPlace::Weapon, 9);
    const auto& blade = *player.UserMonsterEquips.At(9);
    EXPECT_EQ(blade.GetAttribute(Enum_BuffAddType::ATK), "25.0");
    EXPECT_EQ(blade.GetAttribute(Enum_BuffAddType::Blood), "50%");
    EXPECT_EQ(blade.GetAttribute(Enum_BuffAddType::DEF), "0");
    int64_t armed = MonsterBattlePower::MonsterFullAP(*monster, MonsterEquipment(player, *monster));
    // The attack is 100 + 25 and the life 1000 * 1.5. The root is made whole before the skill's
    // tenth is added, so the order of the steps matters for the last digit.
    EXPECT_EQ(armed, Convert<int64_t>(std::sqrt(125.0 * 1500 / 50) * 20) * 11 / 10);

    auto twice = MonsterBattlePower::ConvertMonsterAP(*monster, {}, 983 * 2);
    // The inverse of the full power. The magnification m raises attack, life and defence together,
    // so the power goes with sqrt(m * m * (1 + m)). At m = 1 the product is 2; twice the power
    // needs four times that, and 8 is reached at about 1.716, not at 2.
    EXPECT_NEAR(*twice, 1.7161887, 1e-4);
    monster->Magnification = *twice;
    EXPECT_NEAR(double(MonsterBattlePower::MonsterFullAP(*monster, {})), 1966, 3);
    EXPECT_EQ(MonsterBattlePower::ConvertBattlePower(1, 999), 0);
}

TEST_F(PlayerState, BattlePowerIsANumberWhateverTheTablesSay) {
    // Each case drives one part of the formula to zero, below zero or to infinity. The result must
    // still be a number from 0 up to a modest bound, because it is turned into an integer.
    struct {
        const char* name;
        MonsterBattlePower::Stats stats;
    } cases[] = {
        {"no harm comes through", {.atk = 100, .def = 900, .hp = 1000, .as = 1, .ar = 1, .rd = 0.2f}},
        {"every attack is dodged", {.atk = 100, .hp = 1000, .as = 1, .ar = 1, .dr = 1.5f}},
        {"no reach", {.atk = 100, .hp = 1000, .as = 1}},
        {"a skill without bounds", {.atk = 100, .hp = 1000, .as = 1, .ar = 1, .sv = INFINITY}},
    };
    for (auto& c : cases) {
        // Without reach this gain is itself infinite, as a float divided by zero; in the other
        // cases it is 1.
        int64_t power = MonsterBattlePower::NewBaseAP(c.stats, 1 / c.stats.ar);
        EXPECT_GE(power, 0) << c.name;
        EXPECT_LT(power, 10'000) << c.name;
    }
    // No magnification makes anything of a life of 0, so there is no answer, rather than a very
    // large one.
    monster->MonsterData.RoleHP = 0;
    EXPECT_EQ(MonsterBattlePower::ConvertMonsterAP(*monster, {}, 500), std::nullopt);
}

TEST_F(PlayerState, EnemiesWithoutDefenceReachTheirPowerToo) {
    // Without defence the factor 1 + m drops out and the power grows evenly with m, which is a
    // case of its own for the inverse.
    monster->MonsterData.RoleDEF = 0;
    int64_t power = MonsterBattlePower::MonsterFullAP(*monster, {});
    monster->Magnification = MonsterBattlePower::ConvertMonsterAP(*monster, {}, int(power * 2)).value();
    EXPECT_NEAR(double(MonsterBattlePower::MonsterFullAP(*monster, {})), double(power * 2), 2);
}

TEST_F(PlayerState, SummariesCarryWhatAScreenNeeds) {
    monster->StrengthenAbilitys(2);
    player.ReplaceMonsterEquip(9, 7, 5, 0);
    // The summary goes by the places filled on the monster; that the table gives this piece
    // another place doesn't matter.
    monster->EquipItems.Set(Enum_EquipPlace::Helmet, 9);
    SimpleMonsterData own(player, *monster);
    EXPECT_EQ(std::tuple(own.Sequence, own.MonsterId, own.RarityId, own.Strength),
              std::tuple(5, 11101, 1, 2));
    ASSERT_EQ(own.EquipDatas.size(), 1u) << "only the places that are filled";
    EXPECT_EQ(own.EquipDatas[0]._EquipId, 7);

    TowerStageDataModel enemy;
    // The preview of a stage's enemy takes over its count of strengthenings, but not the equipment
    // set here.
    enemy.MonsterId = 11101, enemy.StrengthCount = 3, enemy.EquipId1 = 7;
    SimpleMonsterData preview(enemy);
    EXPECT_EQ(preview.Strength, 3);
    EXPECT_TRUE(preview.EquipDatas.empty());
}

TEST_F(PlayerState, PowersGoBeyond32Bits) {
    auto boss = *monster;
    boss.MonsterData.RoleHP = 9'000'000'000'000;
    EXPECT_GT(MonsterBattlePower::MonsterFullAP(boss, {}), 80'000'000);
    // Ten life are worth one point, so 9e12 life give 9e11, far beyond an int. The tolerance
    // leaves room for the other stats and for rounding.
    EXPECT_NEAR(double(boss.AP()), 9e11, 1e5);
}

TEST_F(PlayerState, ItemsAndCurrenciesChangeInOnePlace) {
    int told = 0;
    // Counts a call only if the player already holds the new value, so it also checks that the
    // value is stored before anyone is told.
    player.OwnDiamond.Changed.Add([&](const int& value) { told += value == player.OwnDiamond; });
    player.ReplaceUserItem(kDiamondBalls, 5, QuantityChange::Add);
    // Replacing 5 by 5 changes nothing, so nobody is told a second time.
    player.ReplaceUserItem(kDiamondBalls, 5, QuantityChange::Replace);
    EXPECT_EQ(told, 1);
    player.ReplaceUserItem(kSoulGold, 50, QuantityChange::Add);
    player.ReplaceUserItem(kSoulGold, 20, QuantityChange::Less);
    EXPECT_EQ(player.OwnMoney, 30);
    EXPECT_EQ(player.UserItem.At(kSoulGold)->Quantity, 30) << "listed among the items too";
    // 30 and the largest int don't fit together; the sum stops at the largest int instead of
    // wrapping round to a negative one.
    player.ReplaceUserItem(kSoulGold, INT32_MAX, QuantityChange::Add);
    EXPECT_EQ(player.OwnMoney, INT32_MAX) << "there is no more";

    EXPECT_FALSE(player.ReplaceUserItem(401, 3, QuantityChange::Less)) << "nothing to take away";
    EXPECT_FALSE(player.UserItem.Contains(401));
    player.ReplaceUserItem(401, 3, QuantityChange::Add);
    // Held on purpose beyond the removal: the stack is set to 0 before it leaves the list, so an
    // old pointer doesn't go on showing 3.
    auto held = player.UserItem.At(401);
    player.ReplaceUserItem(401, 3, QuantityChange::Less);
    EXPECT_EQ(held->Quantity, 0) << "whoever holds the stack sees it go";
    EXPECT_FALSE(player.UserItem.Contains(401));
    EXPECT_FALSE(player.ReplaceUserItem(9999, 1, QuantityChange::Add)) << "no such item";
}

TEST_F(PlayerState, TheChestOpensWithTime) {
    Clock::TakeOver(DateTime(2026, 12, 22, 12).Ticks());
    KivoThreadService::Create("KivoThreadService");
    using enum TreasureChestStatus;
    // A timer that falls due only sends its change on; a second step without any time lets the
    // change arrive.
    auto pass = [](double seconds) {
        Loop::Step(seconds);
        Loop::Step(0);
    };
    player.SetOfflineRewardTime(DateTime::Now() - TimeSpan::FromSeconds(30), DateTime::Now());
    EXPECT_EQ(player.TreasureChest.Get(), Close);
    // 61 seconds since the claim, so the first minute is over.
    pass(31);
    EXPECT_EQ(player.TreasureChest.Get(), Slightly_Open);
    // Brings the first claim to 59 seconds short of eight hours. After the new claim, the next 59
    // seconds would complete them, while the new claim is still within its first minute: a chest
    // that opens now was opened by an old timer.
    pass(8 * 3600 - 120);
    player.SetOfflineRewardTime(DateTime::Now(), DateTime::Now());
    pass(59);
    EXPECT_EQ(player.TreasureChest.Get(), Close) << "the earlier claim's timers are gone";
    // 61 seconds since the second claim. Its timer runs and sends its change, but the third claim
    // comes before the loop delivers it.
    Clock::Advance(2);
    Timer::RunDue();
    player.SetOfflineRewardTime(DateTime::Now(), DateTime::Now());
    Loop::Step(0);
    EXPECT_EQ(player.TreasureChest.Get(), Close) << "and so is what one of them has sent already";
    player.InitializeTreasureChest(DateTime::Now());
    EXPECT_EQ(player.TreasureChest.Get(), Close) << "a home scene that loads all anew fills no emptied chest";
    player.SetOfflineRewardTime(DateTime::Now() - TimeSpan::FromHours(8), DateTime::Now());
    EXPECT_EQ(player.TreasureChest.Get(), All_Open);
    // Clock and loop are shared by all tests, so they are put back here, after the player and
    // whatever it still has waiting are gone.
    player = {};
    Loop::Clear();
    Clock::GiveBack();
}

TEST_F(PlayerState, ThePerfectPowerComesFromTheStage) {
    Fill("clientrparameter", {"Key", "Value"}, {{"MainLineMaxStage", "200"}});
    // The first enemy has no TargetPower and counts with its own 983, the second is brought to
    // 500, and the third is a monster that no table knows, which adds nothing.
    Fill("gamestage",
         {"StageId", "SetPoint", "MonsterId", "RarityId", "OccupationId", "Level", "Star", "SizeScale",
          "Strength", "TargetPower"},
         {{6, 1, 11101, 1, 111101, 1, 0, 1.0f, 1.0f, 0},
          {6, 2, 11101, 1, 111101, 1, 0, 1.0f, 1.0f, 500},
          {6, 3, 1, 1, 1, 1, 0, 1.0f, 1.0f, 0}});
    // BonusType 1 multiplies the power of the stage's enemies, while 2 is a power in itself and
    // needs no enemies: stage 7 has none and still gives 1234, cut from 1234.9. Stage 9 has a
    // factor but no enemies to apply it to.
    Fill("stagebonus", {"StageId", "StageType", "BonusType", "BonusValue"},
         {{6, 1, 1, 1.5f}, {7, 1, 2, 1234.9f}, {9, 1, 1, 1.5f}, {10, 1, 3, 1.5f}});
    player.SetGameStage(6);
    EXPECT_NEAR(double(player.GetStageBattlePower()), 983 + 500, 2);
    EXPECT_EQ(player.GetPerfectPower(), Convert<int64_t>(1.5f * float(player.GetStageBattlePower())));
    player.SetGameStage(7);
    EXPECT_EQ(player.GetPerfectPower(), 1234);
    player.SetGameStage(8);
    EXPECT_EQ(player.GetPerfectPower(), std::nullopt) << "a stage without extra rewards";
    player.SetGameStage(9);
    EXPECT_EQ(player.GetPerfectPower(), std::nullopt)
        << "behind the last stage nobody is there to compare with";
    player.SetGameStage(10);
    EXPECT_EQ(player.GetPerfectPower(), std::nullopt) << "an unknown type";
}
