// Projectiles: each carries one cast from its owner to a target, may hit whom it passes, and delivers the
// skill where it arrives.
#pragma once

#include <memory>
#include <vector>

#include "battle/skills/KivoSkillObject.h"
#include "engine/core/Maths.h"
#include "engine/core/Object.h"
#include "engine/core/Task.h"

class KivoRoleObject;
class ParticleEffect;

using FighterList = std::vector<Ref<KivoRoleObject>>;

class FlyEffect {
public:
    bool _CanRemove = false;  // it has arrived
    Ref<KivoRoleObject> _Owner, _Target;
    std::shared_ptr<KivoSkillObject> _SkillObject;
    float _MoveRange = 0;  // what it flies in a step
    Ref<ParticleEffect> _EffectObject;
    Vec3 _StartPoint;
    int _MoveCount = 1, _Sequence = 0, _LifeCount = 0;
    float _Dist = 0;
    FighterList _PunctureSuffer;  // whom it hit on its way

    Task<> StartSet(Ref<KivoRoleObject> owner, Ref<KivoRoleObject> target,
                    std::shared_ptr<KivoSkillObject> skill, int sequence, float moveRange);
    // One step; true when it arrives.
    bool CheckClose(FighterList& targetList);

private:
    void Puncture();
    void CloseSet(FighterList& targetList);
};

class FlyEffectControl {
public:
    std::vector<std::shared_ptr<FlyEffect>> _FlyEffectList;
    FighterList _TargetList;  // whom the volleys in flight hit together
    int _Sequence = 0;

    void AddFlyEffect(KivoRoleObject& owner, KivoRoleObject& target, std::shared_ptr<KivoSkillObject> skill,
                      float moveRange);
    void Refresh();
    int CountRoleEffect(const KivoRoleObject& owner) const;
};
