// What players are asked to do, and get for it. A task's id divided by 10,000 tells its list: 1 daily, 2
// weekly, 3 main line, 4 active, 5 achievements.
#pragma once

#include "data/tables/Questions.h"
#include "data/tables/StageRows.h"

enum class EnumTaskType { None, Daily, Weekly, Mainline, Achievement, Active };

// What a task counts.
enum class EnumConditionType {
    None,
    MainStageGetCount,
    ActiveStageGetCount,
    MainLineStage,
    LoginDays,
    LvUpMonster,
    RecruitMonster,
    FreeRecruitCount,
    LimitBreakMonster,
    MonsterCareerChange,
    MonsterRaceCount,
    MaxURCount,
    TransferToCareerOne,
    RankUp,
    RankChallege,
    FinishDailyTasks,
    FinishWeeklyTasks,
    CompleteLimtBreakNkind,
    CompleteLimtBreakRkind,
    CompleteLimtBreakURkind,
    LvMaxNkind,
    LvMaxRkind,
    LvMaxURkind,
    TransferToCareerTwo,
    FirstPVP,
    GetOffLineTimes,
    ShopBuyTimes,
    TransferDiamondTimes,
    DailyShareFB,
    SpecificStageCount,
    CompleteSpecificStage,
    BindFB,
    BattleLostTimes,
    SendFriendGift,
    SearchTimes,
    SuperTimes,
    CursadeTimes,
    GiveTimes,
    ViewSpecRoleTimes,
    CachaponRoleTimes,
    HardModeWin,
    AddNewFriend,
    OwnItemCount,
    NewTrainStep,
    ViewHelper,
    SetSupportTeam
};

struct TaskDataModel {
    TABLE(TaskDataModel, "task", key(TaskId, ServerId),
          ints(TaskId, ServerId, TaskType, ConditionType, ConditionId, ConditionQuantity, RewardItemId1,
               RewardItemId2, RewardItemId3, RewardQuantity1, RewardQuantity2, RewardQuantity3))
};
inline auto SelectTask(int32_t id, int32_t serverId) { return SelectRow<TaskDataModel>({id, serverId}); }
MapOf<int32_t, TaskDataModel> SelectAllTask();

// Tasks for a limited time.
struct ActiveTaskDataModel {
    DateTime StartTime;
    TABLE(ActiveTaskDataModel, "activetask", key(TaskId, ServerId), ints(TaskId, ServerId),
          column(StarTime, StartTime), times(EndTime),
          ints(ConditionType, ConditionId, ConditionQuantity, RewardItemId1, RewardItemId2, RewardItemId3,
               RewardQuantity1, RewardQuantity2, RewardQuantity3, StageMin, StageMax, OrderBy))
};
// One whose times can't be read has nothing but its key.
RowOf<ActiveTaskDataModel> SelectActiveTask(int32_t id, int32_t serverId);
MapOf<int32_t, ActiveTaskDataModel> SelectAllActiveTask();

// The main line's tasks (PageType 1) and achievements (2), many of which follow another one.
struct AchievementTaskDataModel {
    TABLE(AchievementTaskDataModel, "achievementtask", key(TaskId, ServerId),
          ints(TaskId, ServerId, ConditionType, ConditionId, ConditionQuantity, RewardItemId1, RewardItemId2,
               RewardItemId3, RewardQuantity1, RewardQuantity2, RewardQuantity3, FrontTaskId, PageType))
};
inline auto SelectAchievementTask(int32_t id, int32_t serverId) {
    return SelectRow<AchievementTaskDataModel>({id, serverId});
}
MapOf<int32_t, AchievementTaskDataModel> SelectAllAchievementTask();

// A goal that all players of a server reach together, each having done a share.
struct GrailTaskDataModel {
    struct RewardCondition {
        int32_t serverGoal = 0, personalGoal = 0;
        bool IsMet(int32_t serverCount, int32_t personalCount) const {
            return serverCount >= serverGoal && personalCount >= personalGoal;
        }
    };
    int32_t RewardId = 0;
    RewardCondition Condition;
    TABLE(GrailTaskDataModel, "grailtask", key(GrailId), column(GrailId, RewardId),
          column(ServerGoal, Condition.serverGoal), column(PersonalGoal, Condition.personalGoal),
          ints(RewardItemId1, RewardQuantity1, RewardItemId2, RewardQuantity2))

    // Without empty places.
    RewardItems Rewards() const;

    // The player's own state, kept here by the grail service.
    bool CanReward = false, Rewarded = false;
};
inline auto SelectAllGrailTasks() { return SelectRows<GrailTaskDataModel>(); }
