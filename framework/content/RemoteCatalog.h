// Content that comes over the web in packages, each a label of its own. What has been downloaded is found
// like shipped content, and before it when this catalog is added first; the rest waits until its label is
// asked for:
//
//     Content::AddCatalog(std::make_unique<RemoteCatalog>(address, folder, publicKey));
//     if (co_await Content::DownloadSize("DownloadDependencies") > 0) Content::StartDownload(...);
//
// The address holds "packages.json", its signature "packages.sig", and each file under its SHA-256 digest
// (tools/publish). Nothing is kept that the signed list doesn't name.
#pragma once

#include "engine/content/Content.h"

namespace Zavel {

class RemoteCatalog : public Catalog {
public:
    RemoteCatalog(std::string address, std::string folder, std::string publicKeyXml);
    std::vector<AssetLocation> Locate(std::string_view key, std::type_index kind) const override;
    Task<int64_t> DownloadSize(std::string label) const override;
    std::shared_ptr<const Download> StartDownload(const std::string& label) override;

private:
    struct Store;
    std::shared_ptr<Store> _store;  // a running download may outlast the catalog
};

}  // namespace Zavel
