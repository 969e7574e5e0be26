// Lets the program's window keep the ratio that it opens with. The desktop doesn't ask before it changes a
// size, so a window whose border has come to rest is put right afterwards.
#pragma once

#include "engine/platform/Window.h"
#include "framework/AutoScreenAspectRatio.h"

namespace Zavel {

class DesktopWindow : public Component, private IDesktopWindow {
    COMPONENT(DesktopWindow, Component)

public:
    // Until the end of the program; the window must live as long.
    static void Keep(Window& window);

protected:
    void OnUpdate() override;

private:
    Size GetSize() const override { return FullScreen() ? Actual() : _size; }
    Size DisplaySize() const override;
    bool FullScreen() const override { return _window->GetExtent() == Window::Extent::FullScreen; }
    void SetResolution(Size size, bool fullScreen) override;
    Size Actual() const;

    Window* _window = nullptr;
    Ref<AutoScreenAspectRatio> _keeper;
    Size _size;         // the last one that the keeper wanted or was told
    Size _seen, _last;  // the real one: when it last rested, and in the last frame
    double _restsSince = 0;
    bool _asked = false;  // the next change is the desktop's answer to a wish of ours
};

}  // namespace Zavel
