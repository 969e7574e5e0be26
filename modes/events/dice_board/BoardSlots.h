// What the dice board consists of: its isles, and a chest for each lap.
#pragma once

#include "data/tables/Events.h"
#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"

class Slot_RichManActivityIsland : public Component {
    PANEL(Slot_RichManActivityIsland, Component, field(Land), field(Build), field(Finished),
          field(Land_Sprites), field(Build_Sprites), field(ResetIslandVFX))

public:
    void SetRichManActivityIsland(const RichManMapDataModel& node, bool explored);
    void SetFinished() { Finished->SetActive(true); }
    void SetResetVFX(bool shown) { ResetIslandVFX->SetActive(shown); }

private:
    Ref<UIImage> Land, Build;
    Ref<SceneObject> Finished, ResetIslandVFX;
    std::vector<std::shared_ptr<Sprite>> Land_Sprites, Build_Sprites;  // by the node's type, from 1
};

// A tap opens it once its lap is completed, and before and after that tells what it holds.
class Slot_RichManActivityChest : public Component {
    PANEL(Slot_RichManActivityChest, Component, field(Chest), field(Process), field(Index), field(ChestClose),
          field(ChestOpen), field(ChestBtn), field(ChestVFX), action(ClickChest))

public:
    void SetRichManActivityChest(const RichManRewardDataModel& reward, int completedLaps, bool claimed);

private:
    void Show(bool open, bool claimable);
    Task<> ClickChest();

    Ref<UIImage> Chest;
    Ref<SceneObject> Process, ChestVFX;  // the lap is completed; the chest can be opened
    Ref<UIText> Index;
    std::shared_ptr<Sprite> ChestClose, ChestOpen;
    Ref<UIButton> ChestBtn;
    RichManRewardDataModel thisModel;
    bool _claimable = false;
};
