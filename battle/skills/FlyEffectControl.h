// Projectiles: each carries one cast from its owner to a target, may hit whom it passes, and delivers the
// skill where it arrives.
#pragma once

#include "battle/skills/LongEffectControl.h"

class KivoRoleObject;
struct KivoSkillObject;

using FighterList = std::vector<Ref<KivoRoleObject>>;

class FlyEffect {
public:
    Ref<KivoRoleObject> _Owner, _Target;
    std::shared_ptr<KivoSkillObject> _SkillObject;
    float _MoveRange = 0;      // what it flies in a step
    LongEffect _EffectObject;  // shows nothing once it has arrived, or when no content has its name
    Vec3 _StartPoint;
    int _MoveCount = 1;
    FighterList _PunctureSuffer;  // whom it hit on its way

    Task<> StartSet();
    // It belongs to a volley, whose first to arrive hits all targets.
    bool InVolley() const;
    bool Flies() const { return bool(_EffectObject._EffectObject); }
    // One step, and what happens where it arrives.
    void CheckClose(FighterList& volley);

private:
    void Puncture();
    void CloseSet(FighterList& volley);
    void HitAgain(KivoRoleObject& target) const;
};

class FlyEffectControl {
public:
    // Also the one that has arrived, until the next step.
    std::vector<std::shared_ptr<FlyEffect>> _FlyEffectList;
    FighterList _TargetList;  // of the volleys in flight

    // It joins when its effect is there.
    void AddFlyEffect(KivoRoleObject& owner, KivoRoleObject& target, std::shared_ptr<KivoSkillObject> skill,
                      float moveRange);
    void Refresh();
    int CountRoleEffect(const KivoRoleObject& owner) const;

private:
    Task<> Launch(std::shared_ptr<FlyEffect> effect);
};
