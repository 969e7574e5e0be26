/*
 * Lets the player rearrange the team by dragging models over the field. OnUpdate drives it: a
 * press on a monster starts Lift, holding calls Move, and letting go calls Drop. Lift takes the
 * monster out of the battle's layout, and from then on _drag owns the state and the gate's pass
 * until Drop puts the monster back or destroys its model. Places count from 1 here, with 0 for
 * none; the locks count from 0.
 */
#include "battle/screens/FormationField.h"

#include "engine/ui/UIPointer.h"
#include "engine/world/Animator.h"
#include "engine/world/ParticleEffect.h"
#include "framework/content/MonoObjectPool.h"

static Vec2 OnScreen(Vec3 point) {
    Vec3 screen = BattleManager::Instance()->SceneMainCamera()->WorldToScreen(point);
    return {screen.x, screen.y};
}

void FormationField::Begin(const Gate& gate, std::function<void()> changed) {
    _gate = gate;
    _changed = std::move(changed);
    auto battle = BattleManager::Instance();
    std::vector<int> next = battle->NextLockPoint();
    for (int place : battle->LockPoint()) {
        // A locked place that is also in the list of next ones gets the other lock picture.
        bool opensNext = std::ranges::find(next, place) != next.end();
        auto& lock = SceneObject::Clone(opensNext ? _imageNextTemplate : _imageTemplate, &Holder());
        lock.SetActive(true);
        imageLocks.emplace_back(lock.Holder().Get<UIRect>(), place);
    }
}

// The camera moves when the page opens, and with the window. Monsters stand before the locks behind them.
void FormationField::OnLateUpdate() {
    auto battle = BattleManager::Instance();
    if (!battle) return;
    for (const auto& [lock, place] : imageLocks) {
        // The lock's place counts from 0, GetPlayerPos from 1.
        Vec2 at = OnScreen(battle->GetPlayerPos(place + 1));
        lock->SetAnchoredPosition(Holder().Get<UIRect>()->ScreenToLocal(at));
        lock->SetActive(MonsterAt(at) == 0);
    }
}

void FormationField::OnUpdate() {
    if (_drag && UIPointer::Held()) return Move();
    if (_drag) {
        // Over the page's controls, or with no open place near, this is 0 and the monster leaves
        // the field. _changed comes after, so it sees the finished layout.
        Drop(UIPointer::OverUI() ? 0 : OpenPlaceAt(_drag->ground));
        return _changed();
    }
    if (!UIPointer::Pressed() || UIPointer::OverUI() || _gate.Taken()) return;
    if (int point = MonsterAt(UIPointer::Position())) Lift(point);
}

void FormationField::OnDisable() {
    if (_drag && BattleManager::Instance()) Drop(0);  // with the scene the monster is gone anyway
}

// ---------------------------------------------------------------- what lies under the pointer

// Whose body is nearest, from the feet to the head; 0: nobody's.
int FormationField::MonsterAt(Vec2 pointer) const {
    constexpr float kHeight = 0.6f, kReach = 0.55f;  // the reach in heights
    int nearest = 0;
    float distance = kReach;
    for (const auto& [point, placed] : BattleManager::Instance()->Players()) {
        if (!placed.Object) continue;
        Vec3 place = placed.Object->WorldPosition();
        Vec2 feet = OnScreen(place),
             up = OnScreen(place + Vec3{0, kHeight * placed.Object->scale.y, 0}) - feet;
        Vec2 touch = pointer - feet;
        // How far up the body the nearest point lies; the clamp keeps it between feet and head.
        float height = up.Length(), along = Clamp01((touch.x * up.x + touch.y * up.y) / (height * height));
        float away = (touch - up * along).Length() / height;
        if (away >= distance) continue;
        distance = away;
        nearest = point;
    }
    return nearest;
}

