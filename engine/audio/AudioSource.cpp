/*
 * Turns a source's settings into voices for the mixer and keeps them up to date. Start makes a
 * voice for both Play and PlayOneShot; Locate works out loudness, side and pitch from the distance
 * to the main camera, and Apply writes them into the voices. While something with a place in the
 * world plays, OnUpdate repeats both each frame.
 */
#include "engine/audio/AudioSource.h"

#include "engine/core/Clock.h"
#include "engine/world/Camera.h"

void AudioSource::OnEnable() {
    if (playOnAwake) Play();
}

std::shared_ptr<AudioVoice> AudioSource::Start(const std::shared_ptr<AudioClip>& sound, bool looping) {
    auto voice = std::make_shared<AudioVoice>(sound, group);
    voice->loop = looping;
    voice->priority = priority;
    voice->muffled = effects.bypassOwn ? 0 : effects.muffled;
    voice->echo = effects.bypassEcho ? 0 : effects.echo;
    voice->outside = effects.bypassListener;
    // Everything is set before the voice is handed over, since the device's thread may mix it at
    // once.
    Locate();
    Apply(*voice);
    AudioMixer::Play(voice);
    return voice;
}

void AudioSource::Play() {
    if (!clip || !IsActive() || !Enabled()) return;
    // Resumes only if the clip is still the same; a changed clip starts from its beginning.
    if (_voice && _voice->paused && !_voice->Ended() && _voice->Clip() == clip)
        return void(_voice->paused = false);
    // The mixer holds the old voice too, so it can fade out after this source lets go of it.
    if (_voice) _voice->stopped = true;
    _voice = Start(clip, loop);
}

void AudioSource::PlayOneShot(const std::shared_ptr<AudioClip>& sound) {
    if (!sound || !IsActive() || !Enabled()) return;
    // Ended one-shots are cleared only here and in Stop.
    std::erase_if(_oneShots, [](const auto& voice) { return voice->Ended(); });
    _oneShots.push_back(Start(sound, false));
}

void AudioSource::Pause() {
    if (_voice) _voice->paused = true;
}
void AudioSource::Stop() {
    if (auto voice = std::exchange(_voice, nullptr)) voice->stopped = true;  // and with it its clip
    for (auto& voice : _oneShots) voice->stopped = true;
    _oneShots.clear();
}
bool AudioSource::IsPlaying() const {
    auto plays = [](const auto& voice) { return !voice->Ended() && !voice->paused; };
    return (_voice && plays(_voice)) || std::any_of(_oneShots.begin(), _oneShots.end(), plays);
}

void AudioSource::Apply(AudioVoice& voice) const {
    voice.volume = mute ? 0 : volume * _near;
    voice.pitch = pitch * _tone;
    voice.pan = std::clamp(Lerp(pan, _side, space.blend), -1.0f, 1.0f);
}
void AudioSource::Apply() {
    if (_voice) Apply(*_voice);
    for (auto& voice : _oneShots) Apply(*voice);
}

void AudioSource::OnUpdate() {
    if (space.blend <= 0 || !IsPlaying()) return;
    Locate();
    Apply();
}

static float Loudness(const AudioSpace& space, float distance) {
    // The floor avoids dividing by zero, and a maximum below the minimum counts as equal to it.
    float nearest = std::max(space.minDistance, 0.01f);
    distance = std::clamp(distance, nearest, std::max(space.maxDistance, nearest));
    // With a minimum of 1, distance 4 gives 0.25. Linear from 1 to 11, distance 6 gives 0.5.
    if (space.rolloff == AudioRolloff::Logarithmic) return nearest / distance;
    return space.maxDistance <= nearest ? 1 : 1 - (distance - nearest) / (space.maxDistance - nearest);
}

void AudioSource::Locate() {
    Ref<Camera> ear = space.blend > 0 ? Camera::Main() : Ref<Camera>();
    _near = _tone = 1;
    // Without a camera or a blend, these neutral values leave volume, pitch and pan as set.
    _side = pan;
    if (!ear) return;
    constexpr float kSound = 343, kFastest = 170;  // units a second; faster things have jumped
    Vec3 way = (place ? *place : Holder()).WorldPosition() - ear->Holder().WorldPosition();
    float was = std::exchange(_distance, way.Length()), seconds = Clock::FrameTime();
    _near = Lerp(1, Loudness(space, _distance), space.blend);
    // Spread narrows the sides: 90 degrees halves the shift, 180 centres it, 360 swaps left and
    // right.
    _side = Dot(way.Normalized(), ear->Holder().Right()) * (1 - std::min(space.spread, 360.0f) / 180);
    // A distance of -1 means none was measured yet, so there is no speed.
    float speed = was < 0 || seconds <= 0 ? 0 : (was - _distance) / seconds;  // towards the listener
    // Approaching at 34.3 units a second gives 343 / 308.7, a pitch about 1.11 times as high.
    if (std::abs(speed) < kFastest) _tone = kSound / (kSound - speed * space.doppler * space.blend);
}

void AudioSource::SetVolume(float value) {
    // A fade still running would overwrite the new volume on its next frame.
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
    // Runs on real time, so it goes on while the game's time stands. With zero seconds the loop is
    // skipped, and with it the division.
    for (double start = Clock::RealTime(), passed; (passed = Clock::RealTime() - start) < realSeconds;) {
        volume = Lerp(from, to, float(passed) / realSeconds);
        Apply();
        co_await NextFrame();
    }
    volume = to;
    Apply();
}

COMPONENTS(AudioSource)
