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

// Where the camera's way down to the middle of the fight is as short as it may be.
Vec3 FightCamera::Goal() const {
    constexpr float kNearest = 5.6f, kFarthest = 12.4f;
    constexpr float kWide = 0.92f, kHigh = 0.6f;  // shares of the screen that nothing else covers
    constexpr float kAbove =
        0.35f;  // the skills lie over its lower part, so the fight stands above its middle
    std::vector<Body> bodies = Standing();
    if (bodies.empty()) return Holder().position;
    auto [left, right] = std::ranges::minmax(bodies, {}, [](const Body& body) { return body.middle.x; });
    auto [front, back] = std::ranges::minmax(bodies, {}, [](const Body& body) { return body.middle.z; });
    Vec3 middle{(left.middle.x + right.middle.x) / 2, 0.3f, (front.middle.z + back.middle.z) / 2 - kAbove};

    const Camera& camera = *BattleManager::Instance()->SceneMainCamera();
    Quat view = camera.Holder().WorldRotation();
    Vec3 ahead = view * Vec3{0, 0, 1}, up = view * Vec3{0, 1, 0};
    float high = std::tan(camera.fieldOfView / 2 / kDegrees) * kHigh;
    float wide = high / kHigh * kWide * camera.ViewSize().x / camera.ViewSize().y;
    float distance = kNearest;
    for (const auto& [place, radius] : bodies) {
        Vec3 off = place - middle;
        float needed = std::max((std::abs(off.x) + radius) / wide, (std::abs(Dot(off, up)) + radius) / high);
        distance = std::max(distance, needed - Dot(off, ahead));
    }
    Vec3 rest = camera.Holder().WorldPosition() - Holder().position;
    return middle - ahead * std::min(distance, kFarthest) - rest;
}

COMPONENTS(FightCamera)