int FormationField::OpenPlaceAt(Vec3 ground) const {
    constexpr float kReach = 0.42f;
    auto battle = BattleManager::Instance();
    for (int i = 0; i < battle->PlayerPoint->ChildCount(); ++i)
        if (battle->PlayerPoint->Child(i).tag == "CanPlay" &&
            (battle->GetPlayerPos(i + 1) - ground).Length() < kReach)
            return i + 1;
    return 0;
}

// ---------------------------------------------------------------- a drag

Task<> FormationField::Lift(int point) {
    auto pass = co_await _gate.Enter();  // it is free
    // The layout may have no monster to give; then nothing is dragged and the pass goes with this
    // call.
    auto [monster, model] = BattleManager::Instance()->GoAwayBattleLayout(point);
    if (!monster) co_return;
    Vec3 place = model->WorldPosition();
    // Moving the pass into _drag keeps the gate taken after Lift has returned.
    _drag = Drag{std::move(pass), point, monster, model, OnScreen(place) - UIPointer::Position(), place, {}};
    if (auto animator = model->Get<Animator>()) animator->SetBool("Hanging", true);
    Move();
    co_await ShowArmsVFX();
}

Task<> FormationField::ShowArmsVFX() {
    static const std::map<int, const char*> kEffects = {
        {2, "100027"}, {3, "100028"}, {4, "100029"}, {5, "100030"}, {7, "100037"}};
    auto key = kEffects.find(_drag->monster->Arms());
    if (key == kEffects.end()) co_return;
    // Remembered because during the wait the drag may end, or another monster may be lifted. The
    // effect then goes back to the pool.
    Ref<SceneObject> model = _drag->model;
    auto effect = co_await MonoObjectPool::GetAddressableParticleAsync(key->second);
    if (!effect) co_return;
    if (!Alive() || !_drag || _drag->model != model)
        co_return MonoObjectPool::RecycleAddressableParticle(effect->Name(), effect);
    effect->Holder().SetParent(model);
    effect->Holder().position = {};
    effect->SetActive(true);
    _drag->armsVFX = effect;
}

// It hangs a little over the ground and follows the pointer by the point where it was taken.
void FormationField::Move() {
    constexpr float kLifted = 0.2f;
    Ray ray = BattleManager::Instance()->SceneMainCamera()->ScreenRay(UIPointer::Position() + _drag->grip);
    if (ray.direction.y >= 0) return;  // into the sky
    // Where the ray meets height 0: from a height of 10 with a slope of -0.5 that is 20 along the
    // ray.
    _drag->ground = ray.At(-ray.origin.y / ray.direction.y);
    _drag->model->SetWorldPosition(_drag->ground + Vec3{0, kLifted, 0});
    // Uses the same rule as the release in OnUpdate, so the enlarged place is where the monster
    // would land.
    Mark(UIPointer::OverUI() ? 0 : OpenPlaceAt(_drag->ground));
}

void FormationField::Mark(int point) {
    constexpr float kMarked = 1.25f;
    if (point == _marked) return;
    auto& places = *BattleManager::Instance()->PlayerPoint;
    if (_marked) places.Child(_marked - 1).scale = {1, 1, 1};
    if (point) places.Child(point - 1).scale = {kMarked, 1, kMarked};
    _marked = point;
}

void FormationField::Drop(int point) {
    // Taken out of _drag first, so a ShowArmsVFX still waiting finds no drag. The local copy holds
    // the pass until the end of this method.
    Drag drag = std::move(*_drag);
    _drag.reset();
    Mark(0);
    // The effect is a child of the model and must return to the pool before the model is
    // destroyed.
    if (drag.armsVFX) MonoObjectPool::RecycleAddressableParticle(drag.armsVFX->Name(), drag.armsVFX);
    if (point) {
        if (auto animator = drag.model->Get<Animator>()) animator->SetBool("Hanging", false);
        drag.model->SetWorldPosition(BattleManager::Instance()->GetPlayerPos(point));
        BattleManager::Instance()->GoToBattleLayout(point, drag.lowPoint, drag.monster, drag.model);
    } else {
        Destroy(*drag.model);
    }
}

COMPONENTS(FormationField)
