// Plays a video over the whole screen, with subtitles, to players who may skip it:
//
//     auto video = co_await GameApplication::Instance()->OpenVideoController();
//     video->SetVideo("intro", AssParser::Parse(script));
//     co_await video->PrepareAsync(end);
//     co_await video->PlayAsync(end);
//     video->SetActive(false);
//
// What an error means is the caller's decision; one who gives up cancels the token.
#pragma once

#include "engine/core/Cancellation.h"
#include "framework/Names.h"
#include "framework/subtitles/SubtitlePlayer.h"
#include "framework/ui/ZVButton.h"

class VideoController : public Component {
    PANEL(VideoController, Component, field(videoPlayer), field(subtitlePlayer), field(backgroundImage),
          field(loadingGraphic), field(videoOutput), field(subtitleAreaImage), field(skipButton),
          field(skipImage), field(skipHoldDuration))

public:
    Event<Ref<VideoPlayer>, std::string> ErrorReceived;

    // The content key of a video, or its address.
    void SetVideo(std::string source, Quarn::Subtitles::AssSubtitleData subtitles);
    // Until it can play.
    Task<> PrepareAsync(CancellationToken end);
    // Until it is over, or the player has held the skip button.
    Task<> PlayAsync(CancellationToken end);
    bool WasSkipped() const { return _wasSkipped; }
    void Pause() { videoPlayer->Pause(); }
    void Stop() { videoPlayer->Stop(); }
    // The picture and the subtitles; ends with the fade.
    Task<> CrossFadeAlphaAsync(float alpha, float duration, bool ignoreTimeScale, CancellationToken end = {});

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    static constexpr float fadeDuration = 0.2f;  // seconds

    Routine ShowLoading();
    // The skip button is held: it fills, and once it is full the video ends.
    void Skip();
    Routine FillSkip();
    void CancelSkip();

    Ref<VideoPlayer> videoPlayer;
    Ref<Quarn::Subtitles::SubtitlePlayer> subtitlePlayer;
    Ref<UIImage> backgroundImage, subtitleAreaImage, skipImage;
    Ref<UIGraphic> loadingGraphic, videoOutput;
    Ref<KivoZVButton> skipButton;
    float skipHoldDuration = 1;  // seconds
    RoutineHandle _hold;
    bool _wasSkipped = false;
};
