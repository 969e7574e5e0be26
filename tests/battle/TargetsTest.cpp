/*
 * Tries KivoScope's searches on a small battlefield whose positions, life and ranks are chosen so
 * that the answers are known beforehand. The fixture places lettered fighters, lower case on the
 * asker's side and capitals on the other. Find builds a skill, lets the case alter it and turns
 * what SkillTargetCompile yields back into letters, so expectations read as short strings such as
 * "ABC". Enemies stand in a roster that KivoCommon shares, which tests empty when they need a
 * field of their own. Later tests go on to the choice of an enemy, to points around fighters and
 * to the marks that show an area.
 */
#include "battle/skills/KivoSkillObject.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/NavAgent.h"
#include "tests/battle/BattleFixture.h"

namespace {

using Change = void (*)(KivoSkillObject&);

// Both sides on a line before the asker "a", who looks along z. Models are 0.2 units thick.
class TargetsTest : public BattleTest {
protected:
    // Distances from "a" that later cases lean on: b 3, c 6, d 1.4, A 2, F 2.1, B 4.5, C 10 and H
    // 12. A stands 2.8 from B and 8 from C, and B stands 6.3 from C. Moving one fighter can change
    // the expected letters in several tests.
    TargetsTest() {
        Add('a', 0, {0, 0, 0});
        Add('b', 0, {3, 0, 0}, 2).SetHP(500);
        KivoRoleObject& c = Add('c', 0, {0, 0, -6}, 3);
        c._RarityId = 3;
        c.SetHP(300);
        Fall(Add('d', 0, {1, 0, -1}));
        Add('A', 1, {0, 0, 2});
        Add('B', 1, {2, 0, 4}, 2)._BattlePower = 50;
        Add('C', 1, {0, 0, 10}, 3)._BattlePower = 50;
        At('C')._RarityId = 3;
        At('C').SetHP(100);
        // H stands within the default range of 100 and yet is missing from "ABC": a buffer skill
        // with this purpose hides it. Without it, H would be the farthest enemy instead of C.
        auto hide = std::make_shared<KivoSkillObject>();
        hide->_PurposeType = 212;
        Add('H', 1, {0, 0, 12})._SufferControl._StatusBuffer._BufferSkill = hide;
        Fall(Add('F', 1, {0.5f, 0, 2}));
    }
    // The order of these calls matters where two fighters tie: B and C have equal power, and B,
    // who was added first, is expected. A letter used twice points to the later fighter.
    KivoRoleObject& Add(char name, int team, Vec3 position, int arms = 1) {
        KivoRoleObject& fighter = Join(team, position);
        fighter._Arms = arms;
        fighters[name] = &fighter;
        return fighter;
    }
    // Sets both life and status, so a search that looks at either one sees a fallen fighter.
    static void Fall(KivoRoleObject& fighter) {
        fighter.SetHP(0);
        fighter._STATUS = KivoRoleObject::Dead;
    }
    // Throws on a letter that was not added, where [] would quietly store a null pointer.
    KivoRoleObject& At(char name) { return *fighters.at(name); }
    // Keeps the order of the result, so "AB" and "BA" differ, and a fighter found twice shows
    // twice. One that joined without a letter leaves no trace in the string.
    std::string Names(const KivoScope::Fighters& found) {
        std::string names;
        for (const auto& fighter : found)
            for (const auto& [name, known] : fighters)
                if (fighter == known) names += name;
        return names;
    }
    std::string Find(
        char asker, int targetType, Change change = [](auto&) {}) {
        KivoSkillObject skill;
        skill._TargetType = targetType;
        // Covers the whole field, so distance plays no part unless a case wants it to; change runs
        // afterwards and can replace the value.
        skill._ScopeRange = 100;
        change(skill);
        return Names(scope.SkillTargetCompile(At(asker), skill));
    }

    std::map<char, KivoRoleObject*> fighters;
    // Bound before the constructor's body runs, so _KivoScope must be set by the time BattleTest's
    // constructor ends.
    KivoScope& scope = *KivoCommon::_KivoScope;
};

}  // namespace

