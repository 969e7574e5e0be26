/*
 * Lists the stage, tower and daily-challenge records for WIRE_RECORDS and builds the two battle
 * reports that convert their input. One turns a win flag into a result code, the other turns a
 * completion time in ticks into a date and a half-day. No time zone is applied, so the date is
 * that of the clock the ticks were taken from.
 */
#include "net/records/Stage.h"

#include <chrono>

WIRE_RECORDS(ZVStageList, ZVUserMaterialActiveList, ZVDailyStageList, ZVR_StageGetReward,
             ZVRR_StageGetRewardList, ZVR_StageGetMaterialRecord, ZVRR_StageGetMaterialRecordList,
             ZVR_StageGetMaterialReward, ZVRR_StageGetMaterialReward, ZVR_StageMaterialADReset,
             ZVRR_StageMaterialADReset, ZVR_StageGetMaterialGameKey, ZVRR_StageGetMaterialGameKey,
             ZVR_StageMaterialCBReset, ZVRR_StageMaterialCBReset, ZVR_StageGetClearanceCrystalQuantity,
             ZVRR_StageGetClearanceCrystalQuantity, ZVR_StageGetClearanceReward, ZVRR_StageGetClearanceReward,
             ZVR_StageGetDifficultRecord, ZVRR_StageGetDifficultRecord, ZVR_StageGetMaterialWinList,
             ZVRR_StageGetMaterialWinList, ZVR_GetTowerReward, ZVRR_GetTowerReward, ZVR_TowerTeamSet,
             ZVRR_TowerTeamSet, ZVR_TowerTeamGet, ZVRR_TowerTeamGet, ZVR_GetDailyStageList,
             ZVRR_GetDailyStageList, ZVR_DailyChallengeGetData, ZVRR_DailyChallengeGetData,
             ZVR_DailyChallengeGetReward, ZVRR_DailyChallengeGetReward)

ZVR_StageGetReward::ZVR_StageGetReward(int32_t stageType, int32_t stageNum, bool won, int32_t power,
                                       int32_t enemyPower, int32_t teamId)
    : _StageType(stageType),
      _StageNum(stageNum),
      _Ans(won ? 0 : 1),
      _FPMT(power),
      _StageAp(enemyPower),
      _NowTeamId(teamId) {}

ZVR_DailyChallengeGetReward::ZVR_DailyChallengeGetReward(int32_t stageId, int64_t completedTicks,
                                                         int32_t power, int32_t enemyPower)
    : _StageId(stageId), _FPMT(power), _StageAp(enemyPower) {
    // 3,600 seconds of 10,000,000 ticks each.
    constexpr int64_t kTicksPerHour = 36'000'000'000;
    // The division drops minutes and seconds, so 11:59:59 still counts as hour 11. For example,
    // 1,332,000,000,000 ticks are 37 hours: one whole day and 13 hours over, which gives
    // "0001/01/02" and a _CompleteTime of 2.
    int64_t hours = completedTicks / kTicksPerHour;
    std::chrono::year_month_day day =
        std::chrono::sys_days(std::chrono::year(1) / 1 / 1) + std::chrono::days(hours / 24);
    // Ten characters and the closing zero need 11 bytes; the rest leaves room for a longer year.
    char text[16];
    std::snprintf(text, sizeof text, "%04d/%02u/%02u", int(day.year()), unsigned(day.month()),
                  unsigned(day.day()));
    _CompleteDay = text;
    // Noon itself is hour 12 and gives 2.
    _CompleteTime = hours % 24 < 12 ? 1 : 2;
}
