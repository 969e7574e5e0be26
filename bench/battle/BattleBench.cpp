// What a fight costs. Without drawing, ten against ten should run at 1,000 times real time or more. On 8
// cores without a graphics card, twelve against twelve should be drawn 60 times a second, in 16.7 ms. At 1080
// x 1920 that takes 15 to 18 ms.
#include <benchmark/benchmark.h>

#include "engine/render/Device.h"
#include "engine/ui/UIScreen.h"
#include "engine/world/Camera.h"
#include "tests/battle/Battlefield.h"

namespace {

// They strike each other for as long as somebody measures.
class Melee : public Battlefield {
public:
    Melee(int players, int enemies) {
        Model("10100_Floor_Prefab");
        Line(0, players, -1);
        Line(1, enemies, 1);
        KivoCommon::_SkillAuto = true;
        Steps(60);
    }

private:
    void Line(int team, int count, float z) {
        constexpr int kClasses[] = {123101, 123201, 123301, 123401, 123501};
        constexpr int64_t kNeverFalls = int64_t(1) << 50;
        for (int i = 0; i < count; ++i) {
            Vec3 place{0.5f * float(i % 6) - 1.25f, 0, z * float(1 + 0.5 * (i / 6))};
            KivoRoleObject& fighter = JoinReal(team, place, 12001 + i % 11, kClasses[i % 5], 40);
            fighter._HPMax = kNeverFalls;
            fighter.SetHP(kNeverFalls);
        }
    }
};

void StepsWithoutDrawing(benchmark::State& state) {
    Melee melee(10, 10);
    for (auto _ : state) melee.Steps(1);
    state.counters["times real time"] =
        benchmark::Counter(double(state.iterations()) * KivoCommon::kStepTime, benchmark::Counter::kIsRate);
}
BENCHMARK(StepsWithoutDrawing)->Unit(benchmark::kMicrosecond);

// Fighters on each side, and the width of a slim screen.
void DrawnFrame(benchmark::State& state) {
    UseDevice();
    AdoptDevice();  // drawn as in a window
    Melee melee(int(state.range(0)), int(state.range(1)));
    RenderTexture screen(int(state.range(2)), int(state.range(2)) * 16 / 9);
    UIScreen::Set(screen.Size());
    SceneObject& eye = SceneObject::Create("eye");
    eye.SetWorldPosition({0, 4.4f, -5.6f});
    eye.SetWorldRotation(Quat::Euler({38, 0, 0}));
    eye.Add<Camera>().fieldOfView = 40;
    for (auto _ : state) {
        melee.Steps(1);
        UIScreen::DrawOn(screen);
        FinishDrawing();
    }
}
BENCHMARK(DrawnFrame)
    ->Args({3, 6, 540})
    ->Args({3, 6, 1080})
    ->Args({12, 12, 540})
    ->Args({12, 12, 1080})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()  // the software driver draws in threads of its own
    ->UseRealTime();

}  // namespace
