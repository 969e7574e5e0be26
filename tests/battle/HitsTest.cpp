/*
 * Drives one fighter's blows, heals, shields, stats and timed buffs through SufferControl and
 * checks the numbers that come out. A test joins fighters, builds a skill, and either lands it
 * with EffectHit, called on the target with the attacker passed in, or hangs it on a fighter with
 * AddGain. Refresh then ages the buffs step by step, while the Compile methods work out a stat
 * from base values, buffs and passive skills. Results are read back from HP, SV, the buff list and
 * the static counters in BattleSetting::failed, which have to be reset before a test that counts.
 */
#include "battle/BattleSetting.h"
#include "battle/skills/KivoSkillManager.h"
#include "tests/battle/BattleFixture.h"

namespace {

using Skill = std::shared_ptr<KivoSkillObject>;

class HitsTest : public BattleTest {
protected:
    // The expected damages below rest on this offset: with 100 here, a plain attack of 100 does
    // 50. The counters are static and outlive a test, so they are emptied here or one test would
    // see the damage of another.
    HitsTest() {
        sql.ExecuteReader(
            "UPDATE clientrparameter SET Value = '100' WHERE Key = 'Monster.Defender.DEFOffset'", {});
        BattleSetting::failed = {};
    }
    // Hides the fixture's Join to add the weapon class. It returns a reference, so what a test
    // sets afterwards changes the fighter that is in the battle.
    static KivoRoleObject& Join(int teamType, int arms = 1) {
        KivoRoleObject& fighter = BattleTest::Join(teamType, {});
        fighter._Arms = arms;
        return fighter;
    }
    // Builds a new object on each call, so two buffs of the same purpose are still separate
    // skills. The id equals the purpose unless a test overwrites it, and callers may change the
    // result before handing it over.
    static Skill Of(int purpose, float ratio = 0, int fix = 0, float seconds = 0) {
        KivoSkillObject skill;
        skill._SkillId = purpose;
        skill._PurposeType = purpose;
        skill._HarmRatio = ratio;
        skill._HarmFix = fix;
        skill._LifeCycle = seconds;
        skill._CycleType = 2;
        return std::make_shared<KivoSkillObject>(skill);
    }
    // Plays time forward by refreshing the fighter's buffs. The tests count 26 steps as one
    // second, and zero steps do nothing.
    static void Pass(KivoRoleObject& fighter, int steps) {
        while (steps-- > 0) fighter._SufferControl.Refresh();
    }
    // Puts the status straight into the buffer instead of landing a skill, so no damage is done
    // and no chance is involved. Status 0 stands for none and ends an earlier one.
    static void Hold(KivoRoleObject& fighter, int status) {
        fighter._SufferControl._StatusBuffer._BufferSkill = Of(status);
    }
};

}  // namespace

