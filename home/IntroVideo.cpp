/*
 * Tells whether the intro is due and plays its video. The mark that it is over is a stored setting
 * with the player's number in its key. Playing gives up early, with true, when subtitles or video
 * are missing, so that the caller goes on with the story.
 */
#include "home/IntroVideo.h"

#include "engine/audio/AudioSource.h"
#include "engine/platform/StoredSettings.h"
#include "framework/content/ZVAddressable.h"
#include "framework/subtitles/AssParser.h"
#include "shell/InLanguage.h"
#include "shell/Services.h"
#include "shell/VideoController.h"

static constexpr const char* kVideo = "Video/intro.webm";

static std::string IntroKey() { return "Intro_" + std::to_string(User().Id); }

bool IsIntroDue() { return User().GameStage() <= 1 && !StoredSettings::Has(IntroKey()); }
void ForgetIntro() { StoredSettings::Delete(IntroKey()); }
void EndIntro() { StoredSettings::Set(IntroKey(), 1); }

Task<bool> PlayIntroVideoAsync(CancellationSource end) {
    auto subtitles =
        co_await ZVAddressable::LoadAssetAsync<TextAsset>("Intro." + InLanguage("tw", "en", "jp") + ".ass");
    if (!subtitles || end.Token().Canceled()) co_return true;
    auto& application = *GameApplication::Instance();
    auto video = co_await application.OpenVideoController();
    if (!video) co_return true;
    video->SetVideo(KivoGameDataController::ContentAddress + kVideo,
                    Quarn::Subtitles::AssParser::Parse(subtitles->text));
    // An error cancels `end`, which breaks off the waits below; `&end` is the key by which the
    // handler is removed again.
    video->ErrorReceived.Add([end](const auto&, const auto&) mutable { end.Cancel(); }, &end);
    try {
        co_await video->PrepareAsync(end.Token());
        // Only now, so the music plays on if the video can't be prepared.
        application.MainMusic()->FadeVolume(0, 0.5f);
        co_await video->PlayAsync(end.Token());
    } catch (const TaskCanceledException&) {
        // Given up before it began.
    }
    if (!video) co_return true;
    video->ErrorReceived.Remove(&end);
    video->SetActive(false);
    co_return !video->WasSkipped();
}
