/*
 * Checks what a status does to a fighter: what it forbids, which status gives way to which, how it
 * burns, freezes, hides or transforms, and how a fighter is pushed and pulled. Each test starts
 * with one newly joined fighter and gives it a status through AddStatus, or through AddExceptional
 * for cleansing and movement; the table of restrictions sets the field directly. Time passes for
 * the status only when the suffer control is refreshed, and 26 refreshes count as a second, while
 * loading and animation need steps of the engine loop.
 */
#include "engine/world/Model.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/NavAgent.h"
#include "engine/world/ParticleEffect.h"
#include "tests/battle/BattleFixture.h"

namespace {

class StatusesTest : public BattleTest {
protected:
    static std::shared_ptr<KivoSkillObject> Of(int purpose, float seconds = 9) {
        KivoSkillObject skill;
        skill._SkillId = skill._PurposeType = purpose;
        skill._LifeCycle = seconds;
        return std::make_shared<KivoSkillObject>(skill);
    }
    // Moves only the suffer control forward; neither the fighter's own refresh nor the engine loop
    // runs.
    static void Pass(KivoRoleObject& fighter, int steps) {
        while (steps-- > 0) fighter._SufferControl.Refresh();
    }
    // Has to stay above status, which refers to a part of this fighter and is initialised after
    // it.
    KivoRoleObject& fighter = Join(1, {0, 0, 1}, Plain(), Model("12001-121201_Monster_Prefab"));
    StatusControl& status = fighter._SufferControl._StatusBuffer;
};

}  // namespace

TEST_F(StatusesTest, RestrictAFighter) {
    struct {
        // For attack, 0 allows everything, 1 only plain attacks and 2 none. The purposes 0 and 299
        // restrict nothing.
        int purpose, attack;
        bool acts, moves, targeted;
    } cases[] = {{0, 0, true, true, true},    {201, 0, true, true, true},   {202, 2, false, false, true},
                 {206, 2, false, true, true}, {208, 1, true, true, true},   {211, 2, false, true, true},
                 {212, 0, true, true, false}, {214, 2, false, false, true}, {216, 2, false, false, true},
                 {218, 0, true, true, true},  {219, 2, false, false, true}, {220, 0, true, true, true},
                 {299, 0, true, true, true}};
    for (const auto& test : cases) {
        status._BufferSkill = Of(test.purpose);
        EXPECT_EQ(status.CanAttack(), test.attack) << test.purpose;
        EXPECT_EQ(status.CanChangeAction(), test.acts) << test.purpose;
        EXPECT_EQ(status.CanChangeMove(), test.moves) << test.purpose;
        EXPECT_EQ(status.CanEnemyAttack(), test.targeted) << test.purpose;
    }
}

TEST_F(StatusesTest, OneStatusTakesThePlaceOfAnotherUnlessItIsStronger) {
    struct {
        int held, next, then;
    } cases[] = {{201, 203, 203}, {209, 203, 209}, {209, 210, 210}, {210, 209, 210}, {212, 201, 212}};
    for (const auto& test : cases) {
        status.Lift();
        status.AddStatus(Of(test.held, 9));
        status.AddStatus(Of(test.next, 9));
        EXPECT_EQ(status.Purpose(), test.then) << test.held << " and " << test.next;
    }
}

TEST_F(StatusesTest, BurnsEachSecondUntilItIsOver) {
    fighter._RoleLevel = 40;
    status.AddStatus(Of(201, 3));
    // Each burn takes as much health as the fighter has levels: 1000, 960, 920, 880. The fourth
    // second still begins with the status but takes nothing, and after it the status is gone.
    for (int hp : {960, 920, 880, 880}) {
        EXPECT_EQ(status.Purpose(), 201);
        Pass(fighter, 26);
        EXPECT_EQ(fighter.HP(), hp);
    }
    EXPECT_EQ(status.Purpose(), 0);

    // One burn now takes exactly the 880 that are left, and reaching 0 counts as death.
    fighter._RoleLevel = 880;
    status.AddStatus(Of(201, 3));
    Pass(fighter, 26);
    EXPECT_EQ(fighter._STATUS, KivoRoleObject::Dead);
}

TEST_F(StatusesTest, CleansingLiftsWhatItCan) {
    status.AddStatus(Of(206, 9));
    status.Cleanse();
    EXPECT_EQ(status.CanAttack(), StatusControl::Free);
    status.AddStatus(Of(219, 9));
    // An ordinary cleansing leaves 219 in place; purpose 601 below lifts it.
    status.Cleanse();
    EXPECT_EQ(status.Purpose(), 219);
    status.AddExceptional(Of(601));
    EXPECT_EQ(status.Purpose(), 0);
}

