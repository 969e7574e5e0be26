// The settings that the home page and a paused battle share: battle effects, health bars and volumes. Every
// change counts at once and lasts.
#pragma once

#include "framework/ui/IntervalSlider.h"
#include "shell/MessagePops.h"

class SettingBaseUIPop : public MessagePopBase {
    PANEL(SettingBaseUIPop, MessagePopBase, field(_toggleVFX), field(_toggleHP),
          field(_intervalSliderMusicVolume), field(_intervalSliderSoundEffectVolume), field(_textMusicVolume),
          field(_textSoundEffectVolume), action(OnVFX), action(OnHP), action(OnMusicVolume),
          action(OnSoundEffectVolume), action(Close))

protected:
    void OnStart() override { InitializeUIPop(); }
    virtual void InitializeUIPop();

private:
    void OnVFX(bool isOn);
    void OnHP(bool isOn);
    // While the slider moves and once more where it snaps to.
    void OnMusicVolume(float volume);
    void OnSoundEffectVolume(float volume);

    Ref<UIToggle> _toggleVFX, _toggleHP;
    Ref<IntervalSlider> _intervalSliderMusicVolume, _intervalSliderSoundEffectVolume;  // in decibels
    Ref<UIText> _textMusicVolume, _textSoundEffectVolume;
};
