// Asks once for agreement to the terms of service and the privacy policy; there is no other way past it. The
// message is ["Callback", what follows].
#pragma once

#include "app/MessagePops.h"

class PrivacyPolicyUIPop : public MessagePopBase {
    PANEL(PrivacyPolicyUIPop, MessagePopBase, field(_toggleGameService), field(_togglePrivacyPolicy),
          field(_buttonStartGame), action(OnAgree), action(OpenGameService), action(OpenPrivacyPolicy),
          action(StartGame))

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

    Ref<UIToggle> _toggleGameService, _togglePrivacyPolicy;
    Ref<UIButton> _buttonStartGame;
    Action0 _callback;
};
