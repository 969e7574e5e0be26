// What a crowded battlefield costs: 100 agents should take less than 1 ms of a frame.
#include <benchmark/benchmark.h>

#include "engine/world/Navigation.h"

static std::shared_ptr<NavigationMesh> MakeField() {
    Vec3 a{-8, 0, -8}, b{8, 0, -8}, c{8, 0, 8}, d{-8, 0, 8};
    return std::make_shared<NavigationMesh>(std::vector{a, c, b, a, d, c});
}

static void FrameOf100Agents(benchmark::State& state) {
    auto mesh = MakeField();
    std::vector<std::unique_ptr<NavigationAgent>> agents;
    for (int i = 0; i < 100; ++i) {
        auto& agent = agents.emplace_back(std::make_unique<NavigationAgent>(mesh));
        agent->Warp({float(i % 10) - 4.5f, 0, float(i / 10) - 4.5f});
        agent->SetEnabled(true);
    }
    int frame = 0;
    for (auto _ : state) {
        // They chase goals that move with every logic step, so nobody ever rests.
        if (frame++ % 2 == 0)
            for (int i = 0; i < 100; ++i)
                agents[size_t(i)]->SetDestination(agents[size_t(i * 37 + 50) % 100]->Position());
        mesh->Step(1 / 60.0f);
    }
}
BENCHMARK(FrameOf100Agents);

static void ObstacleThatMoves(benchmark::State& state) {
    auto mesh = MakeField();
    NavigationObstacle obstacle(mesh);
    obstacle.SetEnabled(true);
    float x = 0;
    for (auto _ : state) {
        obstacle.SetShape({x = x > 3 ? -3 : x + 0.1f, 0.2f, 0}, 0.1f, 0.4f);
        mesh->Step(1 / 60.0f);
    }
}
BENCHMARK(ObstacleThatMoves);
