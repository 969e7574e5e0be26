/*
 * Loads the task tables as maps by TaskId, finds single active tasks, and lists what a grail task
 * gives.
 */
#include "data/tables/Tasks.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(TaskDataModel, ActiveTaskDataModel, AchievementTaskDataModel, GrailTaskDataModel)

MapOf<int32_t, TaskDataModel> SelectAllTask() { return SelectMap(Sql(), &TaskDataModel::TaskId); }
RowOf<ActiveTaskDataModel> SelectActiveTask(int32_t id, int32_t serverId) {
    auto task = SelectRow<ActiveTaskDataModel>({id, serverId});
    // The second query asks for the TaskId alone, so it still finds a row that couldn't be read
    // whole. Callers get null only when that finds nothing either.
    if (!task && !SelectNumbers<ActiveTaskDataModel>(Sql(), "TaskId", {"TaskId", "ServerId"}, {id, serverId})
                      .empty()) {
        task = std::make_shared<ActiveTaskDataModel>();
        task->TaskId = id, task->ServerId = serverId;
    }
    return task;
}
MapOf<int32_t, ActiveTaskDataModel> SelectAllActiveTask() {
    return SelectMap(Sql(), &ActiveTaskDataModel::TaskId);
}

MapOf<int32_t, AchievementTaskDataModel> SelectAllAchievementTask() {
    return SelectMap(Sql(), &AchievementTaskDataModel::TaskId);
}

RewardItems GrailTaskDataModel::Rewards() const {
    RewardItems rewards = REWARDS_2(RewardItemId, RewardQuantity);
    // One zero is enough to drop a place: both {5, 0} and {0, 3} go, so the list may end up empty.
    std::erase_if(rewards, [](const RewardItem& r) { return r.ItemId == 0 || r.ItemQuantity == 0; });
    return rewards;
}
