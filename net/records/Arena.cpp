/*
 * Passes the records declared in Arena.h to WIRE_RECORDS, from the rows inside the lists to the
 * requests without members; a record added there needs its name here as well.
 */
#include "net/records/Arena.h"

WIRE_RECORDS(ZVArenaEnemyList, ZVArenaEnemyMonsterTeamList, ZVArenaRankingList, ZVArenaHistoryList,
             ZVUserArenaHistory, ZVR_ArenaGetData, ZVRR_ArenaGetData, ZVR_ArenaGetEnemy, ZVRR_ArenaGetEnemy,
             ZVR_ArenaGetEnemyTeam, ZVRR_ArenaGetEnemyTeam, ZVR_ArenaSendAns, ZVRR_ArenaSendAns,
             ZVR_ArenaRankingList, ZVRR_ArenaRankingList, ZVR_ArenaProtect, ZVRR_ArenaProtect,
             ZVR_ArenaGetHistory, ZVRR_ArenaGetHistory, ZVR_ArenaTeamSet, ZVR_ArenaTeamGet, ZVRR_ArenaTeamGet,
             ZVR_ArenaDetect, ZVRR_ArenaDetect, ZVR_ArenaGetGameKey, ZVRR_ArenaGetGameKey,
             ZVR_ArenaStageReset, ZVRR_ArenaStageReset)
