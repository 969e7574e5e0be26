// Simple shapes that rays and taps hit, and that fights measure distances to. They don't push each other.
#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"

class Collider : public Component {
    COMPONENT(Collider, Component, field(center), field(isTrigger))

public:
    Vec3 center;  // in the object's own space, like the sizes
    bool isTrigger = false;

    // The box around it along the axes of the world.
    Bounds WorldBounds() const;
    Vec3 ClosestPointOnBounds(Vec3 point) const { return WorldBounds().ClosestPoint(point); }
    // How far along the ray it is hit, from outside.
    std::optional<float> Hit(const Ray& ray) const;

protected:
    void OnEnable() override;
    void OnDisable() override;
    // Both seen from its centre; the direction may have any length, in which the distance counts.
    virtual Vec3 HalfSize() const = 0;
    virtual std::optional<float> HitLocal(Vec3 origin, Vec3 direction) const = 0;
};

class SphereCollider : public Collider {
    COMPONENT(SphereCollider, Collider, field(radius))

public:
    float radius = 0.5f;

protected:
    Vec3 HalfSize() const override { return {radius, radius, radius}; }
    std::optional<float> HitLocal(Vec3 origin, Vec3 direction) const override;
};

// Upright; the height includes both round ends.
class CapsuleCollider : public Collider {
    COMPONENT(CapsuleCollider, Collider, field(radius), field(height))

public:
    float radius = 0.5f, height = 2;

protected:
    Vec3 HalfSize() const override { return {radius, std::max(radius, height / 2), radius}; }
    std::optional<float> HitLocal(Vec3 origin, Vec3 direction) const override;
};

class BoxCollider : public Collider {
    COMPONENT(BoxCollider, Collider, field(size))

public:
    Vec3 size{1, 1, 1};

protected:
    Vec3 HalfSize() const override { return size / 2; }
    std::optional<float> HitLocal(Vec3 origin, Vec3 direction) const override;
};

struct RayHit {
    Ref<SceneObject> object;
    Vec3 point;
    float distance;
};
// The nearest collider on one of the layers of the mask; nothing when the ray hits none.
std::optional<RayHit> CastRay(const Ray& ray, int layerMask = -1, float maxDistance = 1e9f);
