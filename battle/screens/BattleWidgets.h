// Small displays of the battle's screens: how many of each class a side has, and what its soul balls and soul
// stones do.
#pragma once

#include <span>

#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "framework/Names.h"
#include "framework/ui/AudioControls.h"

// Sides with rookies have a longer row. A mark may show which class beats most of the other side.
class Slot_OccupationCount : public Component {
    PANEL(Slot_OccupationCount, Component, field(OccCount_Main), field(OccCount_Main_5), field(WarriorText),
          field(SpearText), field(MageText), field(RougeText), field(ArcherText), field(OccHint),
          field(OccHint_5), field(RookieText_5), field(WarriorText_5), field(SpearText_5), field(MageText_5),
          field(RougeText_5), field(ArcherText_5))

public:
    // By class, from 1 to 7; another number of them shows nothing.
    void SetCount(std::span<const int> Deta, std::span<const int> EmenyDeta = {}, bool hideNumber = false);
    static std::vector<int> GetOccHintArray(std::span<const int> EmenyList);

private:
    using Texts = std::vector<std::pair<Ref<UIText>, int>>;  // with the class that each counts

    Ref<SceneObject> OccCount_Main, OccCount_Main_5;
    Ref<UIText> WarriorText, SpearText, MageText, RougeText, ArcherText;
    Ref<UIText> RookieText_5, WarriorText_5, SpearText_5, MageText_5, RougeText_5, ArcherText_5;
    std::vector<Ref<SceneObject>> OccHint, OccHint_5;  // rogue, sword, archer, mage
};

class Slot_SoulBoll : public Component {
    PANEL(Slot_SoulBoll, Component, field(_imageBuffIcon), field(_groupQuantity), field(_textQuantity),
          field(_textSecond))

public:
    void SetData_SoulBoll(int quantity, float second);
    Task<> BeginSetData_BuffIcon(int id);

private:
    Ref<UIImage> _imageBuffIcon;
    Ref<SceneObject> _groupQuantity;
    Ref<UIText> _textQuantity, _textSecond;
};

// During the fight the seconds that a stone still works; before it the stone's level, which tells more when
// it is tapped.
class Slot_SoulStone_S : public Component {
    PANEL(Slot_SoulStone_S, Component, field(_groupQuantity), field(_textSecond), field(_StoneInfo),
          field(_textStoneInfo), field(_toggleStoneInfo), field(_altarType), action(SetStoneInfo))

public:
    enum Shown { Seconds, Level };
    void SetData_SoulStone(int quantity, float second, Shown type);

private:
    void SetStoneInfo(bool show);

    Ref<SceneObject> _groupQuantity, _StoneInfo;
    Ref<UIText> _textSecond, _textStoneInfo;
    Ref<ZVToggle> _toggleStoneInfo;  // one group for all of a screen: one of them explains itself
    int _altarType = 0;              // 1 sun, 2 cloud, 3 wind, 4 thunder, 5 rain
    int _level = 0;
};
