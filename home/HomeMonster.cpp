/*
 * Gives a resting monster something to do. OnRest is the switch: it ends the routine called "life"
 * and, if the monster rests, starts Live afresh, which looks about, waits and strolls until it is
 * stopped. Greet goes through the same switch, so a tap breaks off whatever Live was doing.
 */
#include "home/HomeMonster.h"

#include "engine/core/Random.h"
#include "engine/world/Animator.h"
#include "engine/world/Collider.h"
#include "framework/ui/ZVTouch.h"
#include "home/HomeIsle.h"

static constexpr float kReach = 0.3f;  // how far it strolls from its place
static constexpr float kSpeed = 0.45f;

void HomeMonster::OnCreate() {
    Super::OnCreate();
    auto& body = Holder().Add<SphereCollider>();
    body.center = {0, 0.3f, 0}, body.radius = 0.3f;
    Holder().Add<ZVTouch>().onClick.Add(this, &HomeMonster::Greet);
}

void HomeMonster::OnRest(bool rests) {
    _rests = rests;
    StopRoutine("life");
    Stand();
    if (rests) StartRoutine(Live(), "life");
}

Routine HomeMonster::LookAt(Vec3 target) {
    while (!TurnTo(target)) co_await NextFrame();
}
Routine HomeMonster::StrollTo(Vec3 target) {
    while (!WalkTo(target, kSpeed)) co_await NextFrame();
}

// Away from its place it has just driven somebody off.
Routine HomeMonster::Live() {
    Random& chance = Random::Shared();
    auto near = [&](float reach) {
        return Vec3{chance.Range(-reach, reach), 0, chance.Range(-reach, reach)};
    };
    // A stroll ends at most 0.3 from the place on each axis, about 0.42 in all, so a distance over
    // 0.6 has another cause.
    if ((Holder().position - _place).Length() > 2 * kReach) {
        Holder().Get<Animator>()->SetTrigger("Happy");
        co_await WaitSeconds(1.2f);
        co_await StrollTo(_place);
    }
    for (;;) {
        co_await LookAt(kToPlayer + near(400));
        co_await WaitSeconds(chance.Range(2.0f, 8.0f));
        // The default takes all numbers from 3 up, so strolling is the likeliest choice.
        switch (chance.Range(0, 5)) {
            case 0:
                Holder().Get<Animator>()->SetTrigger("Happy_s");
                break;
            case 1:
                co_await LookAt(Holder().position + near(1));
                break;
            case 2:
                break;
            default:
                co_await StrollTo(_place + near(kReach));
        }
        co_await WaitSeconds(chance.Range(0.5f, 2.0f));
    }
}

void HomeMonster::Greet() {
    // One that doesn't rest is left to what it is doing; starting Live there would interfere with
    // it.
    if (_rests) OnRest(true);  // whatever it was about to do
    Holder().Get<Animator>()->SetTrigger("Happy");
    HomeIsle::ShowEffect("Fx_Hearts", Holder().position + Vec3{0, 0.5f * kSize, 0});
}

COMPONENTS(HomeMonster)
