/*
 * Hands the records of the three events to WIRE_RECORDS. Each ZVR_ request is followed by its
 * ZVRR_ answer, even where one or both have no members.
 */
#include "net/records/Events.h"

WIRE_RECORDS(ZVRichManExploreHistory, ZVR_RichManGetData, ZVRR_RichManGetData, ZVR_RichManDice,
             ZVRR_RichManDice, ZVR_RichManGetReward, ZVRR_RichManGetReward, ZVR_RichManSendBattleAns,
             ZVRR_RichManSendBattleAns, ZVR_RichManUpdateData, ZVRR_RichManUpdateData, ZVR_ThanSizeGetData,
             ZVRR_ThanSizeGetData, ZVR_ThanSizeBattleStart, ZVRR_ThanSizeBattleStart, ZVR_ThanSizeBattleAns,
             ZVRR_ThanSizeBattleAns, ZVR_ThanSizeGetReward, ZVRR_ThanSizeGetReward, ZVR_ActivityDrawGetReward,
             ZVRR_ActivityDrawGetReward)
