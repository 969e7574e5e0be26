// A button that explains what it leads to, once to each player: over that, or, with `_onClickDelay`, before.
// Switched off it leads nowhere, but explains all the same.
#pragma once

#include "framework/ui/AudioControls.h"

class TipsAudioButton : public Zavel::UI::AudioButton {
    COMPONENT(TipsAudioButton, Zavel::UI::AudioButton, field(_sysInstruction), field(_onClickDelay))

public:
    void OnPointerClick(PointerEvent& event) override;

private:
    std::string _sysInstruction;  // a help page's key, or none
    bool _onClickDelay = false;
};
