#include <SDL.h>

#include <thread>

#include "engine/core/Errors.h"
#include "engine/core/FrameRate.h"
#include "engine/platform/StoredSettings.h"
#include "engine/platform/Window.h"
#include "engine/render/Atlas.h"
#include "engine/render/Device.h"
#include "engine/render/Painter.h"

// In the system's points.
static SDL_Rect AreaOf(int display) {
    SDL_Rect area{};
    SDL_GetDisplayUsableBounds(display, &area);
    return area;
}

// The desktop adds a frame, whose size it tells only later.
static Vec2 RoomOn(int display) {
    constexpr float kWithoutFrame = 0.93f;
    SDL_Rect area = AreaOf(display);
    return Vec2{float(area.w), float(area.h)} * kWithoutFrame;
}

namespace {

// All pixels of the window, which only it can resize.
class WholeWindow : public Surface {
public:
    WholeWindow() : Surface(1, 1) {}
    void Bind() override { BindScreen(_width, _height); }
    void Fit(SDL_Window* window) { SDL_GL_GetDrawableSize(window, &_width, &_height); }
};

class DisplayWindow : public Window {
public:
    explicit DisplayWindow(const WindowOptions& options);
    ~DisplayWindow() override;
    std::vector<InputEvent> PollInput() override;
    bool BeginFrame() override;
    void EndFrame() override;
    Surface& Screen() override { return _picture ? static_cast<Surface&>(*_picture) : _whole; }
    void Resize(int width, int height) override;
    void FillDisplay(int width, int height) override;
    Extent GetExtent() const override;
    float OpeningScale() const override { return _scale; }
    Vec2 DisplaySize() const override;
    Vec2 RoomForWindow() const override { return RoomOn(Display()) * Density(); }
    void SetTextInput(const Rect* area) override;
    void SetTitle(const std::string& title) override { SDL_SetWindowTitle(_window, title.c_str()); }

private:
    void Fit();
    void Open(const WindowOptions& options);
    void Remember() const;
    int Display() const { return std::max(0, SDL_GetWindowDisplayIndex(_window)); }
    void SwitchFullScreen(bool on) {
        SDL_SetWindowFullscreen(_window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    }
    void Translate(const SDL_Event& event, std::vector<InputEvent>& input);
    void TranslateWindow(const SDL_WindowEvent& event, std::vector<InputEvent>& input);
    bool IsPointer(SDL_FingerID finger, InputKind kind);
    // The system counts window points from the top; screens may have several pixels to a point.
    float Density() const;
    Vec2 Pixels(float x, float y) const {
        return Vec2{x * Density(), _whole.Size().y - y * Density()} - Margin();
    }
    // Between the window's edge and the picture.
    Vec2 Margin() const { return _picture ? (_whole.Size() - _picture->Size()) / 2 : Vec2{}; }

    SDL_Window* _window = nullptr;
    SDL_GLContext _context = nullptr;
    WholeWindow _whole;
    std::unique_ptr<RenderTexture> _picture;  // when it doesn't fill the window
    std::optional<SDL_FingerID> _finger;      // the one that points
    bool _hidden = false, _paced, _asLeft, _opensFull = false;
    float _scale = 1;
    std::chrono::steady_clock::time_point _begun;
};

}  // namespace

static constexpr const char *kX = "Window.X", *kY = "Window.Y", *kWidth = "Window.Width",
                            *kFullScreen = "Window.FullScreen";

// The first time in the middle. Small displays get a smaller one of the same shape.
void DisplayWindow::Open(const WindowOptions& options) {
    constexpr float kLeast = 0.5f;
    Vec2 size{float(options.width), float(options.height)}, room = RoomOn(0);
    _scale = std::min({1.0f, room.x / size.x, room.y / size.y});
    SDL_Rect place{SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, 0, 0};
    if (_asLeft && StoredSettings::GetInt(kWidth) > 0) {
        place = {StoredSettings::GetInt(kX), StoredSettings::GetInt(kY), StoredSettings::GetInt(kWidth), 1};
        int display = std::max(0, SDL_GetRectDisplayIndex(&place));  // the one that it was on may be gone
        SDL_Rect area = AreaOf(display);
        room = RoomOn(display);
        _scale = std::max(kLeast, float(place.w) / size.x);
        if (size.x * _scale > float(area.w) || size.y * _scale > float(area.h))
            _scale = std::min(room.x / size.x, room.y / size.y);
        place.x = std::clamp(place.x, area.x, area.x + area.w - int(size.x * _scale));
        bool fits = place.y >= area.y && place.y + int(size.y * _scale) <= area.y + area.h;
        if (!fits) place.y = area.y;  // where there is room for its frame, too
        _opensFull = StoredSettings::GetInt(kFullScreen) == 1;
    }
    uint32_t flags =
        SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | (options.resizable ? SDL_WINDOW_RESIZABLE : 0);
    _window = SDL_CreateWindow(options.title.c_str(), place.x, place.y, int(std::lround(size.x * _scale)),
                               int(std::lround(size.y * _scale)), flags);
}

// Without its frame, which the desktop adds again.
void DisplayWindow::Remember() const {
    if (!_asLeft) return;
    Extent extent = GetExtent();
    StoredSettings::Set(kFullScreen, int(extent == Extent::FullScreen));
    if (extent != Extent::Free) return;
    int x = 0, y = 0, width = 0, top = 0, left = 0;
    SDL_GetWindowPosition(_window, &x, &y);
    SDL_GetWindowSize(_window, &width, nullptr);
    SDL_GetWindowBordersSize(_window, &top, &left, nullptr, nullptr);
    StoredSettings::Set(kX, x - left);
    StoredSettings::Set(kY, y - top);
    StoredSettings::Set(kWidth, width);
}

DisplayWindow::DisplayWindow(const WindowOptions& options) : _paced(options.vsync), _asLeft(options.asLeft) {
    SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());  // in the desktop's own lists
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");          // a finger is told once
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // or only the end of a sentence comes
    SDL_SetHint(SDL_HINT_VIDEO_HIGHDPI_DISABLED, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO))
        throw IOException(std::string("There is no display: ") + SDL_GetError());
    // Where there is none, the library draws for nobody.
    for (std::string_view nowhere : {"offscreen", "dummy"})
        if (SDL_GetCurrentVideoDriver() == nowhere) throw IOException("There is no display.");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    Open(options);
    _context = _window ? SDL_GL_CreateContext(_window) : nullptr;
    if (!_context) throw IOException(std::string("no window with OpenGL ES 3: ") + SDL_GetError());
    SDL_GL_SetSwapInterval(options.vsync ? 1 : 0);
    SDL_StopTextInput();
    AdoptDevice();
    Fit();
}

