/*
 * Finds content in a local folder and downloads packages into it by label. A download fetches the
 * list, checks its signature, compares the local files with the listed digests, fetches those that
 * differ, removes what the list no longer names and scans the folder again. These steps are
 * coroutines sharing one Store, and they report through a Download: the bytes received, then
 * either done or a failure. DownloadSize takes the same steps as far as the comparison and adds up
 * the sizes.
 */
#include "framework/content/RemoteCatalog.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/content/FolderCatalog.h"
#include "engine/platform/Files.h"
#include "framework/io/ZVFile.h"
#include "framework/security/Digests.h"
#include "framework/security/Signature.h"
#include "framework/web/ZVWebRequest.h"

namespace fs = std::filesystem;

namespace Zavel {

using Net::ZVWebRequest;
using Security::ZVSHA256;

namespace {

constexpr int kListTimeout = 5000, kFileTimeout = 400'000;  // milliseconds
constexpr int kKeyBits = 2048;

struct File {
    std::string name, digest;  // the name with the folders inside its package
    int64_t size = 0;
};

// A file that doesn't exist gives no digest, so it never matches a listed SHA-256 and counts as
// missing.
std::string DigestOf(const fs::path& file) {
    return fs::exists(file) ? IO::ZVFile(file.parent_path(), file.filename()).GetSHA256() : std::string();
}

// A name that would leave the package's folder is no name.
void CheckName(const fs::path& name) {
    // Normalizing first exposes detours: "a/../../b" becomes "../b" and is refused, while "a/../b"
    // becomes "b" and passes.
    bool leaves = name.empty() || name.is_absolute() || *name.lexically_normal().begin() == "..";
    if (leaves) throw FormatException("a package can't hold a file \"" + name.string() + "\"");
}

// What the list says of a label; nothing when it doesn't know it.
std::vector<File> ReadList(const std::string& json, const std::string& label) {
    std::vector<File> files;
    auto packages = nlohmann::json::parse(json);
    if (!packages.contains(label)) return files;
    for (const auto& entry : packages.at(label)) {
        files.push_back({entry.at("name"), entry.at("sha256"), entry.at("size")});
        // One bad name rejects the label's whole list, before a path is built from any of its
        // names.
        CheckName(files.back().name);
    }
    return files;
}

// Files that a newer package has dropped.
void RemoveOthers(const fs::path& folder, const std::vector<File>& files) {
    // Collected first and removed afterwards, because the standard leaves open what a directory
    // iterator shows of changes made during its walk. Only regular files are taken; folders left
    // empty stay.
    std::vector<fs::path> others;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        auto isHere = [&](const File& file) { return folder / file.name == entry.path(); };
        if (entry.is_regular_file() && std::none_of(files.begin(), files.end(), isHere))
            others.push_back(entry.path());
    }
    for (const auto& other : others) fs::remove(other);
}

}  // namespace

struct RemoteCatalog::Store {
    std::string address, folder, publicKey;
    std::unique_ptr<FolderCatalog> downloaded;

    // Replaces the catalog that Locate asks, so it has to run again after files have changed.
    void Scan() {
        fs::create_directories(folder);
        downloaded = std::make_unique<FolderCatalog>(folder);
    }
    fs::path FolderOf(const std::string& label) const { return fs::path(folder) / label; }

    // Static, with a shared_ptr of its own, like the other coroutines here: the Store then lives
    // through the waits even if the catalog is destroyed.
    static Task<std::vector<File>> FindFiles(std::shared_ptr<const Store> store, std::string label) {
        auto json = co_await ZVWebRequest::LoadWebDataAsync<std::string>(store->address + "/packages.json",
                                                                         kListTimeout)
                        .Task();
        auto signature =
            co_await ZVWebRequest::LoadWebDataAsync<Bytes>(store->address + "/packages.sig", kListTimeout)
                .Task();
        // Checked before the text is parsed. The signature covers the digests in the list, which
        // is why the single files need none of their own.
        if (!Security::Signature::VerifySignature_SHA256(ZVSHA256::GetSHA256Hash_String(json), signature,
                                                         store->publicKey, kKeyBits))
            throw ArgumentException("the list of packages has a wrong signature");
        co_return ReadList(json, label);
    }

