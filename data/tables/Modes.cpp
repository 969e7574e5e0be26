#include "data/tables/Modes.h"

#include "data/tables/GameTables.h"

using namespace Zavel::Data;

namespace {

RowsOf<ArenaRewardDataModel> SelectArenaBand(ZVSqlite& sql, int32_t arenaId, int32_t rewardType,
                                             int32_t ranking) {
    return QueryRows<ArenaRewardDataModel>(
        sql,
        "SELECT * FROM `arenareward` WHERE `ArenaId` = ? AND `RewardType` = ? "
        "AND `StartListId` <= ? AND `EndListId` >= ?",
        {arenaId, rewardType, ranking, ranking});
}

}  // namespace

// ---------------------------------------------------------------- arena

RowsOf<ArenaScheduleDataModel> GameTables::SelectArenaSchedule(DateTime time) {
    return SelectByTime<ArenaScheduleDataModel>(Sql(), time);
}
RowsOf<ArenaRewardDataModel> GameTables::SelectArenaReward(int32_t arenaId) {
    return SelectRows<ArenaRewardDataModel>(Sql(), {"ArenaId"}, {arenaId});
}
RowsOf<ArenaRewardDataModel> GameTables::SelectArenaRewardDaily(int32_t arenaId, int32_t ranking) {
    return SelectArenaBand(Sql(), arenaId, 1, ranking);
}
RowsOf<ArenaRewardDataModel> GameTables::SelectArenaRewardWeekly(int32_t arenaId, int32_t ranking) {
    return SelectArenaBand(Sql(), arenaId, 2, ranking);
}
RowOf<ArenaEnemyDataModel> GameTables::SelectArenaEnemyinfo(int32_t rankId) {
    auto enemies = SelectRows<ArenaEnemyDataModel>(Sql(), {"RankId"}, {rankId});
    return enemies.empty() ? nullptr : std::make_shared<ArenaEnemyDataModel>(std::move(enemies.front()));
}
RowOf<ArenaEnemyDataModel> GameTables::SelectArenaEnemy(int32_t id, int32_t rankId) {
    return SelectRow<ArenaEnemyDataModel>(Sql(), {id, rankId});
}

// ---------------------------------------------------------------- tower

RowsOf<TowerScheduleDataModel> GameTables::SelectTowerSchedule(DateTime time) {
    return SelectByTime<TowerScheduleDataModel>(Sql(), time);
}
RowOf<TowerRewardDataModel> GameTables::SelectTowerReward(int32_t layerId, int32_t rewardId) {
    return SelectRow<TowerRewardDataModel>(Sql(), {layerId, rewardId});
}
RowsOf<TowerRewardDataModel> GameTables::SelectTowerReward(int32_t rewardId) {
    return SelectRows<TowerRewardDataModel>(Sql(), {"RewardId"}, {rewardId});
}
RowsOf<TowerStageDataModel> GameTables::SelectTowerStagetByLayerId(int32_t layerId) {
    return SelectRows<TowerStageDataModel>(Sql(), {"LayerId"}, {layerId});
}
RowsOf<TowerStageDataModel> GameTables::SelectTowerStage() { return SelectRows<TowerStageDataModel>(Sql()); }
RowOf<TowerReachRewardDataModel> GameTables::SelectTowerReachReward(int32_t layerId) {
    return SelectRow<TowerReachRewardDataModel>(Sql(), {layerId});
}
RowsOf<TowerReachRewardDataModel> GameTables::SelectTowerReachRewardAll() {
    return SelectRows<TowerReachRewardDataModel>(Sql());
}

// ---------------------------------------------------------------- altars

RowOf<AltarDefineDataModel> GameTables::SelectAltarDefine(int32_t altarType) {
    return SelectRow<AltarDefineDataModel>(Sql(), {altarType});
}
RowOf<AltarRewardDataModel> GameTables::SelectAltarReward(int32_t altarId) {
    return SelectRow<AltarRewardDataModel>(Sql(), {altarId});
}
RowsOf<AltarStageDataModel> GameTables::SelectAltarStage(int32_t altarId) {
    return SelectRows<AltarStageDataModel>(Sql(), {"AltarId"}, {altarId});
}

// ---------------------------------------------------------------- daily challenge, crusade, materials

RowOf<DailyChallengeDataModel> GameTables::SelectDailyChallenge(int32_t weekId) {
    return SelectRow<DailyChallengeDataModel>(Sql(), {weekId});
}
RowOf<DailyChallengeStageDataModel> GameTables::SelectDailyChallengeStage(int32_t stageId) {
    return SelectRow<DailyChallengeStageDataModel>(Sql(), {stageId});
}
RowsOf<DailyChallengeEnemyDataModel> GameTables::SelectDailyChallengeEnemyByStageId(int32_t stageId) {
    return SelectRows<DailyChallengeEnemyDataModel>(Sql(), {"StageId"}, {stageId});
}
RowOf<DareRewardDataModel> GameTables::SelectDareReward(int32_t stageId) {
    return SelectRow<DareRewardDataModel>(Sql(), {stageId});
}
RowsOf<DareRewardDataModel> GameTables::SelectAllDareReward() { return SelectRows<DareRewardDataModel>(Sql()); }
RowOf<MaterialActiveDataModel> GameTables::SelectMaterialActive(int32_t activeId) {
    return SelectRow<MaterialActiveDataModel>(Sql(), {activeId});
}
RowsOf<MaterialActiveDataModel> GameTables::SelectAllMaterialActive() {
    return SelectRows<MaterialActiveDataModel>(Sql());
}
