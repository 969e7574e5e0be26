// Three ways to look at both sides before a fight: the monsters themselves with the levels of the soul
// stones, a sign for each monster's class, and each monster's battle power.
#pragma once

#include "battle/flow/BattleManager.h"
#include "battle/screens/BattleWidgets.h"

// What stands for a monster.
class Slot_LineUpIcon : public Component {
    PANEL(Slot_LineUpIcon, Component, field(mark), field(power), field(powerText), field(_enemyColor))

public:
    void Set(const BattleManager::Placed& monster, bool isEnemy);
    void Show(bool asPower);

private:
    Ref<UIImage> mark, power;
    Ref<UIText> powerText;
    Color _enemyColor;
};

class LineUpView : public Component {
    PANEL(LineUpView, Component, field(_lineUp), field(_OccCounter), field(_groupIcons), field(_GroupIcon),
          field(_MySoulStone), field(_EnemySoulStone), action(OnChangeLineUp))

public:
    // The monsters themselves; the next look at their classes is a new one.
    void Reset();
    void SetUsable(bool usable) { _lineUp->SetInteractable(usable); }
    // Asks for the levels of the soul stones, and shows them.
    Task<> SetDataSoulStoneLevel();

private:
    enum View { Marks, Power, Normal };
    void OnChangeLineUp() { ShoworHide(_lineupType); }
    void ShoworHide(View view);
    void ShowStones(bool shown);
    void PlayerAnimPointLock();
    void AddIcons(const BattleManager::Side& side, const Ref<SceneObject>& points, bool isEnemy);

    Ref<UIButton> _lineUp;
    Ref<SceneObject> _OccCounter;  // who beats whom
    Ref<UIRect> _groupIcons;
    Ref<Slot_LineUpIcon> _GroupIcon;
    std::vector<Ref<Slot_SoulStone_S>> _MySoulStone, _EnemySoulStone;  // by altar type
    std::vector<Ref<Slot_LineUpIcon>> _imageIcons;
    View _lineupType = Marks;  // what the next press shows
};
