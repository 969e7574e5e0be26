// What the popups share in which a monster grows: they show what that means for the current team's battle
// power, and the player may have them stop once the team is as strong as its stage asks for, as a stronger
// one would lose the stage's bonus.
#pragma once

#include "monsters/MonsterSystem.h"
#include "monsters/detail/MonsterWidgets.h"
#include "shell/MessagePops.h"

class GrowthPopBase : public MessagePopBase {
    PANEL(GrowthPopBase, MessagePopBase, field(_colorAdequate), field(_colorInsufficient),
          field(_togglePowerCtrl), field(_textPowerCtrl), field(_slotBattlePowerInfo), field(_buttonGrow),
          field(_textGrow))

protected:
    void Initialize() override;
    void OnStart() override;
    void ShowPrice(UIText& text, int price, int owned) const;
    // `gain` is what the next step brings; `afterStep`: the one that was shown before has been taken.
    void ShowTeam(const UserMonsterDataModel& monster, int64_t gain, bool afterStep = false);
    // Updates the button that makes the monster grow: it is locked once the team is strong enough.
    void PowerCtrl();
    virtual int GrowCaption() const = 0;  // an interface text
    virtual bool CanGrow() const = 0;
    virtual void OnStrongEnough() {}

    Ref<ZVToggle> _togglePowerCtrl;
    Ref<UIText> _textPowerCtrl;
    Ref<Slot_BattlePowerInfo> _slotBattlePowerInfo;

private:
    Color _colorAdequate, _colorInsufficient;  // of prices
    Ref<UISelectable> _buttonGrow;
    Ref<UIText> _textGrow;
    void OnPowerValueChanged(bool isOn);
};
