/*
 * Checks what fighters are made of and what changes them during a battle: bonuses, skills,
 * summons, hexes, effects, soul balls and soul stones. Fighters are joined directly through the
 * fixture, or created by KivoCommon from monsters' data, and then their controls are read back.
 * KivoCommon holds both teams and the battle's clock for everybody, and StartSet empties it.
 * Models, effects and balls load in the background, so whatever waits for them has to let frames
 * pass before it looks.
 */
#include "data/state/UserMonster.h"
#include "data/tables/Growth.h"
#include "data/tables/Skills.h"
#include "engine/scene/Tween.h"
#include "engine/world/Collider.h"
#include "engine/world/NavAgent.h"
#include "engine/world/ParticleEffect.h"
#include "framework/ui/ZVTouch.h"
#include "tests/battle/BattleFixture.h"

// ---------------------------------------------------------------- bonuses

TEST_F(BattleTest, BonusesAreAmountsOrSharesOfTheOwnStat) {
    auto stats = Plain();
    stats.RoleATK = 200;
    stats.RoleHP = 1010;
    KivoRoleObject& fighter = Join(0, {}, stats);
    auto& strengthen = fighter._StrengthenControl;
    auto& equipment = fighter._EquipmentControl;

    // Kind 102 is attack. Mode 1 adds an amount, and both 2 and 0 add a share of the fighter's own
    // stat: 30 + 20 + 20 = 70. Shares are taken of the bare 200, not of what earlier bonuses have
    // made of it.
    strengthen.AddStrengthen(102, 1, 30);
    strengthen.AddStrengthen(102, 2, 0.1f);
    strengthen.AddStrengthen(102, 0, 0.1f);
    EXPECT_EQ(strengthen._RoleATK, 70);
    // Each bonus is rounded by itself, halves to the even neighbour: 10.5 gives 10, 11.5 gives 12,
    // and 5% of 1010 is 50.5, which gives 50. Rounding only the sum of 72.5 would hide a change in
    // this.
    strengthen.AddStrengthen(101, 1, 10.5f);
    strengthen.AddStrengthen(101, 1, 11.5f);
    strengthen.AddStrengthen(101, 2, 0.05f);
    EXPECT_EQ(strengthen._RoleHP, 10 + 12 + 50);

    // Equipment numbers its modes differently from strengthening: 0 is an amount and 1 a share. So
    // this is 30 + 20 = 50.
    equipment.AddEquipMent(3, 0, 30);
    equipment.AddEquipMent(3, 1, 0.1f);
    equipment.AddEquipMent(4, 1, 0.1f);  // ATK_Rate belongs to the battle power only
    EXPECT_EQ(equipment._RoleATK, 50);
    // This stat is a rate itself, so the 0.3 is added as it stands. Taken as a share of the
    // fighter's own rate it would come to nothing.
    equipment.AddEquipMent(7, 1, 0.3f);
    EXPECT_EQ(equipment._RoleRD, 0.3f) << "though the fighter itself has none of it";
    // The suit adds 5% of 200. The compiled attack is then the bare stat plus the three controls'
    // sums, 330 in all, with no control's bonus raising another's.
    fighter._EquipmentsuitControl.AddEquipMentSuit(3, 1, 0.05f);
    EXPECT_EQ(fighter._SufferControl.CompileATK(), 200 + 70 + 50 + 10);
}

