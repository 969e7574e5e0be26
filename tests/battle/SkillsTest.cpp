// How fighters charge, choose and cast their skills, what flies, and how they walk, die and return.
#include "battle/skills/KivoSkillManager.h"
#include "data/tables/Skills.h"
#include "engine/core/ForEach.h"
#include "engine/core/Format.h"
#include "engine/world/Animator.h"
#include "engine/world/NavAgent.h"
#include "engine/world/ParticleEffect.h"
#include "tests/battle/BattleFixture.h"

// Most tests build a skill by hand with Blow or Shot and change only the fields they are about, so
// they don't depend on the balance of the tables. Those that call AddSkill, SearchSkill or
// SkillsOfTheGame check the real entries instead.
class SkillsTest : public BattleTest {
protected:
    using Skill = KivoSkillObject;

    // Hits the nearest enemy at the end of the cast, and never on its own accord.
    static Skill Blow(int id, int type = Skill::Cyclic) {
        Skill skill;
        skill._SkillId = id;
        skill._SkillLevel = 1;
        skill._SkillType = type;
        skill._TriggerFunc = Skill::Time;
        skill._CycleType = 2;
        // Far more than the steps a test runs, so a blow is fired only when a test calls for it,
        // queues it or lowers this value.
        skill._CycleValue = 10'000;
        skill._TargetType = 3;
        skill._PurposeType = 301;
        skill._AttackDistance = 5;
        skill._CloseType = 1;
        return skill;
    }
    static Skill Shot(int id, int purpose = 301) {
        Skill skill = Blow(id);
        skill._PurposeType = purpose;
        skill._CloseType = 2;
        skill._EffectName = "Fx_Orb";
        skill._EffectStartPoint = 4;
        skill._SizeScale = 1;
        return skill;
    }
    // Works on its own copy of the skill, so the caller may go on changing and reusing its own.
    // The fighter then has the skill but doesn't cast it: a test still has to call CallFire, put
    // the manager into _SkillManagerPlayTemp, or let it charge.
    static std::shared_ptr<KivoSkillManager> Give(KivoRoleObject& fighter, const Skill& skill) {
        auto given = std::make_shared<KivoSkillManager>();
        given->_Parent = &fighter;
        given->_MasterSkill = std::make_unique<RoleSkill>(std::make_shared<Skill>(skill));
        given->_MasterSkill->StartSet(fighter, *given);
        fighter._RoleSkillManager.push_back(given);
        return given;
    }
    static std::vector<int> Ids(const KivoRoleObject::SkillList& skills) {
        std::vector<int> ids;
        for (auto& skill : skills) ids.push_back(skill->Skill()._SkillId);
        return ids;
    }
    // Throws the skill from one fighter to others and waits until it flies.
    static void Throw(KivoRoleObject& owner, const std::vector<KivoRoleObject*>& targets,
                      const Skill& skill) {
        auto& flying = KivoCommon::_FlyEffectControl._FlyEffectList;
        // The effects don't appear at once, so the wait is for the old count plus one for each
        // target. This also works while earlier projectiles are still in the list.
        size_t before = flying.size();
        // All targets share one cast, which makes several projectiles a volley.
        auto cast = std::make_shared<SkillCast>(owner, std::make_shared<Skill>(skill));
        for (auto* target : targets) KivoCommon::_FlyEffectControl.AddFlyEffect(cast, *target, 0.2f);
        EXPECT_TRUE(WaitFor([&] { return flying.size() == before + targets.size(); }));
    }
    // Those that are fired.
    std::vector<int> SkillsOfTheGame() {
        std::vector<int> ids;
        sql.ExecuteReader("SELECT SkillId FROM skill WHERE SkillLevel = 1 AND SkillType > 1",
                          [&](const auto& row) { ids.push_back(sql.GetInt32(row, "SkillId", 0)); });
        return ids;
    }
    static int64_t Lost(const KivoRoleObject& fighter) { return fighter._HPMax - fighter.HP(); }
};

// ---------------------------------------------------------------- charging and casting

