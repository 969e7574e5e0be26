// A sound that a screen or a scene object carries: it sounds while its object is shown, on a source borrowed
// from the AudioManager.
#pragma once

#include "framework/audio/AudioManager.h"

namespace Zavel {

enum class AudiosType { Music = 1, SoundEffect = 2 };

}  // namespace Zavel
ENUM_NAMES(Zavel::AudiosType, Music, SoundEffect);
namespace Zavel {

class ZVAudioSource : public Component {
    COMPONENT(ZVAudioSource, Component, field(_audioClip), field(_audiosType), field(_mute),
              field(_bypassEffects), field(_bypassListenerEffects), field(_bypassReverbZones),
              field(_playOnAwake), field(_loop), field(_priority), field(_volume), field(_pitch),
              field(_stereoPan), field(_spatialBlend), field(_reverbZoneMix), field(_dopplerLevel),
              field(_spread), field(_rolloffMode), field(_minDistance), field(_maxDistance))

public:
    void Play() { _audioSource->Play(); }
    void Stop() { _audioSource->Stop(); }
    float Volume() const { return _volume; }
    void SetVolume(float volume);
    Ref<AudioSource> GetAudioSource() const { return _audioSource; }

protected:
    void OnCreate() override;
    void OnEnable() override { _audioSource->SetActive(true); }
    void OnDisable() override;
    void OnDestroy() override { AudioManager::RecycleMusicSource(_audioSource, _audioClip != nullptr); }

private:
    Ref<AudioSource> _audioSource;
    std::shared_ptr<AudioClip> _audioClip;
    AudiosType _audiosType = AudiosType::Music;
    bool _mute = false, _playOnAwake = true, _loop = false;
    bool _bypassEffects = false, _bypassListenerEffects = false, _bypassReverbZones = false;
    int _priority = 128;
    float _volume = 1, _pitch = 1, _stereoPan = 0, _reverbZoneMix = 1;
    // Heard from where its object stands; AudioSpace tells what each means.
    float _spatialBlend = 0, _dopplerLevel = 1, _spread = 0, _minDistance = 1, _maxDistance = 500;
    AudioRolloff _rolloffMode = AudioRolloff::Logarithmic;
};

}  // namespace Zavel