TEST_F(TargetsTest, FindsWhomEachKindMeans) {
    using Skill = KivoSkillObject;
    static constexpr Change any = [](Skill&) {};
    // Kind 38 answers with the asker's present enemy, even a fallen one; b has none and gets
    // nobody.
    At('a')._EmenyObject = At('F');
    At('a')._RoleHP = 100'000;
    // The ranges follow from the distances: within 5, kind 14 drops C at 10 but keeps A and B, and
    // kind 15 falls back from c at 6 to b at 3. For kind 21 with 7, C has B 6.3 away but A 8 away,
    // hence "BC".
    struct {
        char asker;
        int type;
        Change change;
        const char* found;
    } cases[] = {
        {'a', 0, any, ""},
        {'a', 39, any, ""},
        {'d', 1, any, "d"},
        {'a', 2, [](Skill& skill) { skill._ScopeRange = 5; }, "ab"},
        {'a', 2, [](Skill& skill) { skill._ScopeRange = -1; }, ""},
        {'a', 2, [](Skill& skill) { skill._TargetCount = -1; }, ""},
        {'a', 3, any, "A"},
        {'a', 4, any, "c"},
        {'a', 5, [](Skill& skill) { skill._ScopeRange = 0; }, "a"},  // there is always oneself
        {'a', 5, [](Skill& skill) { skill._ScopeRange = -1; }, ""},
        {'a', 7, any, "ABC"},
        {'a', 8, any, "abc"},
        {'a', 9, any, "C"},
        {'H', 9, any, "c"},
        {'a', 10, any, "c"},
        {'a', 11, any, "C"},
        {'a', 14, [](Skill& skill) { skill._ScopeRange = 5; }, "AB"},
        {'a', 15, any, "c"},
        {'a', 15, [](Skill& skill) { skill._ScopeRange = 5; }, "b"},
        {'a', 16, any, "C"},
        {'a', 17, any, "c"},  // 30% of its life; b has half of it, and "a" has more than it was born with
        {'a', 18, [](Skill& skill) { skill._AttackDistance = 5; }, "B"},
        {'a', 21, [](Skill& skill) { skill._ScopeRange = 7; }, "BC"},
        {'a', 22, [](Skill& skill) { skill._Arms = 2; }, "B"},
        {'a', 22, [](Skill& skill) { skill._Arms = 7; }, "A"},
        {'a', 23, [](Skill& skill) { skill._Arms = 2; }, "B"},
        {'a', 23, [](Skill& skill) { skill._Arms = 7; }, "C"},
        {'a', 24, [](Skill& skill) { skill._Arms = 3; }, "C"},
        {'a', 25, [](Skill& skill) { skill._TargetCount = 2; }, "d"},
        {'a', 25, any, ""},
        {'a', 26, [](Skill& skill) { skill._Arms = 3; }, "c"},
        {'a', 26, [](Skill& skill) { skill._Arms = 1; }, "b"},
        {'a', 27, [](Skill& skill) { skill._Arms = 7; }, "c"},
        {'a', 28, [](Skill& skill) { skill._Arms = 2; }, "b"},
        {'a', 29, [](Skill& skill) { skill._Arms = 2; }, "B"},
        {'a', 29, [](Skill& skill) { skill._Arms = 7; }, "C"},
        {'a', 29, [](Skill& skill) { skill._Arms = 7, skill._ScopeRange = -1; }, ""},
        {'a', 30, any, "b"},
        {'a', 32, [](Skill& skill) { skill._Arms = 3; }, "c"},
        {'a', 32, [](Skill& skill) { skill._Arms = 7; }, "a"},
        {'a', 33, [](Skill& skill) { skill._Arms = 7; }, "A"},
        {'a', 34, [](Skill& skill) { skill._Arms = 2; }, "b"},
        {'a', 35, [](Skill& skill) { skill._Arms = 3; }, "C"},
        {'a', 36, any, ""},                                     // nobody's power is known
        {'a', 37, [](Skill& skill) { skill._Arms = 7; }, "B"},  // of equals the first
        {'a', 38, any, "F"},
        {'b', 38, any, ""},
    };
    for (auto& c : cases) EXPECT_EQ(Find(c.asker, c.type, c.change), c.found) << c.asker << c.type;
    // The asker belongs to the result, the fallen d does not.
    EXPECT_EQ(Names(scope.SearchActiveMember(At('a'))), "abc");
    EXPECT_EQ(log, "");
}

