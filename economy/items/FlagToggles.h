// A row of toggles for a stored filter, whose flags are one hexadecimal digit apart: the first toggle stands
// for 0x1, the second for 0x10. "All" is lit when nothing is filtered.
#pragma once

#include "framework/ui/ToggleGroup.h"
#include "shell/GameSetting.h"

class FlagToggles : public Component, public ToggleGroup {
    PANEL(FlagToggles, Component, field(toggleAll), field(toggles))

public:
    // Shows what is stored; nothing is written until Store.
    void Begin(StoredChoice<int>& setting);
    void Store() { *_setting = cachedFlags; }

    void InitToggles() override;
    void RemoveListeners() override;

protected:
    bool CheckAllToggleActive(bool active) override;
    void SetAllToggleActive(bool active) override;
    void UpdateFlags() override;
    void UpdateToggles() override;

private:
    static int Flag(size_t toggle) { return 1 << 4 * toggle; }
    int All() const;

    std::vector<Ref<UIToggle>> toggles;
    StoredChoice<int>* _setting = nullptr;
    int cachedFlags = 0;
};
