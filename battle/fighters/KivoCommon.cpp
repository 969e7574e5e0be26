/*
 * Keeps what both sides of a battle share and drives it forward. CheckNextTick turns a frame's
 * real time into a number of steps, and Step carries out one, effects before fighters. All of this
 * state is static and outlives a battle, so StartSet has to clear it before the next. Names of
 * effects are remembered on loading so that their pools can be emptied then.
 */
#include "battle/fighters/KivoCommon.h"

#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/world/ParticleEffect.h"
#include "framework/ZVDebugMsg.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/content/ZVAddressable.h"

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
    // A frame of 0.1 s gives 3 steps and keeps 0.001 s for the next. After a halt of 1 s there
    // would be 30; 4 are made and the others dropped. _Tempo multiplies after the cap, so 2 makes
    // 8 of them.
    int steps = int(_untold / kStepTime);
    _untold -= float(steps) * kStepTime;
    return std::min(steps, kMost) * _Tempo;
}

int64_t KivoCommon::CompileEndTick(double milliseconds) {
    return DateTime::Now().Ticks() + int64_t(milliseconds * TimeSpan::kMillisecond);
}

void KivoCommon::Step() {
    _LongEffectControl.Refresh();
    _FlyEffectControl.Refresh();
    // The status is read when a fighter's turn comes, so one struck dead earlier in this step
    // already gets DieControl. Whoever joins the side now being walked waits for the next step.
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
    // Noted before the wait, so that ClearVFXObject knows the name even while the load is under
    // way.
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

Task<std::shared_ptr<ObjectTemplate>> KivoCommon::GetEffectObject(std::string name) {
    // A name turned down here gives none without a warning; only a failed load is reported.
    if (!KivoSkillObject::Names(name)) co_return nullptr;
    auto effect = co_await Zavel::ZVAddressable::LoadAssetAsync<ObjectTemplate>(name);
    if (!effect) Zavel::ZVDebugMsg::CustomLogWarn("特效載入失敗，編號:" + name);
    co_return effect;
}

// ---------------------------------------------------------------- for whoever looks for a fault

void KivoCommon::SetShowValue(int point, const std::string& name, const std::string& value) {
    _lookValues[point] = {name + ":" + value};
}

std::vector<KivoCommon::ShowValue> KivoCommon::GetLookValues() {
    std::vector<ShowValue> values;
    for (const auto& [point, value] : _lookValues) values.push_back(value);
    return values;
}
