// Signing in with Apple, Google or Facebook: an account that is linked to one of them is found again from
// every device. Desktops have none of these services, so in their place a dialog asks who the player is
// there.
//
//     std::string token = co_await SignInWay::Of(SignInService::Google).SignIn();   // empty: the player gave
//     up
#pragma once

#include "account/AccountSystem.h"
#include "engine/ui/UIInput.h"
#include "shell/MessagePops.h"

enum class SignInService { Apple, Google, Facebook };
ENUM_NAMES(SignInService, Apple, Google, Facebook);

// One service. A port to a device that has it overrides OnSignIn.
class SignInController : public ControllerBase {
public:
    SignInController(Ref<ZVBehaviour> host, std::string name)
        : ControllerBase(std::move(host)), _name(std::move(name)) {}
    // Asks anew, also when somebody is signed in. The token stands for the player at the service and goes to
    // the game server only; it is empty when the player gave up.
    virtual Task<std::string> OnSignIn();

protected:
    void Initialize() override {}

private:
    std::string _name;
};
class AppleSignIn : public SignInController {
public:
    explicit AppleSignIn(Ref<ZVBehaviour> host) : SignInController(std::move(host), "Apple") {}
};
class GoogleSignIn : public SignInController {
public:
    explicit GoogleSignIn(Ref<ZVBehaviour> host) : SignInController(std::move(host), "Google") {}
};
class FacebookSignIn : public SignInController {
public:
    explicit FacebookSignIn(Ref<ZVBehaviour> host) : SignInController(std::move(host), "Facebook") {}
};

// What screens do with a service.
struct SignInWay {
    Task<std::string> (*SignIn)();
    Task<bool> (AccountSystem::*Bind)(std::string token, AccountSystem::Callback callback);
    Task<bool> (AccountSystem::*Find)(int serverId, std::string token, AccountSystem::Callback callback);
    int32_t UserDataModel::*Verified;  // 1 when the player's account is bound to it

    static const SignInWay& Of(SignInService service);
};

// The dialog in the services' place. The message is [service's name, callback with the answer].
class SignInPop : public MessagePopBase {
    PANEL(SignInPop, MessagePopBase, field(_textTitle), field(_textContent), field(_inputIdentity),
          field(_buttonConfirm), action(Confirm), action(Close), action(OnEdit))

public:
    using Answer = std::function<void(std::string identity)>;
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Close() override { Finish({}); }

private:
    void OnEdit();
    void Confirm();
    void Finish(std::string identity);

    Ref<UIText> _textTitle, _textContent;
    Ref<UIInput> _inputIdentity;
    Ref<UIButton> _buttonConfirm;
    Answer _answer;
};
