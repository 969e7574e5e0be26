/*
 * Works out in each frame what should sound from the state of GachaScript, and keeps only the
 * length of the current press for itself.
 */
#include "economy/gacha/GachaSound_Script.h"

#include "engine/core/Clock.h"

void GachaSound_Script::Fade(const Sound& sound, float by) const {
    float volume = Clamp01(sound->Volume() + by * VolumeValue * Clock::FrameTime());
    sound->SetActive(volume > 0);
    sound->SetVolume(volume);
}

void GachaSound_Script::OnUpdate() {
    static constexpr float kJoins[] = {0, 0.45f, 0.85f};  // seconds after the press
    int stage = GachaScript->Stage();
    bool presses = GachaScript->PressGacha();
    // Letting go clears the count, so with a new press the later sounds wait for their join times
    // again.
    _presstime = presses ? _presstime + Clock::FrameTime() : 0;
    // From Backdraft on, the rate of -1000 silences a sound at once: at VolumeValue 1 and 60
    // frames a second it takes off 16.7 a frame.
    for (size_t i = 0; i < S0_PressSE.size(); ++i) {
        const Sound& sound = S0_PressSE[i];
        if (presses && _presstime > kJoins[i])
            i == 0 ? Fade(sound, 1) : (sound->SetActive(true), sound->SetVolume(1));
        else if (sound->IsActive())
            Fade(sound, stage >= GachaV2_Script::Backdraft ? -1000 : -1);
    }
    S1_FlashoverSE->SetActive(stage == GachaV2_Script::Flashover);
    S2_BrustSE->SetActive(stage == GachaV2_Script::Backdraft);
    if (stage >= GachaV2_Script::MagicCircle && EnvironmentalSound->IsActive()) Fade(EnvironmentalSound, -1);
    // S4TimeSet is this component's own delay, not the stage length of the same name in
    // GachaV2_Script.
    bool circle = stage == GachaV2_Script::Shot && GachaScript->StageTime() >= S4TimeSet;
    if (circle) S4_MagicCircleSE.at(size_t(GachaScript->Rare()))->SetActive(true);
}

COMPONENTS(GachaSound_Script)
