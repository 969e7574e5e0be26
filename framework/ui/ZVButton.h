// A button that tells clicks, double clicks and long presses apart; a held button goes on telling until it is
// let go. A double click tells a click for each of its two clicks as well.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/content/Content.h"
#include "engine/ui/UISelectable.h"

namespace Zavel::UI {

class ZVButton : public UISelectable, public PointerClickHandler, public SubmitHandler {
    COMPONENT(ZVButton, UISelectable, field(onClick), field(onDoubleClick), field(onLongPress),
              field(onLongPressUp), field(_longTime), field(_intervalTime))

public:
    enum class ButtonEvent { OnClick = 1, OnDoubleClick, OnLongPress, OnLongPressUp };
    Event<> onClick, onDoubleClick, onLongPress;
    Event<> onLongPressUp;  // in place of the click, when a long press ends on the button

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit(PointerEvent& event) override;

protected:
    virtual void Press(ButtonEvent buttonEvent);
    // The next long press was due, but the finger has left the button. After a long press either this is
    // called or its release is told.
    virtual void PressLeft() {}

private:
    Routine OnPressed(int version);
    Routine ShowSubmit();
    void StopWatch();

    float _longTime = 1;                     // scaled seconds until a press is long
    float _intervalTime = 0.2f;              // and between its events
    double _pressStart = 0, _pressTime = 0;  // real seconds
    bool _watching = false, _isPointerUp = true, _isPointerExit = false, _clicked = false;
    int _version = 0;  // counts the presses; a new one ends the routine of the old
};

// With a sound for each event.
class ZVAudioButton : public ZVButton {
    COMPONENT(ZVAudioButton, ZVButton, field(_audioClipClick), field(_audioClipDoubleClick),
              field(_audioClipLongPress), field(_audioClipLongPressUp))

public:
    const std::shared_ptr<AudioClip>& Clip(ButtonEvent event) const { return this->*kClips[int(event) - 1]; }
    void SetClip(ButtonEvent event, std::shared_ptr<AudioClip> clip) {
        this->*kClips[int(event) - 1] = std::move(clip);
    }

protected:
    void Press(ButtonEvent buttonEvent) override;

private:
    std::shared_ptr<AudioClip> _audioClipClick, _audioClipDoubleClick, _audioClipLongPress,
        _audioClipLongPressUp;
    static std::shared_ptr<AudioClip> ZVAudioButton::*const kClips[4];  // by the event
};

}  // namespace Zavel::UI

class KivoZVButton : public Zavel::UI::ZVAudioButton {
    COMPONENT(KivoZVButton, Zavel::UI::ZVAudioButton, field(onExit))

public:
    Event<> onExit;  // a long press ended, but not on the button

protected:
    void PressLeft() override { onExit(); }
};
