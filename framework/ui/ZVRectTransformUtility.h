// Puts widgets over things: hit points over fighters, effects over buttons. Screens are always seen as they
// are, so only the world's camera is asked for.
#pragma once

#include "engine/ui/UIRect.h"
#include "engine/world/Camera.h"

struct ZVRectTransformUtility {
    // Where the widget's pivot is, in pixels from the lower left corner.
    static Vec2 LocalPointToScreenPoint(const UIRect& rect) { return rect.LocalToScreen({}); }

    // Where an object of the world shows, in the space of a widget; none when it lies behind the camera. The
    // offset is in the world.
    static std::optional<Vec2> WorldPointToLocalPoint(const SceneObject& object, const Camera& worldCamera,
                                                      const UIRect& rect, Vec3 offset = {}) {
        Vec3 screen = worldCamera.WorldToScreen(object.WorldPosition() + offset);
        if (screen.z < 0) return {};
        return rect.ScreenToLocal({screen.x, screen.y});
    }
};
