#include "account/SignIn.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "framework/security/PersonalToken.h"
#include "framework/ui/UIManager.h"
#include "shell/GameApplication.h"
#include "shell/Notice.h"

static constexpr int kTitle = 50102, kExplanation = 50103, kTrouble = 125;

template <class Controller>
static Task<std::string> SignInWith() {
    return GameApplication::Instance()->GetController<Controller>()->OnSignIn();
}

const SignInWay& SignInWay::Of(SignInService service) {
    using System = AccountSystem;
    using User = UserDataModel;
    static const SignInWay ways[] = {
        {SignInWith<AppleSignIn>, &System::SendAuthApplePacket, &System::SendAppleGetAccountPacket,
         &User::AppleBVerify},
        {SignInWith<GoogleSignIn>, &System::SendAuthGooglePacket, &System::SendGoogleGetAccountPacket,
         &User::GoogleBVerify},
        {SignInWith<FacebookSignIn>, &System::SendAuthFacebookPacket, &System::SendFacebookGetAccountPacket,
         &User::FacebookBVerify},
    };
    return ways[int(service)];
}

Task<std::string> SignInController::OnSignIn() {
    TaskCompletionSource<std::string> answered;
    SignInPop::Answer answer = [answered](std::string identity) { answered.SetResult(std::move(identity)); };
    OpenWith<SignInPop>({_name, answer});
    std::string name = co_await answered.GetTask();
    if (name.empty()) co_return name;
    try {
        co_return Zavel::Security::PersonalToken::Of(name);
    } catch (const StorageException& e) {
        LogError(e.what());
        ShowNotice(kTrouble, StorageText(e));
    }
    co_return "";
}

void SignInPop::ReceiveMessage(const ValueList& parameters) {
    const std::string& service = parameters.at(0).As<std::string>();
    _textTitle->SetText(Format(Text(kTitle), service));
    _textContent->SetText(Format(Text(kExplanation), service));
    _answer = parameters.at(1).As<Answer>();
    _inputIdentity->SetText(DeviceUser());  // so that a mouse is enough
    _inputIdentity->ActivateInputField();
    OnEdit();
}

void SignInPop::OnEdit() { _buttonConfirm->SetInteractable(!Trim(_inputIdentity->Text()).empty()); }

void SignInPop::Confirm() { Finish(std::string(Trim(_inputIdentity->Text()))); }

void SignInPop::Finish(std::string identity) {
    UIManager::Instance()->CloseUI<SignInPop>(true);
    std::exchange(_answer, {})(std::move(identity));
}

COMPONENTS(SignInPop)
