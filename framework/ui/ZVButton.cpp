/*
 * Sorts pointer input into clicks, double clicks and long presses. A left press on an active
 * button starts a stopwatch and a routine; lifting, leaving and clicking stop the watch and set
 * flags that the routine reads when it wakes. The routine tells the long presses, while the click
 * handler picks between click and long release by the measured time. The audio button plays a clip
 * before passing the event on.
 */
#include "framework/ui/ZVButton.h"

#include "engine/core/Clock.h"
#include "framework/audio/AudioManager.h"

namespace Zavel::UI {

void ZVButton::StopWatch() {
    // Only the first call after a press takes the time; later ones find the watch stopped and
    // leave it as it was.
    if (std::exchange(_watching, false)) _pressTime = Clock::RealTime() - _pressStart;
}

void ZVButton::OnPointerDown(PointerEvent& event) {
    Super::OnPointerDown(event);
    if (event.button != PointerButton::Left || !IsActive()) return;
    _pressStart = Clock::RealTime();
    _watching = true;
    _isPointerUp = _isPointerExit = _clicked = false;
    // A routine of an older press wakes with an outdated number and ends, so it can't act on flags
    // that now belong to the new press.
    StartRoutine(OnPressed(++_version));
}
void ZVButton::OnPointerUp(PointerEvent& event) {
    Super::OnPointerUp(event);
    if (event.button != PointerButton::Left) return;
    StopWatch();
    _isPointerUp = true;
}
void ZVButton::OnPointerExit(PointerEvent& event) {
    Super::OnPointerExit(event);
    StopWatch();
    _isPointerExit = true;
}

Routine ZVButton::OnPressed(int version) {
    co_await WaitSeconds(_longTime);
    bool told = false;
    // With waits of 1 and 0.2 seconds, a press held for 1.5 tells at 1, 1.2 and 1.4, and the wake
    // at 1.6 ends the loop.
    for (; _version == version && !_isPointerUp && !_isPointerExit; told = true) {
        Press(ButtonEvent::OnLongPress);
        co_await WaitSeconds(_intervalTime);
    }
    // Lifted beside the button, or taken away by another window, a press ends without a click.
    bool ended = _isPointerUp && (_clicked || !told);
    // Left at 0.4 seconds and still held at 1, a press counts as left though no long press was
    // told; lifted at 0.6, it has simply ended.
    if (_version == version && !ended) PressLeft();
}

void ZVButton::OnPointerClick(PointerEvent& event) {
    if (event.button != PointerButton::Left) return;
    StopWatch();
    _clicked = true;
    if (event.clickCount == 2) Press(ButtonEvent::OnDoubleClick);
    // A press of exactly the long time is still a click.
    Press(_pressTime > _longTime ? ButtonEvent::OnLongPressUp : ButtonEvent::OnClick);
}

void ZVButton::OnSubmit(PointerEvent&) {
    Press(ButtonEvent::OnClick);
    // Asked again, because a listener of the click may have disabled the button.
    if (Usable()) StartRoutine(ShowSubmit());
}
Routine ZVButton::ShowSubmit() {
    DoStateTransition(UIState::Pressed, false);
    co_await WaitRealSeconds(colors.fadeDuration);
    // The state is read after the wait, so the button returns to what it is by now.
    DoStateTransition(State(), false);
}

void ZVButton::Press(ButtonEvent buttonEvent) {
    if (!Usable()) return;
    switch (buttonEvent) {
        case ButtonEvent::OnClick:
            return onClick();
        case ButtonEvent::OnDoubleClick:
            return onDoubleClick();
        case ButtonEvent::OnLongPress:
            return onLongPress();
        case ButtonEvent::OnLongPressUp:
            return onLongPressUp();
    }
}

// The order must follow ButtonEvent, whose values start at 1: OnLongPress is 3 and takes entry 2.
std::shared_ptr<AudioClip> ZVAudioButton::*const ZVAudioButton::kClips[] = {
    &ZVAudioButton::_audioClipClick, &ZVAudioButton::_audioClipDoubleClick,
    &ZVAudioButton::_audioClipLongPress, &ZVAudioButton::_audioClipLongPressUp};

void ZVAudioButton::Press(ButtonEvent buttonEvent) {
    if (Usable()) AudioManager::PlaySoundEffect(Clip(buttonEvent));
    Super::Press(buttonEvent);
}

}  // namespace Zavel::UI

COMPONENTS(Zavel::UI::ZVButton, Zavel::UI::ZVAudioButton, KivoZVButton)
