// What players wait for, with the whole client as they start it, drawn as in a window of 540 x 960. On 8
// cores without a graphics card the start page should be there after 1 s, and the home page 2 s after its
// button, also the first time; each screen should take less than 16 ms a frame, and the program less than 200
// MB after all of them, and after an hour with twenty fights. Without a graphics card its driver alone has
// some 60 MB of these. The tests leave the hour out, which takes three minutes.
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/core/Format.h"
#include "net/records/Account.h"
#include "server/PlayerStore.h"
#include "tests/play/Scripts.h"

namespace fs = std::filesystem;

namespace {

using Steady = std::chrono::steady_clock;

// Beside the program, so that each build and each user has its own.
const fs::path& Folder() {
    static const fs::path folder = fs::canonical("/proc/self/exe").parent_path() / "play-bench";
    return folder;
}

// A client that follows a script and says how far it is.
class Client {
public:
    explicit Client(const std::string& script) : _begun(Steady::now()) {
        fs::create_directories(Folder());
        std::ofstream(Folder() / "script") << "draw on\n" << script;
        fs::path program = fs::canonical("/proc/self/exe").parent_path() / "client";
        _output =
            popen(Format("ASAN_OPTIONS=detect_leaks=0 '{0}' --headless --data '{1}' --script '{2}'",
                         program.string(), (Folder() / "player").string(), (Folder() / "script").string())
                      .c_str(),
                  "r");
    }
    ~Client() {
        while (!Line().empty()) continue;
        pclose(_output);
    }
    Client(const Client&) = delete;

    // None at its end.
    std::string Line() {
        char line[4096];
        return fgets(line, sizeof line, _output) ? std::string(line) : std::string();
    }
    // Seconds since the start.
    double Until(const std::string& said) {
        for (std::string line; line != said + "\n";)
            if (line = Line(); line.empty()) throw std::runtime_error("the client never said " + said);
        return std::chrono::duration<double>(Steady::now() - _begun).count();
    }

private:
    Steady::time_point _begun;
    FILE* _output;
};

const std::string kSayHome = "say begin\n" + kLogIn + "wait MainPage_Main\n say home\n";

// Makes the player whom the others go on with.
void FirstLogIn(benchmark::State& state) {
    for (auto _ : state) {
        fs::remove_all(Folder());
        Client client(kFirstLaunch + "say begin\n" + kLogIn + "wait Pop_InputUserName\n say home\n" + kBegin);
        double begin = client.Until("begin");
        state.SetIterationTime(client.Until("home") - begin);
    }
}

void Launch(benchmark::State& state) {
    for (auto _ : state) {
        Client client("wait _buttonStart\n say start\n");
        state.SetIterationTime(client.Until("start"));
    }
}

void LogIn(benchmark::State& state) {
    for (auto _ : state) {
        Client client(kLaunch + kSayHome);
        double begin = client.Until("begin");
        state.SetIterationTime(client.Until("home") - begin);
    }
}

// So that every way is open.
void GoFar() {
    PlayerStore store(Folder() / "player/Server/players.db");
    for (int64_t id : store.Players(1)) {
        Player player(store, id);
        player.Part<ZVRR_AccountAUTH>()._GameStage = 200;
        player.Save();
    }
}

const std::string kAtHome = kLaunch + kLogIn + "wait MainPage_Main\n wait 1\n close Pop_BigGift\n",
                  kRest = "home\n wait 25\n";  // what closed pages had goes within 20 s

// All that the home page leads to.
std::vector<Way> Buttons() {
    std::vector<Way> ways;
    for (const Journey& journey : Journeys())
        std::ranges::copy_if(journey.ways, std::back_inserter(ways), &Way::IsButton);
    return ways;
}
std::string Open(const Way& way) {
    return "home\n " + way.script + "\n wait 0.4\n close Pop_SystemInstruction\n wait 0.1\n ";
}

// What each takes, and what the program then has of the machine's memory.
void Screens(benchmark::State& state) {
    GoFar();
    std::string script = kAtHome;
    std::vector<Way> ways = Buttons();
    for (const Way& way : ways) script += Open(way) + "measure 20\n wait 0.4\n";
    for (auto _ : state) {
        Client client(script + kRest + "memory\n");
        double sum = 0, slowest = 0, memory = 0;
        std::string where;
        for (const Way& way : ways) {
            double frame = std::stod(client.Line());  // milliseconds
            sum += frame;
            if (frame > slowest) slowest = frame, where = way.opens;
        }
        memory = std::stod(client.Line());
        state.SetIterationTime(sum / double(ways.size()) / 1000);
        state.counters["slowest ms"] = slowest;
        state.counters["MB"] = memory;
        state.SetLabel(where);
    }
}

// As somebody plays who looks at everything again and again, and fights in between.
void Hour(benchmark::State& state) {
    constexpr int kRounds = 4, kFights = 5;
    GoFar();
    std::string script = kAtHome;
    for (int round = 0; round < kRounds; ++round) {
        for (const Way& way : Buttons()) script += Open(way);
        for (int fight = 0; fight < kFights; ++fight)
            script += Format(
                "home\n battle {0} 1\n wait MainPage_Battle/_panelBattleLayout\n home\n "
                "call OnBeginStartBattle\n hurry on\n wait Page_BattleResult\n hurry off\n "
                "scene 002_Main\n wait MainPage_Main\n wait 1\n",
                20 + round * 45 + fight * 9);
    }
    for (auto _ : state) {
        Client client(script + kRest + "memory\n");
        state.counters["MB"] = std::stod(client.Line());
    }
}

BENCHMARK(FirstLogIn)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(Launch)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(LogIn)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(Screens)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(Hour)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
