/*
 * Loads effects, places them and ends them when their steps are used up. Loading takes time, so
 * Join waits for the start and puts the effect into _LongEffectManager only then; from there
 * Refresh ages it once per call. A LongEffect also works without the list, but its holder must
 * then call CheckClose and CloseSet itself.
 */
#include "battle/skills/LongEffectControl.h"

#include "battle/fighters/BattleError.h"
#include "battle/fighters/KivoCommon.h"
#include "engine/world/ParticleEffect.h"

Task<> LongEffect::Load(std::string effectId, float sizeScale) {
    // Kept before the id is moved away, since CloseSet needs the name to give the object back.
    _EffectName = effectId;
    try {
        _EffectObject = co_await KivoCommon::GetVFXObject(std::move(effectId), sizeScale);
    } catch (const std::exception& error) {
        LogBattleError("LongEffect", "StartSet", error);
    }
}

Task<> LongEffect::StartSet(Vec3 point, int lifeTime, std::string effectId, float sizeScale, Vec3 facing) {
    _LifeTime = lifeTime;
    co_await Load(std::move(effectId), sizeScale);
    if (!_EffectObject) co_return;
    SceneObject& shown = _EffectObject->Holder();
    shown.SetWorldPosition(point);
    shown.SetWorldRotation({});
    shown.LookAt(facing);
    shown.SetActive(true);
}

Task<> LongEffect::StartSkillSet(int lifeTime, std::string effectId, float sizeScale,
                                 Ref<SceneObject> anchor) {
    _LifeTime = lifeTime;
    co_await Load(std::move(effectId), sizeScale);
    if (!_EffectObject) co_return;
    // The anchor was there when the load began, but may have gone meanwhile. The loaded object is
    // then given back instead of staying unused.
    if (!anchor) co_return CloseSet();
    SceneObject& shown = _EffectObject->Holder();
    shown.SetParent(anchor);
    shown.position = {};
    shown.rotation = {};
    // Models have the size of their fighter, so the anchor would enlarge the effect once more.
    shown.scale = shown.scale / anchor->WorldMatrix().Direction({0, 1, 0}).Length();
    shown.SetActive(true);
}

bool LongEffect::CheckClose() {
    // With a _LifeTime of 30 the 30th call closes it. An effect that failed to load counts down in
    // the same way, so its entry leaves the list too.
    if (++_LifeCount >= _LifeTime) {
        CloseSet();
        return true;
    }
    // What stays much longer than it plays begins anew.
    constexpr int kMuch = 2 * KivoCommon::_MillisCount;
    // In its last two seconds nothing starts over, as it would soon be cut off.
    if (_LifeTime - _LifeCount > kMuch && _EffectObject && !_EffectObject->Playing()) _EffectObject->Play();
    return false;
}

void LongEffect::CloseSet() {
    // The reference is emptied before the object is given back, so a second call finds nothing to
    // recycle.
    Guarded("LongEffect", "CloseSet", [&] {
        if (auto effect = std::exchange(_EffectObject, {})) KivoCommon::RecycleVFXObject(_EffectName, effect);
    });
}

// ---------------------------------------------------------------- all of them

// It ages from the step after it was first shown.
Task<> LongEffectControl::Join(std::shared_ptr<LongEffect> effect, Task<> started) {
    co_await started;
    _LongEffectManager.push_back(std::move(effect));
}

void LongEffectControl::AddLongEffect(Vec3 point, int lifeTime, const std::string& effectId, float sizeScale,
                                      Vec3 facing) {
    if (!KivoSkillObject::Names(effectId)) return;
    auto effect = std::make_shared<LongEffect>();
    Join(effect, effect->StartSet(point, lifeTime, effectId, sizeScale, facing));
}
void LongEffectControl::AddLongEffect(const Ref<SceneObject>& anchor, int lifeTime,
                                      const std::string& effectId, float sizeScale) {
    if (anchor)
        AddLongEffect(anchor->WorldPosition(), lifeTime, effectId, sizeScale, anchor->WorldPosition());
}

void LongEffectControl::AddSkillEffect(int lifeTime, const std::string& effectId, float sizeScale,
                                       Ref<SceneObject> anchor) {
    if (!KivoSkillObject::Names(effectId) || !anchor) return;
    auto effect = std::make_shared<LongEffect>();
    Join(effect, effect->StartSkillSet(lifeTime, effectId, sizeScale, std::move(anchor)));
}

void LongEffectControl::Refresh() {
    // The test itself counts the step. erase_if runs it exactly once for each effect, so none ages
    // twice.
    std::erase_if(_LongEffectManager, [](const auto& effect) { return effect->CheckClose(); });
}
