// Rewards for the stages that the player's friends have won together, in groups that open one after the
// other. They are claimed one by one, or all that the shown group has.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "net/records/Rewards.h"
#include "shell/MessagePops.h"
#include "social/friends/SocialSystem.h"

class ScrollCell_StagePointReward : public ScrollCellBase {
    PANEL(ScrollCell_StagePointReward, ScrollCellBase, field(ConditionPoint), field(Rewards), field(btnGet),
          field(FinishMask), field(ProgressSet), field(ProcessText), field(Process), action(GetReward),
          action(ShowReward))

public:
    void SetStagePointRewardData(const StagePointRewardData& data, int stageCount);

private:
    void GetReward();
    void ShowReward();

    Ref<UIText> ConditionPoint, ProcessText;
    std::vector<Ref<Slot_Item>> Rewards;
    Ref<UIButton> btnGet;
    Ref<SceneObject> FinishMask, ProgressSet;
    Ref<UIImage> Process;
    StagePointRewardData ThisData;
};

class StagePointRewardPop : public MessagePopBase {
    PANEL(StagePointRewardPop, MessagePopBase, field(SumPoint), field(PageToggles), field(GroupChest),
          field(ChestOpen), field(ChestClose), field(SlotList), field(AllGetBtn),
          action(GroupAllGetStageReward), action(Close))

protected:
    void Initialize() override;
    void OnStart() override;

private:
    void UpdatePop();  // with each list from the server
    void SetGroupTgWork();
    void SetContentSlots();
    void DataSetSlot(ScrollCellBase& cell, DataSetEventArgs e);
    void GroupAllGetStageReward();

    Ref<UIText> SumPoint;
    std::vector<Ref<ZVToggle>> PageToggles;
    std::vector<Ref<UIImage>> GroupChest;
    std::shared_ptr<Sprite> ChestOpen, ChestClose;
    Ref<RecycleVerticalScrollRect> SlotList;
    Ref<UIButton> AllGetBtn;
    int selPageIndex = 0;
    int _filledPage = -1;  // which one the list holds; -1: none yet
    int _openPage = 0;     // the last that could be opened when the list came
};
