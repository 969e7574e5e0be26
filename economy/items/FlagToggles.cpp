/*
 * Translates between a stored bit mask and a row of toggles with one more for "all". Begin reads
 * the setting into cachedFlags and sets the toggles from it, UpdateFlags goes the other way, and
 * Store writes the result back.
 */
#include "economy/items/FlagToggles.h"

void FlagToggles::Begin(StoredChoice<int>& setting) {
    // Kept as a pointer for Store, so the setting has to outlive this use.
    _setting = &setting;
    cachedFlags = setting;
    // Without this a second Begin would add each listener twice.
    RemoveListeners();
    InitToggles();
    UpdateToggles();
}

void FlagToggles::InitToggles() {
    for (const auto& toggle : toggles)
        toggle->onValueChanged.Add([this, toggle](bool isOn) { OnToggle(toggle, isOn); });
    toggleAll->onValueChanged.Add([this](bool) { OnToggleAll(); });
}

void FlagToggles::RemoveListeners() {
    for (const auto& toggle : toggles) toggle->onValueChanged.Clear();
    toggleAll->onValueChanged.Clear();
}

bool FlagToggles::CheckAllToggleActive(bool active) {
    return std::all_of(toggles.begin(), toggles.end(),
                       [active](const auto& toggle) { return toggle->IsOn() == active; });
}

void FlagToggles::SetAllToggleActive(bool active) {
    for (const auto& toggle : toggles) toggle->SetIsOnWithoutNotify(active);
}

int FlagToggles::All() const {
    int all = 0;
    for (size_t i = 0; i < toggles.size(); ++i) all |= Flag(i);
    return all;
}

void FlagToggles::UpdateFlags() {
    cachedFlags = 0;
    for (size_t i = 0; i < toggles.size(); ++i)
        if (toggleAll->IsOn() || toggles[i]->IsOn()) cachedFlags |= Flag(i);
}

void FlagToggles::UpdateToggles() {
    // No flag and every flag both mean unfiltered. With three toggles All() is 0x111, while 0x101
    // lights the first and the third.
    if (cachedFlags == All() || cachedFlags == 0) return Reset();
    toggleAll->SetIsOnWithoutNotify(false);
    for (size_t i = 0; i < toggles.size(); ++i)
        toggles[i]->SetIsOnWithoutNotify((cachedFlags & Flag(i)) != 0);
}

COMPONENTS(FlagToggles)