TEST_F(BattleTest, MonstersFightWithTheirGrowthAndChosenSkills) {
    auto monster = UserMonsterDataModel::Create({7, 12001, 2, 123401}, 60, 5, 1);
    ASSERT_TRUE(monster);
    monster->StrengthenAbilitys(3);
    FighterEntry entry{BareModel({1, 0, 0}), monster, {}};
    // Kind 0 with a value is an unused slot of a piece. Only the second slot, 25 attack, may show
    // in the fighter.
    entry.equipment.pieces.push_back({.BuffAdd1 = 0, .BuffValue1 = 9, .BuffAdd2 = 3, .BuffValue2 = 25});
    // The suit's skill is the monster's own normal attack, so that the level it gives has a skill
    // slot to show in.
    entry.equipment.suit = std::make_shared<MonsterEquipSuitDataModel>(
        MonsterEquipSuitDataModel{.EquipSkill = monster->NormalAttackSkill().SkillId, .SkillLevel = 3});

    // The team's only entry has a model but no monster and yields no fighter. So the friend
    // becomes the first of the own side, with key 0 and point 1, though it is passed separately.
    KivoCommon::CreateSupportMonster({{BareModel({}), nullptr, {}}, entry});
    ASSERT_EQ(KivoCommon::_MyRole.size(), 1u);
    KivoRoleObject& friendly = *KivoCommon::_MyRole.at(0);
    EXPECT_EQ(friendly._PointId, 1);
    EXPECT_EQ(friendly._SequenceId, 7);
    EXPECT_EQ(entry.model->Name(), "Friend");
    EXPECT_EQ(friendly._EquipmentControl._RoleATK, 25);
    EXPECT_EQ(friendly._StrengthenControl._RoleATK, monster->Strengthens().StrengthenATK());
    EXPECT_EQ(friendly._EquipmentsuitControl._SkillLevel1, 3);

    // The order of these ids is the order of the fighter's slots. A skill that is locked or not
    // chosen leaves a 0 in its slot instead of moving the later ones up.
    auto ids = monster->MonsterData.GetSkillIds();
    int left = 0;
    for (int i = 0; i < KivoRoleObject::kSkills; ++i) {
        const MonsterSkill* skill = monster->Skill(ids[size_t(i)]);
        bool fights = skill && !skill->IsLock && skill->IsSelect;
        EXPECT_EQ(friendly._SkillId[i], fights ? ids[size_t(i)] : 0);
        // The level is kept even for a skill that the fighter doesn't use, so a level alone
        // doesn't mean that the slot is filled.
        if (skill) EXPECT_EQ(friendly._SkillLevel[i], skill->SkillLevel());
        left += skill && !fights;
    }
    // Guards the loop above: if every skill were in use, it would never have tried the case of a
    // 0.
    EXPECT_GT(left, 0) << "of the skills that players fire, one is chosen";

    // Others fight with all that their kind can do, and may be given the first steps.
    NewFighter other = KivoCommon::CreateEmenyObject(*monster);
    EXPECT_EQ(std::vector(std::begin(other->_SkillId), std::end(other->_SkillId)),
              std::vector(ids.begin(), ids.end()));
    EXPECT_EQ(other->_SkillLevel[0], 1);
    // The control has to know its fighter before bonuses arrive, since shares are taken of that
    // fighter's stats.
    other->_StrengthenControl.StartSet(*other);
    KivoCommon::GetStrengthen(*other, 3);
    // Three steps given in battle have to come to the same as three steps that the player's
    // monster has taken, though they are added by another path.
    EXPECT_EQ(other->_StrengthenControl._RoleATK, friendly._StrengthenControl._RoleATK);
    EXPECT_EQ(other->_StrengthenControl._RoleHP, friendly._StrengthenControl._RoleHP);
}

TEST_F(BattleTest, SkillsTakeAllTheirRowSays) {
    EXPECT_EQ(KivoCommon::SearchSkill(3201, 99), nullptr);
    auto skill = KivoCommon::SearchSkill(3201, 2);
    ASSERT_TRUE(skill);
    // Fighters change their skills while they fight, so a shared object would carry one fighter's
    // changes to all others.
    EXPECT_NE(skill, KivoCommon::SearchSkill(3201, 2)) << "each has its own";
    auto row = SelectSkill(3201, 2);
    EXPECT_EQ(skill->_HarmRatio, row->HarmRatio);
    EXPECT_EQ(skill->_ScopeType, 5);
    EXPECT_EQ(skill->_ActionName, "Skill_1");
}

// ---------------------------------------------------------------- pace and effects

TEST_F(BattleTest, TheBattleKeepsItsPaceOnSlowDisplays) {
    // Ten seconds have to give about 303 steps at any frame rate. At 144 frames a second most
    // frames make none, at 12 a frame has to make two or three.
    for (int frames : {144, 60, 25, 12}) {
        int steps = 0;
        for (int i = 0; i < frames * 10; ++i) {
            Loop::Step(1.0 / frames);
            steps += KivoCommon::CheckNextTick();
        }
        EXPECT_NEAR(steps, 303, 1) << frames;
    }
    Loop::Step(1);
    // A whole second would be worth some 30 steps. The cap of 4 drops the rest, so fighters don't
    // jump after the program was held up.
    EXPECT_EQ(KivoCommon::CheckNextTick(), 4) << "no leap after a halt";
    // A negative time is kept at 0.
    KivoCommon::SetGameTimeTicks(-5);
    EXPECT_EQ(KivoCommon::GameTimeTicks(), 0);
}

