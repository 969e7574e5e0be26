// Where the program's files lie, and how it writes them.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Errors.h"

// Nothing can be kept, or read: the disk is full, or the folder doesn't let this program in.
class StorageException : public IOException {
public:
    // `path` is what was to be written or read, `error` the system's.
    StorageException(const std::string& what, const std::string& path, int error);
    const std::string Place;  // that file when it is there and closed to this user, else its folder
    const bool IsFull;        // the disk, or this user's share of it
};

// The program's own, below $XDG_DATA_HOME or ~/.local/share: one for each user of the machine.
std::string OwnFolder();
// For what lasts between runs: the program's own, unless it was given another.
std::string PersistentFolder();
void SetPersistentFolder(std::string path);  // another installation's, or a test's

// Whoever starts the program as root, with sudo, goes on as the one whose folder it is: he can read later
// what was written, and no link that he puts there leads to anything that isn't his. Comes before all that
// reads or writes there; there is no way back.
void ActForOwnerOf(const std::string& folder);

// Both make the folder where it is missing, for this user alone, and raise StorageException. KeepPrivate also
// closes one that is there: it must hold nothing but the program's own files.
void MakeFolder(const std::string& folder);
void KeepPrivate(const std::string& folder);

// A save can't be looked at now, for a reason that says nothing about it. It lies where it lay, as it was.
class UnseenSaveException : public Exception {
    using Exception::Exception;
};

// It is this program's alone until that ends, in whatever way. Raises InUseException when another one has it;
// from then on ReplaceFile and PutAside leave alone what lies there.
class InUseException : public Exception {
    using Exception::Exception;
};
void OccupyFolder(const std::string& path);

// The folder "content": where the program was started, so that another one can be tried, or else above the
// program itself.
std::string ContentFolder();

// For what comes with the program: "content", where the client was told to find it.
std::string ShippedFolder();
void SetShippedFolder(std::string path);

// Replaces the whole file, and makes its folder when that is missing. Killed at any moment, or with a full
// disk, it leaves the old content or the new one. Raises StorageException.
struct Replacing {
    bool isPrivate = false;  // readable for this user only
    bool keepsOld = false;   // under OldNameOf(path)
};
void ReplaceFile(const std::string& path, std::string_view content, Replacing how = {});
inline std::string OldNameOf(const std::string& path) { return path + ".old"; }

// None when there is no such file. Raises StorageException when this user may not open it, and IOException
// when it can't be read to its end.
std::optional<std::string> ReadIfThere(const std::string& path);

// Renames a file that can't be used, so that another can take its place: "players.db" becomes
// "players.db.why", or "players.db.why-2" when there is one already. What belongs to it, such as
// "players.db-wal", goes along. Gives its new path; a file that can't be moved stays.
std::string PutAside(const std::string& path, std::string_view why);
