// What a player who was away waits for before the first answer. However long that was, it should take less
// than 50 ms where one plays, and not much more where many do.
#include <benchmark/benchmark.h>

#include "server/Arena.h"
#include "tests/server/WorldFixture.h"

namespace {

// Who has fought in the arena gets rewards for it every day.
void Begin(World& world, Player& player) {
    FillNewPlayer(player);
    player.Part<ZVRR_AccountAUTH>()._UserName = "Mika";
    player.Part<ZVRR_AccountAUTH>()._GameStage = 100;
    player.Part<ZVFriendDetailList>()._LastRequestTime = world.Now();
    Arena(world).TeamChanged(player);
    Arena(world).FightStandIn(player.Id, 700, true);
}

void Away(benchmark::State& state) {
    int64_t days = state.range(0), players = state.range(1);
    for (auto _ : state) {
        state.PauseTiming();
        OwnTables tables;  // nothing is known of them yet, as after a start
        Clock::TakeOver(DateTime(2026, 4, 1).Ticks());
        PlayerStore store(":memory:");
        auto request = [&](int64_t begin) {
            World world(store, 1);
            world.CatchUp();
            for (; begin > 0; --begin) Begin(world, world.PlayerOf(store.NewPlayer(1)));
            world.Save();
        };
        request(players);
        Clock::Advance(double(days) * 24 * 60 * 60);
        state.ResumeTiming();
        request(0);
    }
    Clock::GiveBack();
}

}  // namespace

BENCHMARK(Away)
    ->ArgNames({"days", "players"})
    ->ArgsProduct({{1, 10, 100, 400}, {1, 70}})
    ->Unit(benchmark::kMillisecond);
