// A big island on the map: its five small islands ("nodes") with their names, the flags of those that the
// player has won, clouds over those ahead, and the ways between them. The map page fills it and moves the
// player's marker over it; each island's own screen file says how it looks.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "engine/world/Animator.h"
#include "home/map/IsleView.h"

struct StageRewardDataModel;

// How far the player has come, seen from the island that is shown.
struct IslandProgress {
    int userIslandsId, nowIslandsId;  // the one of the player's next stage, and the one that is shown
    int nodeId;                       // of the player's next stage
    int stage, max;                   // the last of the ten stages that the player is at, and that of all
    bool hell;

    // From 1; only on the player's island.
    int Node() const { return nodeId - nowIslandsId * 100; }
    // Others lie behind the player.
    bool IsCurrent() const { return userIslandsId == nowIslandsId && stage <= max; }
};

// Starts the hard stage of a node that the player has won, and shows what it gives.
class Slot_HardMode_Button : public Component {
    PANEL(Slot_HardMode_Button, Component, field(_reward_item), action(StartBattle))

public:
    void SetData_Content(int stageId, const std::vector<StageRewardDataModel>& rewardList);

private:
    void StartBattle();

    std::vector<Ref<Slot_Item>> _reward_item;
    int _stageId = 0;
};

// Several of them, wherever a screen puts them.
class Slot_Group_HardMode : public Component {
    PANEL(Slot_Group_HardMode, Component, field(_ButtonList))

public:
    const std::vector<Ref<Slot_HardMode_Button>>& ButtonList() const { return _ButtonList; }
    void SetButtonPos() {}  // the screen has placed them

private:
    std::vector<Ref<Slot_HardMode_Button>> _ButtonList;
};

class Slot_Islands : public Component {
    PANEL(Slot_Islands, Component, field(_spriteGeneralTitleFrame), field(_spriteHellTitleFrame),
          field(_objHell), field(rectTransformPoints), field(rectTransformMoves),
          field(rectTransformPointStart), field(rectTransformPointEnd), field(_animators100012),
          field(_animators100016), field(_imageTitleFrame), field(_textTitle), field(textIslandNames),
          field(_hardMode_Button), field(_isle))

public:
    // A win of the hard stage `exclude` doesn't count yet: its flag is about to show it.
    void SetData_Flag(const IslandProgress& progress, int exclude = 0);
    void SetData_CloudNumber(const IslandProgress& progress);
    void SetData_Language(const IslandProgress& progress);
    void SetData_Hardmode(const IslandProgress& progress);

    // Of a node, or none: where the marker stands, the way there from the node before, its cloud, its flag
    // and its hard stage.
    Ref<UIRect> GetNodePoint(int islandsId, int nodeId) const;
    Ref<UIRect> GetMovePoint(int islandsId, int nodeId) const;
    Ref<Animator> GetAnimator_100012(int islandsId, int nodeId) const;
    Ref<Animator> GetAnimator_100016(int islandsId, int nodeId) const;
    Ref<Slot_HardMode_Button> GetSlot_Hardmode(int islandsId, int nodeId) const;
    Ref<UIRect> RectTransformPointStart() const { return rectTransformPointStart; }
    Ref<UIRect> RectTransformPointEnd() const { return rectTransformPointEnd; }

private:
    std::shared_ptr<Sprite> _spriteGeneralTitleFrame, _spriteHellTitleFrame;
    Ref<SceneObject> _objHell;
    std::vector<Ref<UIRect>> rectTransformPoints, rectTransformMoves;  // no way leads to the first node
    Ref<UIRect> rectTransformPointStart, rectTransformPointEnd;
    std::vector<Ref<Animator>> _animators100012, _animators100016;  // no cloud lies over the first node
    Ref<UIImage> _imageTitleFrame;
    Ref<UIText> _textTitle;
    std::vector<Ref<UIText>> textIslandNames;
    std::vector<Ref<Slot_HardMode_Button>> _hardMode_Button;
    Ref<IsleView> _isle;
};
