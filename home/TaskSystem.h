// What the player is asked to do, and how far it has come. The tables say what there is, the server counts.
//
//     tasks->OnGetAllTasksUpdateReturn.Add([] { OpenTaskPop(); });   // once, and only if it goes well
//     co_await tasks->UpdateAllTaskInfo(true);
#pragma once

#include <set>

#include "data/tables/Tasks.h"
#include "net/packets/TaskPacket.h"
#include "shell/FeatureSystem.h"

// In the order in which tasks are listed. The server has the first two the other way round.
enum class EnumTaskStatus { Complete = 1, Running, Fail, RewardGet };

struct TaskData {
    int TaskId = 0;
    EnumTaskType TaskType = EnumTaskType::None;  // the list that it is made for
    EnumTaskStatus Taskstatus = EnumTaskStatus::Running;
    int ConditionType = 0, ConditionID = 0, ConditionQuantity = 0;
    int ConditionProgress = 0;  // as the server says, also beyond the quantity
    RewardItems Rewards;        // three places, which may be empty
    int FrontTaskId = 0;        // must be finished before this one is listed; 0: none
    DateTime StartTime, EndTime;
    int StageMin = 0, StageMax = 0, Orderby = 0;
};

class TaskSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    using Tasks = std::vector<std::shared_ptr<TaskData>>;
    Tasks DailyTasks, WeeklyTasks, MainlineTasks, AchievementTasks;
    Tasks ActiveTasks;                       // all events' tasks
    Tasks StageActiveTasks;                  // those of them that are running
    std::vector<int> WorkActiveIDs() const;  // whose ids these are

    // Brings every task's state.
    Task<bool> UpdateAllTaskInfo(bool isLoading, bool insists = false);
    // Brings what has changed.
    void SendTasksUpdateRequest();
    // Raised after the next good answer with all tasks. Whatever the answer, it then forgets its handlers.
    Event<> OnGetAllTasksUpdateReturn;
    // The server has told something new, and the lists are in order again.
    Event<> ListsUpdated;

    // The task, now in that state; none when there is no such task.
    std::shared_ptr<TaskData> UpdateTaskData(int taskID, int progress, EnumTaskStatus status,
                                             int64_t closeTime);
    // As the task popup lists them.
    Tasks& TasksOf(EnumTaskType taskType);
    // A new week has begun and its tasks are yet to come.
    bool CheckOverWeekTime() const;
    // What can be claimed comes first, what has been claimed last.
    void ReSortList(EnumTaskType taskType);

protected:
    void Initialize() override;

private:
    void LoadEachTasksFromDB();
    void ReloadTaskBase(GameApplication::TimeUpdateType turn);
    void GetAllUpdateTasksResponse(const ZVRR_TaskAll& answer);
    void HideFollowers(Tasks& tasks) const;
    void Arrange();

    TaskPacket m_taskPacket;
    std::set<int> RunningFrontTaskIDs;  // others wait for them
    int64_t _player = 0, _week = 0;     // whose states these are, and of which week
};