// ---------------------------------------------------------------- how they show

TEST_F(StatusesTest, NobodyStaysFrozenOrHidden) {
    struct {
        const char* name;
        void (*end)(KivoRoleObject&);
    } ways[] = {
        {"its time is over", [](auto& fighter) { Pass(fighter, 26 * 12); }},
        {"cleansed", [](auto& fighter) { fighter._SufferControl._StatusBuffer.AddExceptional(Of(601)); }},
        {"dead", [](auto& fighter) { fighter._SufferControl.HPReduce(2000); }},
    };
    // The second argument is the value taken when the material has none of its own: 0 for no
    // stone, 1 for fully visible.
    auto shade = [&](const char* name, float otherwise) {
        return fighter._Renderers.front()->OwnMaterial().Float(name, otherwise);
    };
    for (int purpose : {217, 219, 212})
        for (const auto& way : ways) {
            status.AddStatus(Of(purpose));
            EXPECT_EQ(fighter._Animator->Enabled(), purpose == 212);
            EXPECT_EQ(shade("_Stone", 0) == 1, purpose == 219);
            EXPECT_EQ(shade("_Opaqce", 1) < 1, purpose == 212);
            way.end(fighter);
            EXPECT_EQ(status.Purpose(), 0) << purpose << way.name;
            EXPECT_TRUE(fighter._Animator->Enabled()) << purpose << way.name;
            EXPECT_EQ(shade("_Stone", 0), 0) << purpose << way.name;
            EXPECT_EQ(shade("_Opaqce", 1), 1) << purpose << way.name;
            // One of the ways kills the fighter, so it is brought back for the next round.
            fighter._STATUS = KivoRoleObject::Idle;
            fighter.SetHP(1000);
        }
}

TEST_F(StatusesTest, TurnsIntoADollAndBack) {
    Ref<SceneObject> own = fighter._ThisObject;
    status.AddStatus(Of(214));
    status.AddExceptional(Of(601));  // before the doll has loaded, or after
    // Gives a doll that is still loading time to arrive; it must not replace the body once the
    // status is lifted.
    for (int i = 0; i < 100; ++i) Loop::Step(0.001);
    EXPECT_EQ(fighter._ThisObject, own);

    status.AddStatus(Of(214));
    ASSERT_TRUE(WaitFor([&] { return fighter._ThisObject != own; }));
    EXPECT_EQ(fighter._ThisObject, fighter._VoodooDollObject);
    EXPECT_FALSE(own->IsActive());
    // Dying as a doll must also bring back the fighter's own body.
    fighter._SufferControl.HPReduce(2000);
    EXPECT_EQ(fighter._ThisObject, own);
    EXPECT_TRUE(own->IsActive());
    EXPECT_EQ(log, "");
}

TEST_F(StatusesTest, ShowsAnEffectOnTheFighterAndGivesItBack) {
    fighter._ThisObject->scale = {2, 2, 2};
    fighter._SizeScale = 2;
    status.AddStatus(Of(201, 2));
    ASSERT_TRUE(WaitFor([&] { return status._BufferEffect != nullptr; }));
    Ref<ParticleEffect> effect = status._BufferEffect->_EffectObject;
    EXPECT_EQ(effect->Holder().Parent(), fighter._Dummy_Head);
    // The fighter is twice as large, both in its scale and in _SizeScale. A length of 2 and not 4
    // shows that the effect is enlarged only once.
    EXPECT_NEAR(effect->Holder().WorldMatrix().Direction({1, 0, 0}).Length(), 2, 0.01);
    // A status of 2 seconds ends at step 78, which is 3 * 26, so after 77 the effect must still
    // play. The loop runs 7.7 seconds meanwhile, so a short effect has to be kept going.
    for (int i = 0; i < 77; ++i) {
        Loop::Step(0.1);
        Pass(fighter, 1);
    }
    EXPECT_TRUE(effect->Playing()) << "however short it is";
    Pass(fighter, 1);
    EXPECT_FALSE(effect->Holder().IsActive());

    KivoCommon::_LongEffectControl.AddLongEffect({1, 2, 3}, 30, "71002", 1, {});
    KivoCommon::_LongEffectControl.AddLongEffect({1, 2, 3}, 30, "nothing", 1, {});
    KivoCommon::_LongEffectControl.AddLongEffect({1, 2, 3}, 30, "0", 1, {});
    auto& effects = KivoCommon::_LongEffectControl._LongEffectManager;
    // Three effects are asked for, but only two get an entry.
    ASSERT_TRUE(WaitFor([&] { return effects.size() == 2; }));
    EXPECT_EQ(effect->Holder().WorldPosition(), Vec3(1, 2, 3)) << "the same serves again";
    for (int i = 0; i < 29; ++i) KivoCommon::_LongEffectControl.Refresh();
    EXPECT_TRUE(effect->Holder().IsActive());
    KivoCommon::_LongEffectControl.Refresh();
    EXPECT_FALSE(effect->Holder().IsActive());
    EXPECT_TRUE(effects.empty());
}

