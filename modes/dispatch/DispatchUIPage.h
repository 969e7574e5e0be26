// One errand from the choice of who goes until its finds are collected: the one that is under way, or the
// next that nobody sees to.
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "economy/items/ItemWidgets.h"
#include "modes/dispatch/SendSystem.h"
#include "monsters/MonsterCells.h"
#include "monsters/detail/MonsterStage.h"
#include "shell/MessagePops.h"

// Who is chosen, and the button that changes it.
class Slot_DispatchMonsterSetup : public Component {
    PANEL(Slot_DispatchMonsterSetup, Component, field(monsterSlots), field(monsterArms), field(friendSlot),
          field(editButton))

public:
    void SetSlot(const DispatchDataModel& errand);

private:
    std::vector<Ref<ScrollCell_SimpleMonster>> monsterSlots;
    std::vector<Ref<UIImage>> monsterArms;
    Ref<Slot_HeadIcon> friendSlot;
    Ref<UIButton> editButton;
};

// What may be found, and how likely it is. A friend's help raises the better chances. Who brings a great deal
// may bring more kinds than there are slots.
class Slot_DispatchRewardPreview : public Component {
    PANEL(Slot_DispatchRewardPreview, Component, field(rewardItemSlots), field(rateContents),
          field(moreFinds), action(ShowFinds))

public:
    void SetSlot(const DispatchDataModel& errand);

private:
    void ShowFinds();

    std::vector<Ref<Slot_RewardItem>> rewardItemSlots;  // a little, a lot, a great deal
    std::vector<Ref<UIText>> rateContents;
    Ref<UIText> moreFinds;
    std::vector<ZVItemList> _finds;
};

class DispatchUIPage : public UIPageBase {
    PANEL(DispatchUIPage, UIPageBase, field(locationBanner), field(locationText), field(timePreviewText),
          field(rewardPreviewSlot), field(monsterSetupSlot), field(dispatchingGroup),
          field(dispatchingCountdown), field(monsterStages), field(resultGroup), field(resultImage),
          field(smallResultSprite), field(mediumResultSprite), field(largeResultSprite), field(resultText),
          field(rewardSlots), field(dispatchButton), field(dispatchButtonText), action(Dispatch),
          action(Edit), action(EditSecondPlace), action(Close))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void OnEnable() override;

private:
    Task<> Refresh();
    SendSystem::Errand Next(std::vector<SendSystem::Errand> errands) const;
    void ShowErrand();
    void ShowResult();
    Routine CountDown();
    void Dispatch();
    Task<> Collect();
    Task<> LookForNext();
    void Edit();
    void EditSecondPlace();
    void Close();

    Ref<UIImage> locationBanner, resultImage;
    std::shared_ptr<Sprite> smallResultSprite, mediumResultSprite, largeResultSprite;
    Ref<UIText> locationText, timePreviewText, dispatchingCountdown, resultText, dispatchButtonText;
    Ref<Slot_DispatchRewardPreview> rewardPreviewSlot;
    Ref<Slot_DispatchMonsterSetup> monsterSetupSlot;
    Ref<SceneObject> dispatchingGroup, resultGroup;
    std::vector<Ref<MonsterStage>> monsterStages;
    std::vector<Ref<Slot_RewardItem>> rewardSlots;
    Ref<UIButton> dispatchButton;
    SendSystem::Errand dispatchData;
};
