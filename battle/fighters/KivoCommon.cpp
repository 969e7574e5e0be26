#include "battle/fighters/KivoCommon.h"

#include "engine/core/Clock.h"
#include "engine/world/ParticleEffect.h"
#include "framework/content/MonoObjectPool.h"

using Zavel::MonoObjectPool;

void KivoCommon::StartSet() {
    _MyRole.clear();
    _EnemyRole.clear();
    _LongEffectControl = {};
    _FlyEffectControl = {};
    ClearVFXObject();
    _Pause = BattleEnd = false;
    _untold = 0;
    ++_battleNumber;
}

int KivoCommon::CheckNextTick() {
    constexpr int kMost = 4;  // after a halt the battle doesn't leap
    _untold += Clock::RealFrameTime();
    int steps = int(_untold / kStepTime);
    _untold -= float(steps) * kStepTime;
    return std::min(steps, kMost) * _Tempo;
}

void KivoCommon::Step() {
    _LongEffectControl.Refresh();
    _FlyEffectControl.Refresh();
    for (int teamType : {0, 1})
        for (auto& fighter : Fighters(teamType))
            fighter->_STATUS == KivoRoleObject::Dead ? fighter->DieControl() : fighter->Refresh();
}

// ---------------------------------------------------------------- the fighters

std::vector<Ref<KivoRoleObject>> KivoCommon::Fighters(int teamType) {
    std::vector<Ref<KivoRoleObject>> fighters;
    for (const auto& [key, fighter] : SideOf(teamType)) fighters.push_back(*fighter);
    return fighters;
}

static int CountLiving(const KivoCommon::Side& side) {
    return int(std::count_if(side.begin(), side.end(), [](auto& entry) { return entry.second->HP() > 0; }));
}
int KivoCommon::PalyerQuantity() { return CountLiving(_MyRole); }
int KivoCommon::EnemyQuantity() { return CountLiving(_EnemyRole); }

// ---------------------------------------------------------------- effects

Task<Ref<ParticleEffect>> KivoCommon::GetVFXObject(std::string name, float sizeScale) {
    _effects.insert(name);
    Ref<ParticleEffect> effect = co_await MonoObjectPool::GetAddressableParticleAsync(name);
    if (!effect) co_return effect;
    effect->SetActive(false);
    effect->Holder().layer = kEffectsLayer;
    effect->Holder().scale = {sizeScale, sizeScale, sizeScale};
    co_return effect;
}

void KivoCommon::RecycleVFXObject(std::string_view name, Ref<ParticleEffect> effect) {
    MonoObjectPool::RecycleAddressableParticle(name, std::move(effect));
}

void KivoCommon::ClearVFXObject() {
    for (const std::string& name : std::exchange(_effects, {}))
        MonoObjectPool::ClearAddressableParticle(name);
}
