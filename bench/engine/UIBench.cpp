// What a full screen costs: drawing is measured apart, since it runs only where somebody sees it. Processor
// time should stay below 1 ms for a frame in which nothing changes, 4 ms for a full layout and 1 ms for a
// copy.
#include <benchmark/benchmark.h>

#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIScreen.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/UIText.h"

// Rows of five widgets: a frame, an icon, two texts and a button.
static SceneObject& MakeScreen(SceneObject& parent, int rows) {
    SceneObject& column = SceneObject::Create("column", parent);
    column.Add<UIRect>().Stretch();
    column.Add<UIVerticalLayout>().expandWidth = true;
    for (int i = 0; i < rows; ++i) {
        SceneObject& row = SceneObject::Create("row", column);
        row.Add<UIImage>();
        row.Add<UIHorizontalLayout>().expandHeight = true;
        SceneObject::Create("icon", row).Add<UIImage>();
        for (const char* text : {"小火龍", "Level 12 <color=#FF0000>new</color>"})
            SceneObject::Create("text", row).Add<UIText>().SetText(text);
        SceneObject& button = SceneObject::Create("button", row);
        button.Add<UIImage>();
        button.Add<UIButton>();
    }
    return column;
}

class Screen : public benchmark::Fixture {
public:
    void SetUp(const benchmark::State&) override {
        Clock::TakeOver(0);
        canvas = &SceneObject::Create("Canvas");
        canvas->Add<UICanvas>();
    }
    void TearDown(const benchmark::State&) override {
        Loop::Clear();
        Clock::GiveBack();
    }
    Ref<SceneObject> canvas;
};

BENCHMARK_F(Screen, UnchangedFrameOf500Widgets)(benchmark::State& state) {
    MakeScreen(*canvas, 100);
    Loop::Step(0.016);
    for (auto _ : state) Loop::Step(0.016);
}

BENCHMARK_F(Screen, FullLayoutOf500Widgets)(benchmark::State& state) {
    SceneObject& screen = MakeScreen(*canvas, 100);
    for (auto _ : state) UILayout::ForceRebuild(screen);
}

BENCHMARK_F(Screen, CloneAndDestroy100Widgets)(benchmark::State& state) {
    SceneObject& screen = MakeScreen(*canvas, 20);
    Loop::Step(0.016);
    for (auto _ : state) {
        Destroy(SceneObject::Clone(screen, canvas));
        FreeDestroyed();
    }
}

BENCHMARK_F(Screen, DrawingFrameOf500Widgets)(benchmark::State& state) {
    MakeScreen(*canvas, 100);
    Loop::Step(0.016);
    RenderTexture surface(64, 64);
    for (auto _ : state) UIScreen::DrawOn(surface);
}

BENCHMARK_F(Screen, HitAmong500Widgets)(benchmark::State& state) {
    MakeScreen(*canvas, 100);
    Loop::Step(0.016);
    for (auto _ : state) benchmark::DoNotOptimize(UICanvas::Hit({540, 900}));
}
