/*
 * Borrows a source from the AudioManager on creation, copies the component's fields onto it and
 * gives it back on destruction. Enabling and disabling switch that source on and off, while Play,
 * Stop and volume changes go straight to it, so OnCreate must have run before them, SetVolume
 * excepted.
 */
#include "framework/audio/ZVAudioSource.h"

namespace Zavel {

void ZVAudioSource::OnCreate() {
    _audioSource = AudioManager::GetMusicSource();
    _audioSource->clip = _audioClip;
    _audioSource->group = _audiosType == AudiosType::Music ? AudioGroup::Music : AudioGroup::SoundEffect;
    _audioSource->playOnAwake = _playOnAwake;
    _audioSource->loop = _loop;
    _audioSource->pitch = _pitch;
    _audioSource->pan = _stereoPan;
    _audioSource->priority = _priority;
    _audioSource->space = {_spatialBlend, _dopplerLevel, _spread, _rolloffMode, _minDistance, _maxDistance};
    _audioSource->effects = {.bypassOwn = _bypassEffects,
                             .bypassListener = _bypassListenerEffects,
                             .bypassEcho = _bypassReverbZones,
                             .echo = _reverbZoneMix};
    _audioSource->place = Holder();
    _audioSource->SetMute(_mute);
    _audioSource->SetVolume(_volume);
    if (_playOnAwake) _audioSource->Play();
}

// At the end of the program the source may go first.
void ZVAudioSource::OnDisable() {
    if (_audioSource) _audioSource->SetActive(false);
}

void ZVAudioSource::SetVolume(float volume) {
    // Kept even when there is no source yet: OnCreate applies whatever volume was set before it.
    _volume = volume;
    if (_audioSource) _audioSource->SetVolume(volume);
}

}  // namespace Zavel

COMPONENTS(Zavel::ZVAudioSource)
