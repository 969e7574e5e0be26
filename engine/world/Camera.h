// Sees the world from where its object stands, looking along its forward direction. It draws behind the
// screen's canvases, or into a texture that a raw image shows:
//
//     camera.target = std::make_shared<RenderTexture>(1080, 1080);
//     rawImage.texture = camera.target->Picture();
//
// A camera over the screens, left at the origin, shows what stands on their widgets, such as an effect at a
// button's world position, in front of all canvases.
#pragma once

#include <optional>

#include "engine/render/WorldPainter.h"
#include "engine/scene/SceneObject.h"

class UIRect;

struct Ray {
    Vec3 origin, direction;  // of length 1
    Vec3 At(float distance) const { return origin + direction * distance; }
};

class Camera : public Component {
    COMPONENT(Camera, Component, field(fieldOfView), field(nearPlane), field(farPlane), field(cullingMask),
              field(depth), field(background), field(overScreens))

public:
    float fieldOfView = 60;  // degrees from bottom to top
    float nearPlane = 0.1f, farPlane = 1000;
    int cullingMask = -1;          // one bit for each layer that it sees
    int depth = 0;                 // the lower one draws first
    Color background{0, 0, 0, 0};  // see-through: what lower cameras drew stays
    Texture backdrop;  // fills its view behind all that it sees, such as a scene that stands still
    Lighting light;
    std::shared_ptr<RenderTexture> target;  // none: the screen
    bool overScreens = false;

    // The lowest enabled one that shows on the screen; none when there is no such camera.
    static Ref<Camera> Main();

    // The pixels it fills.
    Vec2 ViewSize() const;
    // x and y in pixels from the lower left corner, z the distance along its view: below 0 it lies behind.
    Vec3 WorldToScreen(Vec3 point) const;
    Vec3 ScreenToWorld(Vec3 screen) const;
    Ray ScreenRay(Vec2 screen) const;

    bool Sees(const SceneObject& object) const { return cullingMask >> (object.layer & 31) & 1; }
    void Draw(Surface& surface) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    // Half the height of what it sees at a distance of 1.
    float HalfHeight() const;
    bool SeesAnything() const;
};
