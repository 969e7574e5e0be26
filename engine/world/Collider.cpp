/*
 * Finds the first collider that a ray meets, and uses this to pick objects under a tap. CastRay
 * goes through the enabled colliders, Hit carries the ray into the object's own space, and each
 * shape solves it there in HitLocal. Rays that start inside a shape don't hit it.
 */
#include "engine/world/Collider.h"

#include "engine/ui/UIPointer.h"
#include "engine/world/Visible.h"

using HitDistance = std::optional<float>;

// Taps that hit no widget go to the first thing that a camera of the screen sees there.
static const bool g_picked = [] {
    UIPointer::SetWorldPicker([](Vec2 screen) -> Ref<SceneObject> {
        auto cameras = Visible::cameras.All();
        // Highest depth first, the reverse of drawing, so the picture on top gets the tap. If its
        // ray meets nothing, the next camera is tried.
        std::stable_sort(cameras.begin(), cameras.end(),
                         [](auto& a, auto& b) { return a->depth > b->depth; });
        for (auto& camera : cameras)
            if (!camera->target && !camera->overScreens)
                if (auto hit = CastRay(camera->ScreenRay(screen), camera->cullingMask)) return hit->object;
        return {};
    });
    return true;
}();

void Collider::OnEnable() { Visible::colliders.Add(*this); }
void Collider::OnDisable() { Visible::colliders.Remove(*this); }

Bounds Collider::WorldBounds() const {
    return BoundsOf({center - HalfSize(), center + HalfSize()}, Holder().WorldMatrix());
}

std::optional<float> Collider::Hit(const Ray& ray) const {
    Matrix4 inside = Holder().WorldMatrix().Inverse();
    // The direction isn't brought back to length 1, so the result still counts in world units. In
    // an object scaled by 2, a hit 5 away is 2.5 away locally, and the direction has length 0.5:
    // again 5.
    return HitLocal(inside.Point(ray.origin) - center, inside.Direction(ray.direction));
}

static HitDistance HitSphere(Vec3 origin, Vec3 direction, float radius) {
    float a = Dot(direction, direction), b = Dot(origin, direction),
          c = Dot(origin, origin) - radius * radius;
    float root = b * b - a * c;
    // No hit if the line misses, the ray starts inside or it leads away. From z = -5 along z with
    // radius 1, b is -5, c 24 and root 1, giving a distance of 4.
    if (root < 0 || c < 0 || b > 0) return {};
    return (-b - std::sqrt(root)) / a;
}

HitDistance SphereCollider::HitLocal(Vec3 origin, Vec3 direction) const {
    return HitSphere(origin, direction, radius);
}

HitDistance CapsuleCollider::HitLocal(Vec3 origin, Vec3 direction) const {
    // Half the straight part between the round ends; a height below twice the radius leaves a
    // plain ball.
    float half = std::max(0.0f, height / 2 - radius);
    if (Vec3 nearest{0, std::clamp(origin.y, -half, half), 0}; Distance(origin, nearest) < radius) return {};
    // The side is a cylinder; where the ray passes above or below it, it may still hit an end.
    float a = direction.x * direction.x + direction.z * direction.z;
    float b = origin.x * direction.x + origin.z * direction.z;
    float c = origin.x * origin.x + origin.z * origin.z - radius * radius, root = b * b - a * c;
    if (a > 0 && root >= 0) {
        float side = (-b - std::sqrt(root)) / a;
        // Only the straight part counts here; beyond it the ray is left to the balls at the ends.
        if (side >= 0 && std::abs(origin.y + direction.y * side) <= half) return side;
    }
    auto top = HitSphere(origin - Vec3{0, half, 0}, direction, radius);
    auto bottom = HitSphere(origin + Vec3{0, half, 0}, direction, radius);
    return top && bottom ? std::min(*top, *bottom) : top ? top : bottom;
}

HitDistance BoxCollider::HitLocal(Vec3 origin, Vec3 direction) const {
    float enter = 0, leave = 1e30f;
    Vec3 half = HalfSize();
    for (auto axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        float way = direction.*axis, from = origin.*axis, reach = half.*axis;
        // A ray parallel to these two sides never crosses them, so it must already run between
        // them.
        if (way == 0) {
            if (std::abs(from) > reach) return {};
            continue;
        }
        float a = (-reach - from) / way, b = (reach - from) / way;
        // The ray is in the box once it has entered all three pairs of sides and left none. With
        // half size 1, from x = -5, it enters at 4 and leaves at 6.
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    // Starting inside leaves enter at 0, which counts as no hit.
    return enter <= leave && enter > 0 ? HitDistance(enter) : HitDistance();
}

std::optional<RayHit> CastRay(const Ray& ray, int layerMask, float maxDistance) {
    std::optional<RayHit> nearest;
    for (auto& collider : Visible::colliders.All()) {
        if (!(layerMask >> (collider->Holder().layer & 31) & 1)) continue;
        auto distance = collider->Hit(ray);
        // Each hit lowers the limit for the rest; at equal distances the later collider wins.
        if (!distance || *distance > (nearest ? nearest->distance : maxDistance)) continue;
        nearest = {collider->Holder(), ray.At(*distance), *distance};
    }
    return nearest;
}

COMPONENTS(Collider, SphereCollider, CapsuleCollider, BoxCollider)
