#include "server/LocalSide.h"

#include <filesystem>

#include "engine/platform/Files.h"

using Zavel::Data::DamagedDatabaseException;
using Zavel::Data::Sqlite;

static std::string PlayersIn(const std::string& folder) {
    std::filesystem::create_directories(folder);
    return folder + "/players.db";
}

static bool IsDamaged(Sqlite& file) {
    auto check = file.Query("PRAGMA quick_check(1)");
    return check.Next() && check.Text(0) != "ok";
}

static LocalSide::PutAside PutAsideUnreadable(const std::string& path) {
    bool newer = false;
    try {
        Sqlite file(path);
        newer = file.Version() > PlayerStore::kVersion;
        if (!newer && !IsDamaged(file)) return {};
    } catch (const DamagedDatabaseException&) {
    }
    return {PutAside(path, newer ? "newer" : "spoilt"), newer};
}

LocalSide::LocalSide(const std::string& data, const std::string& published, int gamePort, int webPort)
    : unread(PutAsideUnreadable(PlayersIn(data))),
      game(PlayersIn(data), gamePort),
      web(published + "/web", webPort) {}