TEST_F(HitsTest, DoesTheDamageOfTheFormula) {
    // The members are references, so a setter can change the fighters and the skill although it
    // gets the Hit itself as const.
    struct Hit {
        KivoRoleObject &attacker, &target;
        KivoSkillObject& skill;
    };
    // Each row changes one thing about a plain hit of 50. The skill's share and amount join the
    // attack before defence halves it: (100 * 1.5 + 20) / 2 = 85. A block of 0.4 leaves 50 * 0.6 =
    // 30. The 38 and 62 of statuses 201 and 204 fit 37.5 and 62.5 with halves rounded to even.
    struct {
        const char* name;
        int64_t damage;
        void (*set)(const Hit&);
    } cases[] = {
        {"half of it meets the defence", 50, [](auto&) {}},
        {"the skill's share and amount", 85,
         [](auto& hit) { hit.skill._HarmRatio = 0.5f, hit.skill._HarmFix = 20; }},
        {"more damage", 60, [](auto& hit) { hit.attacker._RoleHD = 0.2f; }},
        {"damage past all", 55, [](auto& hit) { hit.attacker._TrueDamage = 10; }},
        {"which some skills don't do", 50,
         [](auto& hit) { hit.attacker._TrueDamage = 10, hit.skill._TrueDamageType = 1; }},
        {"spear on sword", 60, [](auto& hit) { hit.attacker._Arms = 7, hit.target._Arms = 2; }},
        {"sword on spear", 40, [](auto& hit) { hit.attacker._Arms = 2, hit.target._Arms = 7; }},
        {"learned against swords, and resisted", 75,
         [](auto& hit) {
             // Equal classes keep the bonus of spear against sword out of the result.
             hit.attacker._Arms = hit.target._Arms = 2;
             // Bonus and resistance are summed before they multiply: 50 * (1 + 0.75 - 0.25) = 75.
             // Multiplying them one after the other would give about 66.
             hit.attacker._SHRate = 0.75f, hit.target._SHRRate = 0.25f;
         }},
        {"too much resistance doesn't heal", 0,
         [](auto& hit) { hit.attacker._Arms = 3, hit.target._BHRRate = 2; }},
        {"critical", 75, [](auto& hit) { hit.attacker._RoleCS = 1; }},
        {"a critical hit isn't blocked", 75,
         [](auto& hit) { hit.attacker._RoleCS = hit.target._RoleSB = hit.target._RoleSBL = 1; }},
        {"blocked", 30, [](auto& hit) { hit.target._RoleSB = 1, hit.target._RoleSBL = 0.4f; }},
        {"dodged", 0, [](auto& hit) { hit.target._RoleDR = 1; }},
        {"reduced by more than all", 0, [](auto& hit) { hit.target._RoleRD = 1.3f; }},
        {"defence broken twice is gone", 100,
         [](auto& hit) {
             // Two cuts of 0.75 add up to 1.5, more than the whole defence. It stops at zero, so
             // the full 100 gets through and no more.
             for (int i = 0; i < 2; ++i) hit.target._SufferControl.AddGain(Of(108, -0.75f));
         }},
        {"pierces the defence of a class", 75,
         [](auto& hit) {
             Skill pierce = Of(127, 0.5f);
             // The buff works against one class, so skill and target need the same one. Defence
             // would take 50 of the 100; with half of that pierced it takes 25.
             pierce->_Arms = hit.target._Arms = 4;
             hit.attacker._SufferControl.AddGain(pierce);
         }},
        {"and a tenth of what a middle one has", 150,
         [](auto& hit) { hit.skill._PurposeType = 304, hit.target._SizeScale = 2; }},
        {"an attack without strength", 0, [](auto& hit) { hit.attacker._RoleATK = 0; }},
        {"status 201", 38, [](auto& hit) { Hold(hit.target, 201); }},
        {"status 204", 62, [](auto& hit) { Hold(hit.target, 204); }},
        {"status 205: no defence", 100, [](auto& hit) { Hold(hit.target, 205); }},
        {"status 207: always critical", 75, [](auto& hit) { Hold(hit.target, 207); }},
        {"status 210: none", 0, [](auto& hit) { Hold(hit.target, 210); }},
        {"status 216: can't dodge or block", 50,
         [](auto& hit) {
             // Dodge, block chance and block share are all full, so if either defence still worked
             // the damage would be 0 instead of 50.
             Hold(hit.target, 216), hit.target._RoleDR = hit.target._RoleSB = hit.target._RoleSBL = 1;
         }},
        {"status 217", 100, [](auto& hit) { Hold(hit.target, 217); }},
        {"only a buff", 0, [](auto& hit) { hit.skill._PurposeType = 103; }},
    };
    for (const auto& test : cases) {
        // A new pair for each case, so buffs, statuses and lost hit points don't carry over to the
        // next.
        KivoRoleObject &attacker = Join(0), &target = Join(1);
        Skill skill = Of(301);
        // The setter has to run before the hit, since EffectHit reads the fighters and the skill
        // as they are then.
        test.set({attacker, target, *skill});
        target._SufferControl.EffectHit(skill, attacker);
        EXPECT_EQ(1000 - target.HP(), test.damage) << test.name;
    }
}

