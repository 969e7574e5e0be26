/*
 * Loads a video behind a background, plays it with its subtitles, and lets a held button end it
 * early. SetVideo must come before PrepareAsync, and again after the object was disabled, because
 * OnDisable drops the source. The two tasks poll the video player frame by frame. Skipping reaches
 * PlayAsync through that player: FillSkip pauses it, and the polling loop takes a video that no
 * longer plays for one that is over. The handle _hold tells whether a press is being counted.
 */
#include "shell/VideoController.h"

#include "engine/core/Clock.h"

void VideoController::OnCreate() {
    Component::OnCreate();
    for (Ref<UIGraphic> graphic :
         std::initializer_list<Ref<UIGraphic>>{backgroundImage, videoOutput, subtitleAreaImage, skipImage})
        graphic->CrossFadeAlpha(0, 0, true);
}

void VideoController::OnEnable() {
    Component::OnEnable();
    videoPlayer->started.Add(subtitlePlayer.Get(), &Quarn::Subtitles::SubtitlePlayer::Play);
    videoPlayer->errorReceived.Add([this](const Ref<VideoPlayer>& source,
                                          const std::string& message) { ErrorReceived(source, message); },
                                   this);
    skipButton->onLongPress.Add(this, &VideoController::Skip);
    skipButton->onLongPressUp.Add(this, &VideoController::CancelSkip);
    skipButton->onExit.Add(this, &VideoController::CancelSkip);
}

void VideoController::OnDisable() {
    videoPlayer->started.Remove(subtitlePlayer.Get(), &Quarn::Subtitles::SubtitlePlayer::Play);
    videoPlayer->errorReceived.Remove(this);
    skipButton->onLongPress.Remove(this, &VideoController::Skip);
    skipButton->onLongPressUp.Remove(this, &VideoController::CancelSkip);
    skipButton->onExit.Remove(this, &VideoController::CancelSkip);
    // Without this a hold cut short by the disabling would still count as running at the next
    // showing, where OnEnable subscribes Skip anew.
    _hold = {};
    videoPlayer->SetSource({});  // its pictures and its tune take megabytes, and this object stays
    Component::OnDisable();
}

void VideoController::SetVideo(std::string source, Quarn::Subtitles::AssSubtitleData subtitles) {
    videoPlayer->SetSource(std::move(source));
    subtitlePlayer->SetSubtitleData(std::move(subtitles));
}

// ---------------------------------------------------------------- preparing and playing

Task<> VideoController::PrepareAsync(CancellationToken end) {
    // Loading begins before the fade, so the 200 ms of the fade are not lost, and the loading sign
    // starts only after them.
    videoPlayer->Prepare();
    backgroundImage->CrossFadeAlpha(1, fadeDuration, true);
    co_await Delay(int64_t(fadeDuration * 1000), end);
    if (!Alive()) co_return;
    RoutineHandle loading = StartRoutine(ShowLoading());
    while (Alive() && !videoPlayer->IsPrepared()) {
        if (end.Canceled()) {
            StopRoutine(loading);
            // The stopped routine no longer reaches its own last line, which would have hidden the
            // sign.
            loadingGraphic->SetActive(false);
            co_return;
        }
        co_await NextFrameTask();
    }
}

Routine VideoController::ShowLoading() {
    loadingGraphic->CrossFadeAlpha(0, 0, true);
    loadingGraphic->SetActive(true);
    // The condition is read once per pulse of 1.5 seconds, so the sign may outlast the preparation
    // by that much; PrepareAsync doesn't wait for it.
    while (!videoPlayer->IsPrepared()) {
        loadingGraphic->CrossFadeAlpha(1, 0.5f, true);
        co_await WaitRealSeconds(1);
        loadingGraphic->CrossFadeAlpha(0, 0.5f, true);
        co_await WaitRealSeconds(0.5f);
    }
    loadingGraphic->SetActive(false);
}

Task<> VideoController::PlayAsync(CancellationToken end) {
    // The picture is made transparent before playback starts, so that the video fades in from its
    // first frame.
    co_await CrossFadeAlphaAsync(0, 0, false);
    _wasSkipped = false;
    videoPlayer->Play();
    co_await CrossFadeAlphaAsync(1, fadeDuration, false);
    // Before its first frame a video doesn't play yet; one that is hidden never will.
    while (IsActive() && !end.Canceled() && (videoPlayer->IsPlaying() || videoPlayer->Frame() < 0))
        co_await NextFrameTask();
    if (IsActive()) co_await CrossFadeAlphaAsync(0, fadeDuration, false);
}

Task<> VideoController::CrossFadeAlphaAsync(float alpha, float duration, bool ignoreTimeScale,
                                            CancellationToken end) {
    videoOutput->CrossFadeAlpha(alpha, duration, ignoreTimeScale);
    // The subtitle area may hold several graphics, and they must fade together with the picture.
    for (auto& graphic : subtitleAreaImage->Holder().GetAll<UIGraphic>())
        graphic->CrossFadeAlpha(alpha, duration, ignoreTimeScale);
    co_await Delay(int64_t(duration * 1000), end);
}

// ---------------------------------------------------------------- skipping

void VideoController::Skip() {
    // This check comes before the handler is removed: a press that starts too early stays
    // subscribed and counts once the video plays.
    if (!videoPlayer->IsPlaying()) return;
    // A long press goes on telling.
    skipButton->onLongPress.Remove(this, &VideoController::Skip);
    _hold = StartRoutine(FillSkip());
}

Routine VideoController::FillSkip() {
    skipImage->CrossFadeAlpha(1, fadeDuration, true);
    // With a hold of 1 second and frames of 0.25, the fill shows 0, 0.25, 0.5 and 0.75, and the
    // loop ends after the fourth frame.
    for (float held = 0; held < skipHoldDuration; held += Clock::RealFrameTime()) {
        skipImage->SetFillAmount(held / skipHoldDuration);
        co_await NextFrame();
    }
    videoPlayer->Pause();  // which ends it
    _wasSkipped = true;
    skipImage->CrossFadeAlpha(0, fadeDuration, true);
    _hold = {};
}

void VideoController::CancelSkip() {
    // Both letting go and leaving the button come here. The first call empties _hold, so the
    // second does nothing and Skip is subscribed just once. After a completed skip _hold is empty
    // too, and Skip stays unsubscribed until the next OnEnable.
    if (!_hold) return;
    StopRoutine(std::exchange(_hold, {}));
    skipImage->CrossFadeAlpha(0, fadeDuration, true);
    skipButton->onLongPress.Add(this, &VideoController::Skip);
}

COMPONENTS(VideoController)
