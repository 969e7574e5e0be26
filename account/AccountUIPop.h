// Brings a player's account to this device: choose its server, sign in with the service that it is linked to,
// and the start page logs in with it from then on.
#pragma once

#include "account/SignIn.h"

class AccountUIPop : public MessagePopBase {
    PANEL(AccountUIPop, MessagePopBase, field(_textServerName), field(_buttonSignIns),
          action(BeginOpenServerSelectUIPop), action(OnSingIn), action(Close))

protected:
    // Hidden only: the next opening finds the server still chosen.
    void Close() override;

private:
    void BeginOpenServerSelectUIPop();
    void SetServer(int serverId);
    Task<> OnSingIn(SignInService service);
    // Whether the account that this device knows for the server may be replaced.
    Task<bool> MayReplaceAccount();
    Task<bool> AskToGiveUpAccount();

    Ref<UIText> _textServerName;
    std::vector<Ref<UIButton>> _buttonSignIns;  // usable once a server is chosen
    std::optional<int> _serverId;
};
