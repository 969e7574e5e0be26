// Whole fights of real monsters on a real floor.
#include "engine/world/NavAgent.h"
#include "tests/UsedMemory.h"
#include "tests/battle/BattleFixture.h"

// Fighters here are loaded from the real tables and walk on a real floor, so moving, aiming and
// skills all take part.
class FightTest : public BattleTest {
protected:
    // Three against three, one of each main class.
    void SetUpSides() {
        Model("10100_Floor_Prefab");
        const std::pair<int, int> kinds[] = {{12001, 123101}, {12003, 123301}, {12002, 123401}};
        for (int team : {0, 1})
            for (int i = 0; i < 3; ++i) {
                auto [monster, occupation] = kinds[i];
                // Keys follow the order of joining, so in each team 0 is the first of the kinds
                // and 1 the second. The own side gets 40 where the enemies get 20.
                JoinReal(team, {float(i - 1), 0, team == 0 ? -2.f : 2.f}, monster, occupation,
                         team == 0 ? 40 : 20);
            }
        KivoCommon::_SkillAuto = true;
    }
    bool Fight(int steps) {
        while (steps-- > 0 && KivoCommon::PalyerQuantity() > 0 && KivoCommon::EnemyQuantity() > 0) Steps(1);
        // Running out of steps counts as no victory, since enemies are then left.
        return KivoCommon::EnemyQuantity() == 0;
    }
};

TEST_F(FightTest, TheStrongerSideWins) {
    SetUpSides();
    EXPECT_TRUE(Fight(60 * 26));
    EXPECT_EQ(KivoCommon::PalyerQuantity(), 3);
    const KivoRoleObject &sword = *KivoCommon::_MyRole.at(0), &archer = *KivoCommon::_MyRole.at(1);
    // Both began at z = -2, so -1 is a metre nearer to the enemies.
    EXPECT_GT(sword.Position().z, -1) << "it went to meet its enemy";
    EXPECT_LT(archer.Position().z, -1) << "it shot from behind";
    EXPECT_EQ(log, "");
}

TEST_F(FightTest, LeavesNoMemoryBehind) {
    // The function is a weak symbol and null in builds without the sanitizer.
    if (!__sanitizer_get_current_allocated_bytes) GTEST_SKIP() << "needs the address sanitizer";
    size_t first = 0, last = 0;
    for (int round = 0; round < 8; ++round) {
        SetUpSides();
        Fight(10 * 26);
        KivoCommon::StartSet();
        Loop::ClearScene();
        // Lets 2.5 seconds pass, so that delayed work ends before memory is counted.
        for (int i = 0; i < 50; ++i) Loop::Step(0.05);
        last = UsedMemory();
        // The first rounds fill caches that stay, so growth is measured from the third. Over the
        // five rounds after it, 20,000 bytes allow 4,000 each.
        if (round == 2) first = last;
    }
    EXPECT_LT(double(last), double(first) + 20'000);
}
