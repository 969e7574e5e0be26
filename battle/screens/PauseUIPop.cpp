#include "battle/screens/PauseUIPop.h"

#include "battle/BattleSetting.h"
#include "battle/flow/BattleManager.h"
#include "battle/screens/BattleName.h"
#include "engine/core/Format.h"
#include "shell/Services.h"

// Of a guild's battle players also read who the boss is.
static std::string Heading() {
    constexpr int kGuildBattle = 1773;
    auto battle = BattleManager::Instance();
    if (BattleSetting::StageType != BattleSetting::Guild || !battle || battle->Enemys().empty())
        return BattleName();
    return Format("{0}{1} - {2}", Text(kGuildBattle), BattleName(),
                  DataText("MONSTER_NAME_", battle->Enemys().begin()->second.Data->MonsterId));
}

// Nobody gives up in the arena.
void PauseUIPop::InitializeUIPop() {
    SettingBaseUIPop::InitializeUIPop();
    _buttonGoAway->SetInteractable(BattleSetting::StageType != BattleSetting::Arena &&
                                   BattleSetting::StageType != BattleSetting::Arena_Virtual);
    _textBattle->SetText(Heading());
}

void PauseUIPop::ReceiveMessage(const ValueList& parameters) {
    auto* what = parameters.empty() ? nullptr : parameters[0].Try<std::string>();
    if (!what || *what != "CloseAction") return;
    _goAwayAction = CallbackIn(parameters, 1);
    _closeAction = CallbackIn(parameters, 2);
}

void PauseUIPop::OnGoAway() {
    if (_goAwayAction) _goAwayAction();
}

COMPONENTS(PauseUIPop)
