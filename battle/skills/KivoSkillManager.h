// One skill of a fighter: whether it can be fired, and what happens from the moment it is.
#pragma once

#include <memory>

#include "battle/skills/KivoSkillObject.h"

class KivoRoleObject;
class KivoSkillManager;
struct SkillCast;

// Counts what charges the skill, casts it, and applies it to its targets when the cast ends.
class RoleSkill {
public:
    enum Status { Counting = 0, Delay = 1, Effect = 2 };

    explicit RoleSkill(std::shared_ptr<KivoSkillObject> skill) : _Skill(std::move(skill)) {}

    int _CycleCount = 0;
    int _TargetCycle = 0;  // it is charged; for HPDown and EnemyHPDown: below this percentage
    int _StatusType = Counting;
    int _DelayCount = 0, _EffectEndCount = 0;  // steps
    std::shared_ptr<KivoSkillObject> _Skill;   // never none
    KivoRoleObject* _Parent = nullptr;
    KivoSkillManager* _Manager = nullptr;

    void StartSet(KivoRoleObject& fighter, KivoSkillManager& manager);
    // Attack speed may have changed.
    void NormalASCompile();
    // Counts what charges skills. Time also moves a cast on, and Death fires the skill.
    void SkillTriggerControl(int trigger);
    bool CanHit();
    void CallFire();

private:
    void Trigger(int trigger);
    void SkillATK();
    void PlayEffect();
    void ShowLongEffect();
    void CountReflash();
    void DeadReflash();
    void Hit(bool seeksEnemy);
    void EndWithHits();
    void EndFlight();
    void Leave();
    void EndCast();

    std::shared_ptr<SkillCast> _cast;  // under way, or the last one
};

// The skill's place among those of its fighter. Whoever calls it holds it, as a skill may leave its fighter
// when it ends.
class KivoSkillManager {
public:
    std::unique_ptr<RoleSkill> _MasterSkill;  // none: the tables don't know the skill
    KivoRoleObject* _Parent = nullptr;

    void StartSet(KivoRoleObject& fighter, int skillId, int skillLevel);
    bool CanHit();
    void CallFire() { _MasterSkill->CallFire(); }
    void SkillTriggerControl(int trigger) { _MasterSkill->SkillTriggerControl(trigger); }
    // The skill that follows on this one is next.
    void AddSubSkill();
    // It is over: for good, or until it is charged again.
    void RemoveSubSkill();
    void RemoveRunSkill();

    const KivoSkillObject& Skill() const { return *_MasterSkill->_Skill; }

private:
    void Restart();
};
