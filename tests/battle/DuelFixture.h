// Whole fights between a team as players have it at a stage of the main line (content/tables/neighbourteam)
// and the enemies of any table, to see how hard a mode is.
//
//     EXPECT_TRUE(Wins(TeamAt(100), OpponentsOf(SelectTowerStagetByLayerId(20)), 120));
#pragma once

#include "battle/BattleSetting.h"
#include "battle/flow/Opponents.h"
#include "data/MonsterKeys.h"
#include "data/tables/Neighbours.h"
#include "tests/battle/BattleFixture.h"

class DuelTest : public BattleTest {
protected:
    static Opponents TeamAt(int stage) {
        Opponents team;
        for (NeighbourTeamDataModel row : SelectNeighbourTeam(stage)) {
            if (!row.MonsterId) row.MonsterId = 12000 + row.SetPoint;  // nobody has a favourite kind
            row.Strength = 1;
            AddOpponent(team, row);
        }
        return team;
    }
    void Place(int side, const Opponents& team) {
        float x = -1;
        for (const auto& [point, monster, equipment] : team) {
            SceneObject& model = Model(ModelKey(monster->MonsterId, monster->OccupationId));
            model.SetWorldPosition({x += 0.3f, 0, side == 0 ? -1.0f : 1.0f});
            auto fighter = side == 0 ? KivoCommon::CreateRoleObject(*monster)
                                     : KivoCommon::CreateArenaEnemyObject(*monster);
            KivoCommon::Register(std::move(fighter), {model, monster, equipment}, "fighter", point, 1);
        }
    }
    bool Wins(const Opponents& team, const Opponents& enemies, int seconds) {
        Random::Shared().Seed(1);
        Model("10101_Floor_Prefab");
        Place(0, team);
        Place(1, enemies);
        KivoCommon::_SkillAuto = true;
        for (int steps = int(float(seconds) / KivoCommon::kStepTime);
             steps > 0 && KivoCommon::PalyerQuantity() > 0 && KivoCommon::EnemyQuantity() > 0; --steps)
            Steps(1);
        bool won = KivoCommon::EnemyQuantity() == 0;
        KivoCommon::StartSet();
        Loop::ClearScene();
        return won;
    }
};
