/*
 * Keeps the player's tasks in step with the server. Definitions come from the tables,
 * UpdateTaskData lays progress and state over them, and Arrange then hides what isn't due yet,
 * sorts the lists and raises ListsUpdated. A full answer first rebuilds the daily and weekly lists
 * and empties StageActiveTasks, while an answer about changes goes on top of what is there.
 * RunningFrontTaskIDs holds the tasks that others still wait for, and decides which followers stay
 * hidden.
 */
#include "home/TaskSystem.h"

#include "data/UnLockLv.h"
#include "engine/core/Format.h"
#include "monsters/detail/MonsterFeedPop.h"
#include "shell/GameSetting.h"
#include "shell/RedDotSystem.h"

using enum EnumTaskStatus;

// Monday is the first day of a week.
static int64_t CurrentWeek() { return GameSetting::CurrentTime().Ticks() / TimeSpan::FromDays(7).Ticks(); }

std::vector<LoginLoad> TaskSystem::LoginLoads() {
    return {{26, 0.84f, [this] { return UpdateAllTaskInfo(false); }}};
}

void TaskSystem::Initialize() {
    GameApplication::Instance()->OnTimeUpdate.Add(this, &TaskSystem::ReloadTaskBase);
    GameApplication::Instance()->OnTasksChanged.Add(this, &TaskSystem::SendTasksUpdateRequest);
    LoadEachTasksFromDB();
}

// ---------------------------------------------------------------- definitions

static EnumTaskType TypeOf(const TaskDataModel& row) { return EnumTaskType(row.TaskType); }
static EnumTaskType TypeOf(const AchievementTaskDataModel& row) {
    constexpr int kMainlinePage = 1;
    return row.PageType == kMainlinePage ? EnumTaskType::Mainline : EnumTaskType::Achievement;
}
static EnumTaskType TypeOf(const ActiveTaskDataModel&) { return EnumTaskType::Active; }

// Serves three kinds of rows. The requires tests are settled at compile time: a row without
// FrontTaskId or OrderBy leaves the fields concerned at TaskData's defaults. Progress and state
// are left to UpdateTaskData.
template <class Row>
static std::shared_ptr<TaskData> NewTask(const Row& row) {
    auto task = std::make_shared<TaskData>();
    task->TaskId = row.TaskId;
    task->TaskType = TypeOf(row);
    task->ConditionType = row.ConditionType;
    task->ConditionID = row.ConditionId;
    task->ConditionQuantity = row.ConditionQuantity;
    task->Rewards = REWARDS_3(row.RewardItemId, row.RewardQuantity);
    if constexpr (requires { row.FrontTaskId; }) task->FrontTaskId = row.FrontTaskId;
    if constexpr (requires { row.OrderBy; }) {
        task->StartTime = row.StartTime, task->EndTime = row.EndTime;
        task->StageMin = row.StageMin, task->StageMax = row.StageMax;
        task->Orderby = row.OrderBy;
    }
    return task;
}

// Makes new objects at each call, so a pointer taken from an earlier list no longer follows the
// task.
static TaskSystem::Tasks TasksOfType(EnumTaskType type) {
    TaskSystem::Tasks tasks;
    for (const auto& [id, row] : SelectAllTask())
        if (row.TaskType == int(type)) tasks.push_back(NewTask(row));
    return tasks;
}

void TaskSystem::LoadEachTasksFromDB() {
    constexpr int kAchievementPage = 2;
    DailyTasks = TasksOfType(EnumTaskType::Daily);
    WeeklyTasks = TasksOfType(EnumTaskType::Weekly);
    MainlineTasks.clear(), AchievementTasks.clear(), ActiveTasks.clear(), StageActiveTasks.clear();
    RunningFrontTaskIDs.clear();
    for (const auto& [id, row] : SelectAllAchievementTask()) {
        // A task that another waits for counts as unfinished until UpdateTaskData hears otherwise.
        if (row.FrontTaskId > 0) RunningFrontTaskIDs.insert(row.FrontTaskId);
        if (TypeOf(row) == EnumTaskType::Mainline)
            MainlineTasks.push_back(NewTask(row));
        else if (row.PageType == kAchievementPage)
            AchievementTasks.push_back(NewTask(row));
    }
    for (const auto& [id, row] : SelectAllActiveTask()) ActiveTasks.push_back(NewTask(row));
    _player = User().Id;
    _week = CurrentWeek();
}

// A new day begins with every task at its start. Some are done at once, and a festival may bring others.
void TaskSystem::ReloadTaskBase(GameApplication::TimeUpdateType turn) {
    if (turn != GameApplication::TimeUpdateType::Hour_24) return;
    DailyTasks = TasksOfType(EnumTaskType::Daily);
    if (CheckOverWeekTime()) {
        _week = CurrentWeek();
        WeeklyTasks = TasksOfType(EnumTaskType::Weekly);
    }
    UpdateAllTaskInfo(false, true);
}

