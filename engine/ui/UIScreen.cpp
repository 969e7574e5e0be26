/*
 * Keeps one process-wide record of the attached window, the screen's size and the draw hooks, and
 * ties it to two phases of the loop. In the input phase the window's events go to the pointer and
 * a new window size refits the canvases; in the draw phase the picture is built from back to
 * front. Without a window, size and drawing can be driven by hand.
 */
#include "engine/ui/UIScreen.h"

#include "engine/platform/Window.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIPointer.h"

namespace {

struct State {
    Vec2 size{1080, 1920};
    Rect safeArea;
    Window* window = nullptr;
    bool closeRequested = false;
    std::vector<std::function<void(Surface&)>> behind, inFront;
};

// Built at the first call, so code that runs during static initialisation can already use it.
State& Now() {
    static State state;
    return state;
}

void TakeInput() {
    Window* window = Now().window;
    if (!window) return;
    for (InputEvent& event : window->PollInput()) {
        if (event.kind == InputKind::CloseRequest) Now().closeRequested = true;
        if (event.kind == InputKind::Hidden) Loop::Pause(true);
        if (event.kind == InputKind::Shown) Loop::Pause(false);
        UIPointer::Feed(std::move(event));
    }
    // Set without a safe area also clears one given earlier: the whole new screen then counts as
    // safe.
    if (window->Screen().Size() != Now().size) UIScreen::Set(window->Screen().Size());
}

void Draw() {
    Window* window = Now().window;
    if (!window || !window->BeginFrame()) return;
    UIScreen::DrawOn(window->Screen());
    window->EndFrame();
}

// The events of a frame are taken before the widgets get them.
const bool g_everyFrame = Loop::On(Phase::Input,
                                   [] {
                                       TakeInput();
                                       UIPointer::Dispatch();
                                   }) &&
                          Loop::On(Phase::Draw, &Draw);

}  // namespace

Vec2 UIScreen::Size() { return Now().size; }
Rect UIScreen::SafeArea() {
    const State& now = Now();
    return now.safeArea == Rect{} ? Rect{0, 0, now.size.x, now.size.y} : now.safeArea;
}
void UIScreen::Set(Vec2 pixels, const Rect& safeArea) {
    Now().size = pixels;
    Now().safeArea = safeArea;
    // The canvases must fit before listeners hear of the change and measure them.
    for (auto& canvas : UICanvas::InOrder()) canvas->Fit();
    Changed().Raise();
}
Event<>& UIScreen::Changed() {
    static Event<> changed;
    return changed;
}

void UIScreen::Attach(Window* window) {
    Now().window = window;
    if (window) Set(window->Screen().Size());
}
Window* UIScreen::Attached() { return Now().window; }
void UIScreen::RequestClose() { Now().closeRequested = true; }
// The request is used up even when a component refuses; closing then has to be requested again.
bool UIScreen::CloseRequested() { return std::exchange(Now().closeRequested, false) && Loop::MayQuit(); }
void UIScreen::DrawBehind(std::function<void(Surface&)> draw) { Now().behind.push_back(std::move(draw)); }
void UIScreen::DrawInFront(std::function<void(Surface&)> draw) { Now().inFront.push_back(std::move(draw)); }

void UIScreen::DrawOn(Surface& surface) {
    surface.Clear({0, 0, 0, 1});
    for (auto& draw : Now().behind) draw(surface);
    UICanvas::DrawAll(surface);
    for (auto& draw : Now().inFront) draw(surface);
}
