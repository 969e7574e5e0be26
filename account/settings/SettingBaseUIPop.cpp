/*
 * Shows the current settings in the toggles and sliders and writes each change straight back to
 * GameSetting or AudioManager. InitializeUIPop runs from OnStart and is virtual, so that a derived
 * page can add its own parts to it. Nothing is kept in the pop itself.
 */
#include "account/settings/SettingBaseUIPop.h"

#include "framework/audio/AudioManager.h"
#include "shell/GameSetting.h"

using Switch = GameSetting::SwitchSetting;

// Steps count from 0.
static void ShowStep(const IntervalSlider& slider, UIText& text, float volume) {
    // A negative index means that there is no step to show; the text then keeps the last one.
    int step = slider.GetIntervalPointIndex(volume);
    if (step >= 0) text.SetText(std::to_string(step));
}

void SettingBaseUIPop::InitializeUIPop() {
    // Set without notifying, as filling in the controls would otherwise run the handlers below and
    // write the same values back.
    _toggleVFX->SetIsOnWithoutNotify(GameSetting::VFXSwitch == Switch::Open);
    _toggleHP->SetIsOnWithoutNotify(GameSetting::HPSwitch == Switch::Open);
    _intervalSliderMusicVolume->SetValueWithoutNotify(AudioManager::MusicVolume());
    _intervalSliderSoundEffectVolume->SetValueWithoutNotify(AudioManager::SoundEffectVolume());
    // The sliders were set silently, so OnMusicVolume and OnSoundEffectVolume didn't run and the
    // step texts have to be filled in here.
    ShowStep(*_intervalSliderMusicVolume, *_textMusicVolume, AudioManager::MusicVolume());
    ShowStep(*_intervalSliderSoundEffectVolume, *_textSoundEffectVolume, AudioManager::SoundEffectVolume());
}

void SettingBaseUIPop::OnVFX(bool isOn) { GameSetting::VFXSwitch = isOn ? Switch::Open : Switch::Close; }
void SettingBaseUIPop::OnHP(bool isOn) { GameSetting::HPSwitch = isOn ? Switch::Open : Switch::Close; }

void SettingBaseUIPop::OnMusicVolume(float volume) {
    ShowStep(*_intervalSliderMusicVolume, *_textMusicVolume, volume);
    AudioManager::SetMusicVolume(volume, true);
}

void SettingBaseUIPop::OnSoundEffectVolume(float volume) {
    ShowStep(*_intervalSliderSoundEffectVolume, *_textSoundEffectVolume, volume);
    AudioManager::SetSoundEffectVolume(volume, true);
}

COMPONENTS(SettingBaseUIPop)
