#include "data/tables/Stages.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(StageInfoDataModel, GameStageDataModel, IslandsDataModel, NodeDataModel, StageRewardDataModel,
       StageBonusDataModel, BurstRewardDataModel, OfflineRewardDataModel, FriendStageRewardDataModel,
       StageDialogueDataModel, HellStageDataModel, HellStageEnemyDataModel, NewStageInfoDataModel,
       NewStageEnemyDataModel, GameTrainDataModel, NewPlayDataModel)

RowsOf<GameStageDataModel> SelectGameStage(int32_t stageId) {
    constexpr int kEnemies = 1;
    RowsOf<GameStageDataModel> rows;
    for (const IEnemyData& enemy : SelectGameTrain(stageId, kEnemies)) {
        rows.emplace_back().StageId = stageId;
        static_cast<IEnemyData&>(rows.back()) = enemy;
    }
    return rows.empty() ? SelectRows<GameStageDataModel>({"StageId"}, {stageId}) : rows;
}

std::vector<int32_t> SelectStageInfoIslandsIds() {
    return QueryNumbers(
        Sql(), "SELECT DISTINCT IslandsId AS number FROM stageinfo WHERE IslandsId > 0 ORDER BY IslandsId");
}
std::vector<int32_t> SelectHellStageIslandsIds() {
    return QueryNumbers(Sql(), "SELECT DISTINCT IslandsId AS number FROM hellstage ORDER BY IslandsId");
}
