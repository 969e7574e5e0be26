// Downloads what is missing or outdated on this device, the database first and then the content packages, and
// shows both as one progress in GameSetting::LoadingProgress.
#pragma once

#include "framework/Names.h"
#include "framework/ServiceHost.h"

class KivoGameDataController;

class AssetsBundleSystem : public SystemBase {
public:
    AssetsBundleSystem(KivoGameDataController& data, std::string label)
        : _data(data), _label(std::move(label)) {}

    // In bytes.
    Task<int64_t> GetDownloadSizeAsyncAssetBundle();
    Task<int64_t> GetDownloadSizeAsyncDatabase();
    // Of both together, as it was when it could be asked for last.
    int64_t LastSize() const { return _packages + _database; }
    // Fails with the download's error.
    Task<> DownloadDependenciesAsync();

protected:
    void Initialize() override {}

private:
    void ShowProgress(int64_t received) const;
    KivoGameDataController& _data;
    const std::string _label;
    int64_t _packages = 0, _database = 0;
};
