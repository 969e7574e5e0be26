// The screen that canvases cover, and what ties a window to the frame: its input goes to the widgets, and
// everything is drawn when the window says that somebody would see it.
//
//     auto window = Window::Open({.title = "..."});
//     UIScreen::Attach(window.get());
//     while (!UIScreen::CloseRequested()) Loop::Step(seconds);
#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/core/Maths.h"

class Surface;
class Window;

class UIScreen {
public:
    // In pixels.
    static Vec2 Size();
    // What no notch or rounded corner hides; the whole screen unless set.
    static Rect SafeArea();
    // Told after each change, once the canvases fit.
    static Event<>& Changed();
    // For programs and tests without a window.
    static void Set(Vec2 pixels, const Rect& safeArea = {});

    // The window must live until it is replaced or detached by none.
    static void Attach(Window* window);
    static Window* Attached();
    // Since the last call, and no component refuses.
    static bool CloseRequested();
    // As if the player had closed the window.
    static void RequestClose();
    // Draws behind all canvases, in the order added: the cameras of the world. Once per process.
    static void DrawBehind(std::function<void(Surface&)> draw);
    static void DrawInFront(std::function<void(Surface&)> draw);
    // The world's part and all canvases, now, also without a window.
    static void DrawOn(Surface& surface);
};
