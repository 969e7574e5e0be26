// How hard the altars and the crusade are: real fights against their enemies, with teams as players have them
// by then (content/tables/neighbourteam).
#include "battle/BattleSetting.h"
#include "battle/flow/Opponents.h"
#include "data/tables/Modes.h"
#include "data/tables/Neighbours.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "tests/battle/BattleFixture.h"

class ModeBalanceTest : public BattleTest {
protected:
    // A team of the main line's stage, in which nobody has a favourite kind.
    static Opponents TeamAt(int stage) {
        Opponents team;
        for (NeighbourTeamDataModel row : SelectNeighbourTeam(stage)) {
            if (!row.MonsterId) row.MonsterId = 12000 + row.SetPoint;
            row.Strength = 1;
            AddOpponent(team, row);
        }
        return team;
    }
    void Place(int side, const Opponents& team) {
        float x = -1;
        for (const Opponent& member : team) {
            const auto& monster = member.monster;
            SceneObject& model =
                Model(Format("{0}-{1}_Monster_Prefab", monster->MonsterId, monster->OccupationId));
            model.SetWorldPosition({x += 0.3f, 0, side == 0 ? -1.0f : 1.0f});
            auto fighter = side == 0 ? KivoCommon::CreateRoleObject(*monster)
                                     : KivoCommon::CreateArenaEnemyObject(*monster);
            KivoCommon::Register(std::move(fighter), {model, monster, member.equipment}, "fighter",
                                 member.point, 1);
        }
    }
    // Seconds that are left; 0: lost.
    int Fight(const Opponents& team, const Opponents& enemies, int seconds) {
        Random::Shared().Seed(1);
        Model("10101_Floor_Prefab");
        Place(0, team);
        Place(1, enemies);
        KivoCommon::_SkillAuto = true;
        int steps = seconds * 26;
        while (steps > 0 && KivoCommon::PalyerQuantity() > 0 && KivoCommon::EnemyQuantity() > 0) {
            Steps(1);
            --steps;
        }
        bool won = KivoCommon::EnemyQuantity() == 0;
        KivoCommon::StartSet();
        Loop::ClearScene();
        return won ? steps / 26 + 1 : 0;
    }
};

// A player meets the giants that are like the last thirty stages of the main line, or the next six.
TEST_F(ModeBalanceTest, SomeGiantsCanAlwaysBeBeatenAndNeverAllByBeginners) {
    BattleSetting::StageType = BattleSetting::Cursade;
    for (int stage : {51, 80, 110, 140, 170, 201})
        for (int kind : {1, 2}) {
            int met = 0, won = 0, wonEarly = 0;
            for (const auto& row : SelectAllDareReward()) {
                if (row.DareType != kind || row.OrderId <= stage - 30 || row.OrderId > stage + 6) continue;
                auto fight = [&](int progress) {
                    return Fight(TeamAt(progress), OpponentsOf(SelectGameStage(row.StageId)),
                                 SelectStageInfo(row.StageId)->TimeLimit);
                };
                ++met;
                won += fight(stage) > 0;
                wonEarly += fight(stage - 30) > 0;
            }
            EXPECT_GE(won, kind == 1 ? met * 2 / 3 : met / 2) << "stage " << stage << ", kind " << kind;
            EXPECT_LT(wonEarly, met - 1) << "stage " << stage << ", kind " << kind;
        }
}

// The altars open after stage 200. Each admits two classes, so players gather more monsters of these.
TEST_F(ModeBalanceTest, AltarsGrowFromWhatFiveCanWinToWhatTakesNine) {
    BattleSetting::StageType = BattleSetting::Altar;
    auto wins = [&](int type, int grade, int stage, int count) {
        auto door = SelectAltarDefine(type);
        Opponents admitted, team;
        for (auto& member : TeamAt(stage))
            if (int arms = member.monster->Arms(); arms == door->ArmsDefine1 || arms == door->ArmsDefine2)
                admitted.push_back(member);
        for (int i = 0; i < count; ++i) team.push_back(admitted.at(size_t(i) % admitted.size()));
        int altar = 1000 * std::array{1, 2, 4, 3, 5}[size_t(type - 1)] + grade;
        return Fight(team, OpponentsOf(SelectAltarStage(altar)), SelectAltarReward(altar)->TimeLimit) > 0;
    };
    for (int type = 1; type <= 5; ++type) {
        for (int grade : {1, 3, 5}) EXPECT_TRUE(wins(type, grade, 200, 5)) << type << ", " << grade;
        int wonEarly = 0;
        for (int grade = 26; grade <= 30; ++grade) {
            EXPECT_TRUE(wins(type, grade, 260, 9)) << type << ", " << grade;
            wonEarly += wins(type, grade, 200, 5);
        }
        EXPECT_LE(wonEarly, 1) << type;
    }
}
