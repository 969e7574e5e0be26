// The game's three languages. A confirmed choice reaches every text at once; the opener, who passes
// ["SwitchLanguage", receiver], is then told ["ConfirmSwitchLanguage"].
#pragma once

#include "shell/GameSetting.h"
#include "shell/MessagePops.h"

using MessageReceiver = std::function<void(const ValueList& parameters)>;

class SwitchLanguagePop : public MessagePopBase {
    PANEL(SwitchLanguagePop, MessagePopBase, field(_toggleLanguages), action(Confirm), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void OnStart() override;

private:
    void Confirm();

    std::vector<Ref<UIToggle>> _toggleLanguages;  // English, Chinese, Japanese
    MessageReceiver _receiveMessage;
};
