// The collection book: a tab for each weapon class, in it a group for each rarity, in that the monsters that
// can be collected. Each has a reward, and each complete group a chest.
#pragma once

#include "engine/ui/UIScrollView.h"
#include "framework/ui/AudioControls.h"
#include "monsters/MonsterSystem.h"
#include "shell/MessagePops.h"

struct IllustratedBookArmsDataModel;

// The popup with what the book gave.
void ShowBookReward(const std::vector<ZVItemList>& items);

struct IllustrateMonsterData {
    int MonsterId = 0, OccupationId = 0, RarityId = 0;
    int ArmsType = 0;  // the class in whose tab it stands
};

// An entry: a monster in one occupation at one rarity. A tap shows it, and there its reward is claimed.
class Slot_MonsterFile : public Component {
    PANEL(Slot_MonsterFile, Component, field(MonsterIcon), field(MonsterName), field(Mask), field(RedDot),
          action(OpenInfo))

public:
    void SetMonsterFileDatas(const IllustrateMonsterData& data);
    bool HasReward() const { return RedDot->ActiveSelf(); }

private:
    void OpenInfo();

    Ref<UIImage> MonsterIcon;
    Ref<UIText> MonsterName;
    Ref<SceneObject> Mask, RedDot;  // not collected yet; its reward waits
    IllustrateMonsterData saveData;
};

class Slot_MonsterGroup : public Component {
    PANEL(Slot_MonsterGroup, Component, field(RarityId), field(Area), field(Monster_Prefab), field(RedDot),
          field(Count), field(Chest), field(ChestBtn), field(ChestClose), field(ChestOpen), action(OpenChest))

public:
    // The group of a tab; hides itself when the tab has none.
    void Show(const IllustratedBookArmsDataModel& tab);

private:
    void ShowChest(int status);
    void OpenChest();

    int RarityId = 0;
    Ref<SceneObject> Area, RedDot;
    Ref<Slot_MonsterFile> Monster_Prefab;  // the first slot, of which the others are copies
    Ref<UIText> Count;                     // how many of them have been collected
    Ref<UIImage> Chest;
    Ref<AudioButton> ChestBtn;
    std::shared_ptr<Sprite> ChestClose, ChestOpen;
    std::vector<Ref<Slot_MonsterFile>> Slots;  // only grows
    int BookRarityId = 0;
};

class MonsterFilesPop : public MessagePopBase {
    PANEL(MonsterFilesPop, MessagePopBase, field(Groups), field(ArmsToggles), field(OccClassStrings),
          field(RowRedDots), field(NormalList), action(Close))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void OnStart() override;

private:
    void SetInitPop();
    void UpdateSelectOccupationDatas();
    Routine ScrollToReward();

    std::vector<Ref<Slot_MonsterGroup>> Groups;  // by rarity
    // The tabs, by class in the order of MonsterSystem::ArmRedDots.
    std::vector<Ref<AudioToggle>> ArmsToggles;
    std::vector<Ref<UIText>> OccClassStrings;
    std::vector<Ref<SceneObject>> RowRedDots;
    Ref<UIScrollView> NormalList;
    int SelArmsType = 2;
    bool bStartFinish = false;
};
