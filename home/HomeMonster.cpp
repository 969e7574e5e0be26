#include "home/HomeMonster.h"

#include "engine/core/Random.h"
#include "engine/world/Animator.h"
#include "engine/world/Collider.h"
#include "framework/ui/ZVTouch.h"
#include "home/HomeIsle.h"
#include "home/MainSceneManager.h"

static constexpr float kReach = 0.3f;  // how far it strolls from its place

void HomeMonster::Settle(SceneObject& model, Vec3 place) {
    Place(model, place);
    auto& body = model.Add<SphereCollider>();
    body.center = {0, 0.3f, 0}, body.radius = 0.3f;
    auto& monster = model.Add<HomeMonster>();
    monster._place = place;
    MainSceneManager::Instance()->AddPlayer(monster);
    model.Add<ZVTouch>().onClick.Add(&monster, &HomeMonster::Greet);
    monster.StartRoutine(monster.Live());
}

Routine HomeMonster::Live() {
    Random& chance = Random::Shared();
    for (;;) {
        auto stranger = MainSceneManager::Instance()->NearestEnemy(Holder().position);
        if (auto side = stranger ? stranger->SideFor(*this) : std::nullopt) {
            co_await Fight(stranger, *side);
            Holder().Get<Animator>()->SetTrigger("Happy");
            co_await WaitSeconds(1.2f);
            co_await StrollTo(_place);
        }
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

void HomeMonster::Greet() {
    StopAllRoutines();
    auto animator = Holder().Get<Animator>();
    animator->SetBool("Move", false);
    animator->SetTrigger("Happy");
    HomeIsle::ShowEffect("Fx_Hearts", Holder().position + Vec3{0, 0.5f * kSize, 0});
    StartRoutine(Live());
}

COMPONENTS(HomeMonster)