TEST_F(HitsTest, StealsLifeAndHeals) {
    KivoRoleObject &attacker = Join(0), &target = Join(1);
    // Starts the fighter at 500 so there is room to gain, lands the skill on the target, and
    // returns what the fighter gained. The fighter may be the attacker, for stolen life, or the
    // target, for heals.
    auto healed = [&](KivoRoleObject& fighter, const Skill& skill) {
        fighter.SetHP(500);
        target._SufferControl.EffectHit(skill, attacker);
        return fighter.HP() - 500;
    };
    EXPECT_EQ(healed(attacker, Of(404)), 25) << "half of what it did";
    attacker._FixedSuckHP = 7;
    EXPECT_EQ(healed(attacker, Of(301)), 7);
    // The fixed amount and the share add up: 7 + 50 * 0.2 = 17.
    attacker._SuckHPRate = 1, attacker._SuckHP = 0.2f;
    EXPECT_EQ(healed(attacker, Of(301)), 17);

    // The target's own rate raises what it receives: 1000 * 0.1 * 1.5 = 150, and from the attack
    // (100 * 0.5 + 10) * 1.5 = 90.
    target._CureRate = 0.5f;
    EXPECT_EQ(healed(target, Of(401, 0.1f)), 150) << "of the most hit points";
    EXPECT_EQ(healed(target, Of(402, 0.5f, 10)), 90) << "of the attack";
    EXPECT_EQ(healed(target, Of(401, 5)), 500) << "no more than it can have";
    Hold(target, 218);
    EXPECT_EQ(healed(target, Of(401, 0.1f)), 0);
    Hold(target, 0);
    // The factor would be 1 - 2 = -1, which must end as no heal rather than as damage.
    target._CureRate = -2;
    EXPECT_EQ(healed(target, Of(401, 0.1f)), 0) << "but never harmed by it";
}

TEST_F(HitsTest, AShieldTakesWholeHitsAndYieldsOnlyToAStrongerOne) {
    KivoRoleObject &attacker = Join(0), &target = Join(1);
    SufferControl& suffer = target._SufferControl;
    suffer.SVRaise(400);
    // A weaker shield neither adds to the stronger one nor replaces it, so 400 stays instead of
    // 700 or 300.
    suffer.SVRaise(300);
    EXPECT_EQ(target.SV(), 400);
    EXPECT_EQ(target._SVMax, 400);
    // A shield of 5 still swallows a blow of 50. The other 45 are lost and not counted as damage,
    // and the shield is used up, so the next blow reaches the hit points.
    target.SetSV(5);
    suffer.EffectHit(Of(301), attacker);
    EXPECT_EQ(target.HP(), 1000);
    EXPECT_EQ(BattleSetting::failed._Nomaldamage, 0);
    suffer.EffectHit(Of(301), attacker);
    EXPECT_EQ(target.HP(), 950);

    // SV holds 32 bits while the amounts are 64, so both directions must stop at the limits
    // instead of wrapping round.
    suffer.SVRaise(int64_t(1) << 40);
    EXPECT_EQ(target.SV(), std::numeric_limits<int32_t>::max());
    suffer.SVReduce(int64_t(1) << 40);
    EXPECT_EQ(target.SV(), std::numeric_limits<int32_t>::min());
}

// Damage is filed under the class of the one who was hit: the spear's 60 counts as sword damage,
// and 12 of added damage is a fifth of it. The sword's answer comes from team 1, so the spear
// counter stays at 0.
TEST_F(HitsTest, CountsWhatThePlayersSideDoes) {
    KivoRoleObject &spear = Join(0, 7), &sword = Join(1, 2);
    spear._RarityId = 3;
    sword._SufferControl.EffectHit(Of(301), spear);
    spear._SufferControl.EffectHit(Of(301), sword);
    EXPECT_EQ(BattleSetting::failed._URdamage, 60);
    EXPECT_EQ(BattleSetting::failed._Sworddamage, 60);
    EXPECT_EQ(BattleSetting::failed._SworddamageAdd, 12);
    EXPECT_EQ(BattleSetting::failed._Speardamage, 0);
}

TEST_F(HitsTest, TheFallenStayFallen) {
    KivoRoleObject &attacker = Join(0), &target = Join(1);
    target.SetHP(50);
    // The 50 of this blow are just what the target has left, so death must be settled before the
    // skill's status is applied.
    target._SufferControl.EffectHit(Of(203, 0, 0, 3), attacker);
    EXPECT_EQ(target._STATUS, KivoRoleObject::Dead);
    EXPECT_EQ(target._SufferControl._StatusBuffer.Purpose(), 0) << "it died before the status came";
    // From here on hits, heals, shields and buffs must bounce off, or a dead fighter would come
    // back with hit points or a shield.
    target._SufferControl.EffectHit(Of(301), attacker);
    target._SufferControl.HPRaise(100);
    target._SufferControl.SVRaise(100);
    target._SufferControl.EffectHit(Of(102, 1), attacker);
    EXPECT_EQ(target.HP(), 0);
    EXPECT_EQ(target.SV(), 0);
    EXPECT_TRUE(target._SufferControl._QualitySuffer.empty());
}

