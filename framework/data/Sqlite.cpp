#include "framework/data/Sqlite.h"

#include <sqlite3.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace Zavel::Data {

Sqlite::Sqlite(const std::string& path) {
    int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX;
    if (sqlite3_open_v2(path.c_str(), &_database, flags, nullptr) != SQLITE_OK) {
        std::string reason = sqlite3_errmsg(_database);
        sqlite3_close(_database);
        throw IOException(path + ": " + reason);
    }
    sqlite3_busy_timeout(_database, 5000);
    try {
        SetUp();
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
}

void Sqlite::Close() {
    for (auto& [sql, statement] : _statements) sqlite3_finalize(statement);
    sqlite3_close(_database);
}

void Sqlite::Fail() const {
    std::string reason = std::string("database: ") + sqlite3_errmsg(_database);
    int error = sqlite3_errcode(_database);
    if (error == SQLITE_CORRUPT || error == SQLITE_NOTADB) throw DamagedDatabaseException(reason);
    throw IOException(reason);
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

void Sqlite::Transaction::Commit() {
    _file.Run("COMMIT");
    _open = false;
}
Sqlite::Transaction::~Transaction() {
    if (!_open) return;
    try {
        _file.Run("ROLLBACK");
    } catch (const std::exception& e) {
        LogError(e.what());
    }
}

}  // namespace Zavel::Data