TEST_F(SkillsTest, CastsTakeTheirTime) {
    struct {
        // A close type of 1 adds its value to the delay, while type 3 leaves it out. With the step
        // of the cast that makes 3 + 5 + 1 = 9 and 0 + 5 + 1 = 6, but 0 + 1 = 1 and 2 + 1 = 3 in
        // spite of the 40.
        int delay, closeType, closeValue, steps;  // until it hits, after the step of the cast
    } cases[] = {{3, 1, 5, 9}, {0, 1, 5, 6}, {0, 3, 40, 1}, {2, 3, 40, 3}};
    for (auto& c : cases) {
        KivoCommon::StartSet();
        KivoRoleObject &caster = Join(0, {0, 0, -1}), &enemy = Join(1, {0, 0, 1});
        Skill skill = Blow(1);
        skill._DelayTime = c.delay;
        skill._CloseType = c.closeType;
        skill._CloseValue = c.closeValue;
        skill._EffectType = 1;
        auto given = Give(caster, skill);
        given->CallFire();
        // Counts the calls up to the one that hurts the enemy; the limit of 50 turns a skill that
        // never hits into a failure instead of an endless loop.
        int steps = 0;
        while (Lost(enemy) == 0 && ++steps < 50) caster.RunTimeTrigger();
        EXPECT_EQ(steps, c.steps) << c.delay << " " << c.closeType;
        // By the time it hits, the skill is already charging again, and from zero.
        EXPECT_EQ(given->_MasterSkill->_StatusType, RoleSkill::Counting);
        EXPECT_EQ(given->_MasterSkill->_CycleCount, 0);
    }
}

TEST_F(SkillsTest, WhatHappensToAFighterChargesItsSkills) {
    KivoRoleObject &fighter = Join(0, {0, 0, -1}), &enemy = Join(1, {0, 0, 1});
    // The trigger also serves as the id, so the three skills differ. The cycle is a percentage for
    // the two health triggers and a number of dodges for the third.
    auto charged = [&](int trigger, int cycle) {
        Skill skill = Blow(trigger);
        skill._TriggerFunc = trigger;
        skill._CycleValue = cycle;
        return Give(fighter, skill);
    };
    auto hurt = charged(Skill::HPDown, 30), hunt = charged(Skill::EnemyHPDown, 30),
         dodge = charged(Skill::Dodge, 2);
    fighter.SetHP(300);
    fighter.RunHPDownTrigger();
    EXPECT_FALSE(hurt->CanHit()) << "exactly 30%";
    fighter.SetHP(299);
    fighter.RunHPDownTrigger();
    EXPECT_TRUE(hurt->CanHit());

    enemy.SetHP(1);
    fighter.RunTargetHPDownTrigger();
    EXPECT_FALSE(hunt->CanHit()) << "it attacks nobody";
    // The hunting skill looks at the fighter's own target, so even an enemy with 1 health left
    // doesn't charge it until that target is set.
    fighter._EmenyObject = &enemy;
    fighter.RunTargetHPDownTrigger();
    EXPECT_TRUE(hunt->CanHit());

    // Three dodges for a skill that needs two: the count stops at 2 and nothing is saved up for
    // the next cast.
    for (int i = 0; i < 3; ++i) fighter.RunDRTrigger();
    EXPECT_EQ(dodge->_MasterSkill->_CycleCount, 2) << "no more than it needs";
    fighter.ActionControl(20, "Atk_1");
    EXPECT_FALSE(dodge->CanHit()) << "its last movement isn't over";
    // The movement was begun with a length of 20, so moving the count to 20 by hand ends it
    // without running any steps.
    fighter._ActionCount = 20;
    EXPECT_TRUE(dodge->CanHit());
    fighter.RefreshSkillTrigger(Skill::Dodge);
    EXPECT_FALSE(dodge->CanHit());
}

TEST_F(SkillsTest, ThePlayersSkillTellsOnceThatItIsCharged) {
    KivoRoleObject& fighter = Join(0, {0, 0, -1});
    Skill skill = Blow(1, Skill::Manual);
    // Charging takes 26 steps, so 13 make exactly half. The 20 that follow go 7 beyond the end,
    // where a signal sent at each further step would show up in the count.
    skill._CycleValue = 26;
    Give(fighter, skill);
    int told = 0;
    fighter.SkillCompleted.Add([&](KivoRoleObject&) { ++told; });
    Steps(13);
    EXPECT_FLOAT_EQ(fighter.Percent(), 0.5f);
    Steps(20);
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(fighter.CheckVocationSkillOnPlay()) << "the player fires it";
    // The second call finds the skill already queued and must not add it again. Queueing also uses
    // up the charge, which is why the percentage is back at 0.
    fighter.AddVocationSkillToPlay();
    fighter.AddVocationSkillToPlay();
    EXPECT_EQ(fighter._SkillManagerPlayTemp.size(), 1u);
    EXPECT_EQ(fighter.Percent(), 0);
    EXPECT_EQ(told, 1);
}

