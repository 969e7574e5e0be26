/*
 * Adds to the shared settings the texts that depend on the language and the buttons that lead to
 * other pops, to web pages or to the clipboard. OnUIFocus refreshes the fan page icon and the red
 * dot, and ReceiveMessage reuses it when the language pop reports back. Slot_Binding works apart
 * from the page: each slot finds its service through SignInWay, shows whether the account is
 * linked and, in Bind, signs in, passes the token to AccountSystem and redraws itself on success.
 */
#include "account/settings/SettingUIPop.h"

#include "account/profile/InputTextUIPop.h"
#include "account/settings/SwitchLanguagePop.h"
#include "account/settings/WebPages.h"
#include "framework/platform/PlatformBridges.h"
#include "framework/ui/UIManager.h"
#include "monsters/book/MonsterFilesPop.h"
#include "shell/Notice.h"
#include "shell/Pictures.h"
#include "shell/RedDotSystem.h"
#include "shell/Services.h"
#include "story/help/HelperPops.h"

static constexpr int kLanguage = 1005, kMail = 1018, kCopied = 1045, kMailCopied = 1044, kLocked = 1059,
                     kTooManyCodes = 10017;
static constexpr int kNotice = 1017, kBindingDone = 301, kBound = 1033, kNotBound = 1009;

// The text id of the language's own name: 9600 plus the number of the language, so number 1 would
// give 9601.
static int LanguageName() { return 9600 + int(GameSetting::GameLanguage()); }

void SettingUIPop::InitializeUIPop() {
    // The base fills in the toggles and sliders; without this call they would not show the stored
    // settings.
    SettingBaseUIPop::InitializeUIPop();
    // Given as a function and not as a finished string, so that the text can be built anew in
    // another language.
    _astsLanguage->StartAutoUpdate([] { return Text(kLanguage) + Text(LanguageName()); });
    _astsMail->StartAutoUpdate([] { return Text(kMail) + WebPages::SupportMail; });
}

// The content of the message doesn't matter: whatever arrives leads to the same refresh as gaining
// focus.
void SettingUIPop::ReceiveMessage(const ValueList&) { OnUIFocus(true); }

void SettingUIPop::OnUIFocus(bool isFocus) {
    // Losing focus changes nothing. Gaining it refreshes what may have changed while another pop
    // was in front, such as the red dot of the monster book.
    if (!isFocus) return;
    ShowPicture(_imageFanPageIcon, WebPages::FanPageIcon());
    BookRedDot->SetActive(System<RedDotSystem>()->GetRedDot(Enum_RedDotType::Set_MonsterFiles));
}

void SettingUIPop::SwitchLanguage() {
    // Holds a Ref that is checked on use, since this page may be gone by the time the language is
    // confirmed.
    MessageReceiver receiver = [self = Ref<SettingUIPop>(this)](const ValueList& message) {
        if (self) self->ReceiveMessage(message);
    };
    UIManager::Instance()->OpenPopAsync<SwitchLanguagePop>([receiver](SwitchLanguagePop& pop) {
        pop.ReceiveMessage({"SwitchLanguage", receiver});
    });
}

void SettingUIPop::CopyMail() {
    ClipboardTools::CopyTextToClipboard(WebPages::SupportMail);
    ShowNotice(kCopied, kMailCopied);
}

void SettingUIPop::OpenFanPage() { WebPages::OpenFanPage(); }

void SettingUIPop::OpenNumberGet() {
    if (GameSetting::LockNumberGet()) {
        ShowNotice(kLocked, kTooManyCodes);
        return;
    }
    UIManager::Instance()->OpenPopAsync<InputTextUIPop>(
        [](InputTextUIPop& pop) { pop.ReceiveMessage({"NumberGet"}); });
}

void SettingUIPop::OpenHelper() { UIManager::Instance()->OpenPopAsync<HelperListUIPop>(); }
void SettingUIPop::OpenMonsterBookPop() { UIManager::Instance()->OpenPopAsync<MonsterFilesPop>(); }

// ---------------------------------------------------------------- sign-in services

void Slot_Binding::OnStart() { Show(); }

void Slot_Binding::Show() {
    // Verified is a pointer to a member of UserDataModel, so one line serves every service; only
    // the value 1 counts as linked.
    bool bound = User().*SignInWay::Of(service).Verified == 1;
    // The function holds a copy of bound, so a later change to the user's data shows only after
    // another call of Show.
    _textState->StartAutoUpdate([bound] { return Text(bound ? kBound : kNotBound); });
    _textState->Holder().Get<UIText>()->SetColor(bound ? m_ColorBindingText : m_ColorNoBindingText);
    _imageState->SetSprite(bound ? _spriteBinding : _spriteNotBinding);
    _button->SetInteractable(!bound);
    _tip->SetActive(!bound);
}

Task<> Slot_Binding::Bind() {
    const SignInWay& way = SignInWay::Of(service);
    std::string token = co_await way.SignIn();
    // No token means that there is nothing to link; it ends here without a notice.
    if (token.empty()) co_return;
    auto accounts = System<AccountSystem>();
    // Bind is a pointer to a member function of AccountSystem, called here on the hosted system.
    co_await (*accounts.*way.Bind)(token, [self = Ref<Slot_Binding>(this), &way](int errorCode) {
        if (errorCode != 0) return;
        // Set whether or not the slot still exists, and before Show, which reads it to choose
        // text, colour and picture.
        User().*way.Verified = 1;
        if (self) self->Show();
        ShowNotice(kNotice, kBindingDone);
    });
}

COMPONENTS(SettingUIPop, Slot_Binding)
