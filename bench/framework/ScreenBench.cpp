// What opening a screen costs: reading its file happens once, copying it each time.
#include <benchmark/benchmark.h>

#include "engine/content/FolderCatalog.h"
#include "engine/content/ReadFile.h"
#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UICanvas.h"

class ScreenFile : public benchmark::Fixture {
public:
    void SetUp(const benchmark::State&) override {
        Clock::TakeOver(0);
        // The path is relative, so the benchmarks have to start in the folder that holds
        // "content".
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        canvas = SceneObject::Create("Canvas");
        canvas->Add<UICanvas>();
    }
    void TearDown(const benchmark::State&) override {
        Content::Clear();
        Loop::Clear();
        Clock::GiveBack();
    }
    Ref<SceneObject> canvas;
};

BENCHMARK_F(ScreenFile, Read)(benchmark::State& state) {
    // Read before the loop, so that the time is that of building from text, without the disk.
    std::string text = ReadFile("content/screens/Sample_Settings.screen");
    for (auto _ : state) BuildScreen(text, "bench", "bench");
}

BENCHMARK_F(ScreenFile, CopyAndDestroy)(benchmark::State& state) {
    auto screen = Content::Get<ObjectTemplate>("Sample_Settings");
    int widgets = 0;
    // Counted once, outside the timed loop. A plain counter is not divided by the iterations, so
    // it shows the size of the screen beside the time for one copy.
    screen->Object().Visit([&](SceneObject&) { ++widgets; });
    for (auto _ : state) {
        Destroy(SceneObject::Clone(screen->Object(), canvas));
        // No Loop::Step runs in this loop, so the destroyed copies are freed by hand; otherwise
        // they would pile up from one iteration to the next.
        FreeDestroyed();
    }
    state.counters["widgets"] = widgets;
}

BENCHMARK_F(ScreenFile, FindByFamily)(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(Content::Locate("Sample_C9F5B0-4FB56A-2D7534_Monster", typeid(Sprite)));
}
