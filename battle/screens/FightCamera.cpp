#include "battle/screens/FightCamera.h"

#include "battle/flow/BattleManager.h"
#include "battle/flow/KivoMainCamera.h"
#include "engine/core/Clock.h"

struct Body {
    Vec3 middle;
    float radius;
};

static std::vector<Body> Standing() {
    constexpr float kRadius = 0.32f;  // of a monster of the usual size
    std::vector<Body> bodies;
    for (int teamType : {0, 1})
        for (const auto& [key, fighter] : KivoCommon::SideOf(teamType)) {
            if (fighter->HP() <= 0 || !fighter->_ThisObject) continue;
            float radius = kRadius * std::max(fighter->_SizeScale, 1.0f);
            bodies.push_back({fighter->Position() + Vec3{0, radius, 0}, radius});
        }
    return bodies;
}

void FightCamera::OnLateUpdate() {
    constexpr float kPace = 1.6f;
    auto battle = BattleManager::Instance();
    if (!battle || !battle->Fight()) return;
    Vec3& place = Holder().position;
    place = Lerp(place, Goal(), 1 - std::exp(-kPace * Clock::FrameTime()));
}

namespace {

// One direction of the screen. Each body says between which lines of sight the camera must stand.
class Fit {
public:
    // How far the free part of the screen reaches to either side, at a distance of 1.
    Fit(float low, float high) : _low(low), _high(high) {}
    void Add(float place, float depth, float radius) {
        _most = std::min(_most, place - radius - _low * depth);
        _least = std::max(_least, place + radius - _high * depth);
    }
    // The greatest depth from which all are seen.
    float Depth() const { return (_most - _least) / (_high - _low); }
    // In the middle of what is possible there.
    float Place(float depth) const { return (_most + _least + (_low + _high) * depth) / 2; }

private:
    float _low, _high, _most = 1e9f, _least = -1e9f;
};

}  // namespace

// As near as all can be seen between the buttons.
Vec3 FightCamera::Goal() const {
    constexpr float kNearest = 5.6f, kFarthest = 13;                // from the middle of the crowd
    constexpr float kSides = 0.94f, kBottom = -0.44f, kTop = 0.8f;  // of the half screen: what is free
    std::vector<Body> bodies = Standing();
    if (bodies.empty()) return Holder().position;
    const Camera& camera = *BattleManager::Instance()->SceneMainCamera();
    Quat view = camera.Holder().WorldRotation();
    Vec3 right = view * Vec3{1, 0, 0}, up = view * Vec3{0, 1, 0}, ahead = view * Vec3{0, 0, 1};
    float high = std::tan(camera.fieldOfView / 2 / kDegrees);
    float wide = high * camera.ViewSize().x / camera.ViewSize().y;
    Fit across(-wide * kSides, wide * kSides), upright(high * kBottom, high * kTop);
    float middle = 0;
    for (const auto& [place, radius] : bodies) {
        float depth = Dot(place, ahead);
        across.Add(Dot(place, right), depth, radius);
        upright.Add(Dot(place, up), depth, radius);
        middle += depth / float(bodies.size());
    }
    float depth =
        std::clamp(std::min(across.Depth(), upright.Depth()), middle - kFarthest, middle - kNearest);
    Vec3 rest = camera.Holder().WorldPosition() - Holder().position;
    return right * across.Place(depth) + up * upright.Place(depth) + ahead * depth - rest;
}

COMPONENTS(FightCamera)
