// The small widgets that show equipment: a piece, its bonuses, and all that a monster wears.
#pragma once

#include "engine/core/Event.h"
#include "framework/Names.h"
#include "framework/ui/AudioControls.h"
#include "monsters/EquipSystem.h"
#include "monsters/MonsterSystem.h"

class Slot_SimpleEquipment : public Component {
    PANEL(Slot_SimpleEquipment, Component, field(_icon), field(_border), field(_level), field(_mask),
          field(VFX_SuitActive), field(Highlight), field(_light), field(_spriteEmpty), field(RankBorders))

public:
    // None: an empty place. A missing piece is dark, that of a complete suit glows. Pieces can also do
    // without their level, stand out from others, and lie in the light.
    void SetSimpleEqData(const MonsterEquipDataModel* row, bool isMissing = false, bool inSuit = false,
                         bool bShowLV = true, bool isHighlight = false, bool bSuitLight = false);
    void SetSuitActive(bool isActive) { VFX_SuitActive->SetActive(isActive); }

private:
    Ref<UIImage> _icon, _border;
    Ref<UIText> _level;
    Ref<SceneObject> _mask, VFX_SuitActive, Highlight, _light;
    std::shared_ptr<Sprite> _spriteEmpty;
    std::vector<std::shared_ptr<Sprite>> RankBorders;
};

// A place of a monster's equipment. A tap changes what it wears there; that of somebody else's monster does
// what its screen says.
class Slot_EquipmentGroove : public Component {
    PANEL(Slot_EquipmentGroove, Component, field(EqSet), action(OpenEvent))

public:
    // No piece: the place is empty.
    void SetGrooveData(Enum_EquipPlace place, MonsterSystem::Monster monster, EquipSystem::Piece piece,
                       bool bSuitActive, Action0 FriendEvent = {});

private:
    void OpenEvent();

    Ref<Slot_SimpleEquipment> EqSet;
    Enum_EquipPlace SelPlace{};
    MonsterSystem::Monster _monster;  // none until it is filled
    EquipSystem::Piece _piece;
    Action0 _friendEvent;
};

// Bonuses, one below the other.
class Slot_EquipPropertyData : public Component {
    PANEL(Slot_EquipPropertyData, Component, field(BuffGroup), field(BuffTitles), field(BuffValues))

public:
    void SetPropertyDatas(const std::vector<EquipSystem::Line>& lines);

private:
    std::vector<Ref<SceneObject>> BuffGroup;
    std::vector<Ref<UIText>> BuffTitles, BuffValues;
};

// What one monster wears. Two buttons dress it in the best and undress it.
class Group_MonsterEquipment : public Component {
    PANEL(Group_MonsterEquipment, Component, field(EqSlots), field(SpeedAddBtn), field(SpeedRemoveBtn),
          field(SuitVFX), action(AllEquipPutOn), action(AllEquipTakeOff), action(OpenEquipSuitPop))

public:
    void SetData_Equipment(const MonsterSystem::Monster& monster);
    Event<> Changed;  // it wears something else now

private:
    void AllEquipPutOn();
    void ShowDressed(const std::vector<int>& before);
    void AllEquipTakeOff();
    void OpenEquipSuitPop();

    std::vector<Ref<Slot_EquipmentGroove>> EqSlots;  // by place
    Ref<AudioButton> SpeedAddBtn, SpeedRemoveBtn;
    Ref<SceneObject> SuitVFX;
    MonsterSystem::Monster _monster;
    std::vector<int> AllSetEqSeqIDs;  // what it wore when it had been given the best
};
