/*
 * Answers what a lookup by key can't: which seasons run at a given time, which band of rewards a
 * ranking falls into, which opponent stands for a tier, and whether a material stage is open.
 */
#include "data/tables/Modes.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(ArenaScheduleDataModel, ArenaRewardDataModel, ArenaEnemyDataModel, TowerScheduleDataModel,
       TowerRewardDataModel, TowerStageDataModel, TowerReachRewardDataModel, AltarDefineDataModel,
       AltarRewardDataModel, AltarStageDataModel, DailyChallengeDataModel, DailyChallengeStageDataModel,
       DailyChallengeEnemyDataModel, DareRewardDataModel, MaterialActiveDataModel)

RowsOf<ArenaScheduleDataModel> SelectArenaSchedule(DateTime time) {
    return SelectByTime<ArenaScheduleDataModel>(Sql(), time);
}
// Shared by the daily and the weekly question, which differ only in the reward type. Both ends of
// a band are included.
static RowsOf<ArenaRewardDataModel> SelectArenaBand(int32_t arenaId, int32_t rewardType, int32_t ranking) {
    return QueryRows<ArenaRewardDataModel>(
        Sql(),
        "SELECT * FROM `arenareward` WHERE `ArenaId` = ? AND `RewardType` = ? "
        "AND `StartListId` <= ? AND `EndListId` >= ?",
        {arenaId, rewardType, ranking, ranking});
}
RowsOf<ArenaRewardDataModel> SelectArenaRewardDaily(int32_t arenaId, int32_t ranking) {
    return SelectArenaBand(arenaId, 1, ranking);
}
RowsOf<ArenaRewardDataModel> SelectArenaRewardWeekly(int32_t arenaId, int32_t ranking) {
    return SelectArenaBand(arenaId, 2, ranking);
}
RowOf<ArenaEnemyDataModel> SelectArenaEnemyinfo(int32_t rankId) {
    auto enemies = SelectRows<ArenaEnemyDataModel>({"RankId"}, {rankId});
    // The first row is moved into an object of its own that the caller shares; a tier without
    // opponents gives null.
    return enemies.empty() ? nullptr : std::make_shared<ArenaEnemyDataModel>(std::move(enemies.front()));
}

RowsOf<TowerScheduleDataModel> SelectTowerSchedule(DateTime time) {
    return SelectByTime<TowerScheduleDataModel>(Sql(), time);
}

bool MaterialActiveDataModel::IsOpen(DateTime now) const {
    // Starts with Sunday because DayOfWeek() counts from 0 there: Wednesday is 3 and finds
    // WednesdayOpen.
    const int32_t fromSunday[] = {SundayOpen,   MondayOpen, TuesdayOpen, WednesdayOpen,
                                  ThursdayOpen, FridayOpen, SaturdayOpen};
    // EndDay is compared as a moment, so a value at 00:00 closes the stage as that day begins.
    return StarDay <= now && now <= EndDay && fromSunday[now.DayOfWeek()] == 1;
}
