#include "engine/platform/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/core/Log.h"

static std::string g_persistent, g_shipped = "content", g_others;

std::string PersistentFolder() {
    if (!g_persistent.empty()) return g_persistent;
    const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    // A relative path there counts as none.
    std::string base = data && *data == '/' ? data : std::string(home ? home : "/tmp") + "/.local/share";
    return base + "/monster-client";
}
void SetPersistentFolder(std::string path) { g_persistent = std::move(path); }

void OccupyFolder(const std::string& path) {
    std::error_code ignored;  // whoever writes there tells of it
    std::filesystem::create_directories(path, ignored);
    int file = open((path + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file >= 0 && flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        close(file);
        g_others = path + "/";
        throw InUseException("another program uses " + path);
    }
}

std::string ShippedFolder() { return g_shipped; }
void SetShippedFolder(std::string path) { g_shipped = std::move(path); }

static bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(size_t(written));
    }
    return fsync(file) == 0;
}

void ReplaceFile(const std::string& path, std::string_view content, bool isPrivate) {
    if (!g_others.empty() && path.starts_with(g_others)) return;
    std::string next = path + ".new";
    std::error_code ignored;  // opening tells
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    int file = open(next.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, isPrivate ? 0600 : 0644);
    bool replaced = file >= 0 && WriteAll(file, content);
    if (file >= 0) replaced = close(file) == 0 && replaced;
    if (replaced && rename(next.c_str(), path.c_str()) == 0) return;
    std::string reason = std::strerror(errno);
    unlink(next.c_str());
    throw StorageException("can't write " + path + ": " + reason);
}

std::string PutAside(const std::string& path, std::string_view why) {
    namespace fs = std::filesystem;
    std::string name = path + "." + std::string(why), free = name;
    for (int number = 2; fs::exists(free); ++number) free = name + "-" + std::to_string(number);
    LogError("put aside: " + free);
    for (const char* part : {"", "-wal", "-shm"}) {
        std::error_code missing;
        fs::rename(path + part, free + part, missing);
    }
    return free;
}
