/*
 * Keeps toggleAll in step with its row: each change sets it without its event, then has
 * UpdateFlags rebuild the filter.
 */
#include "framework/ui/ToggleGroup.h"

void ToggleGroup::OnToggle(Ref<UIToggle>, bool) {
    toggleAll->SetIsOnWithoutNotify(CheckAllToggleActive(true) || CheckAllToggleActive(false));
    UpdateFlags();
}
void ToggleGroup::OnToggleAll() {
    toggleAll->SetIsOnWithoutNotify(true);
    // A mixed row is switched off; a fully lit one stays lit.
    if (!CheckAllToggleActive(true)) SetAllToggleActive(false);
    UpdateFlags();
}
void ToggleGroup::Reset() {
    SetAllToggleActive(false);
    toggleAll->SetIsOnWithoutNotify(true);
    UpdateFlags();
}
