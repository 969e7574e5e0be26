/*
 * Walks a monster over the isle frame by frame and lets it trade blows with the other side. Settle
 * comes first, as the rest reads the place, speeds and attack that it sets. OnUpdate brings the
 * monster to its place and from then on leaves the frames to the state machine. Strike starts
 * Land, which half a second later calls Injured on the victim; that one counts the harm and moves
 * itself to DieState.
 */
#include "home/MainSceneBattle.h"

#include "battle/screens/BattleMainPage.h"
#include "data/state/UserMonster.h"
#include "data/tables/Skills.h"
#include "engine/core/Clock.h"
#include "engine/world/Animator.h"
#include "framework/ui/UIManager.h"
#include "home/BattleStates.h"
#include "home/HomeIsle.h"
#include "home/MainMainPage.h"
#include "home/MainSceneManager.h"

static constexpr float kTurnSpeed = 200;  // degrees a second
static constexpr float kToLand = 0.5f;    // seconds from the start of a blow

void MainSceneBattle::Settle(Vec3 from, Vec3 place, const UserMonsterDataModel& monster) {
    _place = _goal = place;
    SceneObject& body = Holder();
    body.position = from;
    body.rotation = Quat::Euler({0, _heading, 0});
    body.scale = {kSize, kSize, kSize};
    AttackSpeed = monster.MonsterData.RoleAS;
    _moveSpeed = monster.MonsterData.RoleMS;
    const MonsterSkill& attack = monster.NormalAttackSkill();
    auto row = SelectSkill(attack.SkillId, attack.SkillLevel());
    if (!row) return;
    // The reach grows with the model: 0.8 in the tables becomes 1.6, while 0.3 gives 0.6 and stays
    // at the 1 it starts with.
    AttackDistance = std::max(AttackDistance, row->AttackDistance * kSize);
    HitEffectName = row->HitEffectName;
    _shot = row->EffectName;
    if (!row->ActionName.empty()) _action = row->ActionName;
}

// ---------------------------------------------------------------- life

void MainSceneBattle::OnCreate() {
    Super::OnCreate();
    _fsm = AddController<FSM::FiniteStateMachine>(Ref<ZVBehaviour>(this));
}

void MainSceneBattle::OnUpdate() {
    auto panels = UIManager::Instance();
    auto page = panels ? panels->MainPage() : Ref<UIPageBase>();
    if (page.As<BattleMainPage>()) return Destroy(Holder());
    // Under any other page the monster stands still, and its cooldown waits too.
    if (!page.As<MainMainPage>()) return;
    if (!HasCome()) {
        if (WalkTo(_place, MoveSpeed())) _fsm->Start(std::make_shared<SelectEnemyState>(*this));
        return;
    }
    _fsm->StateUpdate();
    if (AttackCd > 0) AttackCd -= Clock::FrameTime();
}

void MainSceneBattle::OnDestroy() {
    if (HasCome()) _fsm->Terminate(false);
    Super::OnDestroy();
}

// ---------------------------------------------------------------- ways

static float HeadingOf(Vec3 way) {
    // Counts from +z towards +x: the way (-1, 0, 0) gives -90, which becomes 270.
    float heading = std::atan2(way.x, way.z) * kDegrees;
    return heading < 0 ? heading + 360 : heading;
}

bool MainSceneBattle::TurnTo(Vec3 target) {
    float heading = HeadingOf(target - Holder().position), step = kTurnSpeed * Clock::FrameTime();
    // The last step takes the exact heading, or the monster would swing about it. At 0.05 s a
    // frame a step is 10 degrees, so a rest of 7 is taken whole.
    bool faces = std::abs(heading - _heading) <= step;
    _heading = faces ? heading : _heading + std::copysign(step, heading - _heading);
    Holder().rotation = Quat::Euler({0, _heading, 0});
    return faces;
}

bool MainSceneBattle::WalkTo(Vec3 target, float speed) {
    SceneObject& body = Holder();
    // Set before arrival, so that SpotBeside already keeps others away from there.
    _goal = target;
    // It turns on the spot before it moves. The comparison stands first because a way of length
    // zero has no heading.
    if (body.position != target && TurnTo(target)) {
        body.Get<Animator>()->SetBool("Move", true);
        body.position = MoveTowards(body.position, target, speed * Clock::FrameTime());
    }
    if (body.position != target) return false;
    Stand();
    return true;
}

void MainSceneBattle::Stand() { Holder().Get<Animator>()->SetBool("Move", false); }

bool MainSceneBattle::Admits(MainSceneBattle& opponent) {
    // The slot of a monster that has gone is null and can be taken again.
    for (auto& place : _opponents)
        if (!place || place == &opponent) return place = opponent, true;
    return false;
}

std::optional<Vec3> MainSceneBattle::SpotBeside(const MainSceneBattle& enemy) const {
    constexpr float kRoom = 1.1f;  // between two of them
    Vec3 way = enemy._goal - Holder().position;
    if (way.Length() < AttackDistance) return Holder().position;
    auto isFree = [&](Vec3 spot) {
        auto& scene = *MainSceneManager::Instance();
        for (auto* side : {&scene.Players(), &scene.Enemys()})
            for (const auto& other : *side)
                if (other && other != this && other != &enemy && (other->_goal - spot).Length() < kRoom)
                    return false;
        return true;
    };
    // Nine spots around the enemy, 40 degrees apart, the near side first. They lie at 0.9 of the
    // reach, since Reaches wants less than the whole. A reach of 2 gives 1.8, which puts
    // neighbouring spots about 1.23 apart, just over kRoom.
    for (float side : {0, 40, -40, 80, -80, 120, -120, 160, -160}) {
        Vec3 spot = enemy._goal - Quat::Euler({0, side, 0}) * way * (0.9f * AttackDistance / way.Length());
        if (isFree(spot)) return spot;
    }
    return {};
}

// ---------------------------------------------------------------- blows

bool MainSceneBattle::Reaches(const MainSceneBattle& other) const {
    return (other.Holder().position - Holder().position).Length() < AttackDistance;
}

void MainSceneBattle::Strike(Ref<MainSceneBattle> enemy) {
    AttackCd = AttackInterval();
    Holder().Get<Animator>()->SetTrigger(_action);
    if (!_shot.empty() && _shot != "0") HomeIsle::ShowShot(_shot, Middle(), enemy->Middle(), kToLand);
    StartRoutine(Land(std::move(enemy)));
}

Routine MainSceneBattle::Land(Ref<MainSceneBattle> enemy) {
    co_await WaitSeconds(kToLand);
    // The enemy may have gone during the wait.
    if (!enemy) co_return;
    if (HitEffectName != "0") HomeIsle::ShowEffect(HitEffectName, enemy->Middle());
    enemy->Injured();
}

void MainSceneBattle::Injured() {
    // A blow under way can land after the last hit point is lost; without this test it would raise
    // Die again.
    if (!CompareTag(kEnemy) || _hp < 1) return;
    Holder().Get<Animator>()->SetTrigger("Hit");
    if (--_hp > 0) return;
    _fsm->StateTransfer(std::make_shared<DieState>(*this));
    Die();
}

COMPONENTS(MainSceneBattle)
