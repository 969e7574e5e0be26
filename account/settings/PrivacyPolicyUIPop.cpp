/*
 * Keeps the start button locked until both toggles are on, and stores the agreement when it is
 * pressed.
 */
#include "account/settings/PrivacyPolicyUIPop.h"

#include "account/settings/WebPages.h"
#include "engine/platform/StoredSettings.h"

static constexpr const char* kAccepted = "PrivacyPolicy";

// Only the presence of the key counts, not the number stored under it.
bool PrivacyPolicyUIPop::Accepted() { return StoredSettings::Has(kAccepted); }

void PrivacyPolicyUIPop::ReceiveMessage(const ValueList& parameters) {
    if (parameters.at(0).As<std::string>() == "Callback") _callback = parameters.at(1).As<Action0>();
}

void PrivacyPolicyUIPop::OnAgree() {
    // Also run from OnStart, so the button matches the toggles before either is touched.
    _buttonStartGame->SetInteractable(_toggleGameService->IsOn() && _togglePrivacyPolicy->IsOn());
}

void PrivacyPolicyUIPop::OpenGameService() { WebPages::Open(WebPages::Policy::GameService); }
void PrivacyPolicyUIPop::OpenPrivacyPolicy() { WebPages::Open(WebPages::Policy::Privacy); }

void PrivacyPolicyUIPop::StartGame() {
    // Stored before Close, which goes on to the callback; what follows can then rely on
    // Accepted().
    StoredSettings::Set(kAccepted, 1);
    Close();
}

COMPONENTS(PrivacyPolicyUIPop)
