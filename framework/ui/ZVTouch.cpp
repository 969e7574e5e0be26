/*
 * Plays a sound before a tap is told, and turns a held pointer into movements, frame by frame.
 */
#include "framework/ui/ZVTouch.h"

#include "framework/audio/AudioManager.h"

void ZVAudioTouch::OnPointerClick(PointerEvent& event) {
    Zavel::AudioManager::PlaySoundEffect(_audioClip);
    Super::OnPointerClick(event);
}

namespace Zavel {

void ZVTouchMove::OnPointerDown(PointerEvent& event) {
    _isTouch = true;
    _initPosition = false;
    _downPosition = event.position;
}

void ZVTouchMove::OnUpdate() {
    if (!_isTouch || !UIPointer::Held()) return;
    Vec2 position = UIPointer::Position(), moved = position - std::exchange(_previousFramePosition, position);
    // The first frame after a press only records the position; its difference would reach back to
    // the previous drag.
    if (std::exchange(_initPosition, true) && moved != Vec2()) OnTouchMove(moved);
}

}  // namespace Zavel

COMPONENTS(ZVTouch, ZVAudioTouch, Zavel::ZVTouchMove)
