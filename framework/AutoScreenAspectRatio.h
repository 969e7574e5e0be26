// Keeps the desktop window at a fixed width-to-height ratio while its borders are dragged, fits the picture
// to the screen in full screen, and restores the window's size afterwards.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace Zavel {

// The window as the keeper needs it; sizes are those of the picture, in pixels.
class IDesktopWindow {
public:
    struct Size {
        int width = 0, height = 0;
        bool operator==(const Size&) const = default;
    };
    virtual Size GetSize() const = 0;
    virtual Size DisplaySize() const = 0;
    virtual bool FullScreen() const = 0;
    virtual void SetResolution(Size size, bool fullScreen) = 0;

protected:
    ~IDesktopWindow() = default;
};

// Which border or corner is dragged.
enum class SizingEdge { Left = 1, Right, Top, TopLeft, TopRight, Bottom, BottomLeft, BottomRight };

struct WindowRect {
    int Left = 0, Top = 0, Right = 0, Bottom = 0;
    bool operator==(const WindowRect&) const = default;
};

class AutoScreenAspectRatio : public Component {
    COMPONENT(AutoScreenAspectRatio, Component, field(allowFullscreen), field(aspectRatioWidth),
              field(aspectRatioHeight), field(minWidthPixel), field(minHeightPixel), field(maxWidthPixel),
              field(maxHeightPixel))

public:
    bool allowFullscreen = true;
    float aspectRatioWidth = 16, aspectRatioHeight = 9;
    int minWidthPixel = 512, minHeightPixel = 512, maxWidthPixel = 2048, maxHeightPixel = 2048;
    Event<int, int, bool> m_OnResolutionChanged;  // width, height, full screen

    // The window must outlive the component.
    void Attach(IDesktopWindow& window);
    void SetAspectRatio(float width, float height, bool apply);

    // The user drags a border: what the proposed rectangle, without the border, becomes.
    WindowRect OnSizing(SizingEdge edge, WindowRect proposed);
    void OnMaximized();

protected:
    void OnUpdate() override;

private:
    void Set(IDesktopWindow::Size size, bool fullScreen);
    IDesktopWindow::Size ByHeight(int height) const;

    IDesktopWindow* _window = nullptr;
    float aspect = 16.0f / 9;
    IDesktopWindow::Size _set{-1, -1};  // the last windowed size
    IDesktopWindow::Size _display;
    bool wasFullscreenLastFrame = false;
};

}  // namespace Zavel
