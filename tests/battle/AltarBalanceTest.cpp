// How hard the altars and the crusade are: real fights against their enemies, with teams as players have them
// by then (content/tables/neighbourteam).
#include "data/tables/Modes.h"
#include "data/tables/Stages.h"
#include "tests/battle/DuelFixture.h"

// A player meets the giants that are like the last thirty stages of the main line, or the next six.
TEST_F(DuelTest, SomeGiantsCanAlwaysBeBeatenAndNeverAllByBeginners) {
    BattleSetting::StageType = BattleSetting::Cursade;
    for (int stage : {51, 80, 110, 140, 170, 201})
        for (int kind : {1, 2}) {
            int met = 0, won = 0, wonEarly = 0;
            for (const auto& row : SelectAllDareReward()) {
                if (row.DareType != kind || row.OrderId <= stage - 30 || row.OrderId > stage + 6) continue;
                auto fight = [&](int progress) {
                    return Wins(TeamAt(progress), OpponentsOf(SelectGameStage(row.StageId)),
                                SelectStageInfo(row.StageId)->TimeLimit);
                };
                ++met;
                won += fight(stage);
                wonEarly += fight(stage - 30);
            }
            EXPECT_GE(won, kind == 1 ? met * 2 / 3 : met / 2) << "stage " << stage << ", kind " << kind;
            EXPECT_LT(wonEarly, met - 1) << "stage " << stage << ", kind " << kind;
        }
}

// The altars open after stage 200. Each admits two classes, so players gather more monsters of these.
TEST_F(DuelTest, AltarsGrowFromWhatFiveCanWinToWhatTakesNine) {
    BattleSetting::StageType = BattleSetting::Altar;
    auto wins = [&](int type, int grade, int stage, int count) {
        auto door = SelectAltarDefine(type);
        Opponents admitted, team;
        for (auto& member : TeamAt(stage))
            if (int arms = member.monster->Arms(); arms == door->ArmsDefine1 || arms == door->ArmsDefine2)
                admitted.push_back(member);
        for (int i = 0; i < count; ++i) team.push_back(admitted.at(size_t(i) % admitted.size()));
        int altar = 1000 * std::array{1, 2, 4, 3, 5}[size_t(type - 1)] + grade;
        return Wins(team, OpponentsOf(SelectAltarStage(altar)), SelectAltarReward(altar)->TimeLimit);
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
