// All that the client talks to when there is nobody else: the game server and the web side, on the loopback
// interface.
#pragma once

#include "server/GameServer.h"
#include "server/WebServer.h"

class LocalSide {
public:
    // `data` keeps the players, `published` is what the build published. Ports of 0 take free ones.
    LocalSide(const std::string& data, const std::string& published, int gamePort = 0, int webPort = 0);

    // Where a file of players was put that can't be read, so that the game could begin anew; usually empty.
    struct PutAside {
        std::string path;
        bool newer = false;  // a later version wrote it; otherwise it is damaged
    } unread;
    GameServer game;
    WebServer web;
};
