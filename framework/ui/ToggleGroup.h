// The "All" logic of a row of filter toggles: all on and all off both mean that nothing is filtered, and both
// light the toggle "All". A subclass connects its toggles to OnToggle and OnToggleAll.
#pragma once

#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"

class ToggleGroup {
public:
    static constexpr const char* ToggleAllTextDbId = "1252";

    virtual ~ToggleGroup() = default;
    virtual void InitToggles() = 0;
    virtual void RemoveListeners() = 0;
    virtual void OnToggle(Ref<UIToggle> toggle, bool isOn);
    virtual void OnToggleAll();  // it can't be turned off by hand
    virtual void Reset();

    Ref<UIToggle> toggleAll;
    Ref<UIText> toggleAllText;

protected:
    // Whether every toggle of the row is in that state.
    virtual bool CheckAllToggleActive(bool active) = 0;
    virtual void SetAllToggleActive(bool active) = 0;  // without their events
    virtual void UpdateFlags() = 0;                    // the filter, from the toggles
    virtual void UpdateToggles() = 0;                  // and back
};
