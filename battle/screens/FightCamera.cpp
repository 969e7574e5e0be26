#include "battle/screens/FightCamera.h"

#include "battle/flow/BattleManager.h"
#include "battle/flow/KivoMainCamera.h"
#include "engine/core/Clock.h"

void FightCamera::OnLateUpdate() {
    constexpr float kPace = 1.6f;
    auto battle = BattleManager::Instance();
    if (!battle || !battle->Fight()) return;
    Vec3& place = Holder().position;
    place = Lerp(place, Goal(), 1 - std::exp(-kPace * Clock::FrameTime()));
}

// Where the camera's way down to the middle of the fight is as short as it may be.
Vec3 FightCamera::Goal() const {
    constexpr float kNearest = 6.5f, kFarthest = 12.4f;
    constexpr float kWide = 0.74f, kHigh = 0.5f;  // shares of the screen that nothing else covers
    std::vector<Vec3> fighters;
    for (int teamType : {0, 1})
        for (const auto& [key, fighter] : KivoCommon::SideOf(teamType))
            if (fighter->HP() > 0 && fighter->_ThisObject) fighters.push_back(fighter->Position());
    if (fighters.empty()) return Holder().position;
    auto [left, right] = std::ranges::minmax(fighters, {}, &Vec3::x);
    auto [front, back] = std::ranges::minmax(fighters, {}, &Vec3::z);
    // The skills lie over the lower part of the screen, so the fight stands above its middle.
    constexpr float kAbove = 0.35f;
    Vec3 middle{(left.x + right.x) / 2, 0.3f, (front.z + back.z) / 2 - kAbove};

    const Camera& camera = *BattleManager::Instance()->SceneMainCamera();
    Quat view = camera.Holder().WorldRotation();
    Vec3 ahead = view * Vec3{0, 0, 1}, up = view * Vec3{0, 1, 0};
    float high = std::tan(camera.fieldOfView / 2 / kDegrees),
          wide = high * camera.ViewSize().x / camera.ViewSize().y;
    float distance = kNearest;
    for (Vec3 fighter : fighters) {
        Vec3 off = fighter - middle;
        float needed = std::max(std::abs(off.x) / (wide * kWide), std::abs(Dot(off, up)) / (high * kHigh));
        distance = std::max(distance, needed - Dot(off, ahead));
    }
    Vec3 rest = camera.Holder().WorldPosition() - Holder().position;
    return middle - ahead * std::min(distance, kFarthest) - rest;
}
