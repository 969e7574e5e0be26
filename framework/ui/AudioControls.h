// The engine's buttons and toggles with the sound of a click, and the toolkit's names for toggles. The kinds
// of content/styles.ui are made of these, so every button clicks; sound=Sound_Confirm gives one a voice of
// its own.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/content/Content.h"
#include "engine/ui/UISelectable.h"

namespace Zavel::UI {

class AudioButton : public UIButton {
    COMPONENT(AudioButton, UIButton, field(_audioClip))

public:
    const std::shared_ptr<AudioClip>& Clip() const { return _audioClip; }
    void OnPointerClick(PointerEvent& event) override;

private:
    std::shared_ptr<AudioClip> _audioClip;
};

using ZVToggle = UIToggle;
using ZVToggleGroup = UIToggleGroup;

class ZVAudioToggle : public ZVToggle {
    COMPONENT(ZVAudioToggle, ZVToggle, field(_audioClip))

public:
    const std::shared_ptr<AudioClip>& Clip() const { return _audioClip; }
    void OnPointerClick(PointerEvent& event) override;

private:
    std::shared_ptr<AudioClip> _audioClip;
};
using AudioToggle = ZVAudioToggle;

class IAudioPlayable {
public:
    virtual void PlayAudio(const std::shared_ptr<AudioClip>& audioClip) = 0;

protected:
    ~IAudioPlayable() = default;
};

// Tints everything inside it at once, not just its own picture. It clicks after its handlers, and only if
// they left it usable.
class DeepColorTransitionButton : public UIButton, public IAudioPlayable {
    COMPONENT(DeepColorTransitionButton, UIButton, field(_audioClip), field(_doDeepColorTransitions))

public:
    UITransition ThisTransition() const { return transition; }
    void OnPointerClick(PointerEvent& event) override;
    void PlayAudio(const std::shared_ptr<AudioClip>& audioClip) override;

protected:
    void OnCreate() override;
    void DoStateTransition(UIState state, bool instant) override;

private:
    std::shared_ptr<AudioClip> _audioClip;
    bool _doDeepColorTransitions = false;
    std::vector<Ref<UIGraphic>> _allGraphics;
};

}  // namespace Zavel::UI