TEST_F(HitsTest, APlainBlowLeavesTheStatusOfItsTarget) {
    KivoRoleObject &attacker = Join(0), &target = Join(1);
    Hold(target, 203);
    // 200 and 300 are here as edges: they must not be taken for statuses like the 201 to 218 used
    // above.
    for (int purpose : {1, 200, 300, 301}) {
        int64_t before = target.HP();
        target._SufferControl.EffectHit(Of(purpose), attacker);
        EXPECT_LT(target.HP(), before) << purpose;
        EXPECT_EQ(target._SufferControl._StatusBuffer.Purpose(), 203) << purpose;
        EXPECT_TRUE(target._SufferControl._QualitySuffer.empty()) << purpose;
    }
}

// ---------------------------------------------------------------- stats

TEST_F(HitsTest, StatsAddUpWhatAFighterHas) {
    KivoRoleObject& fighter = Join(0);
    SufferControl& stats = fighter._SufferControl;
    // Gives the fighter a passive skill through a manager of its own, so learning the same purpose
    // twice counts twice.
    auto learn = [&](int purpose, float ratio) {
        auto manager = std::make_shared<KivoSkillManager>();
        manager->_MasterSkill = std::make_unique<RoleSkill>(Of(purpose, ratio));
        fighter._PassiveSkillManager.push_back(manager);
    };
    fighter._StrengthenControl._RoleATK = 10;
    fighter._EquipmentControl._RoleATK = 20;
    EXPECT_EQ(stats.CompileATK(), 130);
    // Shares from buffs and passives are summed first and the fixed amount comes last: 130 * (1 +
    // 0.1 + 0.2) + 5 = 174.
    stats.AddGain(Of(102, 0.1f, 5));
    learn(102, 0.2f);
    learn(105, 0.05f);
    learn(105, 0.05f);
    EXPECT_FLOAT_EQ(stats.CompileATK(), 174);
    EXPECT_FLOAT_EQ(stats.CompileDR(), 0.1f);
    // Here the shares scale the base: 2 * (1 + 0.5 + 0.25) = 3.5.
    fighter._RoleAR = 2;
    stats.AddGain(Of(107, 0.5f));
    learn(107, 0.25f);
    EXPECT_FLOAT_EQ(stats.CompileAR(), 3.5f);
}

TEST_F(HitsTest, RagesOnceAtAnEnemyThatIsNearlyBeaten) {
    KivoRoleObject &fighter = Join(0), &enemy = Join(1);
    Skill rage = Of(111, 0.5f, 0, 1);
    // With these two values the rage waits until the enemy has less than 50 percent of its hit
    // points; 499 of 1000 is enough.
    rage->_TriggerFunc = 7;
    rage->_CycleValue = 50;
    auto manager = std::make_shared<KivoSkillManager>();
    manager->_MasterSkill = std::make_unique<RoleSkill>(rage);
    fighter._PassiveSkillManager.push_back(manager);
    EXPECT_EQ(fighter._SufferControl.CompileATK(), 100) << "nobody to rage at";
    fighter._EmenyObject = enemy;
    EXPECT_EQ(fighter._SufferControl.CompileATK(), 100);
    enemy.SetHP(499);
    // Asking for the attack is what starts the rage, so asking again must not stack a second one.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(fighter._SufferControl.CompileATK(), 150);
    // One second adds another 0.5: 100 * (1 + 0.5 + 0.5) = 200.
    Pass(fighter, 26);
    EXPECT_EQ(fighter._SufferControl.CompileATK(), 200) << "it grows each second";
}

// ---------------------------------------------------------------- buffs

TEST_F(HitsTest, BuffsLastTheTablesSeconds) {
    struct {
        int cycleType;
        float seconds;
        int steps;
    } cases[] = {{2, 5, 182}, {1, 5, 182}, {3, 5, 26}};
    KivoRoleObject& fighter = Join(0);
    auto& buffs = fighter._SufferControl._QualitySuffer;
    for (const auto& test : cases) {
        Skill skill = Of(102, 1, 0, test.seconds);
        skill->_CycleType = test.cycleType;
        fighter._SufferControl.AddGain(skill);
        // Stops one step short and then takes the last one, which pins the exact step on which the
        // buff leaves the list. Cycle type 3 goes after 26 steps whatever its seconds say.
        Pass(fighter, test.steps - 1);
        EXPECT_EQ(buffs.size(), 1) << test.cycleType;
        Pass(fighter, 1);
        EXPECT_TRUE(buffs.empty()) << test.cycleType;
    }
    // Zero seconds with cycle type 1 means no end, not an immediate one.
    Skill endless = Of(102, 1);
    endless->_CycleType = 1;
    fighter._SufferControl.AddGain(endless);
    Pass(fighter, 1000);
    EXPECT_EQ(buffs.size(), 1);
}

