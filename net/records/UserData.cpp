/*
 * Passes the per-player records and ClassUsers, which holds tables of seven of them, to
 * WIRE_RECORDS.
 */
#include "net/records/UserData.h"

WIRE_RECORDS(ZVUserItem, ZVUserMonster, ZVUserMonsterTeam, ZVUserPayHistory, ZVUserTreasureChest,
             ZVUserReciprocal, ZVUserTaskSchedule, ZVUserAchievementTask, ZVUserActiveTask,
             ZVUserCachaponHistory, ZVUserDailyBattle, ZVUserGetItemHistory, ZVUserItemUse,
             ZVUserMonsterAppear, ClassUsers)
