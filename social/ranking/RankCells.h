// The rows of the ranking board: a player with the stage that they have reached, and a goal of the tea cup.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "framework/Names.h"
#include "monsters/MonsterCells.h"
#include "monsters/equipment/EquipmentWidgets.h"
#include "net/records/Stage.h"
#include "social/ranking/GrailSystem.h"

class ScrollCell_Rank : public ScrollCellBase {
    PANEL(ScrollCell_Rank, ScrollCellBase, field(RankFrame), field(RankNum), field(HeadIcon), field(Name),
          field(GameStageNum), field(OwnFrame))

public:
    void SetScrollCell(const ZVDailyStageList& data);

private:
    Ref<UIImage> RankFrame, HeadIcon;
    Ref<UIText> RankNum, Name, GameStageNum;
    Ref<SceneObject> OwnFrame;  // marks the player's
};

// A reward that can be claimed now, or not yet: a thing, a monster or a piece of equipment.
class Slot_GrailRewards : public Component {
    PANEL(Slot_GrailRewards, Component, field(_itemSlot), field(_monsterSlot), field(_monsterSlotMaskImage),
          field(_equipmentSlot))

public:
    void SetSlot(const RewardItem& reward, bool canReceiveReward);

private:
    Ref<Slot_RewardItem> _itemSlot;
    Ref<ScrollCell_SimpleMonster> _monsterSlot;
    Ref<SceneObject> _monsterSlotMaskImage;
    Ref<Slot_SimpleEquipment> _equipmentSlot;
};

class ScrollCell_GrailCollection : public ScrollCellBase {
    PANEL(ScrollCell_GrailCollection, ScrollCellBase, field(allPlayerBar), field(allPlayerNumber),
          field(personalBar), field(personalNumber), field(rewardItemSlot), field(rewardButton),
          field(finishedImage), action(OnReward))

public:
    void SetScrollCell(GrailSystem::GrailTask task);

private:
    void OnReward();

    Ref<UIImage> allPlayerBar, personalBar;
    Ref<UIText> allPlayerNumber, personalNumber;
    Ref<Slot_GrailRewards> rewardItemSlot;
    Ref<UIButton> rewardButton;
    Ref<SceneObject> finishedImage;
    GrailSystem::GrailTask grailTask;
};
