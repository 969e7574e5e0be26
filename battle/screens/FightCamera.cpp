#include "battle/screens/FightCamera.h"

#include "battle/fighters/KivoCommon.h"
#include "engine/core/Clock.h"
#include "engine/ui/UIRect.h"
#include "engine/world/Camera.h"
#include "engine/world/ModelRenderer.h"

void FightCamera::OnLateUpdate() {
    constexpr float kPace = 1.6f;
    if (!_clear) return;
    Vec3& place = Holder().position;
    place = Lerp(place, Goal(*Holder().GetInChildren<Camera>()), 1 - std::exp(-kPace * Clock::FrameTime()));
}

// ---------------------------------------------------------------- who is to be seen

// Measured once: the camera doesn't nod with everybody's steps and blows.
const FightCamera::Reach& FightCamera::ReachOf(SceneObject& model) {
    for (const Reach& known : _measured)
        if (known.model == &model) return known;
    Reach reach{&model, 0, 0};
    Vec3 foot = model.WorldPosition();
    for (auto& part : model.GetAll<ModelRenderer>()) {
        Bounds bounds = part->WorldBounds();
        for (Vec3 corner : {bounds.min - foot, bounds.max - foot}) {
            reach.wide = std::max({reach.wide, std::abs(corner.x), std::abs(corner.z)});
            reach.high = std::max(reach.high, corner.y);
        }
    }
    return _measured.emplace_back(std::move(reach));
}

std::vector<Bounds> FightCamera::Standing() {
    std::vector<Bounds> bodies;
    for (int teamType : {0, 1})
        for (const auto& [key, fighter] : KivoCommon::SideOf(teamType)) {
            if (fighter->HP() <= 0 || !fighter->_ThisObject) continue;
            const Reach& reach = ReachOf(*fighter->_ThisObject);
            Vec3 foot = fighter->Position();
            bodies.push_back(
                {foot - Vec3{reach.wide, 0, reach.wide}, foot + Vec3{reach.wide, reach.high, reach.wide}});
        }
    return bodies;
}

// ---------------------------------------------------------------- from where

namespace {

// One direction of the screen. Each point says between which lines of sight the camera must stand.
class Fit {
public:
    // How far the free part of the screen reaches to either side, at a distance of 1.
    Fit(float low, float high) : _low(low), _high(high) {}
    void Add(float place, float depth) {
        _most = std::min(_most, place - _low * depth);
        _least = std::max(_least, place - _high * depth);
    }
    // The greatest depth from which all are seen.
    float Depth() const { return (_most - _least) / (_high - _low); }
    // In the middle of what is possible there.
    float Place(float depth) const { return (_most + _least + (_low + _high) * depth) / 2; }

private:
    float _low, _high, _most = 1e9f, _least = -1e9f;
};

}  // namespace

// As near as all can be seen.
Vec3 FightCamera::Goal(const Camera& camera) {
    constexpr float kNearest = 3.3f;  // from the middle of the crowd
    std::vector<Bounds> bodies = Standing();
    if (bodies.empty()) return Holder().position;
    Quat view = camera.Holder().WorldRotation();
    Vec3 right = view * Vec3{1, 0, 0}, up = view * Vec3{0, 1, 0}, ahead = view * Vec3{0, 0, 1};
    Vec3 eye = camera.Holder().WorldPosition();
    Rect clear = _clear->LocalRect();
    auto sight = [&](Vec2 corner) {
        Vec2 screen = _clear->LocalToScreen(corner);
        return camera.ScreenToWorld({screen.x, screen.y, 1}) - eye;
    };
    Vec3 low = sight({clear.x, clear.y}), high = sight({clear.Right(), clear.Top()});
    Fit across(Dot(low, right), Dot(high, right)), upright(Dot(low, up), Dot(high, up));
    float middle = 0;
    for (const auto& [min, max] : bodies) {
        middle += Dot((min + max) / 2, ahead) / float(bodies.size());
        for (int corner = 0; corner < 8; ++corner) {
            Vec3 point{corner & 1 ? max.x : min.x, corner & 2 ? max.y : min.y, corner & 4 ? max.z : min.z};
            float depth = Dot(point, ahead);
            across.Add(Dot(point, right), depth);
            upright.Add(Dot(point, up), depth);
        }
    }
    float depth = std::min({across.Depth(), upright.Depth(), middle - kNearest});
    Vec3 rest = eye - Holder().position;
    return right * across.Place(depth) + up * upright.Place(depth) + ahead * depth - rest;
}

COMPONENTS(FightCamera)
