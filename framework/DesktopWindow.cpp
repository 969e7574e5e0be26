#include "framework/DesktopWindow.h"

#include "engine/core/Clock.h"

namespace Zavel {

static constexpr double kRest = 0.25;  // seconds

static IDesktopWindow::Size Whole(Vec2 size) { return {int(size.x), int(size.y)}; }
IDesktopWindow::Size DesktopWindow::Actual() const { return Whole(_window->Screen().Size()); }
IDesktopWindow::Size DesktopWindow::DisplaySize() const { return Whole(_window->DisplaySize()); }

void DesktopWindow::Keep(Window& window) {
    SceneObject& object = SceneObject::Create("Window");
    object.KeepAcrossScenes();
    auto& self = object.Add<DesktopWindow>();
    self._window = &window;
    self._size = self._seen = self._last = self.Actual();
    auto& keeper = object.Add<AutoScreenAspectRatio>();
    self._keeper = keeper;
    keeper.aspectRatioWidth = float(self._size.width);
    keeper.aspectRatioHeight = float(self._size.height);
    keeper.minWidthPixel = self._size.width / 2;
    keeper.minHeightPixel = self._size.height / 2;
    Size display = self.DisplaySize();
    keeper.maxWidthPixel = std::max(display.height * self._size.width / self._size.height, self._size.width);
    keeper.maxHeightPixel = std::max(display.height, self._size.height);
    keeper.Attach(self);
}

void DesktopWindow::SetResolution(Size size, bool fullScreen) {
    if (fullScreen) return _window->FillDisplay(size.width, size.height);
    _size = size;
    if (size != Actual()) _window->Resize(size.width, size.height);
    _seen = _last = Actual();
    _asked = size != _seen;
}

void DesktopWindow::OnUpdate() {
    if (FullScreen()) return;
    Size now = Actual();
    if (now != std::exchange(_last, now)) _restsSince = Clock::RealTime();
    if (now == _size) {  // as it was wished
        _seen = now;
        _asked = false;
    }
    if (now == _seen || Clock::RealTime() - _restsSince < kRest) return;
    bool taller = now.height != std::exchange(_seen, now).height;
    // Some desktops place windows as they like; asking again would never end.
    if (std::exchange(_asked, false)) return;
    _size = now;
    if (_window->GetExtent() == Window::Extent::Maximized) return _keeper->OnMaximized();
    WindowRect fitted =
        _keeper->OnSizing(taller ? SizingEdge::Bottom : SizingEdge::Right, {0, 0, now.width, now.height});
    SetResolution({fitted.Right, fitted.Bottom}, false);
}

}  // namespace Zavel

COMPONENTS(Zavel::DesktopWindow)