// ---------------------------------------------------------------- states

static std::shared_ptr<TaskData> Find(const TaskSystem::Tasks& tasks, int taskID) {
    auto task =
        std::find_if(tasks.begin(), tasks.end(), [&](const auto& other) { return other->TaskId == taskID; });
    return task == tasks.end() ? nullptr : *task;
}

// One that waited until now, for another task or for a part of the game.
static std::shared_ptr<TaskData> TaskFromTables(int taskID) {
    constexpr int kAnyServer = 1;
    if (auto row = SelectAchievementTask(taskID, kAnyServer)) return NewTask(*row);
    // The list is kept in a variable because row points into it until NewTask has copied the
    // fields.
    const auto tasks = SelectAllTask();
    auto* row = tasks.Find(taskID);
    return row ? NewTask(*row) : nullptr;
}

std::shared_ptr<TaskData> TaskSystem::UpdateTaskData(int taskID, int progress, EnumTaskStatus status,
                                                     int64_t closeTime) {
    // The order follows the ids, not EnumTaskType: taskID / 10000 chooses the list, so 20013 is
    // weekly, 40002 an event and 50001 an achievement. Ids below 10000 or from 60000 on give null.
    struct List {
        Tasks& tasks;
        Enum_RedDotType dot;
        const char* completed;
    } lists[] = {{DailyTasks, Enum_RedDotType::Task_Daily, "完成每日任務ID : "},
                 {WeeklyTasks, Enum_RedDotType::Task_Weekly, "完成每周任務ID : "},
                 {MainlineTasks, Enum_RedDotType::Task_Mainline, "完成主線任務ID : "},
                 {ActiveTasks, Enum_RedDotType::Task_Active, "完成活動任務ID : "},
                 {AchievementTasks, Enum_RedDotType::Task_Achievement, "完成成就任務ID : "}};
    int number = taskID / 10000;
    if (number < 1 || number > std::ssize(lists)) return nullptr;
    const List& list = lists[number - 1];

    auto task = Find(list.tasks, taskID);
    // Arrange removes hidden tasks from their lists; one comes back here when it is named again.
    // It goes to the end until the next sorting.
    if (!task) {
        task = TaskFromTables(taskID);
        if (!task) return nullptr;
        list.tasks.push_back(task);
    }
    task->ConditionProgress = progress;
    task->Taskstatus = status;
    if (&list.tasks == &ActiveTasks) {
        if (closeTime != 0) task->EndTime = DateTime(closeTime);
        // Both lists hold the same object, so a change shows in both. StageActiveTasks has only
        // events that were reported, each once.
        if (!Find(StageActiveTasks, taskID)) StageActiveTasks.push_back(task);
    }
    if (status == Complete) {
        System<RedDotSystem>()->SetRedDot(list.dot, true);
        ZVDebugMsg::CustomDebugLog(list.completed + std::to_string(taskID), "white");
    }
    // Complete is enough, even before the reward is fetched: the next Arrange no longer hides the
    // followers.
    if (status == Complete || status == RewardGet) RunningFrontTaskIDs.erase(taskID);
    return task;
}

void TaskSystem::HideFollowers(Tasks& tasks) const {
    std::erase_if(tasks,
                  [this](const auto& task) { return RunningFrontTaskIDs.contains(task->FrontTaskId); });
}

std::vector<int> TaskSystem::WorkActiveIDs() const {
    std::vector<int> ids;
    for (const auto& task : StageActiveTasks) ids.push_back(task->TaskId);
    return ids;
}

// Asks for a different week, not the next one, so several missed weeks count as a single turn.
bool TaskSystem::CheckOverWeekTime() const { return _week != CurrentWeek(); }

// Needs a type from Daily to Active, or the index leaves the array; ReSortList checks this first.
// Active means StageActiveTasks, not the full ActiveTasks.
TaskSystem::Tasks& TaskSystem::TasksOf(EnumTaskType taskType) {
    static constexpr Tasks TaskSystem::*kLists[] = {&TaskSystem::DailyTasks, &TaskSystem::WeeklyTasks,
                                                    &TaskSystem::MainlineTasks, &TaskSystem::AchievementTasks,
                                                    &TaskSystem::StageActiveTasks};
    return this->*kLists[int(taskType) - 1];
}

void TaskSystem::ReSortList(EnumTaskType taskType) {
    if (taskType <= EnumTaskType::None || taskType > EnumTaskType::Active) return;
    // State comes first, then Orderby or the id: state 1 with id 30005 stands before state 2 with
    // id 30001. The sort is stable, so events with equal keys keep their order.
    auto key = [&](const std::shared_ptr<TaskData>& task) {
        return std::pair(task->Taskstatus, taskType == EnumTaskType::Active ? task->Orderby : task->TaskId);
    };
    Tasks& tasks = TasksOf(taskType);
    std::stable_sort(tasks.begin(), tasks.end(),
                     [&](const auto& a, const auto& b) { return key(a) < key(b); });
}