TEST_F(TargetsTest, DrawsAtRandomButNobodyTwice) {
    // Comparing whole sets fails both for an outcome that is missing and for one that must not
    // occur, such as "AA". If the six ordered pairs are equally likely, 200 draws miss one of them
    // about once in 10^15 runs.
    std::set<std::string> pairs, groups;
    for (int i = 0; i < 200; ++i) {
        pairs.insert(Find('a', 14, [](auto& skill) { skill._TargetCount = 2; }));
        // Within 4 units A and B have each other, while C has neither. H, 2 units from C, and F,
        // half a unit from A, would join these groups if they counted.
        groups.insert(Find('a', 20, [](auto& skill) { skill._ScopeRange = 4; }));
    }
    EXPECT_EQ(pairs, (std::set<std::string>{"AB", "BA", "AC", "CA", "BC", "CB"}));
    EXPECT_EQ(groups, (std::set<std::string>{"AB", "BA", "C"})) << "nobody who is hidden or has fallen";
}

TEST_F(TargetsTest, NearestIsWithinSight) {
    // The fixture's living enemies stand nearer than 20 units and would be found first.
    KivoCommon::_EnemyRole.clear();
    fighters = {};
    Add('X', 1, {0, 0, 20.1f});
    EXPECT_EQ(scope.SearchNearEnemy({}, 0), nullptr) << "20 units to its skin";
    // The skin is 0.1 nearer than the middle: Y at 20 is 19.9 away and is seen, X at 20.1 is 20
    // away and is not.
    Add('Y', 1, {0, 0, 20});
    Add('Z', 1, {0, 0, -20});
    EXPECT_EQ(scope.SearchNearEnemy({}, 0), &At('Y')) << "of equals the first";
}

TEST_F(TargetsTest, FindsWhoStandsInAnArea) {
    KivoRoleObject& asker = At('a');
    // With a single enemy left, the size of the result tells inside from outside.
    KivoCommon::_EnemyRole.clear();
    KivoRoleObject& enemy = Join(1, {});
    // Circles are measured from the effect at x = 1 to the skin: 3.05 - 1 - 0.1 = 1.95 is within
    // 2, 3.15 gives 2.05. Sectors and the rectangle start at the asker. One unit ahead, 0.99 to
    // the side is 44.7 degrees and 1.01 is 45.3. An enemy straight above counts as inside.
    struct {
        int scopeType;
        Vec3 position;
        bool inside;
    } cases[] = {
        // Within 2 units of the effect, at 1 unit to the right; models are 0.1 units thick there.
        {0, {3.05f, 0, 0}, true},
        {0, {3.15f, 0, 0}, false},
        {4, {3.05f, 0, 0}, true},
        {3, {1, 0, 0}, false},
        // 45, 60 and 90 degrees to either side
        {1, {0, 0, 2.05f}, true},
        {1, {0, 0, 2.15f}, false},
        {1, {0.99f, 0, 1}, true},
        {1, {1.01f, 0, 1}, false},
        {1, {0, 1, 0}, true},
        {5, {1.7f, 0, 1}, true},
        {5, {1.75f, 0, 1}, false},
        {6, {-1, 0, 0.05f}, true},
        {6, {-1, 0, -0.05f}, false},
        // 4 units ahead, 2 to either side
        {2, {2, 0, 4}, true},
        {2, {2.1f, 0, 4}, false},
        {2, {0, 0, 4.1f}, false},
        {2, {0, 0, 0}, false},
    };
    KivoSkillObject skill;
    skill._TargetType = 6;
    skill._ScopeRange = 2;
    skill._ScopeLength = 4;
    skill._EffectStartPoint = 3;
    for (auto& c : cases) {
        skill._ScopeType = c.scopeType;
        enemy._ThisObject->SetWorldPosition(c.position);
        // Start point 3 follows this root; moving it aside shows which shapes go with the effect
        // and which with the fighter.
        asker._Dummy_Root->SetWorldPosition({1, 0, 0});
        EXPECT_EQ(scope.SkillTargetCompile(asker, skill).size(), c.inside ? 1u : 0u)
            << c.scopeType << ": " << c.position.x << " " << c.position.z;
    }
    // A turned fighter looks another way.
    skill._ScopeType = 2;
    // Three units to the right is beyond the rectangle's 2 to either side; after the turn the same
    // spot is 3 ahead, within its length of 4.
    enemy._ThisObject->SetWorldPosition({3, 0, 0});
    EXPECT_FALSE(scope.CanSelectEnemy(asker, skill));
    asker._ThisObject->SetWorldRotation(Quat::Euler({0, 90, 0}));
    // Attack distance ends at the skin too: 3 - 0.1 = 2.9 lies between the two values tried.
    skill._AttackDistance = 2.95f;
    EXPECT_TRUE(scope.CanSelectEnemy(asker, skill));
    skill._AttackDistance = 2.85f;
    EXPECT_FALSE(scope.CanSelectEnemy(asker, skill));
}

