/*
 * Mixes all playing voices into one stereo stream, usually on the sound device's own thread. Play
 * adds voices under the lock; Mix chooses which are heard, lets each add its frames, drops the
 * ended ones, then applies echo, muffling and soft limiting. PassTime runs on the frame loop: it
 * reopens a lost device, holds the sound while game time stands, and moves voices along itself
 * when there is no device.
 */
#include "engine/audio/AudioMixer.h"

#include <SDL.h>
#include <fcntl.h>
#include <unistd.h>

#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"

namespace {

// The lock guards the list of voices. The atomics pass settings between threads without it, while
// heard, the filter, the echo and the work buffers are used by Mix alone.
struct State {
    std::mutex lock;
    std::vector<std::shared_ptr<AudioVoice>> voices;
    std::array<std::atomic<float>, 3> decibels{};
    SDL_AudioDeviceID device = 0;
    std::atomic<bool> still = false;  // the game's time stands, as while its window is hidden
    float heard = 1;                  // how much of the last mix was

    std::atomic<float> echo = 0, muffled = 0;
    LowPass filter;
    Echo walls;
    std::vector<float> voice, inside, echoed;  // one mix's work
};
State& Now() {
    // Never freed: the device may ask for sound until the program has ended.
    static State& state = *new State;
    return state;
}

// Decibels to a factor, times the master's: -6 gives about 0.5, so music at -6 under a master at
// -6 plays at about 0.25.
float Gain(AudioGroup group) {
    float decibels = AudioMixer::Volume(group);
    float own = decibels <= -50 ? 0 : std::pow(10.0f, decibels / 20);
    return group == AudioGroup::Master ? own : own * Gain(AudioGroup::Master);
}

// Many sounds at once grow denser in place of louder than the device can play.
float Soften(float sample) {
    // Up to the knee nothing changes; above it the curve nears 1 without passing it. A sample of
    // 1.0 becomes about 0.93.
    constexpr float knee = 0.7f;
    float over = std::abs(sample) - knee;
    return over <= 0 ? sample : std::copysign(knee + (1 - knee) * std::tanh(over / (1 - knee)), sample);
}

void ForgetEnded(State& now) {
    std::erase_if(now.voices, [](const auto& voice) { return voice->Faded(); });
}

const bool g_everyFrame = Loop::On(Phase::Move, [] { AudioMixer::PassTime(Clock::RealFrameTime()); });

}  // namespace

// ---------------------------------------------------------------- one voice

// Begins again behind the end of a loop; false when the clip is over.
bool AudioVoice::Wrap() {
    double length = double(_clip->Frames());
    if (_at < length) return true;
    if (!loop || length == 0) return false;
    // Keeps the fraction, so loops stay in time, and copes with a jump over several rounds: 250.5
    // in a clip of 100 frames becomes 50.5.
    _at = std::fmod(_at, length);
    return true;
}

bool AudioVoice::Mix(std::span<float> stereo) {
    // Volume, pause and stop come about over the whole span, so that none of them clicks.
    if (stopped) _ended = true;
    float gain = paused || _ended || !_heard ? 0 : volume * Gain(_group);
    float left = gain * std::min(1.0f, 1 - pan), right = gain * std::min(1.0f, 1 + pan);
    // Negative means never mixed: the first span starts at its full volume, so that the attack of
    // the sound is not faded in.
    if (_left < 0) _left = left, _right = right;
    float fromLeft = std::exchange(_left, left), fromRight = std::exchange(_right, right);
    // Silent from start to end, so only the position moves on. A voice that was crowded out thus
    // returns where it would have been.
    if (fromLeft == 0 && fromRight == 0 && left == 0 && right == 0) {
        Skip(double(stereo.size() / 2) / AudioMixer::kRate);
        return false;
    }

    // The buffer still holds the previous voice, and a clip that ends midway leaves the rest of it
    // unwritten.
    std::fill(stereo.begin(), stereo.end(), 0.0f);
    const int16_t* samples = _clip->samples.data();
    const size_t frames = _clip->Frames();
    // Clip frames for each frame played: a clip of 22050 hertz at pitch 1 moves by 0.5.
    const double step = double(_clip->rate) / AudioMixer::kRate * pitch;
    for (size_t i = 0; i < stereo.size(); i += 2, _at += step) {
        if (!Wrap()) {
            _ended = true;
            break;
        }
        // The frame to blend with: past the last one, a loop takes its first, and a clip that ends
        // repeats its last.
        size_t at = size_t(_at), next = at + 1 < frames ? at + 1 : loop ? 0 : at;
        float part = float(_at - double(at)), way = float(i) / float(stereo.size());
        auto sample = [&](size_t side) {
            return Lerp(samples[at * 2 + side], samples[next * 2 + side], part) / 32768;
        };
        stereo[i] = sample(0) * Lerp(fromLeft, left, way);
        stereo[i + 1] = sample(1) * Lerp(fromRight, right, way);
    }
    if (muffled > 0) _filter.Run(stereo, muffled);
    return true;
}

