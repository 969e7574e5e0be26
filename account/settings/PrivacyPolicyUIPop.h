// Asks once for agreement to the terms of service and the privacy policy; there is no other way past it. As
// it is the first that players read, they choose their language here. The message is ["Callback", what
// follows].
#pragma once

#include "shell/GameSetting.h"
#include "shell/MessagePops.h"

ENUM_NAMES(GameSetting::LanguageType, Traditional_Chinese, English, Japanese);

class PrivacyPolicyUIPop : public MessagePopBase {
    PANEL(PrivacyPolicyUIPop, MessagePopBase, field(_toggleGameService), field(_togglePrivacyPolicy),
          field(_buttonStartGame), action(OnAgree), action(OpenGameService), action(OpenPrivacyPolicy),
          action(StartGame), action(Speak))

public:
    static bool Accepted();
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void OnStart() override { OnAgree(); }
    void Close() override { CloseThen(_callback); }

private:
    void OnAgree();
    void OpenGameService();
    void OpenPrivacyPolicy();
    void StartGame();
    void Speak(GameSetting::LanguageType language) { GameSetting::SetGameLanguage(language); }

    Ref<UIToggle> _toggleGameService, _togglePrivacyPolicy;
    Ref<UIButton> _buttonStartGame;
    Action0 _callback;
};
