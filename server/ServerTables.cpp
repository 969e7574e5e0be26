/*
 * Opens the shipped database on first use and has the rounds bring its event times up to date
 * before each hand-out.
 */
#include "server/ServerTables.h"

#include <filesystem>

#include "engine/core/Errors.h"
#include "engine/platform/Files.h"

using Zavel::Data::ZVSqlite;

ZVSqlite& ServerTables::Sql() {
    if (!_sql) {
        std::string path = ShippedFolder() + "/data.db";
        if (!std::filesystem::exists(path)) throw IOException("no such database: " + path);
        auto sql = std::make_unique<ZVSqlite>(path);
        sql->Open();
        // Kept only once it is open, so the next call repeats a failed attempt.
        _sql = std::move(sql);
    }
    _rounds.Show(*_sql, DateTime::Now());
    return *_sql;
}
