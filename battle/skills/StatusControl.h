// The one control status that a fighter is under, if any, and being knocked back or pulled.
#pragma once

#include <memory>
#include <vector>

#include "battle/skills/KivoSkillObject.h"
#include "engine/core/Maths.h"
#include "engine/core/Object.h"
#include "engine/core/Task.h"

class KivoRoleObject;
class LongEffect;
class SceneObject;

class StatusControl {
public:
    enum Motion { None = 0, KnockBack = 1, Pull = 2 };
    enum AttackGate { Free = 0, Restricted = 1, Blocked = 2 };  // restricted: normal attacks and follow-ups

    KivoRoleObject* _Parent = nullptr;
    int _SpecialStatus = None;
    int _SkillCount = 0;                            // steps of the motion
    std::shared_ptr<KivoSkillObject> _BufferSkill;  // of the status; none without one
    std::shared_ptr<LongEffect> _BufferEffect;      // shown while it lasts
    int _SufferValues = 0;                          // what it loses each second
    float _SecCount = 0, _LifeCycle = 0;            // seconds, and steps of the current one
    float _MaxLifeCycle = 0;                        // seconds
    float _SkillCycle = 0;                          // of a pull, in the tables' seconds
    std::vector<Ref<KivoRoleObject>> _SkillTarget;  // who is pulled
    Vec3 _AttractPoint;

    void StartSet(KivoRoleObject& fighter) { _Parent = &fighter; }
    // The purpose of the held status; 0: none.
    int Purpose() const { return _BufferSkill ? _BufferSkill->_PurposeType : 0; }

    void Refresh();
    void NowStatusCountTrigger();
    void ExceptionalStatusControl();
    void AddStatus(std::shared_ptr<KivoSkillObject> skill);
    // What a skill does at once: knocks back, pulls, stops, cleanses.
    void AddExceptional(const std::shared_ptr<KivoSkillObject>& skill);
    void AddSuitStatus(const KivoSkillObject& skill);
    // Purpose::Cleanse lifts most statuses.
    void Cleanse();
    void Die() { Lift(); }
    // Ends the status, with all that it shows and changes.
    void Lift();

    int CanAttack() const;
    bool CanChangeAction() const;
    bool CanChangeMove() const;
    bool CanEnemyAttack() const;

private:
    Task<> SetEffect(std::shared_ptr<KivoSkillObject> skill);
    Task<> ChangeModel(std::shared_ptr<KivoSkillObject> skill);
    void Enter(const std::shared_ptr<KivoSkillObject>& skill);
    void SetFree();  // of the motion too
    void StartKnockBack();
    void StartPull(const KivoSkillObject& skill);
    bool BePushed();
    bool BePulled();

    int _round = 0;  // tells a status from the next while something loads for it
};
