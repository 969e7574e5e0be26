/*
 * Answers which islands have stages, which main line stage comes next and what a victory there
 * pays.
 */
#include "data/tables/Stages.h"

#include "data/tables/Answers.h"
#include "data/tables/GameTables.h"

using namespace Zavel::Data;

TABLES(StageInfoDataModel, GameStageDataModel, IslandsDataModel, NodeDataModel, StageRewardDataModel,
       StageBonusDataModel, BurstRewardDataModel, OfflineRewardDataModel, FriendStageRewardDataModel,
       StageDialogueDataModel, HellStageDataModel, HellStageEnemyDataModel, NewStageInfoDataModel,
       NewStageEnemyDataModel, GameTrainDataModel, NewPlayDataModel)

std::vector<int32_t> SelectStageInfoIslandsIds() {
    // Stages with an IslandsId of 0 or less belong to no island here and are left out.
    return QueryNumbers(
        Sql(), "SELECT DISTINCT IslandsId AS number FROM stageinfo WHERE IslandsId > 0 ORDER BY IslandsId");
}
std::vector<int32_t> SelectHellStageIslandsIds() {
    return QueryNumbers(Sql(), "SELECT DISTINCT IslandsId AS number FROM hellstage ORDER BY IslandsId");
}

int MainLineStage(int progress) {
    // The last stage itself still counts as next: with a maximum of 500, 500 stays 500 and 501
    // becomes 9999.
    return progress > GameTables::Current().MainLineMaxStage() ? kAfterTheLast : progress;
}

RewardItems MainLineRewards(int stageId, bool again) {
    constexpr int kPartOfAnother = 30;
    RewardItems rewards;
    // The division drops the remainder: 100 becomes 3, and anything below 30 becomes 0 but keeps
    // its entry.
    for (const auto& row : SelectStageRewardByStageId(stageId))
        rewards.push_back({row.ItemId, again ? row.Quantity / kPartOfAnother : row.Quantity});
    return rewards;
}
