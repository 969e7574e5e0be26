/*
 * Picks between a real window and one that draws into a texture without a display. The latter
 * starts a frame only while a capture waits, and ends it by handing the picture to whoever asked.
 */
#include "engine/platform/Window.h"

std::unique_ptr<Window> OpenDisplayWindow(const WindowOptions& options);

void Window::HandOver() {
    if (_captures.empty()) return;
    Image image = Screen().ReadPixels();
    // The list is emptied before the calls, so a callback may ask for another capture: that one
    // waits for the next frame.
    for (auto& taken : std::exchange(_captures, {})) taken(image);
}

namespace {

class HeadlessWindow : public Window {
public:
    explicit HeadlessWindow(const WindowOptions& options) { Resize(options.width, options.height); }
    std::vector<InputEvent> PollInput() override { return {}; }
    bool BeginFrame() override { return !_captures.empty(); }
    void EndFrame() override { HandOver(); }
    Surface& Screen() override { return *_screen; }
    void Resize(int width, int height) override { _screen = std::make_unique<RenderTexture>(width, height); }
    Vec2 DisplaySize() const override { return {1920, 1080}; }
    void SetTextInput(const Rect*) override {}
    void SetTitle(const std::string&) override {}

private:
    std::unique_ptr<RenderTexture> _screen;
};

}  // namespace

std::unique_ptr<Window> Window::Open(const WindowOptions& options) {
    if (options.headless) return std::make_unique<HeadlessWindow>(options);
    return OpenDisplayWindow(options);
}
