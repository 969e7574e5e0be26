// One skill of a fighter: whether it can be fired, and what happens from the moment it is.
#pragma once

#include <memory>

#include "battle/skills/KivoSkillObject.h"

class KivoRoleObject;
class KivoSkillManager;

// Counts what charges the skill, casts it, and applies it to its targets when the cast ends.
class RoleSkill {
public:
    enum Status { Counting = 0, Delay = 1, Effect = 2 };

    explicit RoleSkill(std::shared_ptr<KivoSkillObject> skill) : _Skill(std::move(skill)) {}

    int _CycleCount = 0, _TargetCycle = 0;
    int _StatusType = Counting;
    int _DelayCount = 0, _EffectEndCount = 0;
    std::shared_ptr<KivoSkillObject> _Skill;  // never none
    KivoRoleObject* _Parent = nullptr;
    KivoSkillManager* _Manager = nullptr;

    void StartSet(KivoRoleObject& fighter, KivoSkillManager& manager);
    void NormalASCompile();
    void SkillTriggerControl(int triggerKind, int64_t value);
    bool CanHit();
    void CallFire();

private:
    void Trigger(int triggerKind);
    void SkillATK();
    void NormalATK();
    void PlayEffect();
    void CountReflash();
    void DeadReflash();
};

class KivoSkillManager {
public:
    std::unique_ptr<RoleSkill> _MasterSkill;  // none: the tables don't know the skill
    KivoRoleObject* _Parent = nullptr;

    void StartSet(KivoRoleObject& fighter, int skillId, int skillLevel);
    bool CanHit();
    void PrecentCompile();
    void CallFire();
    void SkillTriggerControl(int triggerKind, int64_t value);
    void AddSubSkill(int nextId, int removeId, int skillLevel);
    void RemoveSubSkill(int skillId);
    void RemoveRunSkill(int skillId);

    const KivoSkillObject& Skill() const { return *_MasterSkill->_Skill; }
};
