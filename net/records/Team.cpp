/*
 * Passes the team element and all team requests and replies to WIRE_RECORDS.
 */
#include "net/records/Team.h"

WIRE_RECORDS(ZVMonsterTeamList, ZVR_MonsterTeamGet, ZVRR_MonsterTeamList, ZVR_MonsterTeamModify,
             ZVRR_MonsterTeamModify, ZVR_MonsterTeamBattle, ZVRR_MonsterTeamBattle, ZVR_HellTeamGet,
             ZVRR_HellTeamGet, ZVR_HellTeamSet, ZVRR_HellTeamSet)