    // Those that aren't here yet, or no longer the same.
    static Task<std::vector<File>> FindMissing(std::shared_ptr<const Store> store, std::string label,
                                               std::vector<File> files) {
        // The job gets its own folder path and file list, so it uses nothing of the Store while it
        // reads and hashes. What remains in the list is absent or has changed.
        co_return co_await Run([folder = store->FolderOf(label), files = std::move(files)]() mutable {
            std::erase_if(files,
                          [&](const File& file) { return DigestOf(folder / file.name) == file.digest; });
            return files;
        });
    }

    static Task<> Fetch(std::shared_ptr<const Store> store, File file, fs::path target,
                        std::shared_ptr<Download> download) {
        auto request =
            ZVWebRequest::LoadWebDataAsync<Bytes>(store->address + "/" + file.digest, kFileTimeout);
        // Updated once a frame from the request's progress: with 1000 bytes received before and a
        // file of 400 that is half loaded, it shows 1200.
        for (int64_t before = download->received; !request.IsDone(); co_await NextFrameTask())
            download->received = before + int64_t(double(file.size) * request.DownloadProgress());
        Bytes data = co_await request.Task();
        // Compared before anything is written, so a wrong or broken download leaves the file
        // already there as it was.
        if (ZVSHA256::GetSHA256HashString_Byte(data) != file.digest)
            throw IOException("the downloaded " + file.name + " is not the one that the list names");
        ReplaceFile(target, TextOf(data));
    }

    static Task<> DownloadAll(std::shared_ptr<Store> store, std::string label,
                              std::shared_ptr<Download> download) {
        // StartDownload doesn't wait for this task, so a failure has to reach the caller through
        // the Download.
        try {
            std::vector<File> files = co_await FindFiles(store, label);
            std::vector<File> missing = co_await FindMissing(store, label, files);
            for (const File& file : missing) download->total += file.size;
            int64_t received = 0;
            for (const File& file : missing) {
                // Files are put in place one by one. After a failure halfway, the next attempt
                // finds those digests matching and fetches only the rest.
                co_await Fetch(store, file, store->FolderOf(label) / file.name, download);
                // Sets the exact sum, since the last progress seen in Fetch may lie below the
                // file's full size.
                download->received = received += file.size;
            }
            // Reached only when every missing file has arrived, so a failed download removes
            // nothing. A label absent from the list has no files, which empties its folder.
            if (fs::exists(store->FolderOf(label))) RemoveOthers(store->FolderOf(label), files);
            store->Scan();
            // Set after the scan, so whoever sees it can already locate the new files.
            download->done = true;
        } catch (...) {
            download->failure = std::current_exception();
        }
    }
};

RemoteCatalog::RemoteCatalog(std::string address, std::string folder, std::string publicKeyXml)
    : _store(std::make_shared<Store>(std::move(address), std::move(folder), std::move(publicKeyXml))) {
    _store->Scan();
}

std::vector<AssetLocation> RemoteCatalog::Locate(std::string_view key, std::type_index kind) const {
    return _store->downloaded->Locate(key, kind);
}

Task<int64_t> RemoteCatalog::DownloadSize(std::string label) const {
    // A copy for the coroutine, which must not reach through the catalog itself after a wait.
    std::shared_ptr<const Store> store = _store;
    int64_t size = 0;
    for (const File& file :
         co_await Store::FindMissing(store, label, co_await Store::FindFiles(store, label)))
        size += file.size;
    co_return size;
}

std::shared_ptr<const Download> RemoteCatalog::StartDownload(const std::string& label) {
    auto download = std::make_shared<Download>();
    Store::DownloadAll(_store, label, download);
    return download;
}

}  // namespace Zavel
