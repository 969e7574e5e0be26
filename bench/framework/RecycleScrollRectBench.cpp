// Refilling a list. Ten thousand rows should take no longer than twenty.
#include <benchmark/benchmark.h>

#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UICanvas.h"
#include "framework/ui/RecycleScrollRect.h"

using namespace Zavel::UI;

static UIRect& Sized(SceneObject& parent, Vec2 size) {
    UIRect& rect = SceneObject::Create("box", parent).Add<UIRect>();
    rect.SetSizeDelta(size);
    return rect;
}

static void Refill(benchmark::State& state) {
    Clock::TakeOver(0);
    SceneObject& canvas = SceneObject::Create("Canvas");
    canvas.Add<UICanvas>();
    // The view is 1,600 high and a cell 100, so 16 cells fill it. Both 20 and 10,000 rows are more
    // than it can show.
    auto& list = Sized(canvas, {1000, 1600}).Holder().Add<RecycleVerticalScrollRect>();
    UIRect& content = Sized(list.Holder(), {1000, 0});
    content.Holder().Add<UIVerticalLayout>();
    content.Holder().Add<UIContentSizeFitter>().verticalFit = UIFit::PreferredSize;
    list.content = content;
    // The template stands outside the canvas under an inactive object, so it is not itself a row
    // of the list.
    SceneObject& home = SceneObject::Create("templates");
    home.SetActive(false);
    auto& cell = Sized(home, {1000, 100}).Holder().Add<ScrollCellBase>();
    cell.Holder().Add<UILayoutElement>().SetPreferredSize({1000, 100});
    // The field is reached by its name and through an untyped address. Name and cast must follow
    // the field's declaration, as the compiler checks neither.
    const Field* source = list.Type().FindField("prefabSource");
    static_cast<RecycleScrollPrefabSource*>(source->at(&list))->prefab = cell;
    list.totalCount = int(state.range(0));
    for (auto _ : state) list.RefillCells();
    // The library may call this function several times, so each call has to leave no objects
    // behind.
    Loop::Clear();
    Clock::GiveBack();
}
BENCHMARK(Refill)->Arg(20)->Arg(10'000)->Unit(benchmark::kMicrosecond);
