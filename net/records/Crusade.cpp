/*
 * Hands the crusade records to WIRE_RECORDS; ZVFriendIdList is left to Friend.cpp, which lists it.
 */
#include "net/records/Crusade.h"

WIRE_RECORDS(ZVDareList, ZVR_DareGetStageList, ZVRR_DareGetStageList, ZVR_DareGetReward, ZVRR_DareGetReward,
             ZVR_DareGetStageRefresh, ZVRR_DareGetStageRefresh, ZVR_DareGetCanBattleFriend,
             ZVRR_DareGetCanBattleFriend)
