// The program's window, or its stand-in without a display, which draws only when somebody asks for a picture.
// A frame:
//
//     for (const InputEvent& event : window.PollInput()) ...
//     if (window.BeginFrame()) {   // false: nobody would see it, so nothing needs drawing
//         ... paint on window.Screen() ...
//         window.EndFrame();       // shows it, and waits for the display
//     }
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/render/Surface.h"

enum class InputKind : uint8_t {
    PointerDown,
    PointerMove,
    PointerUp,  // mouse and first finger alike; further fingers aren't told
    Wheel,
    KeyDown,
    KeyUp,
    Text,         // finished text
    Composition,  // text that an input method is still working on; empty when it ends
    FocusLost,
    Hidden,  // minimised, for one
    Shown,
    CloseRequest,
};

struct InputEvent {
    InputKind kind;
    int button = 0;         // 0 left, 1 right, 2 middle; others aren't told
    Vec2 position;          // screen pixels from the lower left corner
    Vec2 wheel;             // notches; above 0: to the right, and away from the user
    std::string text;       // keys by lower-case name: "a", "return", "left shift"
    size_t caret = 0;       // in a composition, by characters
    bool repeated = false;  // a key that is held down
};

struct WindowOptions {
    std::string title;
    int width = 540, height = 960;
    bool resizable = true, vsync = true;
    bool headless = false;
    bool asLeft = false;  // where and as large as the player left it, also in full screen (StoredSettings)
};

class Window {
public:
    // Raises IOException when there is no display.
    static std::unique_ptr<Window> Open(const WindowOptions& options);
    virtual ~Window() = default;

    virtual std::vector<InputEvent> PollInput() = 0;
    virtual bool BeginFrame() = 0;
    virtual void EndFrame() = 0;
    virtual Surface& Screen() = 0;
    // In pixels. A maximised or full-screen window becomes an ordinary one.
    virtual void Resize(int width, int height) = 0;
    // Full screen, with a picture of that size in its middle. Players switch it on and off with F11.
    virtual void FillDisplay(int width, int height) { Resize(width, height); }
    enum class Extent { Free, Maximized, FullScreen };
    virtual Extent GetExtent() const { return Extent::Free; }
    // How many times as large as asked for it has opened.
    virtual float OpeningScale() const { return 1; }
    // Of the display that it is on, in pixels.
    virtual Vec2 DisplaySize() const = 0;
    // Hands over the picture of the next frame, before EndFrame returns.
    void Capture(std::function<void(const Image&)> taken) { _captures.push_back(std::move(taken)); }
    // While text is typed: where it appears, so that an input method can open beside it. None ends typing.
    virtual void SetTextInput(const Rect* area) = 0;
    virtual void SetTitle(const std::string& title) = 0;
    // The largest picture beside which the desktop's bars and the window's frame still have room.
    virtual Vec2 RoomForWindow() const { return DisplaySize(); }

protected:
    void HandOver();
    std::vector<std::function<void(const Image&)>> _captures;
};
