/*
 * Settles which folders the program uses, makes and locks them, and reads, replaces or renames
 * whole files there. For a program started as root, ActForOwnerOf has to come first, since files
 * made earlier would belong to root. When OccupyFolder finds the lock taken, it notes the folder
 * in g_others, and from then on ReplaceFile and PutAside turn back at paths below it while reading
 * goes on. System errors travel as numbers into StorageException, which works out from the path
 * which place to name.
 */
#include "engine/platform/Files.h"

#include <fcntl.h>
#include <grp.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/core/Log.h"

// A missing file counts as its folder's trouble: for "/a/b.json" that isn't there this gives "/a",
// and the file itself only when it exists but can't be both read and written.
static std::string ClosedPart(const std::string& path) {
    bool isClosed = access(path.c_str(), F_OK) == 0 && access(path.c_str(), R_OK | W_OK) != 0;
    return isClosed ? path : std::filesystem::path(path).parent_path().string();
}

StorageException::StorageException(const std::string& what, const std::string& path, int error)
    : IOException(what + ": " + std::strerror(error)),
      Place(ClosedPart(path)),
      IsFull(error == ENOSPC || error == EDQUOT) {}

// g_others stays empty until OccupyFolder fails, and ends in a slash, so that "/data/a/" doesn't
// match "/data/ab/file".
static std::string g_persistent, g_shipped = "content", g_others;

std::string OwnFolder() {
    const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    // A relative path there counts as none.
    std::string base = data && *data == '/' ? data : std::string(home ? home : "/tmp") + "/.local/share";
    return base + "/monster-client";
}
std::string PersistentFolder() { return g_persistent.empty() ? OwnFolder() : g_persistent; }
void SetPersistentFolder(std::string path) { g_persistent = std::move(path); }

// ---------------------------------------------------------------- whose they are

// The first one on the way who isn't root can exchange whatever lies below. Root when there is none.
static uid_t OwnerOnTheWay(const std::filesystem::path& path) {
    std::filesystem::path place;
    for (const auto& part : path) {
        place /= part;
        struct stat status;
        // lstat looks at a link itself, not at its target: whoever owns the link decides where it
        // leads.
        if (lstat(place.c_str(), &status) != 0) break;
        // Whom this namespace doesn't know, its root has no power over.
        bool isKnown = status.st_uid != 0 && seteuid(status.st_uid) == 0 && seteuid(0) == 0;
        // For "/home/ann/x" the walk passes "/" and "/home", both root's, and stops at "/home/ann"
        // with ann's id.
        if (isKnown) return status.st_uid;
    }
    return 0;
}

void ActForOwnerOf(const std::string& folder) {
    if (geteuid() != 0) return;
    std::error_code ignored;  // whoever makes the folder tells
    const auto path = std::filesystem::absolute(folder, ignored);
    uid_t owner = OwnerOnTheWay(path);
    // The first walk sees the path as it was given. If only root's links are on it, the second
    // follows them, as they may lead into a user's folder.
    if (owner == 0) owner = OwnerOnTheWay(std::filesystem::weakly_canonical(path, ignored));
    if (owner == 0) return;
    const passwd* person = getpwuid(owner);
    // An id without an account gets the group of the same number, and no other groups.
    const gid_t group = person ? person->pw_gid : gid_t(owner);
    // Groups go first, because a process that has given up root may no longer change them. Setting
    // the real, effective and saved ids together leaves none to return to root with.
    if ((person ? initgroups(person->pw_name, group) : setgroups(1, &group)) != 0 ||
        setresgid(group, group, group) != 0 || setresuid(owner, owner, owner) != 0)
        throw StorageException("can't act for the owner of " + folder, folder, errno);
    if (!person) return;
    // Programs that this one starts, such as a browser, look for their files there.
    setenv("HOME", person->pw_dir, true);
    setenv("USER", person->pw_name, true);
    setenv("LOGNAME", person->pw_name, true);
}

void MakeFolder(const std::string& folder) {
    std::error_code failure;
    // Asked before the folder is made, since afterwards old and new look alike. One that was there
    // keeps its mode, and so do parents made along the way: only the last folder is closed to
    // others.
    const bool isNew = !std::filesystem::exists(folder, failure);
    std::filesystem::create_directories(folder, failure);
    if (failure) throw StorageException("can't make " + folder, folder, failure.value());
    if (isNew) chmod(folder.c_str(), S_IRWXU);
}

void KeepPrivate(const std::string& folder) {
    MakeFolder(folder);
    chmod(folder.c_str(), S_IRWXU);
}