void DisplayWindow::Fit() {
    _whole.Fit(_window);
    if (GetExtent() != Extent::FullScreen) _picture.reset();
    if (!_picture) return;
    // Another display may show the window now, such as a notebook's own.
    Vec2 size = _picture->Size(), room = _whole.Size();
    if (float scale = std::min(room.x / size.x, room.y / size.y); scale != 1)
        _picture = std::make_unique<RenderTexture>(int(std::lround(size.x * scale)),
                                                   int(std::lround(size.y * scale)));
}

// The context stays: textures outlive the window, and the program ends with it.
DisplayWindow::~DisplayWindow() {
    Remember();  // by now the frame's size is known
    SDL_HideWindow(_window);
}

// A display that shows no more frames than wanted sets the pace. But some drivers don't wait for it, and a
// hidden window has none to wait for.
bool DisplayWindow::BeginFrame() {
    SDL_DisplayMode mode{};
    SDL_GetWindowDisplayMode(_window, &mode);
    int shown = mode.refresh_rate > 0 ? mode.refresh_rate : 60, wanted = FrameRate::Limit();
    bool itsPace = shown <= wanted + wanted / 20;  // clocks differ a little
    auto frame = std::chrono::microseconds(itsPace ? 950'000 / shown : 1'000'000 / wanted);
    if (_paced) std::this_thread::sleep_until(_begun + frame);
    _begun = std::chrono::steady_clock::now();
    return !_hidden || !_captures.empty();
}

void DisplayWindow::EndFrame() {
    HandOver();
    if (_picture) {
        _whole.Clear({0, 0, 0, 1});
        Painter painter(_whole, {0, 0, _whole.Size().x, _whole.Size().y});
        painter.Draw({Margin().x, Margin().y, _picture->Size().x, _picture->Size().y},
                     Picture{.texture = _picture->Picture()});
    }
    Atlas::NextFrame();
    SDL_GL_SwapWindow(_window);
}

void DisplayWindow::Resize(int width, int height) {
    if (GetExtent() == Extent::FullScreen) SwitchFullScreen(false);
    if (GetExtent() == Extent::Maximized) SDL_RestoreWindow(_window);
    float density = Density();
    SDL_SetWindowSize(_window, int(float(width) / density), int(float(height) / density));
    Fit();
}

void DisplayWindow::FillDisplay(int width, int height) {
    if (GetExtent() != Extent::FullScreen) SwitchFullScreen(true);
    _picture = std::make_unique<RenderTexture>(width, height);
    Fit();
}

Window::Extent DisplayWindow::GetExtent() const {
    uint32_t flags = SDL_GetWindowFlags(_window);
    // A desktop has its own ways to make a window fill the display, and doesn't always say so.
    if ((flags & SDL_WINDOW_FULLSCREEN) || _whole.Size() == DisplaySize()) return Extent::FullScreen;
    return flags & SDL_WINDOW_MAXIMIZED ? Extent::Maximized : Extent::Free;
}

Vec2 DisplayWindow::DisplaySize() const {
    SDL_Rect area{};
    SDL_GetDisplayBounds(Display(), &area);
    return Vec2{float(area.w), float(area.h)} * Density();
}

float DisplayWindow::Density() const {
    int height = 1, pixels = 1;  // both now: one of them may have changed since the last event
    SDL_GetWindowSize(_window, nullptr, &height);
    SDL_GL_GetDrawableSize(_window, nullptr, &pixels);
    return float(pixels) / float(std::max(1, height));
}

void DisplayWindow::SetTextInput(const Rect* area) {
    if (!area) return SDL_StopTextInput();
    float density = Density();
    Vec2 margin = Margin();
    SDL_Rect rect{int((area->x + margin.x) / density),
                  int((_whole.Size().y - margin.y - area->Top()) / density), int(area->width / density),
                  int(area->height / density)};
    SDL_SetTextInputRect(&rect);
    if (!SDL_IsTextInputActive()) SDL_StartTextInput();
}

// Only the first finger counts, so that nobody presses two buttons at once.
bool DisplayWindow::IsPointer(SDL_FingerID finger, InputKind kind) {
    if (kind == InputKind::PointerDown && !_finger) _finger = finger;
    if (_finger != finger) return false;
    if (kind == InputKind::PointerUp) _finger.reset();
    return true;
}

static std::string KeyName(SDL_Keycode key) {
    std::string name = SDL_GetKeyName(key);
    for (char& c : name)
        if (c >= 'A' && c <= 'Z') c = char(c + 32);
    return name;
}

void DisplayWindow::TranslateWindow(const SDL_WindowEvent& event, std::vector<InputEvent>& input) {
    switch (event.event) {
        case SDL_WINDOWEVENT_MOVED:  // comes first when a desktop makes the window fill the display
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            Fit();
            Remember();
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            _finger.reset();  // that it is lifted may not be told
            input.push_back({.kind = InputKind::FocusLost});
            SDL_EnableScreenSaver();  // the computer may sleep while nobody plays
            break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            SDL_DisableScreenSaver();
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            if (!std::exchange(_hidden, true)) input.push_back({.kind = InputKind::Hidden});
            break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_SHOWN:
        case SDL_WINDOWEVENT_EXPOSED:
            if (std::exchange(_hidden, false)) input.push_back({.kind = InputKind::Shown});
            break;
        default:
            break;
    }
}

void DisplayWindow::Translate(const SDL_Event& event, std::vector<InputEvent>& input) {
    auto touch = [&](InputKind kind) {
        const SDL_TouchFingerEvent& finger = event.tfinger;
        if (!IsPointer(finger.fingerId, kind)) return;
        input.push_back({.kind = kind, .position = _whole.Size() * Vec2{finger.x, 1 - finger.y} - Margin()});
    };
    auto mouse = [&](InputKind kind, int which, int x, int y) {
        input.push_back({.kind = kind, .button = which, .position = Pixels(float(x), float(y))});
    };
    // Further buttons, such as those at a mouse's side, have no meaning here.
    auto press = [&](InputKind kind) {
        constexpr int kButtons[] = {0, 2, 1};  // SDL counts left, middle, right from 1
        int which = event.button.button - 1;
        if (which < int(std::size(kButtons))) mouse(kind, kButtons[which], event.button.x, event.button.y);
    };
    // The caret stands behind what is being converted. Some input methods tell no place (-1) before that.
    auto compose = [&](const auto& edit) {
        size_t caret = edit.start < 0 ? SIZE_MAX : size_t(edit.start + std::max(0, edit.length));
        input.push_back({.kind = InputKind::Composition, .text = edit.text, .caret = caret});
    };
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
            press(InputKind::PointerDown);
            break;
        case SDL_MOUSEBUTTONUP:
            press(InputKind::PointerUp);
            break;
        case SDL_MOUSEMOTION:
            mouse(InputKind::PointerMove, 0, event.motion.x, event.motion.y);
            break;
        case SDL_FINGERDOWN:
            touch(InputKind::PointerDown);
            break;
        case SDL_FINGERMOTION:
            touch(InputKind::PointerMove);
            break;
        case SDL_FINGERUP:
            touch(InputKind::PointerUp);
            break;
        case SDL_MOUSEWHEEL:
            mouse(InputKind::Wheel, 0, event.wheel.mouseX, event.wheel.mouseY);
            input.back().wheel = {event.wheel.preciseX, event.wheel.preciseY};
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            if (event.key.keysym.sym == SDLK_F11) {
                if (event.type == SDL_KEYDOWN && !event.key.repeat)
                    SwitchFullScreen(GetExtent() != Extent::FullScreen);
                break;
            }
            input.push_back({.kind = event.type == SDL_KEYDOWN ? InputKind::KeyDown : InputKind::KeyUp,
                             .text = KeyName(event.key.keysym.sym),
                             .repeated = event.key.repeat != 0});
            break;
        case SDL_TEXTINPUT:
            input.push_back({.kind = InputKind::Text, .text = event.text.text});
            break;
        case SDL_TEXTEDITING:
            compose(event.edit);
            break;
        case SDL_TEXTEDITING_EXT:
            compose(event.editExt);
            SDL_free(event.editExt.text);
            break;
        case SDL_WINDOWEVENT:
            TranslateWindow(event.window, input);
            break;
        case SDL_QUIT:
            input.push_back({.kind = InputKind::CloseRequest});
            break;
        default:
            break;
    }
}

std::vector<InputEvent> DisplayWindow::PollInput() {
    std::vector<InputEvent> input;
    SDL_Event event;
    if (std::exchange(_opensFull, false)) SwitchFullScreen(true);
    while (SDL_PollEvent(&event)) Translate(event, input);
    return input;
}

std::unique_ptr<Window> OpenDisplayWindow(const WindowOptions& options) {
    return std::make_unique<DisplayWindow>(options);
}
