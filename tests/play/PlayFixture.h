// The client as players start it, driven by scripts, with a game server and a web side that the test owns.
//
//     Play(kFirstLaunch + kLogIn + kBegin + "expect PlayerName Hazel");
#pragma once

#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "net/records/Account.h"
#include "server/LocalSide.h"
#include "server/PlayerStore.h"
#include "tests/play/Scripts.h"

namespace fs = std::filesystem;

class PlayTest : public testing::Test {
protected:
    PlayTest() {
        fs::create_directories(folder);
        fs::copy(program / "published", folder / "published", fs::copy_options::recursive);
        SetShippedFolder(folder / "published/shipped");  // the server reads the game's tables there
        side = std::make_unique<LocalSide>(folder / "server", folder / "published");
    }
    ~PlayTest() override {
        side.reset();
        fs::remove_all(folder);
    }

    // Starts the client, does what the script says and ends it; what it printed. Without a server of ours it
    // has its own.
    std::string Play(const std::string& script, const std::string& device = "player") {
        std::string file = folder / (device + ".script");
        std::ofstream(file) << script;
        std::string server =
            side ? " --server " + std::to_string(side->game.Port()) + " " + side->web.Url("/") : "";
        // What still waits when the client ends is given up with it, and is no leak.
        std::string command = Format(
            "cd '{0}' && VERBOSE=1 ASAN_OPTIONS=detect_leaks=0 '{1}' --headless --data '{2}'{3} "
            "--script '{4}' 2>&1",
            folder.string(), (program / client).string(), (folder / device).string(), server, file);
        auto [status, output] = Run(command);
        EXPECT_EQ(status, 0) << output;
        return output;
    }
    // How it ended, and what it printed.
    static std::pair<int, std::string> Run(const std::string& command) {
        std::string output;
        FILE* running = popen(command.c_str(), "r");
        for (char part[4096]; size_t length = fread(part, 1, sizeof part, running);)
            output.append(part, length);
        return {pclose(running), output};
    }

    // What the server knows of the player after it has been started anew.
    Player Restarted(const std::string& name) {
        side.reset();
        side = std::make_unique<LocalSide>(folder / "server", folder / "published");
        store = std::make_unique<PlayerStore>(folder / "server/players.db");
        for (int64_t id : store->Players(1))
            if (Player player(*store, id); player.Part<ZVRR_AccountAUTH>()._UserName == name) return player;
        throw ArgumentException("nobody is called " + name);
    }

    const fs::path program = fs::canonical("/proc/self/exe").parent_path();
    const fs::path folder =
        fs::path(testing::TempDir()) / "play" / testing::UnitTest::GetInstance()->current_test_info()->name();
    std::string client = "client";
    std::unique_ptr<LocalSide> side;
    std::unique_ptr<PlayerStore> store;  // as it is on disk
};

// The faults that "faults" has printed, each with the line that "say" printed before it.
inline std::string FaultsIn(const std::string& output) {
    std::string faults, place;
    for (const std::string& line : Split(output, "\n")) {
        if (line.starts_with("at ")) place = line;
        if (line.starts_with("fault: ")) faults += place + ": " + line + "\n";
    }
    return faults;
}