TEST_F(SkillsTest, NormalAttacksFollowTheAttackSpeed) {
    auto stats = Plain();
    stats.RoleAS = 2;
    auto attack = Give(Join(0, {0, 0, -1}, stats), Blow(1, Skill::NormalAttack));
    // Twice the attack speed halves the cycle of 26 steps to 13. The count starts at 10, which
    // leaves 3 steps until the first attack.
    EXPECT_EQ(attack->_MasterSkill->_TargetCycle, 13);
    EXPECT_EQ(attack->_MasterSkill->_CycleCount, 10) << "the first comes soon";
}

TEST_F(SkillsTest, TheMostUrgentSkillIsFiredThatItsStatusAllows) {
    struct {
        const char* what;
        // The types rank 6, 4, 3, 5 from most to least urgent, whatever their order in the queue.
        // Of two with the same type the one queued last wins, so {3, 1}, {3, 2} gives skill 2.
        std::vector<std::pair<int, int>> queued;  // type and id
        int status, fired;                        // 0: none
    } cases[] = {
        {"a follow-up comes first", {{5, 1}, {3, 2}, {4, 3}, {6, 4}}, 0, 4},
        {"then the player's", {{5, 1}, {3, 2}, {4, 3}}, 0, 3},
        {"the last of a kind", {{3, 1}, {3, 2}, {5, 3}}, 0, 2},
        {"dazzled: only plain attacks", {{5, 1}, {3, 2}, {4, 3}}, 208, 1},
        {"stunned: nothing", {{5, 1}, {6, 2}}, 203, 0},
    };
    for (auto& c : cases) {
        KivoCommon::StartSet();
        KivoRoleObject& fighter = Join(0, {0, 0, -1});
        Join(1, {0, 0, 1});
        for (auto [type, id] : c.queued)
            fighter._SkillManagerPlayTemp.push_back(Give(fighter, Blow(id, type)));
        if (c.status != 0) {
            Skill status;
            status._PurposeType = c.status;
            // The status is put in place directly, without AddStatus, so that only its effect on
            // the choice of a skill is tested.
            fighter._SufferControl._StatusBuffer._BufferSkill = std::make_shared<Skill>(status);
        }
        EXPECT_EQ(fighter.PlaySkill(), c.fired != 0) << c.what;
        auto& now = fighter._NowPlaySkillManager;
        // The skill that was chosen stays in _NowPlaySkillManager while it is cast; an empty one
        // is written as 0, like the table above.
        EXPECT_EQ(now ? now->Skill()._SkillId : 0, c.fired) << c.what;
    }
}

// Pantry Raid leaps behind the weakest enemy; the strike that follows on it comes once.
TEST_F(SkillsTest, OneSkillFollowsOnAnother) {
    KivoRoleObject& rogue = Join(0, {0, 0, -2});
    KivoRoleObject &strong = Join(1, {0, 0, 0.5f}), &weak = Join(1, {1, 0, 1.5f});
    weak.SetHP(900);
    strong._EmenyObject = &rogue;
    rogue.AddSkill(3501, 1);
    rogue.AddVocationSkillToPlay();
    Steps(12);
    // The weak one stands at z 1.5 and the leap ends 0.6 before that, at 0.9. The rogue's own
    // height is put into the expected place, so only the position on the ground counts.
    EXPECT_NEAR(Distance(rogue.Position(), {1, rogue.Position().y, 0.9f}), 0, 0.01) << "behind the weak one";
    EXPECT_EQ(rogue._EmenyObject, &weak);
    EXPECT_EQ(Ids(rogue._RoleSkillManager), (std::vector{3501, 3507}));
    // These 100 are what SetHP took off at the start, so the leap itself has done no harm yet.
    // Only the strike after it may raise the number.
    EXPECT_EQ(Lost(weak), 100);
    Steps(12);
    EXPECT_GT(Lost(weak), 100);
    // The strike was lent for one use: once it has hit, it is gone from the list, and the leap
    // remains.
    EXPECT_EQ(Ids(rogue._RoleSkillManager), std::vector{3501});
    EXPECT_TRUE(rogue._SkillManagerPlayTemp.empty());
    EXPECT_EQ(Lost(strong), 0);
    EXPECT_EQ(log, "");
}