TEST_F(BattleTest, EffectsAreUsedAgainUntilTheBattleEnds) {
    auto take = [](const char* name, float size) {
        // Loading takes frames, and the task has no result before it has completed.
        auto task = KivoCommon::GetVFXObject(name, size);
        WaitFor([&] { return task.Completed(); });
        return task.Result();
    };
    Ref<ParticleEffect> effect = take("70001", 1);
    ASSERT_TRUE(effect);
    // Handed out switched off, so that the caller can place it before it plays.
    EXPECT_FALSE(effect->IsActive());
    // The clone's name carries a suffix that the requested name lacks. Recycling has to put both
    // under the same key, or the effect would never be found again.
    KivoCommon::RecycleVFXObject(effect->Name(), effect);  // "70001(Clone)"
    EXPECT_EQ(take("70001", 2), effect);
    // The size is set anew for each use, otherwise the 1 of the first would remain.
    EXPECT_EQ(effect->Holder().scale, Vec3(2, 2, 2));
    // An unknown name ends with null and not with a task that never completes, so callers have to
    // check the result.
    EXPECT_EQ(take("no such effect", 1), nullptr);
    // Unlike GetVFXObject this gives the template itself, not a clone that has to be recycled. The
    // name "0" stands for no effect.
    auto original = KivoCommon::GetEffectObject("70001"), none = KivoCommon::GetEffectObject("0");
    EXPECT_TRUE(WaitFor([&] { return original.Completed() && none.Completed(); }));
    EXPECT_TRUE(original.Result()->Object().Get<ParticleEffect>());
    EXPECT_EQ(none.Result(), nullptr);
    KivoCommon::ClearVFXObject();
    // Clearing destroys the objects, so the reference turns empty, and the next request makes a
    // new one.
    EXPECT_FALSE(effect);
    EXPECT_TRUE(take("70001", 1));
}

// ---------------------------------------------------------------- summons and other shapes

TEST_F(BattleTest, SummonsJoinInACircleAroundTheirCaster) {
    // Takes key 0, so that the summons get the keys from 1 on and can be told from it below.
    Join(1, {});
    for (int point = 1; point <= 7; ++point)
        KivoCommon::BeginCreateMonster(1, 12001, 120001, 10, 1, {1, 0, 1}, 2, point, {});
    KivoCommon::BeginCreateMonster(1, 999, 120001, 10, 1, {}, 2, 1, {});
    // Read before any model has loaded: point 7 is refused at once, because the circle has six
    // places, 60 degrees apart. The unknown monster adds no line. That leaves six summons, seven
    // enemies with the one above.
    EXPECT_EQ(log, "_CreatePoint 輸入錯誤\n");
    ASSERT_TRUE(WaitFor([] { return KivoCommon::_EnemyRole.size() == 7; }));
    KivoRoleObject& first = *KivoCommon::_EnemyRole.at(1);
    EXPECT_EQ(first._PointId, 1);
    EXPECT_EQ(first._ThisObject->Name(), "NewEmeny");
    EXPECT_GT(first.HP(), 0);
    std::multiset<int> angles;
    for (const auto& [key, fighter] : KivoCommon::_EnemyRole) {
        Vec3 way = fighter->Position() - Vec3{1, 0, 1};
        // Angles from atan2 run from -180 to 180, so the 360 brings -60 to 300, and the remainder
        // brings 360 back to 0.
        if (key > 0) angles.insert((int(std::lround(std::atan2(way.z, way.x) * kDegrees)) + 360) % 360);
        if (key > 0) EXPECT_NEAR(way.Length(), 2, 1e-4);
    }
    EXPECT_EQ(angles, (std::multiset<int>{0, 60, 120, 180, 240, 300}));

    // Without a radius and a point the summon stands exactly where it is told. Stars and
    // strengthening have to reach its stats, hence more than twice the hit points.
    KivoCommon::BeginCreateMonster(0, 12001, 120001, 10, 1, {3, 0, 0}, {}, {.star = 2, .strength = 3});
    ASSERT_TRUE(WaitFor([] { return KivoCommon::_MyRole.size() == 1; }));
    KivoRoleObject& strong = *KivoCommon::_MyRole.at(0);
    EXPECT_EQ(strong.Position(), Vec3(3, 0, 0));
    EXPECT_GT(strong.HP(), first.HP() * 2);
    first.SetHP(0);
    first._STATUS = KivoRoleObject::Dead;
    // Only this call names a side and a key that exist. The other two, with an unknown key and an
    // unknown side, have to pass without effect.
    KivoCommon::ResurrectionMonster(1, 1, 20);
    KivoCommon::ResurrectionMonster(1, 99, 20);
    KivoCommon::ResurrectionMonster(2, 1, 20);
    EXPECT_EQ(first.HP(), 20);

    // One that comes too late doesn't join the next battle.
    KivoCommon::BeginCreateMonster(0, 12002, 120001, 10, 1, {}, 1, 1, {});
    // The new battle starts while the model is still loading. Waiting to the end without a fighter
    // is the success here.
    KivoCommon::StartSet();
    EXPECT_FALSE(WaitFor([] { return !KivoCommon::_MyRole.empty(); }));
}

