// What the player is asked to do, in five lists. A tap on a task that is done claims its reward, a button
// those of the whole list.
#pragma once

#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "home/TaskSystem.h"
#include "shell/MessagePops.h"

class TaskUIPop : public MessagePopBase {
    PANEL(TaskUIPop, MessagePopBase, field(TaskTypes), field(Tips), field(TaskList), field(PageAllGetBtn),
          field(ActiveRunSet), field(TaskTip), action(GetPageAllRewardEvent), action(CrossDayUpdate),
          action(Close))

public:
    // Shows the events' tasks, if there are any.
    void SetActiveTaskSwitched();

protected:
    void Initialize() override;
    void OnStart() override { RefreshPop(); }

private:
    using Tasks = TaskSystem::Tasks;
    Tasks& Shown() const;  // those of the current list
    static bool CanClaim(const Tasks& tasks);
    void SwitchTask(EnumTaskType type);
    void RefreshPop();
    void CheckTips();
    void CrossDayUpdate();

    void TaskRewardGet(int index);
    void GetPageAllRewardEvent();
    // What stands against a claim is told to the player.
    bool MayClaim(const Tasks& tasks, DateTime end);
    bool IsDayOver() const;
    auto Claim(Tasks tasks);

    std::vector<Ref<ZVToggle>> TaskTypes;  // in the order of EnumTaskType
    std::vector<Ref<SceneObject>> Tips;
    Ref<RecycleVerticalScrollRect> TaskList;
    Ref<UIButton> PageAllGetBtn;
    Ref<SceneObject> ActiveRunSet, TaskTip;
    EnumTaskType m_curTaskType = EnumTaskType::Daily;
    TaskPacket m_taskPacket;
};

class ScrollCell_Task : public ScrollCellBase {
    PANEL(ScrollCell_Task, ScrollCellBase, field(TaskIcon), field(RewardIcon), field(RewardCounts),
          field(TaskName), field(ActiveDateLine), field(ProgressBar), field(ProgressStr), field(CompleteMask),
          field(GetRewardSet), field(ProgressSet), action(ShowReward))

public:
    void SetTask(std::shared_ptr<TaskData> task);

private:
    void SetRewards();
    void SetTitle();
    void ShowReward();

    Ref<UIImage> TaskIcon, ProgressBar;
    std::vector<Ref<UIImage>> RewardIcon;  // each with its count inside
    std::vector<Ref<UIText>> RewardCounts;
    Ref<UIText> TaskName, ActiveDateLine, ProgressStr;
    Ref<SceneObject> CompleteMask, GetRewardSet, ProgressSet;
    std::shared_ptr<TaskData> ThisTaskData;
};
