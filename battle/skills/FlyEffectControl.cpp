#include "battle/skills/FlyEffectControl.h"

#include "battle/fighters/BattleError.h"
#include "battle/fighters/KivoCommon.h"
#include "battle/skills/SkillPurpose.h"
#include "engine/core/Number.h"
#include "engine/world/ParticleEffect.h"

static constexpr char kClass[] = "FlyEffect";

// ---------------------------------------------------------------- one projectile

Task<> FlyEffect::StartSet() {
    const KivoSkillObject& skill = *_SkillObject;
    if (!KivoSkillObject::Names(skill._EffectName)) co_return;
    _StartPoint = KivoCommon::_KivoScope->SwitchEffectSatrtPoint(*_Owner, skill);
    co_await _EffectObject.StartSet(_StartPoint, 0, skill._EffectName, skill._SizeScale,
                                    _Target->_Dummy_Pelvis->WorldPosition());
}

bool FlyEffect::InVolley() const {
    return _SkillObject->_PurposeType == 306 && _SkillObject->_EffectFlySufferType == 0;
}

void FlyEffect::CheckClose(FighterList& volley) {
    constexpr float kNear = 0.1f;
    Guarded(kClass, "CheckClose", [&] {
        SceneObject& shown = _EffectObject._EffectObject->Holder();
        Vec3 goal = _Target->_Dummy_Pelvis->WorldPosition();
        Vec3 place = _SkillObject->_EffectFlyType == 0
                         ? MoveTowards(shown.WorldPosition(), goal, _MoveRange)
                         : KivoScope::CurveCompile(_StartPoint, goal, _MoveRange * float(_MoveCount++) / 6);
        shown.SetWorldPosition(place);
        Puncture();
        if (Distance(place, goal) >= kNear) return;
        if (!InVolley())
            _Target->UnderAttack(_SkillObject, *_Owner);
        else
            for (auto& target : FighterList(volley)) target->UnderAttack(_SkillObject, *_Owner);
        CloseSet(volley);
    });
}

// Hits everybody on its way once.
void FlyEffect::Puncture() {
    if (_SkillObject->_EffectFlySufferType != 1) return;
    Vec3 place = _EffectObject._EffectObject->Holder().WorldPosition();
    for (auto& enemy : KivoCommon::_KivoScope->SearchAllEnemy(*_Owner)) {
        if (Distance(place, enemy->Position()) >= _SkillObject->_EffectFlySufferRange ||
            std::count(_PunctureSuffer.begin(), _PunctureSuffer.end(), enemy) > 0)
            continue;
        _PunctureSuffer.push_back(enemy);
        enemy->UnderAttack(_SkillObject, *_Owner);
        if (_SkillObject->_PurposeType == 202)
            enemy->_SufferControl._StatusBuffer.AddExceptional(_SkillObject);
        if (_SkillObject->_PurposeType == 306) HitAgain(*enemy);
    }
}

// With the skill's second purpose; the skill itself keeps its own.
void FlyEffect::HitAgain(KivoRoleObject& target) const {
    auto skill = std::make_shared<KivoSkillObject>(*_SkillObject);
    skill->_PurposeType = skill->_ExtraPurposeType;
    target.UnderAttack(skill, *_Owner);
}

void FlyEffect::CloseSet(FighterList& volley) {
    _EffectObject.CloseSet();
    Guarded(kClass, "CloseSet", [&] {
        int purpose = _SkillObject->_PurposeType;
        ApplyStatus(*_Owner, _SkillObject);
        ApplyPurpose(*_Owner, _SkillObject);
        if (purpose == 209 || purpose == 210 || purpose == 212)
            _Owner->_SufferControl._StatusBuffer.AddStatus(_SkillObject);
        if (InVolley())
            for (auto& target : std::exchange(volley, {})) HitAgain(*target);
        if (purpose == 308) PullTarget(*_Owner, *_Target);
        if (purpose == 603) _Target->RefreshSkillTrigger(Convert<int>(_SkillObject->_HarmRatio));
    });
}

// ---------------------------------------------------------------- all of them

void FlyEffectControl::AddFlyEffect(KivoRoleObject& owner, KivoRoleObject& target,
                                    std::shared_ptr<KivoSkillObject> skill, float moveRange) {
    auto effect = std::make_shared<FlyEffect>();
    effect->_Owner = owner;
    effect->_Target = target;
    effect->_SkillObject = std::move(skill);
    effect->_MoveRange = moveRange;
    Launch(std::move(effect));
}

Task<> FlyEffectControl::Launch(std::shared_ptr<FlyEffect> effect) {
    try {
        co_await effect->StartSet();
    } catch (const std::exception& error) {
        LogBattleError(kClass, "StartSet", error);
    }
    if (!effect->_Owner || !effect->_Target)
        co_return effect->_EffectObject.CloseSet();  // the next battle has begun
    if (effect->InVolley()) _TargetList.push_back(effect->_Target);
    _FlyEffectList.push_back(std::move(effect));
}

void FlyEffectControl::Refresh() {
    std::erase_if(_FlyEffectList, [](auto& effect) { return !effect->Flies(); });
    if (_FlyEffectList.empty()) _TargetList.clear();
    for (auto& effect : std::vector(_FlyEffectList)) effect->CheckClose(_TargetList);
}

int FlyEffectControl::CountRoleEffect(const KivoRoleObject& owner) const {
    return int(std::count_if(_FlyEffectList.begin(), _FlyEffectList.end(),
                             [&](auto& effect) { return effect->_Owner == &owner; }));
}
