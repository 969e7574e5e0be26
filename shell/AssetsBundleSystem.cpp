/*
 * Measures the database and the packages, then downloads them while a loop in each frame turns the
 * bytes received into one share of the whole.
 */
#include "shell/AssetsBundleSystem.h"

#include "data/KivoGameDataController.h"
#include "engine/content/Content.h"
#include "shell/GameSetting.h"

Task<int64_t> AssetsBundleSystem::GetDownloadSizeAsyncAssetBundle() {
    co_return _packages = co_await Content::DownloadSize(_label);
}
Task<int64_t> AssetsBundleSystem::GetDownloadSizeAsyncDatabase() {
    co_return _database = co_await _data.GetDownloadSizeAsync();
}

void AssetsBundleSystem::ShowProgress(int64_t received) const {
    // Nothing to download counts as finished, which also avoids a division by zero.
    GameSetting::LoadingProgress = LastSize() > 0 ? std::min(1.0f, float(received) / float(LastSize())) : 1;
}

Task<> AssetsBundleSystem::DownloadDependenciesAsync() {
    // Both sizes are asked for again, since ShowProgress divides by their sum.
    co_await GetDownloadSizeAsyncAssetBundle();
    int64_t database = co_await GetDownloadSizeAsyncDatabase();
    if (database > 0) {
        auto download = _data.DownloadDependenciesAsync();
        while (!download.IsDone()) {
            ShowProgress(int64_t(float(database) * download.DownloadProgress()));
            co_await NextFrameTask();
        }
        co_await download.Task();
    }
    for (const auto& download : Content::StartDownload(_label)) {
        // From here on database is the sum of all that is finished: after a database of 40 and a
        // package of 10, the next package starts at 50.
        int64_t before = database;
        while (!download->done && !download->failure) {
            ShowProgress(before + download->received);
            co_await NextFrameTask();
        }
        if (download->failure) std::rethrow_exception(download->failure);
        database += download->total;
    }
    GameSetting::LoadingProgress = 1;
}
