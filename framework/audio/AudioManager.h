// All sound of the game: looping music on sources that are lent out, effects on one that all share, and the
// volumes that the player chose. Clips go by content key.
//
//     AudioManager::PlaySoundEffect("Sound_Reward");
//     _ambience = co_await AudioManager::PlayMusic("11001_AmbientMusic");   // until RecycleMusicSource
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/core/Task.h"

namespace Zavel {

class AudioManager {
public:
    using Clip = std::shared_ptr<AudioClip>;

    static AudioGroup AudioMixerGroupMouse() { return AudioGroup::Music; }
    static AudioGroup AudioMixerGroupSoundEffect() { return AudioGroup::SoundEffect; }

    // A looping source without a clip. One that was used before is hidden: set its clip, show it and play it.
    static Ref<AudioSource> GetMusicSource();
    // Takes it back at once, or after the time that its clip lasts.
    static void RecycleMusicSource(Ref<AudioSource> audioSource, bool isWait);

    // None when there is no such clip; a music source then starts without one, and an effect is left out.
    static Task<Clip> GetAudioAsset(std::string id);
    static Ref<AudioSource> PlayMusic(Clip audioClip);
    static Task<Ref<AudioSource>> PlayMusic(std::string id);
    static void PlaySoundEffect(const Clip& audioClip);
    static void PlaySoundEffect(const std::string& id);

    // In decibels, 0 being full: see AudioMixer. With `isSet` the next start of the program finds them again.
    static float MasterVolume();
    static float MusicVolume();
    static float SoundEffectVolume();
    static void SetMasterVolume(float volume, bool isSet);
    static void SetMusicVolume(float volume, bool isSet);
    static void SetSoundEffectVolume(float volume, bool isSet);
};

}  // namespace Zavel
