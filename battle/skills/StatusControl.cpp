/*
 * Keeps the one status a fighter has, and the push or pull that a skill causes at once. AddStatus
 * lifts the old status and enters the new one, whose model and effect follow when they have
 * loaded. Refresh, called once per step, counts the time, takes life each second and moves whoever
 * is pushed or pulled. Push and pull live in _SpecialStatus, apart from _BufferSkill, so either
 * can run without the other. _round rises with each Lift and tells late loads that their status is
 * gone.
 */
#include "battle/skills/StatusControl.h"

#include <limits>

#include "battle/fighters/BattleError.h"
#include "battle/fighters/KivoCommon.h"
#include "engine/core/Number.h"
#include "engine/world/Animator.h"
#include "engine/world/NavAgent.h"

static constexpr char kClass[] = "StatusControl";
static constexpr int kEffectTime = 30;  // steps
// So long that CheckClose doesn't end the effect in practice; Lift closes it.
static constexpr int kUntilLifted = std::numeric_limits<int>::max();

// ---------------------------------------------------------------- the statuses

namespace {

// Bits that a rule joins with | and Has tests one by one. Poison, for instance, is Hurts |
// Cleansable, 32 + 128 = 160.
enum Trait {
    Helpless = 1,  // neither attacks nor acts
    Tamed = 2,     // only normal attacks and follow-ups
    Rooted = 4,    // doesn't seem to walk
    Stands = 8,    // others walk round it
    Frozen = 16,   // its animator stands still
    Hurts = 32,    // each second
    Stays = 64,    // no other status takes its place
    Cleansable = 128
};
// The defaults mean nothing to show: "0" is refused by KivoSkillObject::Names, and an empty pose
// is skipped by the test of its first character.
struct Rule {
    int purpose, traits;
    const char* effect = "0";  // shown while it lasts, at an anchor
    int anchor = 0;
    const char* last = "0";  // shown when its time is over
    int lastAnchor = 0;
    const char* pose = "";  // the animator's flag
};
// One row for each purpose, as RuleOf takes the first that fits. New statuses get their behaviour
// here; the queries below read only the traits.
constexpr Rule kRules[] = {
    {Purpose::Burn, Hurts | Cleansable, "71002", 2},
    {Purpose::KnockBack, Helpless | Rooted},
    {Purpose::Stun, Helpless | Rooted | Stands | Cleansable, "71004", 2},
    {Purpose::Poison, Hurts | Cleansable, "71001", 3, "71026", 3},
    {Purpose::BrokenArmour, Helpless | Rooted | Stands | Cleansable, "71007", 2},
    {Purpose::Whirl, Helpless | Cleansable, "71004", 2, "0", 0, "Spin"},
    {Purpose::Fear, Helpless | Stands | Cleansable, "71006", 2, "0", 0, "Fear"},
    {Purpose::Dazzle, Tamed | Cleansable, "71003", 2},
    {Purpose::Steadfast, 0, "70006", 3, "71026_01", 3},
    {Purpose::Invulnerable, Stays, "70005", 3, "71026_02", 3},
    {Purpose::Cheer, Helpless | Stands | Cleansable, "71005", 2, "0", 0, "Cheer"},
    {Purpose::Hidden, Stays},
    {Purpose::Marked, 0, "60106", 3},
    {Purpose::Doll, Helpless | Rooted | Stays, "71008", 3},
    {Purpose::Pumpkin, Helpless | Rooted | Stays, "71008", 3},
    {Purpose::Sleep, Helpless | Rooted | Stands | Cleansable, "71013", 3},
    {Purpose::Ice, Helpless | Rooted | Stands | Frozen | Cleansable, "71014", 3, "71015", 4},
    {Purpose::Withering, Hurts | Cleansable, "71012", 2},
    {Purpose::Stone, Helpless | Rooted | Stands | Frozen, "0", 0, "71018", 4},
};

// What some turn the fighter into.
struct Form {
    int purpose;
    Ref<SceneObject> KivoRoleObject::*model;  // kept for the next time
    void (*put)(KivoRoleObject&, Ref<SceneObject>);
    void (*takeOff)(KivoRoleObject&);  // none: it stays
    const char* last;
};
// The model field also tells whether the form is worn: _ThisObject is then the same object.
constexpr Form kForms[] = {
    {Purpose::Doll, &KivoRoleObject::_VoodooDollObject, KivoCommon::MonsterSwitchVoodooDoll,
     KivoCommon::VoodooDollSwitchMonster, "50054"},
    {Purpose::Pumpkin, &KivoRoleObject::_PumpkinObject, KivoCommon::MonsterSwitchPumpkin,
     KivoCommon::PumpkinSwitchMonster, "40144"},
    {Purpose::Transformed, &KivoRoleObject::_TransformObject, KivoCommon::MonsterSwitchTransform, nullptr,
     "0"},
};

}  // namespace

