// A sheet over a drawn monster. It fades away, or, for one that is to be shown in full, gives way to its
// page.
#pragma once

#include "economy/gacha/CachaponSystem.h"
#include "engine/ui/UIGraphic.h"
#include "framework/audio/AudioManager.h"

class MaskFadeOutEffect : public Component {
    COMPONENT(MaskFadeOutEffect, Component, field(Mask), field(MaskFadeOutClip), field(URFadeClip))

public:
    std::function<void()> FadeEndEvent;  // once the fade has ended

    void CallFadeOut(float duration, const cachaponMonsterData& data);
    // The wait for the fade's end: anew, or no more.
    void ContinueEffect();
    void StopEffect();

private:
    Routine WaitForEnd();

    Ref<UIImage> Mask;
    Zavel::AudioManager::Clip MaskFadeOutClip, URFadeClip;
    float duration_Time = 0;  // seconds
    RoutineHandle _wait;
};
