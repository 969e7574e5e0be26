/*
 * Takes projectiles from launch to impact. AddFlyEffect ties a cast to a target, Launch waits for
 * the effect to load and then lists the projectile, and Refresh moves each listed one a step until
 * it is near its target, hits and closes. Projectiles with the same cast share its target list,
 * which the first arrival empties.
 */
#include "battle/skills/FlyEffectControl.h"

#include "battle/fighters/BattleError.h"
#include "battle/fighters/KivoCommon.h"
#include "battle/skills/SkillPurpose.h"
#include "engine/core/Number.h"
#include "engine/world/ParticleEffect.h"

static constexpr char kClass[] = "FlyEffect";

// ---------------------------------------------------------------- one projectile

Task<> FlyEffect::StartSet() {
    const KivoSkillObject& skill = Skill();
    // Without a name there is no effect, so Flies() is false and the next Refresh drops the
    // projectile without a hit.
    if (!KivoSkillObject::Names(skill._EffectName)) co_return;
    _StartPoint = KivoCommon::_KivoScope->SwitchEffectSatrtPoint(*_Cast->_Owner, skill);
    co_await _EffectObject.StartSet(_StartPoint, 0, skill._EffectName, skill._SizeScale,
                                    _Target->_Dummy_Pelvis->WorldPosition());
}

bool FlyEffect::InVolley() const {
    return Skill()._PurposeType == Purpose::Volley && Skill()._EffectFlySufferType == 0;
}

void FlyEffect::CheckClose() {
    constexpr float kNear = 0.1f;
    Guarded(kClass, "CheckClose", [&] {
        SceneObject& shown = _EffectObject._EffectObject->Holder();
        Vec3 goal = _Target->_Dummy_Pelvis->WorldPosition();
        // The goal is read anew in each step, so both paths follow a moving target. The straight
        // one goes on by _MoveRange; the curve is computed from the start point with a growing
        // parameter: a range of 0.6 gives 0.1 in the first step, 0.2 in the second.
        Vec3 place = Skill()._EffectFlyType == 0
                         ? MoveTowards(shown.WorldPosition(), goal, _MoveRange)
                         : KivoScope::CurveCompile(_StartPoint, goal, _MoveRange * float(_MoveCount++) / 6);
        shown.SetWorldPosition(place);
        // Comes before the test for arrival, so that those passed in the last step are hit too.
        Puncture();
        if (Distance(place, goal) >= kNear) return;
        if (!InVolley())
            Hit(*_Target);
        else
            for (auto& target : KivoScope::Fighters(_Cast->_TargetList)) Hit(*target);
        CloseSet();
    });
}

void FlyEffect::Hit(KivoRoleObject& target) const { target.UnderAttack(_Cast->_SkillObject, *_Cast->_Owner); }

// Hits everybody on its way once.
void FlyEffect::Puncture() {
    const KivoSkillObject& skill = Skill();
    if (skill._EffectFlySufferType != 1) return;
    Vec3 place = _EffectObject._EffectObject->Holder().WorldPosition();
    for (auto& enemy : KivoCommon::_KivoScope->SearchAllEnemy(*_Cast->_Owner)) {
        if (Distance(place, enemy->Position()) >= skill._EffectFlySufferRange ||
            std::count(_PunctureSuffer.begin(), _PunctureSuffer.end(), enemy) > 0)
            continue;
        // Noted before the hit: an enemy that stays in range for several steps is skipped from now
        // on.
        _PunctureSuffer.push_back(enemy);
        Hit(*enemy);
        if (skill._PurposeType == Purpose::KnockBack)
            enemy->_SufferControl._StatusBuffer.AddExceptional(_Cast->_SkillObject);
        if (skill._PurposeType == Purpose::Volley) HitAgain(*enemy);
    }
}

// With the skill's second purpose; the skill itself keeps its own.
void FlyEffect::HitAgain(KivoRoleObject& target) const {
    auto skill = std::make_shared<KivoSkillObject>(Skill());
    skill->_PurposeType = skill->_ExtraPurposeType;
    target.UnderAttack(skill, *_Cast->_Owner);
}

void FlyEffect::CloseSet() {
    // Closed first and outside the guard, so an error in what follows can't leave the projectile
    // flying.
    _EffectObject.CloseSet();
    Guarded(kClass, "CloseSet", [&] {
        int purpose = Skill()._PurposeType;
        KivoRoleObject& owner = *_Cast->_Owner;
        ApplyStatus(*_Cast);
        ApplyPurpose(*_Cast);
        if (purpose == Purpose::Steadfast || purpose == Purpose::Invulnerable || purpose == Purpose::Hidden)
            owner._SufferControl._StatusBuffer.AddStatus(_Cast->_SkillObject);
        // The shared list is emptied before these hits, so the volley's later arrivals find nobody
        // left in it.
        for (auto& target : std::exchange(_Cast->_TargetList, {})) HitAgain(*target);
        if (purpose == Purpose::Pull) PullTarget(owner, *_Target);
        // Here _HarmRatio is handed on as a whole number and multiplies nothing.
        if (purpose == Purpose::Recharge) _Target->RefreshSkillTrigger(Convert<int>(Skill()._HarmRatio));
    });
}

// ---------------------------------------------------------------- all of them

void FlyEffectControl::AddFlyEffect(std::shared_ptr<SkillCast> cast, KivoRoleObject& target,
                                    float moveRange) {
    auto effect = std::make_shared<FlyEffect>();
    effect->_Cast = std::move(cast);
    effect->_Target = target;
    effect->_MoveRange = moveRange;
    effect->_Sequence = GetSequence();
    // Listed before the effect loads, so a faster projectile of the same volley hits this target
    // as well.
    if (effect->InVolley()) effect->_Cast->_TargetList.push_back(target);
    Launch(std::move(effect));
}

Task<> FlyEffectControl::Launch(std::shared_ptr<FlyEffect> effect) {
    try {
        co_await effect->StartSet();
    } catch (const std::exception& error) {
        // A failed start is only logged; the projectile goes on to the checks below.
        LogBattleError(kClass, "StartSet", error);
    }
    // Not being listed yet, it would never be reached by Refresh, so its effect must be closed
    // here.
    if (!effect->_Cast->_Owner || !effect->_Target)
        co_return effect->_EffectObject.CloseSet();  // the next battle has begun
    _FlyEffectList.push_back(std::move(effect));
}

void FlyEffectControl::Refresh() {
    std::erase_if(_FlyEffectList, [](auto& effect) { return !effect->Flies(); });
    // Walks a copy, because a hit may add or remove projectiles and so upset a loop over the list
    // itself.
    for (auto& effect : std::vector(_FlyEffectList)) effect->CheckClose();
}

int FlyEffectControl::CountRoleEffect(const KivoRoleObject& owner) const {
    return int(std::count_if(_FlyEffectList.begin(), _FlyEffectList.end(),
                             [&](auto& effect) { return effect->_Cast->_Owner == &owner; }));
}

std::shared_ptr<FlyEffect> FlyEffectControl::SearchMyFlyEffect(const KivoRoleObject& owner) const {
    auto found = std::ranges::find_if(_FlyEffectList,
                                      [&](const auto& effect) { return effect->_Cast->_Owner == &owner; });
    return found == _FlyEffectList.end() ? nullptr : *found;
}

// Closes the effect without delivering the skill. An unknown number changes nothing.
void FlyEffectControl::Remove(int sequence) {
    std::erase_if(_FlyEffectList, [=](const auto& effect) {
        if (effect->_Sequence != sequence) return false;
        effect->_EffectObject.CloseSet();
        return true;
    });
}
