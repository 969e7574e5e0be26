// The server's own program, killed while it handles what players would hate to lose, or to pay for twice; and
// clients that are.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "data/state/UserData.h"
#include "engine/core/Clock.h"
#include "engine/platform/Files.h"
#include "net/SocketClient.h"
#include "net/packets/CachaponPacket.h"
#include "net/packets/CommonClientPacket.h"
#include "net/packets/GuildPacket.h"
#include "net/packets/ShopPacket.h"
#include "net/packets/StagePacket.h"
#include "net/records/Account.h"
#include "net/wire/Frame.h"
#include "server/Belongings.h"
#include "server/Guilds.h"
#include "server/NewPlayer.h"
#include "server/ServerTables.h"

namespace fs = std::filesystem;

namespace {

// Rounds are counted from 0 to kRounds, so there are seven of them, the first without a kill.
constexpr int kTicket = 301, kTicketPool = 4001, kRounds = 6;

// Runs the server as a process of its own over a folder of its own, and opens the same store
// itself in between. The two take turns: Start and Kill frame the time of the server, Players
// belongs outside it.
class KilledServerTest : public testing::Test {
protected:
    KilledServerTest() {
        // A run that broke off may have left its players here.
        fs::remove_all(folder);
        fs::create_directories(folder);
        SetShippedFolder(program / "published/shipped");
    }
    ~KilledServerTest() override {
        // The server has to be gone before its folder is.
        Kill();
        fs::remove_all(folder);
    }

    void Start() {
        int output[2];
        ASSERT_EQ(pipe(output), 0);
        server = fork();
        if (server == 0) {
            dup2(output[1], STDOUT_FILENO);
            execl((program / "game_server").c_str(), "game_server", folder.c_str(),
                  (program / "published").c_str(), "0", "0", nullptr);
            // Reached only if the program couldn't be started; _exit leaves without running the
            // clean-up of the test process that was copied.
            _exit(127);
        }
        // With this end still open here, a server that dies before it names its port would leave
        // the read below waiting for ever.
        close(output[1]);
        FILE* told = fdopen(output[0], "r");
        EXPECT_EQ(fscanf(told, "game server on port %d", &port), 1);
        fclose(told);
    }
    void Kill() {
        // A pid of 0 or -1 would send the signal to a whole group of processes, the test among
        // them.
        if (server <= 0) return;
        kill(server, SIGKILL);
        // Waiting makes sure that the process is really gone before Players opens its store. The
        // exchange makes a second Kill do nothing.
        waitpid(std::exchange(server, 0), nullptr, 0);
    }

    // None when the server was gone first.
    std::shared_ptr<ReturnData> Ask(const RequestInfo& request) {
        Zavel::Net::Sockets::SocketClient client("127.0.0.1", port);
        if (!client.Connect() || !client.Send(MakeFrame(request))) return nullptr;
        FrameReader frame;
        bool complete = false;
        // Returns false as soon as the frame is whole, which ends the receiving.
        client.Receive([&](std::string_view data) { return !(complete = frame.Add(data)); });
        return complete ? frame.Envelope().As<ReturnData>() : nullptr;
    }
    // The client is killed when it has sent that part of the request.
    void Leave(const RequestInfo& request, double part) {
        // Goes out of scope at the end, which closes the connection without reading an answer.
        Zavel::Net::Sockets::SocketClient client("127.0.0.1", port);
        std::string frame = MakeFrame(request);
        EXPECT_TRUE(client.Connect() && client.Send(frame.substr(0, size_t(double(frame.size()) * part))));
    }
    // Each call makes a request with a number of its own, so trying again needs the same object
    // and not a second call.
    RequestInfo Request(int purpose, WireObject what) { return {2, 0, purpose, id, 1, key, std::move(what)}; }
    // As the client does whose player wants to try again.
    int TryAgain(const RequestInfo& request) {
        auto check = Ask(Request(int(CommonClientPacket::NetSysEvt::CheckTransaction),
                                 ZVR_ClientCheckTransaction{request._RequestNumber}));
        auto known = check ? check->_ReturnObject.As<ZVRR_ClientCheckTransaction>() : nullptr;
        if (!known) return -1;
        // The server has kept the answer to this number, so the request isn't sent again.
        if (known->_Status == 0) return known->_Data->_ErrorCode;
        // Not known there, so the same request goes out with its old number.
        auto answer = Ask(request);
        return answer ? answer->_ErrorCode : -1;
    }

    // While no server runs.
    template <class Visit>
    auto Players(Visit visit) {
        // Opens store and world anew for each visit, so the visit sees what has reached the disk.
        GameTables::InUse inUse(tables);
        PlayerStore store(folder / "players.db");
        World world(store, 1);
        return visit(store, world);
    }