TEST_F(TargetsTest, ChoosesWhomToAttack) {
    KivoRoleObject& asker = At('a');
    KivoSkillObject skill;
    // A cyclic skill takes the head of the list "ABC" even when C was the enemy, and an empty list
    // clears the enemy. A refused choice can also leave it as it was, as with the fallen F or the
    // follow-up that may not change its target.
    struct {
        const char* name;
        int skillType, targetType, changeTarget;
        char before;
        bool chosen;
        char after;
    } cases[] = {
        {"the first who lives", KivoSkillObject::Cyclic, 7, 0, 'C', true, 'A'},
        {"nobody is meant", KivoSkillObject::Cyclic, 0, 0, 'C', false, 0},
        {"only one who has fallen", KivoSkillObject::NormalAttack, 38, 0, 'F', false, 'F'},
        {"a follow-up keeps its enemy", KivoSkillObject::FollowUp, 7, 0, 'C', true, 'C'},
        {"or takes the first", KivoSkillObject::FollowUp, 3, 0, 'C', true, 'A'},
        {"or gives up", KivoSkillObject::FollowUp, 3, 1, 'C', false, 'C'},
    };
    for (auto& c : cases) {
        // Has to come before SkillTargetCompile, as kind 38 reads the enemy from here.
        asker._EmenyObject = At(c.before);
        skill._SkillType = c.skillType;
        skill._TargetType = c.targetType;
        skill._ChangeTarget = c.changeTarget;
        EXPECT_EQ(scope.SetSkillEnemy(asker, skill, scope.SkillTargetCompile(asker, skill)), c.chosen)
            << c.name;
        EXPECT_EQ(asker._EmenyObject, c.after ? &At(c.after) : nullptr) << c.name;
    }
    At('B')._EmenyObject = asker;
    At('C')._EmenyObject = At('b');
    EXPECT_EQ(Names(scope.SearchAllEnemyTargetIsMe(asker)), "B");
    EXPECT_EQ(Names(scope.SearchAroundMember(asker, 5)), "b");
    // Now two on this side have fallen: d at 1.4 units and c at 6, so nearest and farthest differ.
    Fall(At('c'));
    EXPECT_EQ(scope.SearchNearDieMember(asker), &At('d'));
    EXPECT_EQ(scope.SearchFarDieMember(asker), &At('c'));
}

