/*
 * Connects the real window with the ratio keeper on one lasting object that Keep creates. OnUpdate
 * watches the real size, and once it has rested hands it to the keeper and applies the answer
 * through SetResolution, which the keeper also calls itself. _size is the size wished for and
 * Actual() the real one; comparing them tells a change by the user from one asked for here.
 */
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
    // All equal, so that the first frames see no change.
    self._size = self._seen = self._last = self.Actual();
    auto& keeper = object.Add<AutoScreenAspectRatio>();
    self._keeper = keeper;
    keeper.aspectRatioWidth = float(self._size.width);
    keeper.aspectRatioHeight = float(self._size.height);
    // At an OpeningScale of 1 the window may shrink to half its opening size, at 0.5 not at all.
    float least = 0.5f / window.OpeningScale();
    keeper.minWidthPixel = int(float(self._size.width) * least);
    keeper.minHeightPixel = int(float(self._size.height) * least);
    Vec2 room = window.RoomForWindow();
    // The smaller factor, so that both sides fit the room, but at least 1, so that the opening
    // size stays allowed.
    float most =
        std::max(1.0f, std::min(room.x / float(self._size.width), room.y / float(self._size.height)));
    keeper.maxWidthPixel = int(float(self._size.width) * most);
    keeper.maxHeightPixel = int(float(self._size.height) * most);
    // Comes last: Attach computes the ratio from the fields set above and calls back into
    // SetResolution, which needs _window.
    keeper.Attach(self);
}

void DesktopWindow::SetResolution(Size size, bool fullScreen) {
    // Leaves _size alone, so the windowed size outlasts full screen.
    if (fullScreen) return _window->FillDisplay(size.width, size.height);
    _size = size;
    if (size != Actual()) _window->Resize(size.width, size.height);
    _seen = _last = Actual();
    // Still another size right after the request: the desktop may answer later, or with a size of
    // its own.
    _asked = size != _seen;
}

void DesktopWindow::OnUpdate() {
    if (FullScreen()) return;
    Size now = Actual();
    // Each change starts the wait of kRest anew, so nothing is fitted in the middle of a drag.
    if (now != std::exchange(_last, now)) _restsSince = Clock::RealTime();
    if (now == _size) {  // as it was wished
        _seen = now;
        _asked = false;
    }
    if (now == _seen || Clock::RealTime() - _restsSince < kRest) return;
    // From 1280x720 to 1280x900 only the height changed, so it leads; otherwise the width does.
    bool onlyTaller = now.width == std::exchange(_seen, now).width;  // at a corner the width counts
    // Some desktops place windows as they like; asking again would never end.
    if (std::exchange(_asked, false)) return;
    // OnMaximized reads this through GetSize, so it must be set first.
    _size = now;
    if (_window->GetExtent() == Window::Extent::Maximized) return _keeper->OnMaximized();
    // The rectangle starts at 0, 0 and these edges leave that corner in place, so Right and Bottom
    // are the new width and height.
    WindowRect fitted =
        _keeper->OnSizing(onlyTaller ? SizingEdge::Bottom : SizingEdge::Right, {0, 0, now.width, now.height});
    SetResolution({fitted.Right, fitted.Bottom}, false);
}

}  // namespace Zavel

COMPONENTS(Zavel::DesktopWindow)
