/*
 * Either clears a mask at once and opens the reward page, or fades it and calls FadeEndEvent when
 * the fade's duration is over.
 */
#include "economy/gacha/MaskFadeOutEffect.h"

#include "economy/gacha/RewardShowUIPage.h"

using Zavel::AudioManager;

void MaskFadeOutEffect::CallFadeOut(float duration, const cachaponMonsterData& data) {
    duration_Time = duration;
    // This branch starts no wait, so it doesn't lead to FadeEndEvent.
    if (data.bRewardShow) {
        Mask->SetColor({1, 1, 1, 0});
        AudioManager::PlaySoundEffect(URFadeClip);
        RewardShowUIPage::Open(data, {});
        return;
    }
    Mask->CrossFadeAlpha(0, duration, false);
    AudioManager::PlaySoundEffect(MaskFadeOutClip);
    ContinueEffect();
}

void MaskFadeOutEffect::ContinueEffect() {
    StopEffect();
    _wait = StartRoutine(WaitForEnd());
}

void MaskFadeOutEffect::StopEffect() { StopRoutine(_wait); }

Routine MaskFadeOutEffect::WaitForEnd() {
    co_await WaitSeconds(duration_Time);
    // Looked at only after the wait, so a handler set during the fade still counts.
    if (FadeEndEvent) FadeEndEvent();
}

COMPONENTS(MaskFadeOutEffect)
