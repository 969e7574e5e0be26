/*
 * Runs a clock over a loaded Storyboard. Play begins at once if the board is there; otherwise it
 * notes the wish in _playSoon, and Load begins when it is done. OnUpdate then moves _time up to
 * the end, and Draw paints the board at that time. A _time below 0 means that no frame has come
 * yet, so nothing is drawn.
 */
#include "engine/video/VideoPlayer.h"

#include <filesystem>

#include "engine/content/Content.h"
#include "engine/core/Clock.h"

void VideoPlayer::SetSource(std::string source) {
    Stop();
    _source = std::move(source);
    _board = nullptr;
    if (_music) _music->clip = nullptr;
    _preparing = false;
    _time = -1;
}

void VideoPlayer::Prepare() {
    if (!_board && !std::exchange(_preparing, true)) Load();
}

Task<> VideoPlayer::Load() {
    std::string source = _source;
    auto found = Content::Locate(std::filesystem::path(source).stem().string(), typeid(Storyboard));
    std::shared_ptr<Storyboard> board;
    if (!found.empty()) board = co_await Content::Load<Storyboard>(found.front());
    // During the wait the player may have gone or got another source. In the second case SetSource
    // has reset _preparing, and it may already stand for a newer load.
    if (!Alive() || source != _source) co_return;
    _preparing = false;
    _board = board;
    if (!board) {
        _playSoon = false;
        errorReceived(this, "there is no video " + source);
    } else if (std::exchange(_playSoon, false)) {
        Begin();
    }
}

void VideoPlayer::Play() {
    if (_playing || !IsActive()) return;
    if (_board) return Begin();
    // Set before Prepare, so that Load finds it however soon it ends.
    _playSoon = true;
    Prepare();
}

void VideoPlayer::Begin() {
    if (_time >= _board->Length()) _time = -1;
    _playing = true;
    if (_board->music) {
        if (!_music) _music = Holder().Add<AudioSource>();
        _music->group = AudioGroup::Music;
        _music->loop = true;
        _music->playOnAwake = false;
        _music->clip = _board->music;
        _music->Play();
    }
    started(this);
}

void VideoPlayer::Pause() {
    _playing = _playSoon = false;
    if (_music) _music->Pause();
}
void VideoPlayer::Stop() {
    _playing = _playSoon = false;
    // A time above 0 falls back to 0, which keeps the first frame in view; -1 stays, and nothing
    // is drawn.
    _time = std::min(_time, 0.0);
    if (_music) _music->Stop();
}

void VideoPlayer::OnUpdate() {
    if (!_playing) return;
    _time = _time < 0 ? 0 : _time + Clock::RealFrameTime();
    if (_time < _board->Length()) return;
    // Held at the end, so the last picture stays until Stop or a new start.
    _time = _board->Length();
    _playing = false;
    if (_music) _music->Stop();
}

void VideoPlayer::Draw(Painter& painter, Vec2 size, const Color& tint) const {
    if (_board && _time >= 0) _board->Draw(painter, size, float(_time), tint);
}

void UIVideo::Draw(Painter& painter, Vec2 size, const Color& tint) {
    if (player) player->Draw(painter, size, GetColor() * tint);
}

COMPONENTS(VideoPlayer, UIVideo)
