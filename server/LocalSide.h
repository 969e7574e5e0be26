// All that the client talks to when there is nobody else: the game server and the web side, on the loopback
// interface.
#pragma once

#include "server/GameServer.h"
#include "server/Upkeep.h"
#include "server/WebServer.h"

class LocalSide {
public:
    // `data` keeps the players, `published` is what the build published. Ports of 0 take free ones.
    LocalSide(const std::string& data, const std::string& published, int gamePort = 0, int webPort = 0);

    const SaveTrouble trouble;  // with the players' file; usually none
    GameServer game;
    WebServer web;
};
