#include "data/tables/Stages.h"

#include "data/tables/GameTables.h"

using namespace Zavel::Data;

RowOf<StageInfoDataModel> GameTables::SelectStageInfo(int32_t stageId) {
    return SelectRow<StageInfoDataModel>(Sql(), {stageId});
}
RowsOf<StageInfoDataModel> GameTables::SelectStageInfoByIslandsId(int32_t islandsId) {
    return SelectRows<StageInfoDataModel>(Sql(), {"IslandsId"}, {islandsId});
}
std::vector<int32_t> GameTables::SelectStageInfoIslandsIds() {
    return QueryNumbers(
        Sql(), "SELECT DISTINCT IslandsId AS number FROM stageinfo WHERE IslandsId > 0 ORDER BY IslandsId");
}
RowsOf<GameStageDataModel> GameTables::SelectGameStage(int32_t stageId) {
    return SelectRows<GameStageDataModel>(Sql(), {"StageId"}, {stageId});
}
RowOf<IslandsDataModel> GameTables::SelectIslands(int32_t id) {
    return SelectRow<IslandsDataModel>(Sql(), {id});
}
RowsOf<IslandsDataModel> GameTables::SelectIslandsByWorldId(int32_t worldid) {
    return SelectRows<IslandsDataModel>(Sql(), {"WorldId"}, {worldid});
}
RowsOf<IslandsDataModel> GameTables::SelectIslandsAll() { return SelectRows<IslandsDataModel>(Sql()); }
RowsOf<NodeDataModel> GameTables::SelectNodeByIslandsId(int32_t islandsId) {
    return SelectRows<NodeDataModel>(Sql(), {"IslandsId"}, {islandsId});
}

RowsOf<StageRewardDataModel> GameTables::SelectStageRewardByStageId(int32_t stageId) {
    return SelectRows<StageRewardDataModel>(Sql(), {"StageId"}, {stageId});
}
RowOf<StageBonusDataModel> GameTables::SelectStageBonus(int32_t stageId, int32_t stageType) {
    return SelectRow<StageBonusDataModel>(Sql(), {stageId, stageType});
}
RowOf<BurstRewardDataModel> GameTables::SelectBurstReward(int32_t stageId) {
    return SelectRow<BurstRewardDataModel>(Sql(), {stageId});
}
RowOf<OfflineRewardDataModel> GameTables::SelectOffLineReward(int32_t stageId) {
    return SelectRow<OfflineRewardDataModel>(Sql(), {stageId});
}
RowOf<FriendStageRewardDataModel> GameTables::SelectFriendStageReward(int32_t stagepoint) {
    return SelectRow<FriendStageRewardDataModel>(Sql(), {stagepoint});
}
RowsOf<FriendStageRewardDataModel> GameTables::SelectAllFriendStageReward() {
    return SelectRows<FriendStageRewardDataModel>(Sql());
}
RowsOf<StageDialogueDataModel> GameTables::SelectStageDialogue(int32_t stageId, int32_t triggerType) {
    return SelectRows<StageDialogueDataModel>(Sql(), {"StageId", "TriggerType"}, {stageId, triggerType});
}

RowOf<HellStageDataModel> GameTables::SelectHellStage(int32_t stageId) {
    return SelectRow<HellStageDataModel>(Sql(), {stageId});
}
std::vector<int32_t> GameTables::SelectHellStageIslandsIds() {
    return QueryNumbers(Sql(), "SELECT DISTINCT IslandsId AS number FROM hellstage ORDER BY IslandsId");
}
RowsOf<HellStageEnemyDataModel> GameTables::SelectHellStageEnemy(int32_t stageId) {
    return SelectRows<HellStageEnemyDataModel>(Sql(), {"StageId"}, {stageId});
}
RowOf<NewStageInfoDataModel> GameTables::SelectNewStageInfo(int32_t stageId) {
    return SelectRow<NewStageInfoDataModel>(Sql(), {stageId});
}
RowsOf<NewStageEnemyDataModel> GameTables::SelectNewStageEnemy(int32_t stageId) {
    return SelectRows<NewStageEnemyDataModel>(Sql(), {"StageId"}, {stageId});
}
RowsOf<GameTrainDataModel> GameTables::SelectGameTrain(int32_t stageId, int32_t teamType) {
    return SelectRows<GameTrainDataModel>(Sql(), {"StageId", "TeamType"}, {stageId, teamType});
}
RowOf<NewPlayDataModel> GameTables::SelectNewPlay(int32_t stepId) {
    return SelectRow<NewPlayDataModel>(Sql(), {stepId});
}
