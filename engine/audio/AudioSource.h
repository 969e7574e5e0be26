// Something that sounds. Showing its object starts the clip (unless told otherwise), hiding it ends it.
#pragma once

#include "engine/audio/AudioMixer.h"
#include "engine/scene/SceneObject.h"

class AudioSource : public Component {
    COMPONENT(AudioSource, Component, field(clip), field(group), field(loop), field(playOnAwake),
              field(volume), field(pitch), field(pan), field(mute))

public:
    // Count from the next Play on.
    std::shared_ptr<AudioClip> clip;
    AudioGroup group = AudioGroup::SoundEffect;
    bool loop = false, playOnAwake = true;
    float pitch = 1, pan = 0;  // twice as fast and high; -1 left to 1 right

    // From the start, or on from where it paused. Without a clip, or hidden, it does nothing.
    void Play();
    void Pause();
    void Stop();  // its one-shots too
    bool IsPlaying() const;
    // Once, over whatever it plays.
    void PlayOneShot(const std::shared_ptr<AudioClip>& sound);

    float Volume() const { return volume; }  // 0 to 1
    void SetVolume(float value);
    void FadeVolume(float to, float realSeconds);
    bool Mute() const { return mute; }
    void SetMute(bool value);

protected:
    void OnEnable() override;
    void OnDisable() override { Stop(); }

private:
    std::shared_ptr<AudioVoice> Start(const std::shared_ptr<AudioClip>& sound, bool looping);
    void Apply();
    Routine Fade(float to, float realSeconds);

    float volume = 1;
    bool mute = false;
    std::shared_ptr<AudioVoice> _voice;
    std::vector<std::shared_ptr<AudioVoice>> _oneShots;
};
