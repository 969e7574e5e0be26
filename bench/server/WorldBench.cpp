// What a player who was away for a year waits for before the first answer. It should take less than 50 ms.
#include <benchmark/benchmark.h>

#include "tests/server/WorldFixture.h"

namespace {

void AYearAway(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        OwnTables tables;  // nothing is known of them yet, as after a start
        Clock::TakeOver(DateTime(2026, 4, 1).Ticks());
        PlayerStore store(":memory:");
        auto live = [&] {
            World world(store, 1);
            world.CatchUp();
            world.Save();
        };
        live();
        Clock::Advance(365 * 24 * 60 * 60);
        state.ResumeTiming();
        live();
    }
    Clock::GiveBack();
}

}  // namespace

BENCHMARK(AYearAway)->Unit(benchmark::kMillisecond);
