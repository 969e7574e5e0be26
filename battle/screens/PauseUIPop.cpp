/*
 * Fills the pause window from the current battle kind and keeps two callbacks that arrive by
 * message, one for giving up and one for closing.
 */
#include "battle/screens/PauseUIPop.h"

#include "battle/BattleKind.h"

void PauseUIPop::InitializeUIPop() {
    SettingBaseUIPop::InitializeUIPop();
    const BattleKind& kind = BattleKind::Now();
    _buttonGoAway->SetInteractable(kind.mayGiveUp);
    _textBattle->SetText(kind.nameInPause ? kind.nameInPause() : kind.name());
}

void PauseUIPop::ReceiveMessage(const ValueList& parameters) {
    auto* what = parameters.empty() ? nullptr : parameters[0].Try<std::string>();
    if (!what || *what != "CloseAction") return;
    _goAwayAction = CallbackIn(parameters, 1);
    _closeAction = CallbackIn(parameters, 2);
}

// Does nothing until the message has brought a callback.
void PauseUIPop::OnGoAway() {
    if (_goAwayAction) _goAwayAction();
}

COMPONENTS(PauseUIPop)
