/*
 * Adds a click sound to buttons and toggles. Two of the controls play it before their base handles
 * the click, the third afterwards; the third also passes its state's tint on to the graphics it
 * found when it was created.
 */
#include "framework/ui/AudioControls.h"

#include "framework/audio/AudioManager.h"

namespace Zavel::UI {

// Only the button that the control heeds makes it sound.
static void PlayClick(const UISelectable& control, const PointerEvent& event,
                      const std::shared_ptr<AudioClip>& clip) {
    if (event.button == PointerButton::Left && control.Usable()) AudioManager::PlaySoundEffect(clip);
}

void AudioButton::OnPointerClick(PointerEvent& event) {
    // Played first, so that the control's usability is judged before the base call can change it.
    PlayClick(*this, event, _audioClip);
    Super::OnPointerClick(event);
}
void ZVAudioToggle::OnPointerClick(PointerEvent& event) {
    PlayClick(*this, event, _audioClip);
    Super::OnPointerClick(event);
}

void DeepColorTransitionButton::OnCreate() {
    Super::OnCreate();
    // Collected once: graphics added later take no part in the tint.
    _allGraphics = Holder().GetAll<UIGraphic>();
}
void DeepColorTransitionButton::OnPointerClick(PointerEvent& event) {
    Super::OnPointerClick(event);
    if (event.button == PointerButton::Left && Usable()) PlayAudio(_audioClip);
}
void DeepColorTransitionButton::PlayAudio(const std::shared_ptr<AudioClip>& audioClip) {
    AudioManager::PlaySoundEffect(audioClip);
}

void DeepColorTransitionButton::DoStateTransition(UIState state, bool) {
    // Instant whatever was asked, to match the others, whose fade below takes 0 seconds.
    Super::DoStateTransition(state, true);
    if (!_doDeepColorTransitions || !IsActive() || ThisTransition() != UITransition::ColorTint) return;
    const Color& color = colors.Of(state == UIState::Selected ? UIState::Normal : state);
    for (auto& graphic : _allGraphics)
        if (graphic) graphic->CrossFadeColor(color, 0, true);
}

}  // namespace Zavel::UI

COMPONENTS(Zavel::UI::AudioButton, Zavel::UI::ZVAudioToggle, Zavel::UI::DeepColorTransitionButton)
