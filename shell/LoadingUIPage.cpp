/*
 * Runs the start-up download while a bar and a rotation of tips fill the wait, then calls the
 * continuation it was given. Progress is shared through GameSetting::LoadingProgress, which is
 * reset before the download and read by the bar and the tip loop. A failed download ends in a
 * local popup whose button calls Download again with the same continuation, so start-up goes on
 * only after a success.
 */
#include "shell/LoadingUIPage.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/platform/Files.h"
#include "framework/ZVExtensions.h"
#include "shell/AssetsBundleSystem.h"
#include "shell/GameApplication.h"
#include "shell/GameSetting.h"

void LoadingUIPage::ReceiveMessage(const ValueList& parameters) {
    if (parameters.at(0).As<std::string>() != "DownloadDependencies") return;
    GameSetting::LoadingProgress = 0;
    Download(parameters.at(1).As<Action0>());
}

Task<> LoadingUIPage::Download(Action0 continuation) {
    constexpr int kErrorTitle = 125, kTryAgain = 9954;
    Show();
    auto system = System<AssetsBundleSystem>();
    // Holds its own copy of the continuation, because the button is pressed when this coroutine
    // has already ended.
    Action0 again = [this, continuation] { Download(continuation); };
    try {
        co_await system->DownloadDependenciesAsync();
        Hide();
        continuation();
        co_return;
    } catch (const StorageException& e) {
        LogError(std::string("download: ") + e.what());
        co_return GameApplication::Instance()->OpenLocalMessage({.title = Text(kErrorTitle),
                                                                 .content = StorageText(e),
                                                                 .button1 = Text(kTryAgain),
                                                                 .button1Callback = again});
    } catch (...) {
        // A handler can't contain co_await, so this one only logs, and the sizes are asked for
        // after the try block.
        LogError("download: " + MessageOf(std::current_exception()));
    }
    try {
        co_await system->GetDownloadSizeAsyncAssetBundle();
        co_await system->GetDownloadSizeAsyncDatabase();
    } catch (...) {
        // The network is still away: the popup shows the sizes as they were.
    }
    GameApplication::Instance()->OpenLocalMessage(
        {.title = "網路異常",
         .content = Format("The network environment is abnormal, please try again later\nData size:{0}",
                           ZVExtensions::ToPrettySize(system->LastSize(), 2)),
         .button1 = "重試",
         .button1Callback = again});
}

void LoadingUIPage::OnUpdate() {
    _bar->SetFillAmount(GameSetting::LoadingProgress);
    _progressText->SetText(Format("{0:f2}%", GameSetting::LoadingProgress * 100));
}

// Each round shuffles a copy of the tips and shows every one for five seconds, so none repeats
// within a round. Progress is looked at only between rounds: with three tips a round takes fifteen
// seconds even if the download ends in the first.
Routine LoadingUIPage::ShowTips() {
    while (GameSetting::LoadingProgress < 1 && !_slots.empty()) {
        auto order = _slots;
        Random::Shared().Shuffle(order);
        for (auto& slot : order) {
            Ref<SceneObject> card = SceneObject::Clone(slot->Holder(), _slotArea);
            card->SetActive(true);
            co_await WaitSeconds(5);
            // The card may have been destroyed during the wait.
            if (card) Destroy(*card);
        }
    }
}

COMPONENTS(Slot_Loading, LoadingUIPage)
