// Areas to tap and to drag on, also on objects of the world.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/content/Content.h"
#include "engine/ui/UIPointer.h"

class ZVTouch : public Component, public PointerClickHandler {
    COMPONENT(ZVTouch, Component, field(onClick))

public:
    Event<> onClick;  // any button
    void OnPointerClick(PointerEvent&) override { onClick(); }
};

class ZVAudioTouch : public ZVTouch {
    COMPONENT(ZVAudioTouch, ZVTouch, field(_audioClip))

public:
    void OnPointerClick(PointerEvent& event) override;

private:
    std::shared_ptr<AudioClip> _audioClip;
};

namespace Zavel {

// Tells every frame how far the finger moved, and how far from its press a tap ended, in screen pixels.
class ZVTouchMove : public Component,
                    public PointerDownHandler,
                    public PointerUpHandler,
                    public PointerClickHandler {
    COMPONENT(ZVTouchMove, Component, field(OnTouchMove), field(OnTouch))

public:
    Event<Vec2> OnTouchMove;
    Event<float> OnTouch;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent&) override { _isTouch = false; }
    void OnPointerClick(PointerEvent& event) override { OnTouch((event.position - _downPosition).Length()); }

protected:
    void OnUpdate() override;

private:
    bool _isTouch = false, _initPosition = false;
    Vec2 _previousFramePosition, _downPosition;
};

}  // namespace Zavel