static const Rule& RuleOf(int purpose) {
    // Purposes without a row, such as Transformed, get no traits and no effect, so callers needn't
    // check for a missing rule.
    static constexpr Rule none{0, 0};
    auto rule = std::ranges::find(kRules, purpose, &Rule::purpose);
    return rule == std::end(kRules) ? none : *rule;
}
static const Form* FormOf(int purpose) {
    for (const Form& form : kForms)
        if (form.purpose == purpose) return &form;
    return nullptr;
}
static bool Has(int purpose, Trait trait) { return RuleOf(purpose).traits & trait; }

int StatusControl::CanAttack() const {
    return Has(Purpose(), Helpless) ? Blocked : Has(Purpose(), Tamed) ? Restricted : Free;
}
bool StatusControl::CanChangeAction() const {
    // The push is asked for separately, because AddExceptional can start it without any status in
    // _BufferSkill.
    return !Has(Purpose(), Helpless) && _SpecialStatus != KnockBack;
}
bool StatusControl::CanChangeMove() const { return !Has(Purpose(), Rooted); }
bool StatusControl::CanEnemyAttack() const { return Purpose() != Purpose::Hidden; }

// ---------------------------------------------------------------- from its start to its end

void StatusControl::AddStatus(std::shared_ptr<KivoSkillObject> skill) {
    Guarded(kClass, "AddBuffer", [&] {
        // A status with Stays holds until it ends or is freed, and Steadfast gives way only to
        // Invulnerable. Any other is replaced, even by the same one, which starts its time anew.
        if (Has(Purpose(), Stays) ||
            (Purpose() == Purpose::Steadfast && skill->_PurposeType != Purpose::Invulnerable))
            return;
        // Must come before the new skill is stored: Lift reads the old purpose from _BufferSkill
        // and then clears it.
        Lift();
        _BufferSkill = skill;
        SetEffect(std::move(skill));
    });
}

// Stone and being hidden from enemies can be seen on the model itself.
static void Shade(KivoRoleObject& fighter, int purpose, bool on) {
    if (purpose == Purpose::Hidden) fighter.SetMaterial("_Opaqce", on ? 0.35f : 1);
    if (purpose == Purpose::Stone) fighter.SetMaterial("_Stone", on);
}

Task<> StatusControl::SetEffect(std::shared_ptr<KivoSkillObject> skill) {
    Ref<KivoRoleObject> fighter(_Parent);
    // Remembered to notice a change during the waits. If a stun began in round 4 and a burn
    // replaces it while its effect loads, Lift has made it 5, and the stun's effect is closed
    // instead of kept.
    int round = _round;
    try {
        Enter(skill);
        co_await ChangeModel(skill);
        const Rule& rule = RuleOf(skill->_PurposeType);
        // The fighter is tested first, as _round may only be read while the fighter is still
        // there.
        if (!fighter || round != _round || !KivoSkillObject::Names(rule.effect)) co_return;
        auto effect = std::make_shared<LongEffect>();
        // Started directly and not through LongEffectControl, so this effect isn't in its list;
        // Refresh below ages it.
        co_await effect->StartSkillSet(kUntilLifted, rule.effect, fighter->_SizeScale,
                                       fighter->Anchor(rule.anchor));
        if (fighter && round == _round)
            _BufferEffect = effect;
        else
            effect->CloseSet();
    } catch (const std::exception& error) {
        LogBattleError(kClass, "ReEffect", error);
    }
}

void StatusControl::Enter(const std::shared_ptr<KivoSkillObject>& skill) {
    int purpose = skill->_PurposeType;
    const Rule& rule = RuleOf(purpose);
    if (purpose < Purpose::Transformed) {
        // A status that hurts takes as much life each second as the sufferer's own level: 20 at
        // level 20. For the others it is 0.
        _SufferValues = Has(purpose, Hurts) ? _Parent->_RoleLevel : 0;
        _SecCount = _LifeCycle = 0;
        _MaxLifeCycle = skill->_LifeCycle * KivoCommon::_MillisScale;
    }
    if (_Parent->_Animator && *rule.pose) {
        // Walking is switched off so that it doesn't compete with the pose.
        _Parent->_Animator->SetBool("Move", false);
        _Parent->_Animator->SetBool(rule.pose, true);
    }
    if (_Parent->_Animator && Has(purpose, Frozen)) _Parent->_Animator->SetEnabled(false);
    Shade(*_Parent, purpose, true);
    if (purpose == Purpose::Hidden || purpose == Purpose::Stone) _Parent->_SufferControl.AddGain(skill);
}