// ---------------------------------------------------------------- requests

static EnumTaskStatus FromServer(int status) {
    constexpr int kRunning = 1, kComplete = 2;
    // Other numbers pass unchanged, so the enum has to use the server's values for them.
    return status == kRunning ? Running : status == kComplete ? Complete : EnumTaskStatus(status);
}

Task<bool> TaskSystem::UpdateAllTaskInfo(bool isLoading, bool insists) {
    auto apply = [this](const ZVRR_TaskAll& answer) { GetAllUpdateTasksResponse(answer); };
    // After a failure the listeners are dropped, or a later answer to another request would call
    // them.
    Done forget = [this](int) { OnGetAllTasksUpdateReturn.Clear(); };
    return m_taskPacket.GetAllTasksLatestState(
        Receive<ZVRR_TaskAll>(apply, forget, "所有任務更新清單取得錯誤 錯誤碼:{0}"), isLoading, insists);
}

// What asks for a part of the game that the player hasn't opened yet is listed once that is open.
static void HideLocked(TaskSystem::Tasks& tasks) {
    using enum EnumConditionType;
    static const std::map<EnumConditionType, int> stages = {
        {ActiveStageGetCount, activityUnLockLv}, {SearchTimes, DispatchUnLockLv},
        {CursadeTimes, cursadeUnLockLv},         {GiveTimes, MonsterFeedPop::kOpensBehind},
        {RankChallege, arenaUnLockLv},           {RankUp, arenaUnLockLv},
    };
    std::erase_if(tasks, [](const auto& task) {
        auto stage = stages.find(EnumConditionType(task->ConditionType));
        // The stage itself must be passed: with an entry of 10 the task is hidden at stage 10 and
        // listed at 11. Only running tasks are hidden, so a completed one keeps its reward within
        // reach. Conditions without an entry are left alone.
        return stage != stages.end() && User().GameStage() <= stage->second && task->Taskstatus == Running;
    });
}

// Sorts after hiding and tells last, so that listeners find finished lists. Mainline tasks skip
// HideLocked and are listed even while their part of the game is closed.
void TaskSystem::Arrange() {
    HideFollowers(AchievementTasks);
    HideFollowers(MainlineTasks);
    for (Tasks* tasks : {&DailyTasks, &WeeklyTasks, &AchievementTasks, &StageActiveTasks}) HideLocked(*tasks);
    for (int type = int(EnumTaskType::Daily); type <= int(EnumTaskType::Active); ++type)
        ReSortList(EnumTaskType(type));
    ListsUpdated();
}

void TaskSystem::GetAllUpdateTasksResponse(const ZVRR_TaskAll& answer) {
    // Nothing of the player before is left.
    if (_player != User().Id) LoadEachTasksFromDB();
    // Built anew, so that tasks hidden earlier return and those the answer doesn't name stand at
    // their start. Events that it no longer names drop out with the clearing.
    DailyTasks = TasksOfType(EnumTaskType::Daily);
    WeeklyTasks = TasksOfType(EnumTaskType::Weekly);
    StageActiveTasks.clear();
    for (const ZVTaskProgress& task : answer._DataList)
        UpdateTaskData(task._TaskId, task._ConditionProgress, FromServer(task._TaskStatus), task._CloseTime);
    Arrange();
    OnGetAllTasksUpdateReturn();
}

// Tasks that the answer doesn't name keep their state, and the close time of 0 leaves the known
// end as it is. OnGetAllTasksUpdateReturn isn't raised, as that belongs to full answers.
void TaskSystem::SendTasksUpdateRequest() {
    auto apply = [this](const ZVRR_TaskChange& answer) {
        for (const ZVTaskProgress& task : answer._DataList)
            UpdateTaskData(task._TaskId, task._ConditionProgress, FromServer(task._TaskStatus), 0);
        Arrange();
    };
    m_taskPacket.GetTasksLatestState(Receive<ZVRR_TaskChange>(apply, {}, "任務更新取得錯誤 錯誤碼:{0}"));
}

// Changes a single task without Arrange, so this call neither sorts the lists nor raises
// ListsUpdated.
void GameApplication::UpdateTask(int taskId, int updateProgress, EnumTaskStatus taskStatus) {
    if (!GetSystem<TaskSystem>()->UpdateTaskData(taskId, updateProgress, taskStatus, 0))
        ZVDebugMsg::CustomDebugLog("無此任務ID:" + std::to_string(taskId));
}
