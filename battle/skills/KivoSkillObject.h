// What a skill does in battle: its row of the tables, shared by whoever fires it, its projectiles, buffs and
// statuses. Times are in steps of the battle, of which 26 make a second. Keys "0" and "" name nothing.
#pragma once

#include <cstdint>
#include <string>

#include "battle/skills/Purpose.h"

struct KivoSkillObject {
    enum Type { Passive = 1, Cyclic = 3, Manual = 4, NormalAttack = 5, FollowUp = 6 };
    // What charges it, counted on the fighter that has it.
    enum Trigger {
        Hit = 2,          // its normal attack hits
        Suffer = 3,       // it is hit
        HPDown = 4,       // it has less than _CycleValue percent of its life
        Time = 5,         // a step of the battle
        EnemyHPDown = 7,  // whom it attacks has less than that
        Death = 8,
        Block = 9,
        Critical = 10,
        Dodge = 11,
        SufferArms = 12  // it is hit by an archer
    };

    int32_t _SkillId = 0, _SkillLevel = 0, _MainSkillId = 0;
    int32_t _NextId = 0;     // which follows it
    int32_t _SkillType = 0;  // Type; Manual: fired by the player

    // When it is fired.
    int32_t _TriggerFunc = 0, _CycleType = 0, _CycleValue = 0, _DelayTime = 0;
    // Whom it reaches.
    int32_t _TargetType = 0, _TargetCount = 0, _ChangeTarget = 0, _Arms = 0, _ScopeType = 0;
    float _ScopeRange = 0, _ScopeLength = 0, _AttackDistance = 0;
    int32_t _PurposeType = 0, _ExtraPurposeType = 0, _HarmFix = 0, _TrueDamageType = 0;
    float _HarmRatio = 0;
    float _LifeCycle = 0;  // seconds
    int32_t _OriginMonsterId = 0, _OriginOccupation = 0, _ChangeMonsterId = 0, _ChangeOccupation = 0;

    // How it looks and sounds.
    std::string _ActionName, _EffectName, _HitEffectName, _CSEffectName, _SBEffectName, _DREffectName,
        _SuitBuffVFXId, _SoundEffectId;
    int32_t _ActionTime = 0, _EffectStartPoint = 0, _TargetPoint = 0, _HitEffectPoint = 0,
            _HitEffectCloseValue = 0, _EffectType = 0, _CloseType = 0, _CloseValue = 0, _EffectFlyType = 0,
            _EffectFlySufferType = 0, _SuitBuffPoint = 0, _SuitBuffCloseValue = 0, _SoundEffectType = 0;
    float _SizeScale = 0, _HitEffectSizeScale = 0, _EffectFlySufferRange = 0;

    // What it adds to the battle power.
    int32_t _SkillAPType = 0, _SkillTrigger = 0;
    float _SkillBase = 0, _SkillGainRate = 0;

    static bool Names(const std::string& key) { return !key.empty() && key != "0"; }
};
