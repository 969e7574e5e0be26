#include "engine/audio/AudioSource.h"

#include "engine/core/Clock.h"

void AudioSource::OnEnable() {
    if (playOnAwake) Play();
}

std::shared_ptr<AudioVoice> AudioSource::Start(const std::shared_ptr<AudioClip>& sound, bool looping) {
    auto voice = std::make_shared<AudioVoice>(sound, group);
    voice->loop = looping;
    voice->pitch = pitch;
    voice->pan = pan;
    voice->volume = mute ? 0 : volume;
    AudioMixer::Play(voice);
    return voice;
}

void AudioSource::Play() {
    if (!clip || !IsActive() || !Enabled()) return;
    if (_voice && _voice->paused && !_voice->Ended() && _voice->Clip() == clip)
        return void(_voice->paused = false);
    if (_voice) _voice->stopped = true;
    _voice = Start(clip, loop);
}

void AudioSource::PlayOneShot(const std::shared_ptr<AudioClip>& sound) {
    if (!sound || !IsActive() || !Enabled()) return;
    std::erase_if(_oneShots, [](const auto& voice) { return voice->Ended(); });
    _oneShots.push_back(Start(sound, false));
}

void AudioSource::Pause() {
    if (_voice) _voice->paused = true;
}
void AudioSource::Stop() {
    if (_voice) _voice->stopped = true;
    for (auto& voice : _oneShots) voice->stopped = true;
    _oneShots.clear();
}
bool AudioSource::IsPlaying() const {
    auto plays = [](const auto& voice) { return !voice->Ended() && !voice->paused; };
    return (_voice && plays(_voice)) || std::any_of(_oneShots.begin(), _oneShots.end(), plays);
}

void AudioSource::Apply() {
    float heard = mute ? 0 : volume;
    if (_voice) _voice->volume = heard;
    for (auto& voice : _oneShots) voice->volume = heard;
}
void AudioSource::SetVolume(float value) {
    StopRoutine("fade");
    volume = Clamp01(value);
    Apply();
}
void AudioSource::SetMute(bool value) {
    mute = value;
    Apply();
}

void AudioSource::FadeVolume(float to, float realSeconds) {
    StopRoutine("fade");
    if (IsActive())
        StartRoutine(Fade(to, realSeconds), "fade");
    else
        SetVolume(to);
}
Routine AudioSource::Fade(float to, float realSeconds) {
    float from = volume;
    for (double start = Clock::RealTime(), passed; (passed = Clock::RealTime() - start) < realSeconds;) {
        volume = Lerp(from, to, float(passed) / realSeconds);
        Apply();
        co_await NextFrame();
    }
    volume = to;
    Apply();
}
