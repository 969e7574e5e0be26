#include "server/LocalSide.h"

#include <filesystem>

#include "engine/core/Log.h"

using Zavel::Data::DamagedDatabaseException;
using Zavel::Data::Sqlite;

static std::string PlayersIn(const std::string& folder) {
    std::filesystem::create_directories(folder);
    return folder + "/players.db";
}

static bool IsDamaged(const std::string& path) {
    try {
        Sqlite file(path);
        auto check = file.Query("PRAGMA quick_check(1)");
        return check.Next() && check.Text(0) != "ok";
    } catch (const DamagedDatabaseException&) {
        return true;
    }
}

// Its new place, or nothing when all is well.
static std::string PutAsideIfDamaged(const std::string& path) {
    if (!IsDamaged(path)) return {};
    std::string spoilt = path + ".spoilt";
    LogError("damaged players put aside: " + spoilt);
    for (const char* part : {"", "-wal", "-shm"}) {
        std::error_code missing;
        std::filesystem::rename(path + part, spoilt + part, missing);
    }
    return spoilt;
}

LocalSide::LocalSide(const std::string& data, const std::string& published, int gamePort, int webPort)
    : spoilt(PutAsideIfDamaged(PlayersIn(data))),
      game(PlayersIn(data), gamePort),
      web(published + "/web", webPort) {}
