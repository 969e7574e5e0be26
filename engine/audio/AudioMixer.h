// Plays clips through the sound device, in groups whose volumes the player sets. Without a device (tests,
// machines that have none) time passes all the same, so that whatever plays ends when it should. Scenes use
// AudioSource.
#pragma once

#include <atomic>
#include <memory>
#include <span>

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioRoom.h"
#include "engine/scene/Fields.h"

enum class AudioGroup { Master, Music, SoundEffect };  // the master's volume counts for the others too
ENUM_NAMES(AudioGroup, Master, Music, SoundEffect);

// One playing of a clip. What the main thread changes here is heard within some milliseconds.
class AudioVoice {
public:
    AudioVoice(std::shared_ptr<const AudioClip> clip, AudioGroup group)
        : _clip(std::move(clip)), _group(group) {}
    std::atomic<float> volume = 1, pitch = 1;
    std::atomic<float> pan = 0;  // -1 left to 1 right
    std::atomic<bool> loop = false, paused = false, stopped = false;
    std::atomic<int> priority = 128;    // from 0, the most important, to 256
    std::atomic<float> muffled = 0;     // hertz above which it loses its sound; 0: clear
    std::atomic<float> echo = 1;        // how much of the place's echo it has
    std::atomic<bool> outside = false;  // not muffled with the place
    bool Ended() const { return _ended || stopped; }
    bool Faded() const { return _ended; }  // what is stopped still fades for some milliseconds
    const std::shared_ptr<const AudioClip>& Clip() const { return _clip; }

private:
    friend class AudioMixer;
    // Its next frames; false when there is nothing to hear.
    bool Mix(std::span<float> stereo);
    void Skip(double seconds);
    bool Wrap();

    std::shared_ptr<const AudioClip> _clip;
    AudioGroup _group;
    double _at = 0;                 // frames of the clip
    float _left = -1, _right = -1;  // how loud it was last
    bool _heard = true;             // false while more important ones leave no room for it
    LowPass _filter;
    std::atomic<bool> _ended = false;
};

class AudioMixer {
public:
    static constexpr int kRate = 44100;
    static constexpr size_t kAtOnce = 48;  // when more play, the least important pass in silence

    // False when there is none; then everything plays in silence.
    static bool OpenDevice();
    static void CloseDevice();

    // In decibels: 0 as loud as the sounds were made, 6 less is half as loud, -50 and below silence.
    static void SetVolume(AudioGroup group, float decibels);
    static float Volume(AudioGroup group);
    // What the listener's surroundings do to all that plays: an echo of 0 to 1, and the hertz above which
    // sounds are muffled (0: none are).
    static void SetPlace(float echo, float muffled);

    static void Play(std::shared_ptr<AudioVoice> voice);
    // The next frames of everything that plays; the device asks for them.
    static void Mix(std::span<float> stereo);
    // In place of the device, when there is none; the frame calls this.
    static void PassTime(double seconds);

private:
    static void ChooseHeard();
};
