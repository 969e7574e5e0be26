/*
 * Runs a skill through Counting, Delay and Effect. SkillTriggerControl raises the charge; once
 * CanHit agrees, CallFire begins a cast, and the Time trigger then moves it through its delay to
 * its end. Casts that close AfterTime or AtOnce apply status, purpose and hits here, while
 * AfterFlight leaves them to the projectiles. A cast is left through the manager, whose Restart
 * puts the skill back to Counting.
 */
#include "battle/fighters/BattleError.h"
#include "battle/fighters/KivoCommon.h"
#include "battle/skills/KivoSkillManager.h"
#include "battle/skills/SkillPurpose.h"
#include "engine/core/Number.h"
#include "engine/scene/SceneObject.h"
#include "framework/audio/AudioManager.h"

static constexpr char kClass[] = "RoleSkill";

// ---------------------------------------------------------------- until it can be fired

void RoleSkill::StartSet(KivoRoleObject& fighter, KivoSkillManager& manager) {
    constexpr int kAtRandom = 3;
    _Parent = &fighter;
    _Manager = &manager;
    _TargetCycle = _Skill->_CycleValue;
    // Drawn once for the skill, not anew for each cast.
    if (_Skill->_CycleType == kAtRandom) _TargetCycle = Random::Shared().Range(1, _Skill->_CycleValue);
    if (_Skill->_SkillType != KivoSkillObject::NormalAttack) return;
    NormalASCompile();
    // With a _TargetCycle of 26 it begins at 26 * 80 / 100 = 20, so 6 steps remain.
    _CycleCount = _TargetCycle * 80 / 100;  // nobody waits long for the first blow
}

// Turns blows per second into steps between blows: at 26 steps a second, a speed of 2 gives 13. A
// speed of 0 or less leaves the former value. The count isn't touched; if it now lies above the
// target, Trigger cuts it down to it.
void RoleSkill::NormalASCompile() {
    if (_Skill->_SkillType != KivoSkillObject::NormalAttack || _Parent->_RoleAS <= 0) return;
    Guarded(kClass, "NormalASCompile", [this] {
        float speed = _Parent->_SufferControl.CompileAS();
        if (speed > 0) _TargetCycle = Convert<int>(1 / speed * KivoCommon::_MillisCount);
    });
}

void RoleSkill::SkillTriggerControl(int trigger) {
    // Charging comes before the cast moves on, so the step that ends a cast doesn't yet count
    // towards the next one.
    if (trigger == _Skill->_TriggerFunc) Trigger(trigger);
    if (trigger == KivoSkillObject::Death) DeadReflash();
    if (trigger == KivoSkillObject::Time) CountReflash();
}

void RoleSkill::Trigger(int trigger) {
    if (_StatusType != Counting) return;
    bool enemys = trigger == KivoSkillObject::EnemyHPDown;
    if (!enemys && trigger != KivoSkillObject::HPDown) {
        _CycleCount = std::min(_CycleCount + 1, _TargetCycle);
        return;
    }
    Ref<KivoRoleObject> fighter = enemys ? _Parent->_EmenyObject : Ref<KivoRoleObject>(_Parent);
    // Life fills the charge in one go, and it stays full if the fighter is healed afterwards. With
    // a target of 30, 290 of 1000 life is 29 percent and charges; 300 doesn't. Whole numbers would
    // divide to 0 for anyone below full life.
    if (fighter && double(fighter->HP()) / double(fighter->_HPMax) * 100 < _TargetCycle)
        _CycleCount = _TargetCycle;
}

bool RoleSkill::CanHit() {
    // The player's gauge gets the charged share, 0.5 for 130 of 260. A target of 0 would divide by
    // zero; such a skill is simply charged.
    if (_Skill->_SkillType == KivoSkillObject::Manual && _TargetCycle > 0)
        _Parent->SetPercent(float(_CycleCount) / float(_TargetCycle));
    return _CycleCount >= _TargetCycle;
}

// ---------------------------------------------------------------- the cast

void RoleSkill::CallFire() {
    Guarded(kClass, "CallFire", [this] {
        // An enemy who can't be targeted is dropped without firing, and the charge is kept for the
        // next one.
        if (_Parent->_EmenyObject && !_Parent->_EmenyObject->CanTarget()) {
            _Parent->_EmenyObject = {};
            return;
        }
        if (_StatusType != Counting) return;
        int type = _Skill->_SkillType, gate = _Parent->_SufferControl._StatusBuffer.CanAttack();
        bool strikes = type == KivoSkillObject::NormalAttack;
        // Unlike above, a status that forbids the skill costs it its charge: RemoveRunSkill sets
        // the count back to 0.
        if (gate == StatusControl::Blocked ||
            (gate == StatusControl::Restricted && !strikes && type != KivoSkillObject::FollowUp))
            return _Manager->RemoveRunSkill();
        SkillATK();
        if (strikes && SufferControl::IsBlow(*_Skill)) _Parent->RunHitTrigger();
    });
}

void RoleSkill::SkillATK() {
    // A new cast for each use, so targets that chance drew for the last one aren't taken again.
    _cast = std::make_shared<SkillCast>(*_Parent, _Skill);
    if (KivoSkillObject::Names(_Skill->_ActionName))
        _Parent->ActionControl(_Skill->_ActionTime, _Skill->_ActionName);
    // With a delay, CountReflash plays the effect later.
    _StatusType = _Skill->_DelayTime > 0 ? Delay : Effect;
    if (_StatusType == Effect) PlayEffect();
}

// How a cast ends, by _CloseType.
enum { AfterTime = 1, AfterFlight = 2, AtOnce = 3 };