// ---------------------------------------------------------------- being moved

TEST_F(StatusesTest, IsKnockedBackUntilAWallStopsIt) {
    // The floor is 4 wide around the origin, so it ends at z 2, where the fighter can go no
    // further.
    auto floor = ModelPlan::Read(
        "model\n  colors g=#00FF00\n  node floor walk=true\n    box g at=0,-0.5,0 size=4,1,4 round=0.01",
        "floor");
    SceneObject::Clone(floor->Build("floor")->Object());
    fighter._EmenyObject = Join(0, {0, 0, 0});
    fighter._ThisObject->SetWorldPosition({0, 0, 0.5f});
    status.AddExceptional(Of(202));
    Pass(fighter, 30);
    // The push is 21 steps of 0.05, from 0.5 to 1.55. A second one would lead to 2.6, beyond the
    // floor, so it has to end early, within 10 steps.
    EXPECT_NEAR(fighter.Position().z, 0.5 + 21 * 0.05, 0.02);
    EXPECT_LT(fighter._ThisObject->Forward().z, -0.9f) << "its face to the enemy";
    status.AddExceptional(Of(202));
    Pass(fighter, 10);
    EXPECT_EQ(status._SpecialStatus, StatusControl::None);
    EXPECT_LT(fighter.Position().z, 2);
}

// Whatever it was doing, and however many frames a step of the battle has.
TEST_F(StatusesTest, IsKnockedBackAsFarWhileItWalksOrStands) {
    Model("10100_Floor_Prefab");
    KivoRoleObject& enemy = Join(0, {0, 0, 0});
    fighter._RoleMS = 0.1f;
    for (int frames : {1, 4})
        for (bool walks : {true, false}) {
            fighter._ThisObject->SetWorldPosition({0, 0, 0.8f});
            fighter._EmenyObject = enemy;
            fighter._NavMeshAgent->SetEnabled(walks);
            fighter._NavMeshObstacle->SetEnabled(!walks);
            // A reach of 0.1 makes the fighter walk towards the enemy 0.8 away; with 5 it is near
            // enough and stands.
            fighter._MinATKScope = walks ? 0.1f : 5;
            auto step = [&] {
                // The frames share the same 0.026 seconds, so one step of the battle lasts equally
                // long with 1 or 4 of them.
                for (int i = 0; i < frames; ++i) Loop::Step(0.026 / frames);
                fighter.Refresh();
            };
            for (int i = 0; i < 3; ++i) step();
            float before = fighter.Position().z;
            EXPECT_EQ(before < 0.79f, walks);
            status.AddExceptional(Of(202));
            for (int i = 0; i < 21; ++i) step();
            EXPECT_NEAR(fighter.Position().z - before, 21 * 0.05, 0.06) << frames << walks;
            EXPECT_EQ(status._SpecialStatus, StatusControl::None);
        }
}

TEST_F(StatusesTest, IsPulledToWhereTheSkillBegins) {
    KivoRoleObject& enemy = Join(0, {0, 0, 0});
    fighter._EmenyObject = enemy;
    enemy._EmenyObject = fighter;
    fighter._ThisObject->SetWorldPosition({0, 0, 5});
    auto pull = Of(206, 2);
    pull->_TargetType = 3;
    pull->_EffectStartPoint = 3;
    status.AddExceptional(pull);
    Pass(fighter, 100);
    // The pull ends after 67 steps of 0.05, at 1.65, although 100 are run.
    EXPECT_NEAR(fighter.Position().z, 5 - 67 * 0.05, 0.01);
}

TEST_F(StatusesTest, StoneBreaksShieldsUnlessTheFighterIsImmune) {
    fighter.SetSV(300);
    status.AddStatus(Of(209));
    // While 209 is held, the stone is refused and the shield stays. Once it is lifted, the same
    // call takes all 300.
    status.AddExceptional(Of(219));
    EXPECT_EQ(fighter.SV(), 300);
    status.Lift();
    status.AddExceptional(Of(219));
    EXPECT_EQ(fighter.SV(), 0);
    EXPECT_TRUE(fighter._NavMeshObstacle->Enabled());
}
