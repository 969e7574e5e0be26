/*
 * Marks the toggle of the current language at the start and, on Confirm, sets the language whose
 * toggle is on. Toggles and languages are matched by place alone, so a change to kLanguages needs
 * the same change to the toggles; with fewer toggles than languages, at() throws in Confirm.
 */
#include "account/settings/SwitchLanguagePop.h"

// In the order of the toggles.
static constexpr GameSetting::LanguageType kLanguages[] = {GameSetting::LanguageType::English,
                                                           GameSetting::LanguageType::Traditional_Chinese,
                                                           GameSetting::LanguageType::Japanese};

void SwitchLanguagePop::OnStart() {
    for (size_t i = 0; i < std::size(kLanguages); ++i)
        if (kLanguages[i] == GameSetting::GameLanguage()) _toggleLanguages.at(i)->SetIsOnWithoutNotify(true);
}

void SwitchLanguagePop::ReceiveMessage(const ValueList& parameters) {
    if (parameters.at(0).As<std::string>() == "SwitchLanguage")
        _receiveMessage = parameters.at(1).As<MessageReceiver>();
}

void SwitchLanguagePop::Confirm() {
    for (size_t i = 0; i < std::size(kLanguages); ++i)
        if (_toggleLanguages.at(i)->IsOn()) GameSetting::SetGameLanguage(kLanguages[i]);
    // Told last, so that the receiver already finds the new language in GameSetting.
    if (_receiveMessage) _receiveMessage({"ConfirmSwitchLanguage"});
}

COMPONENTS(SwitchLanguagePop)
