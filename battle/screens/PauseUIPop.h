// Shown while a battle stands still: go on, give up, and the settings that matter in a battle.
#pragma once

#include "account/settings/SettingBaseUIPop.h"

class PauseUIPop : public SettingBaseUIPop {
    PANEL(PauseUIPop, SettingBaseUIPop, field(_buttonGoAway), field(_textBattle), action(OnGoAway))

public:
    // ["CloseAction", what leaves the battle, what lets it go on]
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void InitializeUIPop() override;
    void Close() override { CloseThen(_closeAction); }

private:
    void OnGoAway();

    Ref<UIButton> _buttonGoAway;
    Ref<UIText> _textBattle;
    Action0 _goAwayAction, _closeAction;
};