void AudioVoice::Skip(double seconds) {
    if (stopped) _ended = true;
    if (paused) return;
    _at += seconds * _clip->rate * pitch;
    if (!Wrap()) _ended = true;
}

// ---------------------------------------------------------------- all of them

// Drivers write pages about a missing device, which is no fault.
static void Quietly(const std::function<void()>& work) {
    // Text already buffered must go out before the descriptor is swapped, or it would be lost too.
    std::fflush(stderr);
    int kept = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
    dup2(nowhere, STDERR_FILENO);
    work();
    dup2(kept, STDERR_FILENO);
    close(kept);
    close(nowhere);
}

bool AudioMixer::OpenDevice() {
    CloseDevice();
    SDL_AudioSpec spec{};
    spec.freq = kRate;
    spec.format = AUDIO_F32SYS;
    spec.channels = 2;
    spec.samples = 512;
    // The count is in bytes: 512 frames of two floats are 4096 bytes, hence 1024 samples.
    spec.callback = [](void*, Uint8* bytes, int count) {
        Mix({reinterpret_cast<float*>(bytes), size_t(count) / sizeof(float)});
    };
    Quietly([&] {
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
            Now().device = SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0);
    });
    // SDL opens devices paused.
    if (Now().device) SDL_PauseAudioDevice(Now().device, 0);
    return Now().device != 0;
}

void AudioMixer::CloseDevice() {
    if (!Now().device) return;
    // Done without the lock: closing waits for the callback, which may itself be waiting for the
    // lock in Mix.
    SDL_CloseAudioDevice(std::exchange(Now().device, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioMixer::SetVolume(AudioGroup group, float decibels) { Now().decibels[size_t(group)] = decibels; }
float AudioMixer::Volume(AudioGroup group) { return Now().decibels[size_t(group)]; }

void AudioMixer::Play(std::shared_ptr<AudioVoice> voice) {
    std::lock_guard guard(Now().lock);
    Now().voices.push_back(std::move(voice));
}

void AudioMixer::SetPlace(float echo, float muffled) {
    Now().echo = echo;
    Now().muffled = muffled;
}

void AudioMixer::ChooseHeard() {
    auto& voices = Now().voices;
    // Orders audible voices before silent ones, then by priority number. The sort is stable, so
    // among equals those already ahead keep their place.
    auto rank = [](const AudioVoice& voice) {
        bool silent = voice.stopped || voice.paused || voice.volume <= 0;
        return std::pair(silent, int(voice.priority));
    };
    if (voices.size() > kAtOnce)
        std::stable_sort(voices.begin(), voices.end(), [&](auto& a, auto& b) { return rank(*a) < rank(*b); });
    for (size_t i = 0; i < voices.size(); ++i) voices[i]->_heard = i < kAtOnce;
}

static void Add(const std::vector<float>& sound, std::span<float> to, float share = 1) {
    for (size_t i = 0; i < to.size(); ++i) to[i] += sound[i] * share;
}

void AudioMixer::Mix(std::span<float> stereo) {
    State& now = Now();
    std::fill(stereo.begin(), stereo.end(), 0.0f);
    // When time stops, one more span fades to silence; after that Mix returns early and voices
    // keep their positions. The first span after it fades in again.
    const float to = now.still ? 0 : 1, from = std::exchange(now.heard, to);
    if (from == 0 && to == 0) return;
    now.voice.resize(stereo.size());
    now.inside.assign(stereo.size(), 0);
    now.echoed.assign(stereo.size(), 0);
    std::lock_guard guard(now.lock);
    ChooseHeard();
    for (auto& voice : now.voices) {
        if (!voice->Mix(now.voice)) continue;
        Add(now.voice, voice->outside ? stereo : std::span(now.inside));
        if (float echo = now.echo * voice->echo; echo > 0) Add(now.voice, now.echoed, echo);
    }
    ForgetEnded(now);
    now.walls.Run(now.echoed);
    // The echo joins the inside sounds before the filter, so it is muffled with the place, even
    // the echo of a voice that is itself outside.
    Add(now.echoed, now.inside);
    if (now.muffled > 0) now.filter.Run(now.inside, now.muffled);
    Add(now.inside, stereo);
    for (size_t i = 0; i < stereo.size(); ++i)
        stereo[i] = Soften(stereo[i]) * Lerp(from, to, float(i) / float(stereo.size()));
}

// SDL reports a device that was unplugged as stopped, and opening again takes the current default.
void AudioMixer::PassTime(double seconds) {
    // Whoever pulls out the headphones hears the loudspeakers.
    if (Now().device && SDL_GetAudioDeviceStatus(Now().device) == SDL_AUDIO_STOPPED) OpenDevice();
    Now().still = Now().device && seconds == 0;
    if (Now().device) return;
    std::lock_guard guard(Now().lock);
    for (auto& voice : Now().voices) voice->Skip(seconds);
    ForgetEnded(Now());
}
