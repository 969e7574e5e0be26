/*
 * Passes the records declared in Altar.h to WIRE_RECORDS, list rows and empty records included; a
 * new one belongs here too.
 */
#include "net/records/Altar.h"

WIRE_RECORDS(ZVAltarList, ZVSoulStoneList, ZVR_GetAltarStageList, ZVRR_GetAltarStageList, ZVR_GetAltarReward,
             ZVRR_GetAltarReward, ZVR_GetAltarStageRefresh, ZVRR_GetAltarStageRefresh, ZVR_AltarTeamSet,
             ZVRR_AltarTeamSet, ZVR_AltarTeamGet, ZVRR_AltarTeamGet, ZVR_GetSoulStoneList,
             ZVRR_GetSoulStoneList, ZVR_UpGradeSoulStone, ZVRR_UpGradeSoulStone)
