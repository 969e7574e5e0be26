/*
 * Turns a toggle's changes into two opposite animator triggers.
 */
#include "framework/ui/RawImageScript.h"

void RawImageScript::OnStart() {
    _animator = Holder().Get<Animator>();
    Text->SetActive(false);
}
void RawImageScript::OnDisable() {
    if (toggle) toggle->onValueChanged.Remove(this, &RawImageScript::OnToggle);
}

void RawImageScript::OnToggle(bool isOn) {
    // A trigger still waiting from a quick change back would otherwise play after this one.
    _animator->ResetTrigger(isOn ? "CloseToShow" : "ShowToClose");
    _animator->SetTrigger(isOn ? "ShowToClose" : "CloseToShow");
    Text->SetActive(isOn);
}

COMPONENTS(RawImageScript)