// For the length of a hex the fighter's references point to the doll, and its own body is only
// switched off, not destroyed. Returning puts the kept references back.
TEST_F(BattleTest, HexedFightersHangWhereTheyStoodAndReturn) {
    KivoRoleObject& fighter = Join(0, {1, 0, 2});
    Ref<SceneObject> own = fighter._ThisObject, head = fighter._Dummy_Head;
    Ref<Collider> collider = fighter._Collider;
    auto task = KivoCommon::CreateVoodooDollAsync(fighter.Position());
    ASSERT_TRUE(WaitFor([&] { return task.Completed(); }));
    Ref<SceneObject> doll = task.Result();

    KivoCommon::MonsterSwitchVoodooDoll(fighter, doll);
    EXPECT_EQ(fighter._ThisObject, doll);
    EXPECT_FALSE(own->IsActive());
    // The doll takes over the place, since the position is now read from it.
    EXPECT_EQ(fighter.Position(), Vec3(1, 0, 2));
    EXPECT_EQ(fighter._NavMeshAgent->radius, 0.08f);
    EXPECT_TRUE(fighter._NavMeshObstacle->Enabled());
    EXPECT_TRUE(fighter._Dummy_Head) << "effects hang on the doll";
    EXPECT_NE(fighter._Dummy_Head, head);
    Loop::Step(0.1);
    // The animator has to be the doll's as well, or the state would be set on a body that nobody
    // sees.
    EXPECT_EQ(fighter._Animator->CurrentState().name, "Hanging");

    doll->SetWorldPosition({2, 0, 2});  // something has pulled it
    // The second call finds the fighter in its own shape already and has to leave it alone, as a
    // hex may be ended from more than one side.
    KivoCommon::VoodooDollSwitchMonster(fighter);
    KivoCommon::VoodooDollSwitchMonster(fighter);
    EXPECT_EQ(fighter._ThisObject, own);
    EXPECT_TRUE(own->IsActive());
    EXPECT_FALSE(doll->IsActive());
    // The body returns where the doll is now, not where the hex struck.
    EXPECT_EQ(fighter.Position(), Vec3(2, 0, 2));
    EXPECT_EQ(fighter._Dummy_Head, head);
    EXPECT_EQ(fighter._Collider, collider);
}

TEST_F(BattleTest, AnchorsAreTheLastOfTheirName) {
    SceneObject& model = BareModel({});
    SceneObject& worn = SceneObject::Create("Dummy_Head", model);
    // The bare model has an anchor of this name already, and the one added later wins. Inactive
    // ones are passed over, and an unknown name gives null.
    EXPECT_EQ(KivoCommon::GetTargetChildObject(model, "Dummy_Head"), &worn);
    worn.SetActive(false);
    EXPECT_NE(KivoCommon::GetTargetChildObject(model, "Dummy_Head"), &worn);
    EXPECT_EQ(KivoCommon::GetTargetChildObject(model, "Dummy_Tail"), nullptr);
}

// ---------------------------------------------------------------- soul balls and soul stones