// Cork Storm flies as high as its target is, and finds those in its way by their feet.
TEST_F(SkillsTest, CorksHitWhoeverStandsInTheirWay) {
    KivoRoleObject& archer = JoinReal(0, {0, 0, -1.5f}, 12001, 123201);
    for (int kind = 12001; kind <= 12027; ++kind) {
        // The near one stands 0.15 beside the straight line to the far one, so it is touched in
        // passing without being the target.
        KivoRoleObject &near = JoinReal(1, {0.15f, 0, 0.2f}, kind, 123101),
                       &far = JoinReal(1, {0, 0, 1.5f}, kind, 123101);
        Throw(archer, {&far}, *KivoCommon::SearchSkill(3304, 1));
        auto cork = KivoCommon::_FlyEffectControl._FlyEffectList.back();
        while (cork->Flies()) cork->CheckClose();
        // The cork checks for hits at every step of its flight and may be near the same fighter
        // for several of them, yet it must note that fighter just once.
        EXPECT_EQ(std::ranges::count(cork->_PunctureSuffer, Ref<KivoRoleObject>(near)), 1) << kind;
    }
}

TEST_F(SkillsTest, APullBringsTheFarthestEnemy) {
    KivoRoleObject& spear = Join(0, {0, 0, -2});
    KivoRoleObject &near = Join(1, {0, 0, 0}), &far = Join(1, {1, 0, 2.5f});
    spear.AddSkill(3704, 1);
    spear.AddVocationSkillToPlay();
    Steps(22);
    // The far one starts at z 2.5 and has to come at least 3 units closer, past the near one,
    // which must not move at all.
    EXPECT_LT(far.Position().z, -0.5f);
    EXPECT_EQ(near.Position().z, 0);
}

TEST_F(SkillsTest, ADyingFightersSkillIsFired) {
    KivoRoleObject &fighter = Join(0, {0, 0, -1}), &enemy = Join(1, {0, 0, 1});
    Skill skill = Blow(1);
    skill._TriggerFunc = Skill::Death;
    Give(fighter, skill);
    // No step is run after this call, so the skill has to be fired and hit while the fighter is
    // dying. The 2000 are more than its health, which makes sure that it falls.
    fighter._SufferControl.HPReduce(2000);
    EXPECT_EQ(fighter._STATUS, KivoRoleObject::Dead);
    EXPECT_GT(Lost(enemy), 0);
}

