// What a screen's widgets are drawn on. A canvas without another above it covers the whole screen, whatever
// shape that has or takes; it is measured in canvas units, of which the design size always fits the screen.
//
// In the world all canvases stand 100 before the origin and 100 units are as wide as 1 in the world; a camera
// at the origin that shows CameraHeight() world units sees them exactly as they are on the screen.
#pragma once

#include "engine/ui/UIRect.h"

class Surface;

class UICanvas : public Component {
    COMPONENT(UICanvas, Component, field(order), field(designSize), field(camera))

public:
    static constexpr float kWorldScale = 0.01f, kWorldDepth = 100;

    // Canvases with a higher order are in front, and are hit first; among equals the one enabled last.
    int Order() const { return order; }
    void SetOrder(int value) { order = value; }
    Ref<Component> camera;  // for whoever places things of the world on this canvas

    // Screen pixels per canvas unit.
    float ScaleFactor() const;
    Vec2 ScreenToCanvas(Vec2 screen) const;  // from the canvas's centre
    Vec2 CanvasToScreen(Vec2 point) const;
    float CameraHeight() const;
    // Fits its rectangle to the screen.
    void Fit();

    // The enabled canvases that cover the screen, from back to front.
    static std::vector<Ref<UICanvas>> InOrder();
    // The front-most object that catches taps at a place of the screen, or none. Where nothing can be
    // pressed, a control right beside it is meant.
    static Ref<SceneObject> Hit(Vec2 screen);
    // All of them, over what the surface already shows.
    static void DrawAll(Surface& surface);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    int order = 0;
    Vec2 designSize{1080, 1920};
};