void OccupyFolder(const std::string& path) {
    try {
        std::error_code isNone;
        MakeFolder(path);
        // Another one may hold anything: it can be a disk's, or a family's.
        if (std::filesystem::equivalent(path, OwnFolder(), isNone)) KeepPrivate(path);
    } catch (const StorageException&) {  // whoever writes there tells of it
    }
    // Stays open on purpose when the lock is won: the lock lasts as long as the descriptor, and
    // the system drops it however the process ends. O_CLOEXEC keeps started programs from holding
    // it on.
    int file = open((path + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Only EWOULDBLOCK means that another one has the folder. Where the lock file can't be opened,
    // the program goes on without a lock.
    if (file >= 0 && flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        close(file);
        g_others = path + "/";
        throw InUseException("another program uses " + path);
    }
}

std::string ContentFolder() {
    // Looked for once, at the first call; a later change of the working folder doesn't alter the
    // answer.
    static const std::string found = [] {
        namespace fs = std::filesystem;
        auto isThere = [](const fs::path& place) { return fs::exists(place / "content/words.txt"); };
        if (isThere(".")) return std::string("content");
        // From "/opt/game/bin/client" it tries "/opt/game/bin", "/opt/game", "/opt" and "/".
        // Having found nothing, it ends with "/content", which need not exist.
        fs::path place = fs::canonical("/proc/self/exe").parent_path();
        while (!isThere(place) && place.has_relative_path()) place = place.parent_path();
        return (place / "content").string();
    }();
    return found;
}

// ---------------------------------------------------------------- reading and writing

std::string ShippedFolder() { return g_shipped; }
void SetShippedFolder(std::string path) { g_shipped = std::move(path); }

// write may take only a part, so the rest is offered again. The fsync belongs here: renaming a
// file whose content hasn't reached the disk could leave an empty one after a power cut. On
// failure errno tells why.
static bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(size_t(written));
    }
    return fsync(file) == 0;
}

// As a second name, so that the first one stays in its place.
static void KeepOld(const std::string& path) {
    // link doesn't replace an existing name, so the older copy goes first. Where the file system
    // has no hard links, a real copy is made; if that fails too, the save still goes on.
    std::string old = OldNameOf(path);
    if (access(path.c_str(), F_OK) != 0) return;
    unlink(old.c_str());
    std::error_code failed;
    if (link(path.c_str(), old.c_str()) != 0) std::filesystem::copy_file(path, old, failed);
}

static bool IsOthers(const std::string& path) { return !g_others.empty() && path.starts_with(g_others); }

// The content goes to a ".new" file beside the target, as rename swaps names in one step only
// within a file system. Until that step the old file stays untouched under its name.
void ReplaceFile(const std::string& path, std::string_view content, Replacing how) {
    if (IsOthers(path)) return;
    const std::string next = path + ".new";
    std::error_code ignored;  // opening tells
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    unlink(next.c_str());  // a killed program's, or a link to anything
    int file = open(next.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, how.isPrivate ? 0600 : 0644);
    bool written = file >= 0 && WriteAll(file, content);
    // Taken at once, because close and unlink below may overwrite errno.
    int error = errno;
    // A failing close spoils the save as well, but its error counts only if the writing had
    // succeeded: after a full disk, the full disk is what gets reported.
    if (file >= 0 && close(file) != 0 && std::exchange(written, false)) error = errno;
    if (written) {
        if (how.keepsOld) KeepOld(path);
        if (rename(next.c_str(), path.c_str()) == 0) return;
        error = errno;
    }
    unlink(next.c_str());
    throw StorageException("can't write " + path, path, error);
}

std::optional<std::string> ReadIfThere(const std::string& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    // Only a missing file is an ordinary answer; an empty one gives an empty string, not nullopt.
    if (file < 0 && errno == ENOENT) return std::nullopt;
    if (file < 0) throw StorageException("can't open " + path, path, errno);
    std::string content;
    char buffer[16 * 1024];
    ssize_t size;
    // Ends with size 0 at the end of the file, or below 0 after a real error; an interrupted read
    // is repeated.
    while ((size = read(file, buffer, sizeof buffer)) != 0) {
        if (size > 0)
            content.append(buffer, size_t(size));
        else if (errno != EINTR)
            break;
    }
    // Put into words before close can change errno.
    std::string reason = std::strerror(errno);
    close(file);
    if (size < 0) throw IOException("can't read " + path + ": " + reason);
    return content;
}

std::string PutAside(const std::string& path, std::string_view why) {
    if (IsOthers(path)) return path;
    namespace fs = std::filesystem;
    std::string name = path + "." + std::string(why), free = name;
    // Counts from 2, as the name without a number is the first.
    for (int number = 2; fs::exists(free); ++number) free = name + "-" + std::to_string(number);
    LogError("put aside: " + free);
    // The three parts get the same new beginning, so that a database still finds its log under the
    // new name. A part that isn't there is passed over.
    for (const char* part : {"", "-wal", "-shm"}) {
        std::error_code missing;
        fs::rename(path + part, free + part, missing);
    }
    return free;
}
