// Something that sounds. Showing its object starts the clip (unless told otherwise), hiding it ends it.
#pragma once

#include "engine/audio/AudioMixer.h"
#include "engine/scene/SceneObject.h"

enum class AudioRolloff { Logarithmic, Linear };  // half as loud at twice the distance, or evenly to silence
ENUM_NAMES(AudioRolloff, Logarithmic, Linear);

// How much a source sounds from its place in the world, heard where the main camera stands.
struct AudioSpace {
    float blend = 0;    // 0: the same everywhere … 1: all from its place
    float doppler = 1;  // how much its speed changes its pitch
    float spread = 0;   // degrees; 0 a point … 180 all around the listener
    AudioRolloff rolloff = AudioRolloff::Logarithmic;
    float minDistance = 1, maxDistance = 500;  // full volume up to the first, none lost beyond the second
    RECORD(AudioSpace, field(blend), field(doppler), field(spread), field(rolloff), field(minDistance),
           field(maxDistance))
};

// What its surroundings do to it, and what it does without.
struct AudioEffects {
    float muffled = 0;  // hertz above which it loses its sound; 0: clear
    bool bypassOwn = false, bypassListener = false, bypassEcho = false;
    float echo = 1;
    RECORD(AudioEffects, field(muffled), field(bypassOwn), field(bypassListener), field(bypassEcho),
           field(echo))
};

class AudioSource : public Component {
    COMPONENT(AudioSource, Component, field(clip), field(group), field(loop), field(playOnAwake),
              field(volume), field(pitch), field(pan), field(mute), field(priority), field(space),
              field(effects), optional(place))

public:
    // Count from the next Play on.
    std::shared_ptr<AudioClip> clip;
    AudioGroup group = AudioGroup::SoundEffect;
    bool loop = false, playOnAwake = true;
    float pitch = 1, pan = 0;  // twice as fast and high; -1 left to 1 right
    int priority = 128;        // 0 to 256: the highest fall silent first when too many sound at once
    AudioSpace space;
    AudioEffects effects;
    Ref<SceneObject> place;  // where it sounds from; none: its own object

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
    void SetMute(bool value);

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override { Stop(); }

private:
    std::shared_ptr<AudioVoice> Start(const std::shared_ptr<AudioClip>& sound, bool looping);
    void Apply();
    void Apply(AudioVoice& voice) const;
    void Locate();
    Routine Fade(float to, float realSeconds);

    float volume = 1;
    bool mute = false;
    // From its place to the listener.
    float _near = 1, _side = 0, _tone = 1, _distance = -1;
    std::shared_ptr<AudioVoice> _voice;
    std::vector<std::shared_ptr<AudioVoice>> _oneShots;
};