TEST_F(SkillsTest, UnknownSkillsAreLeftOut) {
    KivoRoleObject& fighter = Join(0, {0, 0, -1});
    fighter.AddSkill(999'999, 1);
    fighter.AddSkill(1101, 1);
    // The unknown id is reported in the log and adds nothing, and it doesn't keep the next skill
    // from being added.
    EXPECT_EQ(Ids(fighter._RoleSkillManager), std::vector{1101});
    EXPECT_NE(log.find("SkillId:999999"), std::string::npos);
}

// Sugar Blizzard, Pinned Napkin and Caramel Prison choose by chance, and among those who still stand.
TEST_F(SkillsTest, WhomChanceChoosesIsAlsoHit) {
    // One lucky choice would prove little, so each skill gets eight rounds, each with a new battle
    // and an empty scene.
    for (int id : {3401, 3305, 3404})
        for (int round = 0; round < 8; ++round) {
            KivoCommon::StartSet();
            Loop::ClearScene();
            KivoRoleObject& caster = Join(0, {0, 0, -1});
            std::vector<KivoRoleObject*> enemies;
            // The enemies stand 2 apart, so an effect within 0.1 of one of them cannot belong to
            // its neighbour. The first and the fourth fall before the cast, which leaves those at
            // -2, 0 and 4.
            for (float x : {-4, -2, 0, 2, 4}) enemies.push_back(&Join(1, {x, 0, 1}));
            enemies[0]->_SufferControl.HPReduce(1000);
            enemies[3]->_SufferControl.HPReduce(1000);
            caster.AddSkill(id, 1);
            caster._RoleSkillManager.front()->CallFire();
            // Becomes the living enemy that has lost health. The fallen have lost all of theirs,
            // so without the check for health above 0 they would be taken for the ones hit.
            Ref<KivoRoleObject> shown;
            for (int step = 0; step < 30; ++step) {
                caster.RunTimeTrigger();
                for (auto* enemy : enemies)
                    if (enemy->HP() > 0 && Lost(*enemy) > 0) shown = enemy;
                if (shown) break;
            }
            ASSERT_TRUE(shown) << id;
            auto& effects = KivoCommon::_LongEffectControl._LongEffectManager;
            ASSERT_TRUE(WaitFor([&] { return !effects.empty(); }));
            Vec3 place = effects.front()->_EffectObject->Holder().WorldPosition();
            EXPECT_LT(std::abs(place.x - shown->Position().x), 0.1f) << id;
        }
}

// The buff takes away the skill that gave it, also from an ally who is just casting the same.
TEST_F(SkillsTest, NobodyFreezesWhoseSkillIsTakenAway) {
    KivoRoleObject &one = Join(0, {0, 0, -1}), &other = Join(0, {1, 0, -1});
    Join(1, {0, 0, 1});
    Skill heal = Blow(1);
    heal._PurposeType = 131;
    heal._TargetType = 8;
    heal._CycleType = 1;
    // The long delay keeps a cast under way for several steps. The second fighter begins 3 steps
    // after the first, so the first one's buff arrives while the second is still casting the same
    // skill.
    heal._DelayTime = 9;
    heal._LifeCycle = 5;
    heal._AttackDistance = 99;
    for (KivoRoleObject* fighter : {&one, &other}) {
        fighter->_SkillManagerPlayTemp.push_back(Give(*fighter, heal));
        EXPECT_TRUE(fighter->PlaySkill());
        if (fighter == &one) Steps(3);
    }
    Steps(30);
    for (KivoRoleObject* fighter : {&one, &other}) {
        EXPECT_EQ(Lost(*fighter), 0) << "help is no blow";
        EXPECT_TRUE(fighter->_SkillManagerPlayTemp.empty());
        fighter->_SkillManagerPlayTemp.push_back(Give(*fighter, Blow(2)));
        // PlaySkill has to start a new skill for both of them, which shows that neither is still
        // held by the cast that was taken away.
        EXPECT_TRUE(fighter->PlaySkill());
    }
}

// Whatever the tables say, a cast begins, ends and does something.
TEST_F(SkillsTest, EverySkillOfTheGameWorks) {
    // Without this, a query that finds nothing would let the loop below pass without testing any
    // skill.
    EXPECT_GT(SkillsOfTheGame().size(), 30u);
    for (int id : SkillsOfTheGame()) {
        KivoCommon::StartSet();
        Loop::ClearScene();
        KivoRoleObject& caster = Join(0, {0, 0, -0.3f});
        Join(0, {-0.5f, 0, -0.3f});
        Join(1, {0, 0, 0.3f});
        Join(1, {0.4f, 0, 0.3f});
        // Collected before the cast, so it holds the four who began; a fighter who joins through
        // the skill is noticed by the size of the side further down.
        std::vector<Ref<KivoRoleObject>> all;
        for (int team : {0, 1})
            for (auto& fighter : KivoCommon::Fighters(team)) all.push_back(fighter);
        // Half of their health leaves room both to heal and to harm, so either shows as a change
        // from 500.
        for (auto& fighter : all) fighter->SetHP(500);
        caster.AddSkill(id, 1);
        caster._SkillManagerPlayTemp = caster._RoleSkillManager;
        EXPECT_TRUE(caster.PlaySkill()) << id;
        // Gathered over all 60 steps, since a status or a change of place may be over again before
        // the last one.
        bool works = false;
        for (int step = 0; step < 60; ++step) {
            Steps(1);
            for (auto& fighter : all) {
                const SufferControl& control = fighter->_SufferControl;
                works |= fighter->HP() != 500 || !control._QualitySuffer.empty() ||
                         control._StatusBuffer.Purpose() != 0 ||
                         Distance(fighter->Position(), fighter->_StartPoint) > 0.1f;
            }
            works |= KivoCommon::Fighters(0).size() > 2;
        }
        EXPECT_TRUE(works) << id;
        EXPECT_FALSE(caster._NowPlaySkillManager) << id;
        EXPECT_EQ(log, "") << id;
        // Emptied so that a message from one skill isn't also counted against those after it.
        log.clear();
    }
}

TEST_F(SkillsTest, ACastEndsAlthoughItsEnemiesHaveFallen) {
    for (int id : SkillsOfTheGame()) {
        KivoCommon::StartSet();
        Loop::ClearScene();
        KivoRoleObject &caster = Join(0, {0, 0, -0.3f}), &enemy = Join(1, {0, 0, 0.3f});
        caster.AddSkill(id, 1);
        caster._SkillManagerPlayTemp = caster._RoleSkillManager;
        EXPECT_TRUE(caster.PlaySkill()) << id;
        // The enemy falls after the cast has begun but before any step has run, so the skill
        // reaches its end without the target it started with.
        enemy._SufferControl.HPReduce(1000);
        Steps(60);
        EXPECT_FALSE(caster._NowPlaySkillManager) << id;
        EXPECT_EQ(log, "") << id;
        log.clear();
    }
}

// ---------------------------------------------------------------- what flies

TEST_F(SkillsTest, ProjectilesArrive) {
    KivoRoleObject &owner = Join(0, {0, 0, -0.5f}), &target = Join(1, {0, 0, 0.5f});
    for (int flyType : {0, 1}) {
        Skill skill = Shot(1);
        skill._EffectFlyType = flyType;
        int64_t before = Lost(target);
        Throw(owner, {&target}, skill);
        int steps = 0;
        while (Lost(target) == before && ++steps < 50) KivoCommon::_FlyEffectControl.Refresh();
        // Over the same distance of 1 unit, fly type 0 arrives at the 5th refresh and type 1 only
        // at the 29th.
        EXPECT_EQ(steps, flyType == 0 ? 5 : 29);
        // A projectile is still counted at the refresh in which it hits and leaves the list at the
        // next one.
        EXPECT_EQ(KivoCommon::_FlyEffectControl.CountRoleEffect(owner), 1);
        KivoCommon::_FlyEffectControl.Refresh();
        EXPECT_EQ(KivoCommon::_FlyEffectControl.CountRoleEffect(owner), 0);
    }
    Skill unseen = Shot(2);
    // An effect that cannot be found still enters the list, or Throw would wait in vain. The next
    // refresh removes it, and the target isn't hurt.
    unseen._EffectName = "NoSuchEffect";
    int64_t before = Lost(target);
    Throw(owner, {&target}, unseen);
    KivoCommon::_FlyEffectControl.Refresh();
    EXPECT_TRUE(KivoCommon::_FlyEffectControl._FlyEffectList.empty());
    EXPECT_EQ(Lost(target), before);
}

TEST_F(SkillsTest, ProjectilesAreKnownByTheirNumbers) {
    KivoRoleObject &owner = Join(0, {0, 0, -2}), &target = Join(1, {0, 0, 2});
    auto& all = KivoCommon::_FlyEffectControl;
    EXPECT_FALSE(all.SearchMyFlyEffect(owner));
    for (int i = 0; i < 2; ++i) Throw(owner, {&target}, Shot(1));
    int first = all.SearchMyFlyEffect(owner)->_Sequence;
    all.Remove(first);
    ASSERT_EQ(all._FlyEffectList.size(), 1u);
    EXPECT_EQ(all.SearchMyFlyEffect(owner)->_Sequence, first + 1);
    // Numbers are given in order and not used again: with 7 and 8 thrown and 7 removed, 8 remains
    // and the next is 9.
    EXPECT_EQ(all.GetSequence(), first + 2);
}

TEST_F(SkillsTest, WhoOwnsAProjectileInFlightWaits) {
    KivoRoleObject &owner = Join(0, {0, 0, -2}), &target = Join(1, {0, 0, 2});
    owner._SkillManagerPlayTemp.push_back(Give(owner, Blow(1, Skill::NormalAttack)));
    Throw(owner, {&target}, Shot(2));
    // Any projectile of its own holds the fighter back, even one of another skill than the one
    // queued. After 30 refreshes it has landed and the queued attack may begin.
    EXPECT_FALSE(owner.PlaySkill());
    for (int i = 0; i < 30; ++i) KivoCommon::_FlyEffectControl.Refresh();
    EXPECT_TRUE(owner.PlaySkill());
}

TEST_F(SkillsTest, SomeProjectilesHitWhomTheyPass) {
    KivoRoleObject& owner = Join(0, {0, 0, -2});
    // The line of flight runs along x = 0. With a range of 0.8, the one at 0.3 is hit in passing
    // and the one at 2 is not.
    KivoRoleObject &passed = Join(1, {0.3f, 0, 0}), &aside = Join(1, {2, 0, 0}), &target = Join(1, {0, 0, 2});
    Skill skill = Shot(1);
    skill._EffectFlySufferType = 1;
    skill._EffectFlySufferRange = 0.8f;
    Throw(owner, {&target}, skill);
    for (int i = 0; i < 30; ++i) KivoCommon::_FlyEffectControl.Refresh();
    EXPECT_GT(Lost(passed), 0);
    EXPECT_EQ(Lost(target), 2 * Lost(passed)) << "on the way and on arrival";
    EXPECT_EQ(Lost(aside), 0);
}

TEST_F(SkillsTest, AVolleyHitsAllItsTargetsWhenTheFirstArrives) {
    KivoRoleObject& owner = Join(0, {0, 0, -1});
    KivoRoleObject &near = Join(1, {0, 0, 0}), &far = Join(1, {0, 0, 3});
    Skill skill = Shot(1, 306);
    skill._ExtraPurposeType = 204;
    Throw(owner, {&near, &far}, skill);
    Throw(far, {&owner}, skill);  // the other side's flies at the same time
    // Seven refreshes bring the projectile to the near target 1 unit away, but not to the far one
    // at 4. If the far one is hurt, the first arrival has settled the whole volley; the other
    // side's projectile must not be settled with it.
    for (int i = 0; i < 7; ++i) KivoCommon::_FlyEffectControl.Refresh();
    for (KivoRoleObject* target : {&near, &far}) {
        EXPECT_GT(Lost(*target), 0);
        EXPECT_EQ(target->_SufferControl._StatusBuffer.Purpose(), 204) << "its second purpose";
    }
    EXPECT_EQ(Lost(owner), 0);
}

// ---------------------------------------------------------------- walking, death and return

TEST_F(SkillsTest, FightersWalkIntoReachAndStayThere) {
    Model("10100_Floor_Prefab");
    KivoRoleObject& fighter = JoinReal(0, {0, 0, -2}, 12001, 121101, 10);
    KivoRoleObject& enemy = Join(1, {0, 0, 1});
    // Enough health to last through all 80 steps. Both values are raised together because Lost is
    // their difference.
    enemy._HPMax = 1'000'000;
    enemy.SetHP(1'000'000);
    // The enemy has to stay where it is, or the distance would not show how far the fighter itself
    // walked.
    enemy._ThisObject->Get<NavAgent>()->SetEnabled(false);
    Steps(80);
    float distance = KivoScope::Distance(fighter.Position(), enemy);
    EXPECT_LE(distance, fighter._MinATKScope);
    EXPECT_GT(distance, fighter._MinATKScope - 0.2f);
    EXPECT_GT(Lost(enemy), 0);
    EXPECT_FALSE(fighter._Animator->GetBool("Move"));

    // Who has just struck stands in others' way, and needs three steps to walk again.
    fighter._NavMeshAgent->SetEnabled(false);
    fighter._NavMeshObstacle->SetEnabled(true);
    // With no skill left, nothing but walking can be decided in the steps below. The enemy is then
    // moved out of reach, which gives a reason to walk.
    fighter._RoleSkillManager.clear();
    fighter._SkillManagerPlayTemp.clear();
    fighter._NowPlaySkillManager = nullptr;
    enemy._ThisObject->SetWorldPosition({0, 0, 3});
    std::string steps;
    for (int i = 0; i < 3; ++i) {
        fighter.Refresh();
        steps += Format("{0}{1}{2} ", fighter._NavMeshObstacle->Enabled() ? 1 : 0,
                        fighter._NavMeshAgent->Enabled() ? 1 : 0, fighter._Animator->GetBool("Move") ? 1 : 0);
    }
    // Each group shows obstacle, agent and movement. The first step only takes the obstacle away,
    // the second turns the agent on, and the third starts the walk, so obstacle and agent are not
    // on together.
    EXPECT_EQ(steps, "000 010 011 ");
    EXPECT_EQ(log, "");
}

// One blow that is too short would have them fight hand to hand.
TEST_F(SkillsTest, ArchersAndMagesOfAllKindsCanDoEverythingFromAfar) {
    for (auto [occupation, shot] : {std::pair(123201, 1301), {123301, 1401}})
        for (const auto& kind : SelectAllMonsterIdMonsterBase()) {
            SCOPED_TRACE(std::to_string(kind.Id) + "-" + std::to_string(occupation));
            KivoCommon::StartSet();
            Loop::ClearScene();
            float reach = SelectSkill(shot, 1)->AttackDistance;
            // The enemy stands exactly at the reach of the plain shot. A skill that cannot select
            // it from there is too short, and would also pull _MinATKScope below that reach.
            KivoRoleObject &shooter = Join(0, {}, Monster(kind.Id, occupation)),
                           &enemy = Join(1, {0, 0, reach});
            shooter._EmenyObject = &enemy;
            EXPECT_EQ(shooter._MinATKScope, reach);
            for (const auto& skill : shooter._RoleSkillManager)
                EXPECT_TRUE(KivoCommon::_KivoScope->CanSelectEnemy(shooter, skill->Skill()))
                    << "skill " << skill->Skill()._SkillId;
        }
}

TEST_F(SkillsTest, TheDeadDissolveAndMayReturn) {
    KivoRoleObject &fighter = JoinReal(1, {0, 0, 0}, 12001, 121101, 10), &friendly = Join(1, {0, 0, 1});
    fighter._SufferControl.HPReduce(fighter.HP() + 50);
    // After 66 steps the body is still there with _DieValue at 0; another 20 are enough to take it
    // out of the scene.
    Steps(66);
    EXPECT_TRUE(fighter._ThisObject->IsActive());
    EXPECT_EQ(fighter._DieValue, 0);
    Steps(20);
    EXPECT_FALSE(fighter._ThisObject->IsActive());

    Skill revival = Blow(1);
    revival._TargetType = 25;
    revival._TargetCount = 1;
    revival._ScopeRange = 5;
    revival._EffectStartPoint = 3;
    revival._PurposeType = 405;
    // Twice the full health would be given back, so the result shows that revival stops at the
    // maximum.
    revival._HarmRatio = 2;
    auto given = Give(friendly, revival);
    given->CallFire();
    friendly.RunTimeTrigger();
    EXPECT_EQ(fighter.HP(), fighter._HPMax) << "no more than it can have";
    EXPECT_EQ(fighter._STATUS, KivoRoleObject::Idle);
    EXPECT_TRUE(fighter._ThisObject->IsActive());
    EXPECT_EQ(log, "");
}

TEST_F(SkillsTest, EquipmentAndStrengthCountWhenAFighterIsReady) {
    KivoRoleObject& fighter = Join(0, {0, 0, 0});
    fighter._RoleSV = 7;
    fighter._StrengthenControl._RoleHP = 100;
    fighter._EquipmentControl._RoleHP = 50;
    fighter._EquipmentControl._RoleAR = 0.25f;
    fighter._EquipmentsuitControl._EquipSkill1 = 1101;
    fighter._EquipmentsuitControl._SkillLevel1 = 1;
    // Adds up the parts before it multiplies: (1000 + 100 + 50) * 1.5 = 1725 health. The shield of
    // 7 becomes 10.5 and is cut to 10. The bonus of 0.25 to the reach is added to that of skill
    // 1101 and not multiplied. All parts have to be set before this call.
    fighter.AddValue(1.5);
    EXPECT_EQ(fighter.HP(), 1725);
    EXPECT_EQ(fighter._RoleSV, 10);
    EXPECT_FLOAT_EQ(fighter._MinATKScope, KivoCommon::SearchSkill(1101, 1)->_AttackDistance + 0.25f);
}
