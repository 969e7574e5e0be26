// Tasks and achievements.
#pragma once

#include "net/PacketBase.h"
#include "net/records/TaskRecords.h"

// Reads the state of the tasks, takes rewards for one task or for a whole taskType, and reports
// progress on a condition. GetAllTasksLatestState fetches everything through AskAsync and can
// insist; GetTasksLatestState asks for the changes through SendAsync as an Aside. The rest are
// plain sends with default options.
class TaskPacket : public PacketBase {
public:
    PURPOSES(TaskPacket, GetAllUpateTasks = 20901, GetUpateTasks = 20902, GetTaskReward = 20903,
             GetPageAllReward = 20904, SendTaskResponse = 20905)

    Task<bool> GetAllTasksLatestState(PacketCallback<ZVRR_TaskAll> callback, bool isLoading,
                                      bool insists = false) {
        // Designated initializers have to follow the order in which the options are declared, so
        // insists stays before isLoading.
        return AskAsync(NetSysEvt::GetAllUpateTasks, ZVR_TaskGetAll{}, std::move(callback),
                        {.insists = insists, .isLoading = isLoading});
    }
    Task<bool> GetTasksLatestState(PacketCallback<ZVRR_TaskChange> callback) {
        return SendAsync(NetSysEvt::GetUpateTasks, ZVR_TaskGetChange{}, std::move(callback),
                         {.kind = Options::Aside});
    }
    Task<bool> GetTaskReward(int taskId, int taskType, PacketCallback<ZVRR_TaskGetReward> callback) {
        return SendAsync(NetSysEvt::GetTaskReward, ZVR_TaskGetReward{taskId, taskType}, std::move(callback));
    }
    Task<bool> GetPageAllReward(int taskType, PacketCallback<ZVRR_TaskGetAllReward> callback) {
        return SendAsync(NetSysEvt::GetPageAllReward, ZVR_TaskGetAllReward{taskType}, std::move(callback));
    }
    Task<bool> SendTaskResponse(int taskType, int conditionId, int taskQuantity,
                                PacketCallback<ZVRR_TaskSend> callback) {
        // Three ints go in by position; a swapped conditionId and taskQuantity would still
        // compile.
        return SendAsync(NetSysEvt::SendTaskResponse, ZVR_TaskSend{taskType, conditionId, taskQuantity},
                         std::move(callback));
    }
};
