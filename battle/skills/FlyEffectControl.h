// Projectiles: each carries one cast from its owner to a target, may hit whom it passes, and delivers the
// skill where it arrives.
#pragma once

#include "battle/skills/LongEffectControl.h"
#include "battle/skills/SkillCast.h"

class FlyEffect {
public:
    std::shared_ptr<SkillCast> _Cast;
    Ref<KivoRoleObject> _Target;
    float _MoveRange = 0;      // what it flies in a step
    LongEffect _EffectObject;  // shows nothing once it has arrived, or when no content has its name
    Vec3 _StartPoint;
    int _MoveCount = 1;
    int _Sequence = 0;                    // its serial number
    KivoScope::Fighters _PunctureSuffer;  // whom it hit on its way

    Task<> StartSet();
    // It belongs to a volley, whose first to arrive hits all targets.
    bool InVolley() const;
    bool Flies() const { return bool(_EffectObject._EffectObject); }
    // One step, and what happens where it arrives.
    void CheckClose();

private:
    const KivoSkillObject& Skill() const { return *_Cast->_SkillObject; }
    void Hit(KivoRoleObject& target) const;
    void Puncture();
    void CloseSet();
    void HitAgain(KivoRoleObject& target) const;
};

class FlyEffectControl {
public:
    // Also the one that has arrived, until the next step.
    std::vector<std::shared_ptr<FlyEffect>> _FlyEffectList;

    // It joins when its effect is there.
    void AddFlyEffect(std::shared_ptr<SkillCast> cast, KivoRoleObject& target, float moveRange);
    void Refresh();
    int CountRoleEffect(const KivoRoleObject& owner) const;
    std::shared_ptr<FlyEffect> SearchMyFlyEffect(const KivoRoleObject& owner) const;  // its first, or none
    void Remove(int sequence);
    int GetSequence() { return _Sequence++; }  // the next serial number; they go on from battle to battle

private:
    Task<> Launch(std::shared_ptr<FlyEffect> effect);

    int _Sequence = 0;
};
