/*
 * Sets up the game and web servers; members are built in declared order, so SeeToSave returns
 * before the game server gets the players' path.
 */
#include "server/LocalSide.h"

#include "engine/platform/Files.h"

static std::string PlayersIn(const std::string& folder) {
    MakeFolder(folder);
    return folder + "/players.db";
}

LocalSide::LocalSide(const std::string& data, const std::string& published, int gamePort, int webPort)
    : trouble(SeeToSave(PlayersIn(data))),
      game(PlayersIn(data), gamePort),
      web(published + "/web", webPort) {}
