// Plays a video and its music; a UIVideo shows the picture. Hiding its object stops it.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/ui/UIGraphic.h"
#include "engine/video/Storyboard.h"

class VideoPlayer : public Component {
    COMPONENT(VideoPlayer, Component)

public:
    Event<Ref<VideoPlayer>> started;  // at every start, also after a pause
    Event<Ref<VideoPlayer>, std::string> errorReceived;

    // A key, or an address whose file has the key as its name: ".../Video/intro.webm" plays "intro".
    void SetSource(std::string source);
    void Prepare();
    bool IsPrepared() const { return _board != nullptr; }
    // Prepares first if need be; then from the start, or on from where it paused.
    void Play();
    void Pause();
    void Stop();
    bool IsPlaying() const { return _playing; }

    double Time() const { return std::max(_time, 0.0); }  // seconds
    void SetTime(double seconds) { _time = seconds; }
    int64_t Frame() const { return _time < 0 ? -1 : int64_t(_time * 30); }  // below 0 before the first one

    void Draw(Painter& painter, Vec2 size, const Color& tint) const;

protected:
    void OnUpdate() override;
    void OnDisable() override { Stop(); }

private:
    Task<> Load();
    void Begin();

    std::string _source;
    std::shared_ptr<Storyboard> _board;
    Ref<AudioSource> _music;
    double _time = -1;
    bool _preparing = false, _playing = false, _playSoon = false;
};

class UIVideo : public UIRawImage {
    COMPONENT(UIVideo, UIRawImage, field(player))

public:
    Ref<VideoPlayer> player;
    void Draw(Painter& painter, Vec2 size, const Color& tint) override;
};
