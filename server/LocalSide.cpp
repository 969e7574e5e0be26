#include "server/LocalSide.h"

#include <filesystem>

static std::string Folder(const std::string& path) {
    std::filesystem::create_directories(path);
    return path;
}

LocalSide::LocalSide(const std::string& data, const std::string& published, int gamePort, int webPort)
    : game(Folder(data) + "/players.db", gamePort), web(published + "/web", webPort) {}