TEST_F(TargetsTest, KnowsPlacesAroundFighters) {
    KivoRoleObject& asker = At('a');
    asker._EmenyObject = At('A');
    KivoSkillObject skill;
    // Points 5 and 9 need the enemy set above: A stands at z = 2, and they lie 0.3 beyond and 0.3
    // short of it.
    struct {
        int startPoint;
        Vec3 place;
    } points[] = {{0, {}},           {1, {0, 0.3f, 0.3f}}, {2, {0, 0.6f, 0}},    {3, {}},
                  {4, {0, 0.3f, 0}}, {5, {0, 0.3f, 2.3f}}, {9, {0, 0.3f, 1.7f}}, {10, {}}};
    for (auto& c : points) {
        skill._EffectStartPoint = c.startPoint;
        EXPECT_LT(Distance(scope.SwitchEffectSatrtPoint(asker, skill), c.place), 1e-5f) << c.startPoint;
    }
    // A tempo outside 0 to 1 is held at the nearer end: -0.3 gives the start, 1.7 the end.
    struct {
        float tempo;
        Vec3 place;
    } arc[] = {{-0.3f, {}}, {0.25f, {1.468f, 3.529f, 0}}, {0.5f, {5, 4.99f, 0}}, {1.7f, {10, 0, 0}}};
    for (auto& c : arc)
        EXPECT_LT(Distance(KivoScope::CurveCompile({}, {10, 0, 0}, c.tempo), c.place), 0.002f) << c.tempo;

    // Twice as far as the points on its back and before it; on the ground, where there is one.
    EXPECT_LT(Distance(scope.SearchEnemyNearSpace(asker, 1), {0, 0.6f, -0.6f}), 1e-5f);
    EXPECT_LT(Distance(scope.SearchFrontSpace(asker, 2), {0, 0, 0.9f}), 1e-5f);
    Model("10100_Floor_Prefab");
    EXPECT_LT(Distance(scope.SearchEnemyNearSpace(asker, 1), {0, 0, -0.6f}), 0.02f);

    // The slanted side runs where x + z = 4: the points tried have sums of 2, 4 and 6, so one is
    // inside, one on the edge and one beyond.
    const Vec3 a{0, 0, 0}, b{0, 0, 4}, c{4, 0, 0};
    EXPECT_TRUE(KivoScope::Isinside({1, 0, 1}, a, b, c));
    EXPECT_FALSE(KivoScope::Isinside({2, 0, 2}, a, b, c)) << "on its edge";
    EXPECT_FALSE(KivoScope::Isinside({3, 0, 3}, a, b, c));
    Loop::Step(0.1);
    EXPECT_FLOAT_EQ(KivoScope::CompileMoveTempo(a, b, 20), 2);
}

TEST_F(TargetsTest, ShowsDevelopersWhomAnAreaTakesIn) {
    auto marks = [] { return KivoCommon::_LongEffectControl._LongEffectManager.size(); };
    auto search = [&] {
        return Find('a', 6, [](auto& skill) { skill._ScopeType = 6, skill._ScopeRange = 5; });
    };
    EXPECT_EQ(search(), "AB");
    // Waits the whole time out, since marks may appear some time after the search that asks for
    // them.
    EXPECT_FALSE(WaitFor([&] { return marks() > 0; }));
    KivoCommon::_ShowScope = true;
    search();
    // The switch is shared by the whole program, so it goes off again before a later search could
    // add marks; the two expected ones stand for A and B.
    KivoCommon::_ShowScope = false;
    EXPECT_TRUE(WaitFor([&] { return marks() == 2; }));

    At('a')._ThisObject->SetWorldRotation(Quat::Euler({0, 90, 0}));
    // The last argument is half the width: 2 gives z from -2 to 2. The turned fighter looks along
    // x, so a length of 4 from x = 1 ends at 5.
    for (float width : {1.f, 2.f}) {
        SceneObject& area = scope.ToDrawRectangleSolid(*At('a')._ThisObject, {1, 0, 0}, 4, width);
        Bounds bounds = area.Get<ModelRenderer>()->WorldBounds();
        EXPECT_LT(Distance(bounds.min, {1, 0.1f, -width}), 1e-5f);
        EXPECT_LT(Distance(bounds.max, {5, 0.1f, width}), 1e-5f);
    }
}
