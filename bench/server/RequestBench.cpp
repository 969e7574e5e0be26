// Requests over the loopback interface, one connection each. The whole way from a packet family through the
// server to the callback should manage at least half as many as Bare: connect, send, receive and close with
// the same bytes.
#include <benchmark/benchmark.h>
#include <sys/socket.h>

#include <thread>

#include "engine/platform/StoredSettings.h"
#include "engine/scene/Loop.h"
#include "net/packets/CommonClientPacket.h"
#include "net/wire/Frame.h"
#include "server/GameServer.h"

namespace {

void Bare(benchmark::State& state) {
    const std::string request =
        MakeFrame(RequestInfo(2, 14, 21404, 1000001, 1, std::string(32, 'k'), ZVR_GetSysTicks{}));
    const std::string answer = MakeFrame(ReturnData{._ReturnObject = ZVRR_GetSysTicks{1}});
    Listener listener("bare", 0, [&](int connection) {
        std::string buffer(request.size(), '\0');
        if (recv(connection, buffer.data(), buffer.size(), MSG_WAITALL) > 0)
            Listener::Send(connection, answer);
    });
    for (auto _ : state) {
        Zavel::Net::Sockets::SocketClient client("127.0.0.1", listener.Port());
        size_t received = 0;
        client.Connect();
        client.Send(request);
        client.Receive([&](std::string_view data) { return (received += data.size()) < answer.size(); });
    }
    state.SetItemsProcessed(state.iterations());
}

struct Shell : IConnectionShell {
    bool IsOfflineMode() const override { return false; }
    ConnectionIdentity Identity() const override { return identity; }
    void SetLoading(bool) override {}
    void ShowPacketError(int) override {}
    void SetRewardRedDots(bool, bool) override {}
    void SendTasksUpdateRequest() override {}
    ConnectionIdentity identity;
};

void Whole(benchmark::State& state) {
    StoredSettings::Open("");
    GameServer server(":memory:", 0);
    Shell shell;
    shell.identity = server.BetweenRequests([](PlayerStore& store) {
        int64_t player = store.NewPlayer(1);
        return ConnectionIdentity{player, 1, store.OpenSession(player)};
    });
    auto& host = SceneObject::Create("host").Add<Zavel::ZVBehaviour>();
    host.AddController<KivoClientSocketController>(host, shell, "127.0.0.1", server.Port());
    CommonClientPacket packet;
    constexpr int kAtOnce = 16;  // as the home scene asks for its lists
    for (auto _ : state) {
        int answered = 0;
        for (int i = 0; i < kAtOnce; ++i)
            packet.SendGetSysTicksAsync([&](int code, const auto&) {
                ++answered;
                if (code != 0) state.SkipWithError("not answered");
            });
        while (answered < kAtOnce) {
            Loop::Step(0);
            std::this_thread::sleep_for(
                std::chrono::microseconds(50));  // spinning would take a processor from them
        }
    }
    state.SetItemsProcessed(state.iterations() * kAtOnce);
    Loop::Clear();
}

}  // namespace

BENCHMARK(Bare)->Unit(benchmark::kMicrosecond)->UseRealTime();
BENCHMARK(Whole)->Unit(benchmark::kMicrosecond)->UseRealTime();
