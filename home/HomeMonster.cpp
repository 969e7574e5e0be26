#include "home/HomeMonster.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/world/Animator.h"
#include "engine/world/Collider.h"
#include "engine/world/ModelRenderer.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/ZVTouch.h"
#include "home/HomeIsle.h"

static constexpr float kSize = 2;            // beside the cottage, a monster is a giant
static constexpr float kDetail = 1 / 26.0f;  // of a part's size; smaller things don't show from here
static constexpr float kReach = 0.3f;        // how far it strolls from its place
static constexpr float kSpeed = 0.45f;       // units a second
static constexpr float kTurnSpeed = 200;     // degrees a second
static constexpr float kToPlayer = 180;

void HomeMonster::Settle(SceneObject& model, Vec3 place) {
    model.position = place;
    model.rotation = Quat::Euler({0, kToPlayer, 0});
    model.scale = {kSize, kSize, kSize};
    for (auto& part : model.GetAll<ModelRenderer>())
        if (part->mesh) part->mesh = part->mesh->Coarser(part->mesh->Bounds().Size().Length() * kDetail);
    auto& body = model.Add<SphereCollider>();
    body.center = {0, 0.3f, 0}, body.radius = 0.3f;
    auto& monster = model.Add<HomeMonster>();
    monster._place = place;
    model.Add<ZVTouch>().onClick.Add(&monster, &HomeMonster::Greet);
    monster.StartRoutine(monster.Live());
}

Routine HomeMonster::Live() {
    Random& chance = Random::Shared();
    for (;;) {
        co_await TurnTo(kToPlayer + chance.Range(-25.0f, 25.0f));
        co_await WaitSeconds(chance.Range(2.0f, 8.0f));
        switch (chance.Range(0, 5)) {
            case 0:
                Holder().Get<Animator>()->SetTrigger("Happy_s");
                break;
            case 1:
                co_await TurnTo(kToPlayer + chance.Range(-100.0f, 100.0f));
                break;
            case 2:
                break;
            default:
                co_await StrollTo(_place +
                                  Vec3{chance.Range(-kReach, kReach), 0, chance.Range(-kReach, kReach)});
        }
        co_await WaitSeconds(chance.Range(0.5f, 2.0f));
    }
}

Routine HomeMonster::TurnTo(float heading) {
    while (_heading != heading) {
        float step = kTurnSpeed * Clock::FrameTime();
        _heading += std::clamp(heading - _heading, -step, step);
        Holder().rotation = Quat::Euler({0, _heading, 0});
        co_await NextFrame();
    }
}

Routine HomeMonster::StrollTo(Vec3 target) {
    SceneObject& body = Holder();
    Vec3 way = target - body.position;
    float heading = std::atan2(way.x, way.z) * kDegrees;
    co_await TurnTo(heading < 0 ? heading + 360 : heading);
    auto animator = body.Get<Animator>();
    animator->SetBool("Move", true);
    while (body.position != target) {
        body.position = MoveTowards(body.position, target, kSpeed * Clock::FrameTime());
        co_await NextFrame();
    }
    animator->SetBool("Move", false);
}

void HomeMonster::Greet() {
    StopAllRoutines();
    auto animator = Holder().Get<Animator>();
    animator->SetBool("Move", false);
    animator->SetTrigger("Happy");
    HomeIsle::ShowEffect("Fx_Hearts", Holder().position + Vec3{0, 0.5f * kSize, 0});
    StartRoutine(Live());
}