TEST_F(HitsTest, BuffsActWhileTheyLastAndTakeBackWhatTheyGave) {
    KivoRoleObject &fighter = Join(0), &dead = Join(0, 3), &archer = Join(0, 3);
    SufferControl& suffer = fighter._SufferControl;
    dead.SetHP(0);
    // The gain counts living fighters of class 3 on the side. The dead one must be left out, or
    // this would come to 120.
    Skill together = Of(102, 0.1f, 0, 1);
    together->_Arms = 3;
    together->_TargetType = 1;
    archer._SufferControl.AddGain(together);
    EXPECT_FLOAT_EQ(archer._SufferControl.CompileATK(), 110) << "one living archer";

    fighter.SetHP(500);
    // Each second heals 1000 * 0.01 + 2 = 12.
    suffer.AddGain(Of(110, 0.01f, 2, 1));
    Pass(fighter, 52);
    EXPECT_EQ(fighter.HP(), 524) << "12 in each of two seconds";

    suffer.AddGain(Of(101, 0.1f, 0, 1));
    EXPECT_EQ(fighter._HPMax, 1100);
    EXPECT_EQ(fighter.HP(), 624);
    Pass(fighter, 52);
    EXPECT_EQ(fighter._HPMax, 1000);

    fighter._SVRate = 0.5f;
    suffer.AddGain(Of(406, 0.2f, 0, 1));
    EXPECT_EQ(fighter.SV(), 300);
    // Part of the shield has been used up, so taking back the 300 it gave must end at 0 and not at
    // -200.
    fighter.SetSV(100);
    Pass(fighter, 52);
    EXPECT_EQ(fighter.SV(), 0);
}

TEST_F(HitsTest, AShieldEndsWithItsOwnBuff) {
    KivoRoleObject& fighter = Join(0);
    SufferControl& suffer = fighter._SufferControl;
    suffer.AddGain(Of(406, 0.2f, 0, 1));
    // The second shield comes while the first still runs. When the first ends it must not take the
    // 300 with it, as that belongs to the stronger buff.
    Pass(fighter, 26);
    suffer.AddGain(Of(406, 0.3f, 0, 2));
    suffer.AddGain(Of(406, 0.1f, 0, 1));  // too weak to count
    Pass(fighter, 52);
    EXPECT_EQ(suffer._QualitySuffer.size(), 1u);
    EXPECT_EQ(fighter.SV(), 300);
    Pass(fighter, 26);
    EXPECT_EQ(fighter.SV(), 0);
}

TEST_F(HitsTest, NoHealTakesLifeAway) {
    KivoRoleObject& fighter = Join(0);
    SufferControl& suffer = fighter._SufferControl;
    suffer.AddGain(Of(101, 0.1f, 0, 1));
    Pass(fighter, 52);
    EXPECT_EQ(fighter.HP(), 1100) << "more than the most, now that the buff has ended";
    // Cutting the result down to the maximum of 1000 would turn this heal into a loss of 100, so
    // hit points above the maximum stay as they are.
    suffer.HPRaise(10);
    EXPECT_EQ(fighter.HP(), 1100);
    suffer.HPReduce(50);
    EXPECT_EQ(fighter.HP(), 1050);
}

TEST_F(HitsTest, TellsHowLongSoulBallsWork) {
    KivoRoleObject& fighter = Join(0);
    // A second passes after each ball, so they differ in age. For the two of 72001 the time left
    // is that of the later one.
    for (int ball : {72001, 72001, 72003, 80005}) {
        Skill skill = Of(130, 0.25f, 0, 5);
        skill->_SkillId = ball;
        fighter._SufferControl.AddGain(skill);
        Pass(fighter, 26);
    }
    auto balls = fighter._SufferControl.GetSoulBollStatus();
    EXPECT_EQ(balls._72001Quantity, 2);
    EXPECT_EQ(balls._72001LeftSec, 3);
    EXPECT_EQ(balls._72002Quantity, 0);
    EXPECT_EQ(balls._72003LeftSec, 4);
    EXPECT_EQ(fighter._SufferControl.GetSoulStoneStatus()._RainstoneQuantity, 1);
}
