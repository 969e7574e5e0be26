#include "data/tables/Tasks.h"

#include "data/tables/GameTables.h"

using namespace Zavel::Data;

RowOf<TaskDataModel> GameTables::SelectTask(int32_t id, int32_t serverId) {
    return SelectRow<TaskDataModel>(Sql(), {id, serverId});
}
MapOf<int32_t, TaskDataModel> GameTables::SelectAllTask() { return SelectMap(Sql(), &TaskDataModel::TaskId); }

RowOf<ActiveTaskDataModel> GameTables::SelectActiveTask(int32_t id, int32_t serverId) {
    return SelectRow<ActiveTaskDataModel>(Sql(), {id, serverId});
}
MapOf<int32_t, ActiveTaskDataModel> GameTables::SelectAllActiveTask() {
    return SelectMap(Sql(), &ActiveTaskDataModel::TaskId);
}

RowOf<AchievementTaskDataModel> GameTables::SelectAchievementTask(int32_t id, int32_t serverId) {
    return SelectRow<AchievementTaskDataModel>(Sql(), {id, serverId});
}
MapOf<int32_t, AchievementTaskDataModel> GameTables::SelectAllAchievementTask() {
    return SelectMap(Sql(), &AchievementTaskDataModel::TaskId);
}

RowsOf<GrailTaskDataModel> GameTables::SelectAllGrailTasks() { return SelectRows<GrailTaskDataModel>(Sql()); }

RewardItems GrailTaskDataModel::Rewards() const {
    RewardItems rewards = REWARDS_2(RewardItemId, RewardQuantity);
    std::erase_if(rewards, [](const RewardItem& r) { return r.ItemId == 0 || r.ItemQuantity == 0; });
    return rewards;
}
