// The local server as a program of its own, for clients that are started with --server.
#include <poll.h>
#include <sys/signalfd.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>

#include "engine/platform/Files.h"
#include "engine/platform/Memory.h"
#include "server/LocalSide.h"

static constexpr const char* kHelp =
    "game_server <folder for players> <published folder> [game port] [web port]\n"
    "While it runs it takes lines that make the next answer go wrong, of any operation or of the one named:\n"
    "    late <milliseconds> [operation]\n"
    "    lost [operation]             handled, but never answered\n"
    "    error <code> [operation]     instead of handling it\n"
    "    failure <code> [operation]   the same, but it answers no request; 91006 leads to the start page\n";

// Until a signal ends the program.
static void TakeLines(GameServer& server, int signals) {
    // The signals come as a descriptor, so one poll waits for them and for typed lines without a
    // handler.
    pollfd sources[] = {{signals, POLLIN, 0}, {STDIN_FILENO, POLLIN, 0}};
    std::string text;
    while (!sources[0].revents) {
        // A failed poll just goes round again; the loop ends only once the signal descriptor has
        // reported something.
        if (poll(sources, 2, -1) < 0 || !sources[1].revents) continue;
        char buffer[1024];
        ssize_t size = read(STDIN_FILENO, buffer, sizeof buffer);
        // poll skips a negative descriptor and sets its revents to 0. Without this a closed input
        // would be ready at every call, and the loop would spin; so the server runs on with no
        // terminal.
        if (size <= 0) sources[1].fd = -1;  // nobody is there
        text.append(buffer, size_t(std::max<ssize_t>(size, 0)));
        // A read may end in the middle of a line. What follows the last line break stays in text:
        // "late 5" and then "00\n" make one line.
        for (size_t end; (end = text.find('\n')) != std::string::npos; text.erase(0, end + 1)) {
            if (auto fault = GameServer::ReadFault(text.substr(0, end)))
                server.SetFault(*fault);
            else
                std::fputs(kHelp, stderr);
        }
    }
}

int main(int argc, char** argv) {
    GiveFreedMemoryBack();
    if (argc < 3) return std::fputs(kHelp, stderr), 2;
    try {
        sigset_t ends;
        sigemptyset(&ends);
        sigaddset(&ends, SIGINT);
        sigaddset(&ends, SIGTERM);
        // Must come before other threads start, because they inherit the mask. A thread without it
        // could take SIGTERM in the usual way and end the process before signalfd sees it.
        pthread_sigmask(SIG_BLOCK, &ends, nullptr);
        ActForOwnerOf(argv[1]);
        SetShippedFolder(std::string(argv[2]) + "/shipped");  // the game's tables
        LocalSide side(argv[1], argv[2], argc > 3 ? std::atoi(argv[3]) : 7000,
                       argc > 4 ? std::atoi(argv[4]) : 7080);
        std::printf("game server on port %d, web side at %s\n", side.game.Port(), side.web.Url("/").c_str());
        // Output into a pipe is buffered, so without this a program that waits for the ports might
        // not see the line.
        std::fflush(stdout);
        // Blocks until a signal; then the block is left and side is destroyed in the normal way.
        TakeLines(side.game, signalfd(-1, &ends, SFD_CLOEXEC));
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}
