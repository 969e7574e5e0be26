#include "home/MainSceneBattle.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/world/Animator.h"
#include "engine/world/ModelRenderer.h"
#include "home/HomeIsle.h"
#include "home/MainSceneManager.h"

static constexpr float kSpeed = 0.45f;        // units a second
static constexpr float kTurnSpeed = 200;      // degrees a second
static constexpr float kArm = 1.2f;           // how far a blow reaches
static constexpr float kBetweenBlows = 1.6f;  // seconds

void MainSceneBattle::Place(SceneObject& model, Vec3 place) {
    model.position = place;
    model.rotation = Quat::Euler({0, kToPlayer, 0});
    model.scale = {kSize, kSize, kSize};
}

Routine MainSceneBattle::TurnTo(float heading) {
    while (_heading != heading) {
        float step = kTurnSpeed * Clock::FrameTime();
        _heading += std::clamp(heading - _heading, -step, step);
        Holder().rotation = Quat::Euler({0, _heading, 0});
        co_await NextFrame();
    }
}

static float HeadingOf(Vec3 way) {
    float heading = std::atan2(way.x, way.z) * kDegrees;
    return heading < 0 ? heading + 360 : heading;
}

Routine MainSceneBattle::StrollTo(Vec3 target) {
    SceneObject& body = Holder();
    co_await TurnTo(HeadingOf(target - body.position));
    auto animator = body.Get<Animator>();
    animator->SetBool("Move", true);
    while (body.position != target) {
        body.position = MoveTowards(body.position, target, kSpeed * Clock::FrameTime());
        co_await NextFrame();
    }
    animator->SetBool("Move", false);
}

std::optional<float> MainSceneBattle::SideFor(MainSceneBattle& opponent) {
    constexpr float kSides[] = {-45, 45};
    for (size_t i = 0; i < _opponents.size(); ++i) {
        if (_opponents[i] && _opponents[i] != &opponent) continue;
        _opponents[i] = opponent;
        return kSides[i];
    }
    return {};
}

Routine MainSceneBattle::Fight(Ref<MainSceneBattle> enemy, float side) {
    while (enemy && !enemy->Beaten()) {
        Vec3 way = enemy->Holder().position - Holder().position;
        if (way.Length() > kArm) {
            Vec3 apart = Quat::Euler({0, side, 0}) * way * (0.9f * kArm / way.Length());
            co_await StrollTo(enemy->Holder().position - apart);
            continue;
        }
        co_await TurnTo(HeadingOf(way));
        Holder().Get<Animator>()->SetTrigger("Atk_1");
        co_await WaitSeconds(0.5f);
        if (!enemy) co_return;
        HomeIsle::ShowEffect("Fx_Hit", enemy->Holder().position + Vec3{0, 0.3f * kSize, 0});
        enemy->Injured();
        co_await WaitSeconds(kBetweenBlows);
    }
}

// ---------------------------------------------------------------- visitors

Routine WildMonster::Live() {
    co_await StrollTo(Holder().position * 0.6f);
    for (;;) {
        co_await Fight(MainSceneManager::Instance()->NearestPlayer(Holder().position));
        co_await NextFrame();
    }
}

void WildMonster::Injured() {
    if (_hp == 0) return;
    Holder().Get<Animator>()->SetTrigger("Hit");
    if (--_hp > 0) return;
    StopAllRoutines();
    MainSceneManager::Instance()->RemoveEnemy(*this);
    StartRoutine(Die());
}

Routine WildMonster::Die() {
    Holder().Get<Animator>()->SetTrigger("Die");
    co_await WaitSeconds(1);
    for (float gone = 0; gone < 1; gone += Clock::FrameTime() / 2) {
        for (auto& part : Holder().GetAll<ModelRenderer>()) part->SetFloat("_Dissovle_Value", gone);
        co_await NextFrame();
    }
    Destroy(Holder());
}

COMPONENTS(MainSceneBattle, WildMonster)