TEST_F(BattleTest, SoulBallsHelpAllWhoLive) {
    KivoRoleObject &one = Join(0, {}), &fallen = Join(0, {1, 0, 0}), &enemy = Join(1, {0, 0, 1});
    fallen.SetHP(0);
    KivoCommon::BeginKivoSoulBallSkillNew(6, 0);
    KivoCommon::CreateSoulBallNew(72005, 0);
    SoulBollStatus balls = KivoCommon::GetBollStatus();
    EXPECT_EQ(balls._72001Quantity, 2);
    EXPECT_EQ(balls._72003Quantity, 1);
    EXPECT_EQ(balls._72001LeftSec, 6) << "5 of the tables' seconds";
    EXPECT_EQ(one._HPMax, 1050);
    // Hit points rise together with their maximum, so an unhurt fighter stays unhurt.
    EXPECT_EQ(one.HP(), 1050);
    EXPECT_FLOAT_EQ(one._SufferControl.CompileHD(), 0.5f);
    // Neither the fallen of the own side nor the enemies get anything from it.
    EXPECT_TRUE(fallen._SufferControl._QualitySuffer.empty());
    EXPECT_TRUE(enemy._SufferControl._QualitySuffer.empty());

    // Three seconds at 26 refreshes each, which brings the 6 seconds left down to 3.
    for (int i = 0; i < 3 * 26; ++i) one._SufferControl.Refresh();
    EXPECT_EQ(KivoCommon::GetBollStatus()._72001LeftSec, 3);
    one.AddSoulGain(72001);
    balls = KivoCommon::GetBollStatus();
    // The third adds to the count at once.
    EXPECT_EQ(balls._72001Quantity, 3);
    EXPECT_EQ(one._SufferControl._QualitySuffer.front()->_LifeCycle, 0) << "the earlier ones last on";
    EXPECT_EQ(balls._72002LeftSec, 3);

    auto sun = KivoCommon::SearchSoulStone(1, 10);
    enemy.AddSoulStone(sun.get());
    // A stone that wasn't found is null and is ignored, so the count stays at 1.
    enemy.AddSoulStone(nullptr);
    EXPECT_EQ(KivoCommon::GetEnemyStoneStatus()._SunstoneQuantity, 1);
    EXPECT_EQ(KivoCommon::GetMyStoneStatus()._SunstoneQuantity, 0);
    // The stone's amount is added to the plain 100 attack, not multiplied with it.
    EXPECT_FLOAT_EQ(enemy._SufferControl.CompileATK(), 100 + float(sun->HarmFix));
}

TEST_F(BattleTest, SoulBallsComeByTheirChance) {
    struct {
        // At 20 percent about 200 of 1000 are expected, with a deviation of about 13, so the
        // bounds lie more than five deviations away and chance alone won't break them. At 0 and
        // 100 nothing is left to chance.
        float percent;
        int from, to;  // of 1000
    } cases[] = {{0, 0, 0}, {20, 130, 280}, {100, 1000, 1000}};
    for (auto& c : cases) {
        KivoCommon::_StageSoulBall = c.percent;
        int balls = 0;
        for (int i = 0; i < 1000; ++i) balls += KivoCommon::TryStageSoulBall() != 0;
        EXPECT_GE(balls, c.from) << c.percent;
        EXPECT_LE(balls, c.to) << c.percent;
    }
}

TEST_F(BattleTest, TappedSoulBallsWorkOnceAndOthersFlyAway) {
    KivoRoleObject& fighter = Join(0, {});
    // Used balls are switched off and kept, so only active ones are counted as flying.
    auto flying = [] {
        std::vector<Ref<SceneObject>> balls;
        for (const auto& root : Loop::Roots())
            for (const auto& touch : root->GetAll<ZVTouch>(false)) balls.push_back(touch->Holder());
        return balls;
    };
    PointerEvent tap;
    for (int round = 1; round <= 2; ++round) {  // the second uses the same object again
        KivoCommon::CreateSoulBall(72001, {0, 0, 3});
        ASSERT_TRUE(WaitFor([&] { return flying().size() == 1; }));
        flying()[0]->Get<ZVTouch>()->OnPointerClick(tap);
        EXPECT_TRUE(flying().empty());
        // Each round adds one effect to the same fighter, so a reused ball that kept its old state
        // and ignored the tap would leave the count at 1.
        EXPECT_EQ(fighter._SufferControl._QualitySuffer.size(), size_t(round));
    }
    KivoCommon::CreateSoulBall(72001, {0, 0, 3});
    ASSERT_TRUE(WaitFor([&] { return flying().size() == 1; }));
    // After 11.9 seconds the ball is still there, almost at the point where it leaves. The 0.2
    // after it pass the twelfth second.
    for (int i = 0; i < 119; ++i) Loop::Step(0.1);
    ASSERT_EQ(flying().size(), 1u);
    EXPECT_LT(Distance(flying()[0]->WorldPosition(), {1.25f, 4.5f, -2}), 0.1f);
    Loop::Step(0.2);
    EXPECT_TRUE(flying().empty());

    // Three balls, 1000 milliseconds apart, each scattered around the given place. The first comes
    // without a delay.
    KivoCommon::BeginKivoSoulBallSkill({0, 0, 3}, 0.5f, 3, 1000);
    ASSERT_TRUE(WaitFor([&] { return flying().size() == 1; }));
    EXPECT_LT(Distance(flying()[0]->WorldPosition(), {0, 0, 3}), 0.6f);
    Loop::Step(1);
    EXPECT_TRUE(WaitFor([&] { return flying().size() == 2; }));
    // The third is still due, and the end of the battle has to hold it back.
    KivoCommon::BattleEnd = true;
    Loop::Step(1);
    EXPECT_EQ(flying().size(), 2u);
}
