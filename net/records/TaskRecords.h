// The player's tasks. Times are 100 ns ticks since year 1.
#pragma once

#include "net/records/Rewards.h"

struct ZVTaskProgress {
    int32_t _TaskId = 0;
    int32_t _TaskStatus = 0;  // 1: running, 2: complete, 3: failed, 4: reward taken
    int32_t _ConditionProgress = 0;
    int64_t _CloseTime = 0;  // 0: none
    WIRE(ZVTaskProgress, property(_TaskId), property(_TaskStatus), property(_ConditionProgress),
         property(_CloseTime))
};

struct ZVRR_TaskAll {
    std::vector<ZVTaskProgress> _DataList;
    WIRE(ZVRR_TaskAll, plain(_DataList))
};

struct ZVRR_TaskChange {
    std::vector<ZVTaskProgress> _DataList;
    WIRE(ZVRR_TaskChange, plain(_DataList))
};

struct ZVR_TaskGetReward {
    int32_t _TaskId = 0;
    int32_t _TaskType = 0;
    WIRE(ZVR_TaskGetReward, property(_TaskId), property(_TaskType))
};

struct ZVRR_TaskGetReward {
    REWARDS(_DataList)
    WIRE(ZVRR_TaskGetReward, rewards(_DataList))
};

struct ZVR_TaskGetAllReward {
    int32_t _TaskType = 0;
    WIRE(ZVR_TaskGetAllReward, property(_TaskType))
};

struct ZVRR_TaskGetAllReward {
    REWARDS(_DataList)
    WIRE(ZVRR_TaskGetAllReward, rewards(_DataList))
};

// Reports a condition that was met on the client.
struct ZVR_TaskSend {
    int32_t _TaskType = 0;  // the type of the condition
    int32_t _ConditionId = 0;
    int32_t _TaskQuantity = 0;
    WIRE(ZVR_TaskSend, property(_TaskType), property(_ConditionId), property(_TaskQuantity))
};

// Without members.
WIRE_EMPTY(ZVR_TaskGetAll, ZVR_TaskGetChange, ZVRR_TaskSend)
