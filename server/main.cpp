// The local server as a program of its own, for clients that are started with --server.
//     game_server <folder for players> <published folder> [game port] [web port]
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>

#include "engine/platform/Files.h"
#include "server/LocalSide.h"

int main(int argc, char** argv) {
    if (argc < 3)
        return std::fputs("game_server <folder for players> <published folder> [game port] [web port]\n",
                          stderr),
               2;
    try {
        sigset_t ends;
        sigemptyset(&ends);
        sigaddset(&ends, SIGINT);
        sigaddset(&ends, SIGTERM);
        pthread_sigmask(SIG_BLOCK, &ends, nullptr);
        SetShippedFolder(std::string(argv[2]) + "/shipped");  // the game's tables
        LocalSide side(argv[1], argv[2], argc > 3 ? std::atoi(argv[3]) : 7000,
                       argc > 4 ? std::atoi(argv[4]) : 7080);
        std::printf("game server on port %d, web side at %s\n", side.game.Port(), side.web.Url("/").c_str());
        std::fflush(stdout);
        int signal;
        sigwait(&ends, &signal);
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}
