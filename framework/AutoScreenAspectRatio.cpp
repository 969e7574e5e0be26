/*
 * Holds a window to one ratio of width to height. Attach connects the window and must come before
 * OnMaximized and Set; OnUpdate does nothing until then. OnSizing and OnMaximized only work out
 * and remember the windowed size in _set, while OnUpdate compares it with the window each frame,
 * applies it, and handles the change into and out of full screen. A _set with a width of -1 means
 * that no windowed size is known yet.
 */
#include "framework/AutoScreenAspectRatio.h"

namespace Zavel {

using Size = IDesktopWindow::Size;

static int Round(float value) { return int(std::nearbyint(value)); }  // half to even

Size AutoScreenAspectRatio::ByHeight(int height) const { return {Round(aspect * float(height)), height}; }

void AutoScreenAspectRatio::Attach(IDesktopWindow& window) {
    _window = &window;
    _display = window.DisplaySize();
    // Needs _window set already, or the ratio would be stored without resizing the window.
    SetAspectRatio(aspectRatioWidth, aspectRatioHeight, true);
    wasFullscreenLastFrame = window.FullScreen();
}

void AutoScreenAspectRatio::SetAspectRatio(float width, float height, bool apply) {
    aspectRatioWidth = width;
    aspectRatioHeight = height;
    aspect = width / height;
    if (apply && _window) {
        // The width stays and the height follows: 1280 wide at 16:9 becomes 720 high. The height
        // given must not be 0.
        int now = _window->GetSize().width;
        _window->SetResolution({now, Round(float(now) / aspect)}, _window->FullScreen());
    }
}

WindowRect AutoScreenAspectRatio::OnSizing(SizingEdge edge, WindowRect r) {
    int width = std::clamp(r.Right - r.Left, minWidthPixel, maxWidthPixel);
    int height = std::clamp(r.Bottom - r.Top, minHeightPixel, maxHeightPixel);
    // Height leads only when the top or bottom border is dragged; at sides and corners the width
    // does. At 16:9 a width of 1600 gives a height of 900.
    bool byHeight = edge == SizingEdge::Top || edge == SizingEdge::Bottom;
    if (byHeight)
        width = Round(float(height) * aspect);
    else
        height = Round(float(width) / aspect);
    // The corner opposite to the one that is dragged stays where it is.
    bool left = edge == SizingEdge::Left || edge == SizingEdge::TopLeft || edge == SizingEdge::BottomLeft;
    // A single border also moves a second one: dragging Top shifts Right, dragging Left shifts
    // Bottom.
    bool top = edge == SizingEdge::Top || edge == SizingEdge::TopLeft || edge == SizingEdge::TopRight;
    (left ? r.Left : r.Right) = left ? r.Right - width : r.Left + width;
    (top ? r.Top : r.Bottom) = top ? r.Bottom - height : r.Top + height;
    _set = {width, height};
    m_OnResolutionChanged(width, height, _window && _window->FullScreen());
    return r;
}

// Only remembers the size; a later OnUpdate sees that the window differs and resizes it.
void AutoScreenAspectRatio::OnMaximized() { _set = ByHeight(_window->GetSize().height); }

void AutoScreenAspectRatio::Set(Size size, bool fullScreen) {
    _window->SetResolution(size, fullScreen);
    m_OnResolutionChanged(size.width, size.height, fullScreen);
}

void AutoScreenAspectRatio::OnUpdate() {
    if (!_window) return;
    if (!allowFullscreen && _window->FullScreen())
        _window->SetResolution(_set.width > 0 ? _set : _window->GetSize(), false);
    // Asked again, because the lines above may just have left full screen.
    bool full = _window->FullScreen();
    if (full && !wasFullscreenLastFrame) {
        // The side that fills the display first decides: 4:3 on 1920x1080 gives 1440x1080, 16:9 on
        // 1920x1200 gives 1920x1080.
        bool narrower = aspect < float(_display.width) / float(_display.height);
        Set(narrower ? ByHeight(_display.height)
                     : Size{_display.width, Round(float(_display.width) / aspect)},
            true);
    } else if (!full && wasFullscreenLastFrame) {
        Set(_set.width > 0 ? _set : ByHeight(_window->GetSize().height), false);
    } else if (!full && _set.width > 0 && _window->GetSize() != _set) {
        // The size was changed from elsewhere: its height is kept and the width made to fit.
        _set = ByHeight(_window->GetSize().height);
        Set(_set, false);
    } else if (!full) {
        // Read only while windowed and settled, so _display still holds the earlier value when
        // full screen begins.
        _display = _window->DisplaySize();
    }
    wasFullscreenLastFrame = full;
}

}  // namespace Zavel

COMPONENTS(Zavel::AutoScreenAspectRatio)
