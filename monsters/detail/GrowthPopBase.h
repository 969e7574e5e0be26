// What the popups share in which a monster grows: they show what that means for the current team's battle
// power, and the player may have them stop once the team is as strong as its stage asks for, as a stronger
// one would lose the stage's bonus.
#pragma once

#include "shell/MessagePops.h"
#include "monsters/MonsterSystem.h"
#include "monsters/detail/MonsterWidgets.h"

class GrowthPopBase : public MessagePopBase {
    PANEL(GrowthPopBase, MessagePopBase, field(_colorAdequate), field(_colorInsufficient),
          field(_togglePowerCtrl), field(_textPowerCtrl), field(_slotBattlePowerInfo))

protected:
    void Initialize() override;
    void OnStart() override;
    void ShowPrice(UIText& text, int price, int owned) const;
    // `gain` is what the next step brings; `afterStep`: the one that was shown before has been taken.
    void ShowTeam(const UserMonsterDataModel& monster, int64_t gain, bool afterStep = false);
    bool IsStrongEnough() const;
    // Updates the button that makes the monster grow.
    virtual void PowerCtrl() = 0;

    Ref<ZVToggle> _togglePowerCtrl;
    Ref<UIText> _textPowerCtrl;
    Ref<Slot_BattlePowerInfo> _slotBattlePowerInfo;

private:
    Color _colorAdequate, _colorInsufficient;  // of prices
    void OnPowerValueChanged(bool isOn);
};