static Task<Ref<SceneObject>> CreateModel(const KivoSkillObject& skill, Vec3 place) {
    switch (skill._PurposeType) {
        case Purpose::Doll:
            return KivoCommon::CreateVoodooDollAsync(place);
        case Purpose::Pumpkin:
            return KivoCommon::CreatePumpkinAsync(place);
        default:
            return KivoCommon::CreateTransformAsync(place, skill._ChangeMonsterId, skill._ChangeOccupation,
                                                    skill._ExtraPurposeType);
    }
}

Task<> StatusControl::ChangeModel(std::shared_ptr<KivoSkillObject> skill) {
    Ref<KivoRoleObject> fighter(_Parent);
    const Form* form = FormOf(skill->_PurposeType);
    if (!form) co_return;
    // A model from an earlier time is put on without waiting; only the first use has to load one.
    Ref<SceneObject> model = (*fighter).*form->model;
    if (!model) {
        int round = _round;
        model = co_await CreateModel(*skill, fighter->Position());
        if (!model) co_return;
        // The status ended or the fighter went while the model loaded. Nobody owns it yet, so it
        // is destroyed here.
        if (!fighter || round != _round) co_return Destroy(*model);
    }
    // A fighter that already wears this model isn't changed a second time.
    if (fighter->_ThisObject != model) form->put(*fighter, model);
}

void StatusControl::NowStatusCountTrigger() {
    // Here _LifeCycle counts steps within a second, unlike the skill's field of that name, which
    // holds seconds.
    if (++_LifeCycle < KivoCommon::_MillisCount) return;
    _LifeCycle = 0;
    // With a _MaxLifeCycle of 3, life is taken after seconds 1, 2 and 3, and the status is lifted
    // after the 4th.
    if (++_SecCount <= _MaxLifeCycle) return _Parent->_SufferControl.HPReduce(_SufferValues);
    // Looked up before Lift, which clears the purpose. The rule itself lies in a constant table
    // and stays valid.
    const Rule& rule = RuleOf(Purpose());
    Lift();
    KivoCommon::_LongEffectControl.AddLongEffect(_Parent->Anchor(rule.lastAnchor), kEffectTime, rule.last,
                                                 _Parent->_SizeScale);
}

// Takes back the pose, the frozen animator, the shading, the effect and the changed model. The
// purpose is read first, since nothing names it once _BufferSkill is empty.
void StatusControl::Lift() {
    int purpose = Purpose();
    const Rule& rule = RuleOf(purpose);
    _BufferSkill = nullptr;
    // From here on, loads that are still running for the old status discard what they bring.
    ++_round;
    if (auto effect = std::exchange(_BufferEffect, {})) effect->CloseSet();
    if (_Parent->_Animator && *rule.pose) _Parent->_Animator->SetBool(rule.pose, false);
    if (_Parent->_Animator && Has(purpose, Frozen)) _Parent->_Animator->SetEnabled(true);
    Shade(*_Parent, purpose, false);

    const Form* form = FormOf(purpose);
    // Skipped when the model was never put on, for instance because it was still loading.
    if (!form || !form->takeOff || _Parent->_ThisObject != _Parent->*form->model) return;
    // Shown before the change back, while _ThisObject is still the model that vanishes.
    KivoCommon::_LongEffectControl.AddLongEffect(_Parent->_ThisObject, kEffectTime, form->last, 1);
    form->takeOff(*_Parent);
}

// Goes further than Lift: it also stops a push or pull. The effect for a status that has run out
// isn't shown.
void StatusControl::SetFree() {
    Lift();
    _SpecialStatus = None;
    _SufferValues = 0;
    _LifeCycle = _SecCount = 0;
}

void StatusControl::Cleanse() {
    if (Has(Purpose(), Cleansable)) SetFree();
}

void StatusControl::Refresh() {
    // The result doesn't matter here; the call is needed so that an effect that has played out
    // begins anew.
    if (_BufferEffect) _BufferEffect->CheckClose();
    if (_BufferSkill) NowStatusCountTrigger();
    if (_SpecialStatus != None) ExceptionalStatusControl();
}

// ---------------------------------------------------------------- what skills do at once

