// Effects that stay in the battle for some steps, at a point or on a fighter. They only show.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Maths.h"
#include "engine/core/Object.h"
#include "engine/core/Task.h"

class ParticleEffect;
class SceneObject;

class LongEffect {
public:
    int _LifeTime = 0, _LifeCount = 0;  // steps
    std::string _EffectName;
    Ref<ParticleEffect> _EffectObject;  // none until it has loaded, and when no content has the name

    Task<> StartSet(Vec3 point, int lifeTime, std::string effectId, float sizeScale, Vec3 facing);
    Task<> StartSkillSet(int lifeTime, std::string effectId, float sizeScale, Ref<SceneObject> anchor);
    // One step; true once it has ended.
    bool CheckClose();
    void CloseSet();

private:
    Task<> Load(std::string effectId, float sizeScale);
};

class LongEffectControl {
public:
    std::vector<std::shared_ptr<LongEffect>> _LongEffectManager;

    void AddLongEffect(Vec3 point, int lifeTime, const std::string& effectId, float sizeScale, Vec3 facing);
    // Where the anchor is now.
    void AddLongEffect(const Ref<SceneObject>& anchor, int lifeTime, const std::string& effectId,
                       float sizeScale);
    // Moves with the anchor.
    void AddSkillEffect(int lifeTime, const std::string& effectId, float sizeScale, Ref<SceneObject> anchor);
    void Refresh();

private:
    Task<> Join(std::shared_ptr<LongEffect> effect, Task<> started);
};