// AtOnce shows an effect that stays in place, a volley sends one projectile to each target, and
// the others send one to the enemy that SetSkillEnemy has found. If it finds nobody, nothing
// flies, and a cast that closes AfterFlight ends at the next count.
void RoleSkill::PlayEffect() {
    constexpr float kStep = 0.2f;  // that a projectile flies
    Guarded(kClass, "PlayEffect", [this] {
        if (_Skill->_SoundEffectType == 0 && KivoSkillObject::Names(_Skill->_SoundEffectId))
            Zavel::AudioManager::PlaySoundEffect(_Skill->_SoundEffectId + "_SkillSE");
        _EffectEndCount = 0;
        auto fly = [this](KivoRoleObject& target) {
            KivoCommon::_FlyEffectControl.AddFlyEffect(_cast, target, kStep);
        };
        if (_Skill->_CloseType == AtOnce)
            ShowLongEffect();
        else if (_Skill->_PurposeType == Purpose::Volley)
            for (auto& target : _cast->Targets()) fly(*target);
        else if (KivoCommon::_KivoScope->SetSkillEnemy(*_Parent, *_Skill, _cast->Targets()))
            fly(*_Parent->_EmenyObject);
    });
}

void RoleSkill::ShowLongEffect() {
    constexpr int kAround = 14;  // the target type of those around the caster
    KivoScope& scope = *KivoCommon::_KivoScope;
    bool found = scope.SetSkillEnemy(*_Parent, *_Skill, _cast->Targets());
    bool around = _Skill->_TargetType == kAround;
    // Skills around the caster show their effect even with nobody in reach, and face the caster's
    // own root, so no enemy is needed below.
    if (!found && !around) return;
    auto facing = around ? _Parent->_Dummy_Root : _Parent->_EmenyObject->Anchor(_Skill->_TargetPoint);
    KivoCommon::_LongEffectControl.AddLongEffect(scope.SwitchEffectSatrtPoint(*_Parent, *_Skill),
                                                 _Skill->_CloseValue, _Skill->_EffectName, _Skill->_SizeScale,
                                                 facing ? facing->WorldPosition() : Vec3());
}

void RoleSkill::CountReflash() {
    Guarded(kClass, "CountReflash", [this] {
        bool shown = _Skill->_EffectType == 1 || _Skill->_EffectType == 2;
        if (_StatusType == Delay) {
            // A _DelayTime of 10 plays the effect on the 11th step. That step goes on below and is
            // already the first of the effect, so AtOnce also ends in it.
            if (++_DelayCount <= _Skill->_DelayTime) return;
            _StatusType = Effect;
            if (shown) PlayEffect();
            _DelayCount = 0;
        }
        if (_StatusType != Effect) return;
        ++_EffectEndCount;
        int closeType = _Skill->_CloseType;
        if (closeType == AtOnce || (closeType == AfterTime && _EffectEndCount > _Skill->_CloseValue))
            EndWithHits();
        else if (closeType == AfterFlight && KivoCommon::_FlyEffectControl.CountRoleEffect(*_Parent) == 0)
            EndFlight();
    });
}

// ---------------------------------------------------------------- its end

void RoleSkill::Hit(bool seeksEnemy) {
    for (auto& target : _cast->Targets())
        if (target->UnderAttack(_Skill, *_Parent) == 0 && seeksEnemy) _Parent->SeekEnemy();
}

void RoleSkill::EndWithHits() {
    // Held from the start, because hits and EndCast may make the fighter seek another enemy, while
    // the pull is meant for this one.
    Ref<KivoRoleObject> enemy = _Parent->_EmenyObject;
    ApplyStatus(*_cast);
    ApplyPurpose(*_cast);
    if (_Skill->_PurposeType != Purpose::Revive) Hit(true);  // those who were revived have had theirs
    EndCast();
    if (_Skill->_PurposeType == Purpose::Pull && enemy) PullTarget(*_Parent, *enemy);
    // For this purpose _HarmRatio holds the number of a trigger, not a share of harm.
    if (_Skill->_PurposeType == Purpose::Recharge)
        _Parent->RefreshSkillTrigger(Convert<int>(_Skill->_HarmRatio));
}

void RoleSkill::EndFlight() {
    if (!_Parent->_EmenyObject || _Parent->_EmenyObject->HP() == 0) _Parent->SeekEnemy();
    EndCast();
}

void RoleSkill::EndCast() {
    // Leave may take the skill off its fighter, and the lines after it still use this object. That
    // works only while the caller holds the manager.
    Leave();
    // With a follower the enemy is kept, so that the next skill goes on with the same one.
    if (_Skill->_NextId == 0) _Parent->SeekEnemy();
    NormalASCompile();
    _Parent->_NowPlaySkillManager = nullptr;
}

void RoleSkill::Leave() {
    constexpr int kOnce = 1;  // the cycle type of skills that are fired once
    if (_Skill->_SkillType == KivoSkillObject::FollowUp || _Skill->_CycleType == kOnce)
        _Manager->RemoveSubSkill();
    else
        _Manager->RemoveRunSkill();
    // Comes after the removal, so the fighter has let go of this skill before its follower is
    // added.
    if (_Skill->_NextId != 0) _Manager->AddSubSkill();
}

void RoleSkill::DeadReflash() {
    // A dying fighter has no later steps, so delay and action are left out and status, hits and
    // leaving happen in one go. It seeks no new enemy either.
    Guarded(kClass, "DeadReflash", [this] {
        _cast = std::make_shared<SkillCast>(*_Parent, _Skill);
        if (_Skill->_EffectType == 1 || _Skill->_EffectType == 2) PlayEffect();
        ApplyStatus(*_cast);
        Hit(false);
        Leave();
    });
}