void StatusControl::AddSuitStatus(const KivoSkillObject& skill) {
    KivoCommon::_LongEffectControl.AddSkillEffect(skill._SuitBuffCloseValue, skill._SuitBuffVFXId,
                                                  _Parent->_SizeScale, _Parent->Anchor(skill._SuitBuffPoint));
}

void StatusControl::AddExceptional(const std::shared_ptr<KivoSkillObject>& skill) {
    int purpose = skill->_PurposeType;
    // Comes before the next test, so that even Steadfast and Invulnerable can be lifted.
    if (purpose == Purpose::Free) return SetFree();
    if (Purpose() == Purpose::Steadfast || Purpose() == Purpose::Invulnerable) return;
    switch (purpose) {
        case Purpose::KnockBack:
            StartKnockBack();
            break;
        case Purpose::Whirl:
            StartPull(*skill);
            break;
        case Purpose::Stone:
            _Parent->_SufferControl.BreakShield(_Parent->_SizeScale);
            break;
        case Purpose::SoulBalls:
            KivoCommon::BeginKivoSoulBallSkillNew(Convert<int>(skill->_HarmRatio), _Parent->_TeamType);
            break;
    }
    if (!Has(purpose, Stands)) return;
    // The agent goes off before the obstacle comes on, so it is never active in the hole that its
    // own obstacle cuts.
    if (_Parent->_NavMeshAgent) _Parent->_NavMeshAgent->SetEnabled(false);
    if (_Parent->_NavMeshObstacle) _Parent->_NavMeshObstacle->SetEnabled(true);
}

// ---------------------------------------------------------------- knocked back and pulled

static constexpr float kStep = 0.05f;  // units

// Its own steps don't work against it, nor does the hole that a standing fighter cuts into the ground.
void StatusControl::StartKnockBack() {
    _SpecialStatus = KnockBack;
    _SkillCount = 0;
    if (_Parent->_NavMeshAgent) _Parent->_NavMeshAgent->Stop();
    if (_Parent->_NavMeshObstacle) _Parent->_NavMeshObstacle->SetEnabled(false);
}

void StatusControl::StartPull(const KivoSkillObject& skill) {
    Ref<KivoRoleObject> enemy = _Parent->_EmenyObject;
    if (!enemy) return;
    // Reach and point are worked out from the enemy's side, as the fighter here is the one who is
    // pulled. The point is fixed now and doesn't follow the enemy.
    const KivoScope& scope = *KivoCommon::_KivoScope;
    _SkillTarget = scope.DrawsTargets(skill) ? KivoScope::Fighters{*_Parent}  // chance has chosen already
                                             : scope.SkillTargetCompile(*enemy, skill);
    _AttractPoint = scope.SwitchEffectSatrtPoint(*enemy, skill);
    _SkillCycle = skill._LifeCycle;
    _SpecialStatus = Pull;
    _SkillCount = 0;
}

void StatusControl::ExceptionalStatusControl() {
    ++_SkillCount;
    if (_SpecialStatus == KnockBack ? BePushed() : BePulled()) return;
    _SpecialStatus = None;
    _SkillCount = 0;
}

// False when it is over, be it that a wall stopped the fighter.
bool StatusControl::BePushed() {
    if (!_Parent->_EmenyObject) return false;
    Vec3 here = _Parent->Position(), enemy = _Parent->_EmenyObject->Position();
    // Levelled to the fighter's height, so the push has no upward or downward part of its own.
    enemy.y = here.y;
    _Parent->Face(enemy);
    Vec3 there = KivoScope::OnGround(here + (here - enemy).Normalized() * kStep);
    _Parent->_ThisObject->SetWorldPosition(there);
    // A full step is 0.05. If the ground lets the fighter move less than 0.025, it counts as
    // stopped and the push ends early.
    return Distance(here, there) >= kStep / 2 && _SkillCount <= KivoCommon::_HitBack;
}

bool StatusControl::BePulled() {
    constexpr float kNear = 0.5f;
    constexpr int kSecond = 33;  // steps of the tables' seconds
    Vec3 point = KivoScope::OnGround(_AttractPoint);
    // Fighters within 0.5 of the point stay where they are, so they don't all end up on one spot.
    // The reference is tested because a target may be gone before the pull is over.
    for (const auto& fighter : _SkillTarget)
        if (fighter && Distance(fighter->Position(), point) > kNear)
            fighter->_ThisObject->SetWorldPosition(MoveTowards(fighter->Position(), point, kStep));
    // A _SkillCycle of 2 gives 66: the pull goes on through count 66 and ends with the 67th step,
    // after at most 67 * 0.05 = 3.35 units.
    return _SkillCycle * kSecond >= float(_SkillCount);
}