    const fs::path program = fs::canonical("/proc/self/exe").parent_path();
    const fs::path folder = fs::path(testing::TempDir()) / "killed";
    ServerTables tables;
    pid_t server = 0;
    int port = 0;
    int64_t id = 0;
    std::string key;
};

}  // namespace

TEST_F(KilledServerTest, WhatWasUnderWayHappensExactlyOnce) {
    ZVR_DonateGuild donation;
    Players([&](PlayerStore& store, World& world) {
        world.CatchUp();  // neighbours fill the guilds that were there before them
        id = store.NewPlayer(1);
        key = store.OpenSession(id);
        Player& player = world.PlayerOf(id);
        FillNewPlayer(player);
        player.Part<ZVRR_AccountAUTH>()._UserName = "Hazel";
        player.Part<ZVRR_AccountAUTH>()._GameStage = 50;
        int guild = Guilds(world).Found(id, "Crumbs", {})._SequenceId;
        donation = {guild, id, DateTime(world.Now()).DayOfWeek(), Guilds(world).SetsToday().front().itemId,
                    1};
        for (int item : {kTicket, int(kDiamondBalls), donation._ItemId}) AddItem(player, item, 1000);
        world.Save();
    });
    // The inner function outlives the call and so takes a copy of the item.
    auto owned = [](int item) { return [=](Player& player) { return ItemCount(player, item); }; };
    auto stage = [](Player& player) { return player.Part<ZVRR_AccountAUTH>()._GameStage; };
    // The fight's report needs the round, as each one is for the next stage: 50 in round 0, 56 in
    // round 6 and 57 for the requests after the rounds.
    struct {
        const char* name;
        int purpose;
        std::function<WireObject(int round)> what;
        std::function<int(Player&)> count;  // grows or shrinks by as much each time
    } cases[] = {
        {"a purchase", int(ShopPacket::NetSysEvt::DiamondToGold),
         [](int) { return WireObject(ZVR_CommodityTransfer{1}); }, owned(kDiamondBalls)},
        {"a draw", int(CachaponPacket::NetSysEvt::GetCachapon),
         [](int) {
             return WireObject(ZVR_Cachapon{kTicketPool, 1});
         },
         owned(kTicket)},
        {"a fight's report", int(StagePacket::NetSysEvt::GetStageReward),
         [](int round) { return WireObject(ZVR_StageGetReward(1, 50 + round, true, 1000, 1000, 1)); }, stage},
        {"a guild's donation", int(GuildPacket::NetSysEvt::DONATE_GUILD),
         [&](int) { return WireObject(donation); }, owned(donation._ItemId)},
    };
    for (auto& c : cases) {
        auto count = [&] {
            return Players([&](PlayerStore&, World& world) { return c.count(world.PlayerOf(id)); });
        };
        int before = count(), once = 0;
        int64_t takes = 0;  // milliseconds
        for (int round = 0; round <= kRounds; ++round) {
            SCOPED_TRACE(std::string(c.name) + ", round " + std::to_string(round));
            Start();
            auto request = Request(c.purpose, c.what(round));
            int64_t begin = Clock::Milliseconds();
            // The first is left in peace, to see how long it takes and what it does.
            std::thread killer([&] {
                if (round == 0) return;
                // Spreads the kills over the time the first request took: with 12 ms, round 1
                // strikes after 2 ms, round 3 after 6 and round 6 after 12, about when the answer
                // is due.
                std::this_thread::sleep_for(std::chrono::microseconds(1000 * takes * round / kRounds));
                kill(server, SIGKILL);
            });
            auto answer = Ask(request);
            // Comes before anything that can leave the test or reap the server: a thread still
            // running must not be destroyed, nor signal a pid that is already given back.
            killer.join();
            if (round == 0) {
                takes = Clock::Milliseconds() - begin;
                ASSERT_TRUE(answer);
            }
            // No answer is fine when the kill came first, but one that did come must be a success.
            if (answer) EXPECT_EQ(answer->_ErrorCode, 0);
            Kill();
            // What one request does, read from the disk after a kill right behind the answer.
            if (round == 0) once = count() - before;
            Start();
            // Has to succeed whether the killed server had finished the request or not.
            EXPECT_EQ(TryAgain(request), 0);
            Kill();
        }
        Start();
        // Half a request must have no effect, so the next one may report the same stage.
        Leave(Request(c.purpose, c.what(kRounds + 1)), 0.5);
        auto last = Request(c.purpose, c.what(kRounds + 1));
        Leave(last, 1);
        EXPECT_EQ(TryAgain(last), 0) << c.name;
        Kill();
        // If nothing changed at all, the sum below would hold with zeros.
        EXPECT_NE(once, 0) << c.name;
        // Seven rounds and the last request make kRounds + 2 = 8 effects; the tries again and the
        // half request add none.
        EXPECT_EQ(count() - before, once * (kRounds + 2)) << c.name;
    }
}
