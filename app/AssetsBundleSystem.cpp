/*
 * Downloads first the database and then the content packages, and reports both as one share in
 * GameSetting::LoadingProgress. Both sizes are asked for beforehand, as _size is what ShowProgress
 * divides by. The loops look at the downloads once a frame, and a failed package ends the whole
 * task with its exception.
 */
#include "app/AssetsBundleSystem.h"

#include "app/GameSetting.h"
#include "data/KivoGameDataController.h"
#include "engine/content/Content.h"

Task<int64_t> AssetsBundleSystem::GetDownloadSizeAsyncAssetBundle() { return Content::DownloadSize(_label); }
Task<int64_t> AssetsBundleSystem::GetDownloadSizeAsyncDatabase() { return _data.GetDownloadSizeAsync(); }

void AssetsBundleSystem::ShowProgress(int64_t received) const {
    // With 300 of 1200 bytes this is 0.25. A total of 0 counts as finished, and the cap keeps the
    // share at 1 if more arrives than was announced.
    GameSetting::LoadingProgress = _size > 0 ? std::min(1.0f, float(received) / float(_size)) : 1;
}

Task<> AssetsBundleSystem::DownloadDependenciesAsync() {
    int64_t packages = co_await GetDownloadSizeAsyncAssetBundle(),
            database = co_await GetDownloadSizeAsyncDatabase();
    _size = packages + database;
    if (database > 0) {
        auto download = _data.DownloadDependenciesAsync();
        while (!download.IsDone()) {
            // The database reports a share and not bytes, so it is converted: half of 400 bytes
            // counts as 200.
            ShowProgress(int64_t(float(database) * download.DownloadProgress()));
            co_await NextFrameTask();
        }
        co_await download.Task();
    }
    for (const auto& download : Content::StartDownload(_label)) {
        // From here on `database` is the count of bytes already finished. After 400 bytes of
        // database and a package of 500, the next package starts from 900.
        int64_t before = database;
        while (!download->done && !download->failure) {
            ShowProgress(before + download->received);
            co_await NextFrameTask();
        }
        // The loop above also ends on failure, so this has to be checked before the package is
        // counted as finished.
        if (download->failure) std::rethrow_exception(download->failure);
        database += download->total;
    }
    GameSetting::LoadingProgress = 1;
}
