#include "framework/data/Sqlite.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include "engine/core/Digest.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"

namespace Zavel::Data {

// Also with where one value ends and the next begins.
static void Digest(sqlite3_context* context, int count, sqlite3_value** values) {
    uint64_t digest = DigestOf("");
    for (sqlite3_value* value : std::span(values, size_t(count))) {
        auto* bytes = static_cast<const char*>(sqlite3_value_blob(value));
        auto size = size_t(sqlite3_value_bytes(value));
        digest = DigestOf(std::to_string(size) + " ", DigestOf({bytes, size}, digest));
    }
    sqlite3_result_int64(context, int64_t(digest));
}

// SQLite lets others read what it makes, and a file's companions follow the file. One that is there is left
// alone: closing it would end the locks of whoever has it open in this program.
static void MakePrivate(const std::string& path) {
    if (path == ":memory:") return;
    int file = open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file >= 0) close(file);
}

Sqlite::Sqlite(const std::string& path, Use use) : _path(path) {
    if (use == ToChange) MakePrivate(path);
    int flags = SQLITE_OPEN_FULLMUTEX |
                (use == ToRead ? SQLITE_OPEN_READONLY : SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE);
    try {
        if (sqlite3_open_v2(path.c_str(), &_database, flags, nullptr) != SQLITE_OK) Fail();
        sqlite3_busy_timeout(_database, 5000);
        constexpr int kAlwaysTheSame = SQLITE_UTF8 | SQLITE_DETERMINISTIC | SQLITE_INNOCUOUS;
        sqlite3_create_function(_database, "digest", -1, kAlwaysTheSame, nullptr, &Digest, nullptr, nullptr);
        if (use == ToChange) SetUp();
    } catch (...) {
        Close();
        throw;
    }
}

void Sqlite::SetUp() {
    Run("PRAGMA journal_mode = WAL");
    // With less the last changes would be lost when the power fails. It takes a quarter of a millisecond for
    // each on an SSD, and some on a disk that turns.
    Run("PRAGMA synchronous = FULL");
    Run("PRAGMA secure_delete = ON");  // what has told a password goes for good
}

void Sqlite::Close() {
    for (auto& [sql, statement] : _statements) sqlite3_finalize(statement);
    sqlite3_close(_database);
}

void Sqlite::Fail() const {
    std::string reason = _path + ": " + sqlite3_errmsg(_database);
    int details = sqlite3_extended_errcode(_database), code = details & 0xff;
    bool diskGoesBad = details == SQLITE_IOERR_READ || details == SQLITE_IOERR_SHORT_READ;
    // A byte in its head says so, which nobody writes there.
    bool forbidsWriting = code == SQLITE_READONLY && sqlite3_db_readonly(_database, "main") == 1 &&
                          access(_path.c_str(), W_OK) == 0;
    // So does one that no version of SQLite has written, which counts as a wrong statement otherwise.
    bool isOfNoKind = code == SQLITE_ERROR && reason.ends_with("unsupported file format");
    if (diskGoesBad || forbidsWriting || isOfNoKind) throw DamagedDatabaseException(reason);
    switch (code) {
        case SQLITE_CORRUPT:
        case SQLITE_NOTADB:
            throw DamagedDatabaseException(reason);
        case SQLITE_FULL:
        case SQLITE_IOERR:  // a full disk, when it is the file beside the database that finds no room
        case SQLITE_READONLY:
        case SQLITE_CANTOPEN:
            throw StorageException(reason, _path,
                                   code == SQLITE_FULL ? ENOSPC : sqlite3_system_errno(_database));
        case SQLITE_BUSY:  // another program writes it, or the disk of another machine knows no locks
        case SQLITE_PROTOCOL:
            throw StorageException(reason, _path, EBUSY);
        default:
            throw IOException(reason);
    }
}

sqlite3_stmt* Sqlite::Prepare(std::string_view sql) {
    auto [it, added] = _statements.try_emplace(std::string(sql));
    if (added && sqlite3_prepare_v3(_database, sql.data(), int(sql.size()), SQLITE_PREPARE_PERSISTENT,
                                    &it->second, nullptr) != SQLITE_OK) {
        _statements.erase(it);
        Fail();
    }
    return it->second;
}

void Sqlite::Bind(sqlite3_stmt* statement, int place, int64_t value) {
    if (sqlite3_bind_int64(statement, place, value) != SQLITE_OK) Fail();
}
void Sqlite::Bind(sqlite3_stmt* statement, int place, std::string_view value) {
    if (sqlite3_bind_text(statement, place, value.data(), int(value.size()), SQLITE_TRANSIENT) != SQLITE_OK)
        Fail();
}
void Sqlite::Bind(sqlite3_stmt* statement, int place, const Blob& value) {
    if (sqlite3_bind_blob(statement, place, value.bytes.data(), int(value.bytes.size()), SQLITE_TRANSIENT) !=
        SQLITE_OK)
        Fail();
}

Sqlite::Rows::~Rows() {
    sqlite3_reset(_statement);
    sqlite3_clear_bindings(_statement);
}

bool Sqlite::Rows::Next() {
    int result = sqlite3_step(_statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE) _file.Fail();
    return result == SQLITE_ROW;
}

int64_t Sqlite::Rows::Int(int column) const { return sqlite3_column_int64(_statement, column); }
std::string Sqlite::Rows::Text(int column) const {
    auto* bytes = static_cast<const char*>(sqlite3_column_blob(_statement, column));
    return bytes ? std::string(bytes, size_t(sqlite3_column_bytes(_statement, column))) : std::string();
}

// It stands there twice: a damaged one would otherwise pass for that of another program.
static constexpr const char* kVersionPlaces[] = {"PRAGMA user_version", "PRAGMA application_id"};

int Sqlite::Version() {
    int versions[2];
    for (int i = 0; i < 2; ++i) {
        auto version = Query(kVersionPlaces[i]);
        version.Next();
        versions[i] = int(version.Int(0));
    }
    if (versions[1] != 0 && versions[0] != versions[1])  // the first files had it once
        throw DamagedDatabaseException(_path + " has two versions");
    return versions[0];
}
void Sqlite::SetVersion(int version) {
    for (const char* place : kVersionPlaces) Run(place + (" = " + std::to_string(version)));
}

void Sqlite::CopyTo(const std::string& path) {
    const std::string next = path + ".new";
    auto remove = [](const std::string& file) { unlink(file.c_str()); };
    remove(next);
    MakePrivate(next);
    try {
        Run("VACUUM INTO ?", next);
    } catch (...) {
        remove(next);  // or it would take the room that there is too little of
        throw;
    }
    // Changes of the file that was there before are none of this one's.
    for (const char* part : {"-wal", "-shm"}) remove(path + part);
    int file = open(next.c_str(), O_RDONLY | O_CLOEXEC);
    bool copied = file >= 0 && fsync(file) == 0 && rename(next.c_str(), path.c_str()) == 0;
    int error = errno;
    if (file >= 0) close(file);
    if (!copied) throw StorageException("can't write " + path, path, error);
}

void Sqlite::Transaction::Commit() {
    _file.Run("COMMIT");
    _open = false;
}
Sqlite::Transaction::~Transaction() {
    // Some failures, such as a full disk, have taken it back already.
    if (!_open || sqlite3_get_autocommit(_file._database)) return;
    try {
        _file.Run("ROLLBACK");
    } catch (const std::exception& e) {
        LogError(e.what());
    }
}

}  // namespace Zavel::Data
