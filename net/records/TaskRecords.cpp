/*
 * Passes all the task records, those without members included, to WIRE_RECORDS.
 */
#include "net/records/TaskRecords.h"

WIRE_RECORDS(ZVTaskProgress, ZVR_TaskGetAll, ZVRR_TaskAll, ZVR_TaskGetChange, ZVRR_TaskChange,
             ZVR_TaskGetReward, ZVRR_TaskGetReward, ZVR_TaskGetAllReward, ZVRR_TaskGetAllReward, ZVR_TaskSend,
             ZVRR_TaskSend)
