#include "account/AccountUIPop.h"

#include "account/ServerSelectUIPop.h"
#include "framework/ui/UIManager.h"
#include "shell/Notice.h"

static constexpr int kNotice = 1017, kGiveUpAccount = 108, kCancel = 9904, kConfirm = 9903, kRestored = 1158;

static Ref<AccountSystem> Accounts() { return System<AccountSystem>(); }

void AccountUIPop::Close() { UIManager::Instance()->CloseUI(*this, false); }

void AccountUIPop::BeginOpenServerSelectUIPop() {
    ServerSelectUIPop::CloseAction chosen = [self = Ref<AccountUIPop>(this)](int serverId) {
        if (self) self->SetServer(serverId);
    };
    UIManager::Instance()->OpenPopAsync<ServerSelectUIPop>([chosen](ServerSelectUIPop& pop) {
        pop.ReceiveMessage({"Initialize", false, chosen});
    });
}

void AccountUIPop::SetServer(int serverId) {
    _serverId = serverId;
    _textServerName->SetText(DataText("SERVER_NAME_", serverId));
    for (auto& button : _buttonSignIns) button->SetInteractable(true);
}

Task<> AccountUIPop::OnSingIn(SignInService service) {
    if (!_serverId || !co_await MayReplaceAccount()) co_return;
    const SignInWay& way = SignInWay::Of(service);
    std::string token = co_await way.SignIn();
    if (token.empty()) co_return;
    co_await (*Accounts().*way.Find)(*_serverId, token, [](int errorCode) {
        if (errorCode == 0) ShowNotice(kNotice, kRestored);
    });
}

Task<bool> AccountUIPop::MayReplaceAccount() {
    std::optional<AccountSystem::Account> account;
    bool readable = true;
    try {
        account = AccountSystem::StoredAccount(*_serverId);
    } catch (const Exception&) {
        readable = false;
    }
    if (!readable) co_return co_await AskToGiveUpAccount();
    if (!account) {
        AccountSystem::ClearStoredAccount(*_serverId);  // half of one leads nowhere
        co_return true;
    }
    std::pair<int, bool> verified;  // error code, and whether a sign-in service knows the account
    co_await Accounts()->SendLoginVerify(account->UserId, account->Password, *_serverId,
                                         [&](int errorCode, bool bound) {
                                             verified = {errorCode, bound};
                                         });
    auto [errorCode, bound] = verified;
    if (errorCode == kTimeOutCode) co_return false;
    // An account that the server refuses is no longer of use, but the player decides.
    co_return (errorCode == 0 && bound) || co_await AskToGiveUpAccount();
}

Task<bool> AccountUIPop::AskToGiveUpAccount() {
    TaskCompletionSource<bool> answered;
    auto answer = [answered](bool yes) { return [answered, yes] { answered.SetResult(yes); }; };
    GameApplication::Instance()->OpenMessageTextPop({.title = Text(kNotice),
                                                     .content = Text(kGiveUpAccount),
                                                     .button1 = Text(kCancel),
                                                     .button2 = Text(kConfirm),
                                                     .showClose = true,
                                                     .button1Callback = answer(false),
                                                     .button2Callback = answer(true),
                                                     .closeCallback = answer(false)});
    return answered.GetTask();
}

COMPONENTS(AccountUIPop)
