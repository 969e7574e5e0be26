// The skills of monsters and of equipment, a row for every level of each.
#pragma once

#include <array>

#include "data/tables/Questions.h"

struct SkillDataModel {
    TABLE(SkillDataModel, "skill", key(SkillId, SkillLevel),
          ints(SkillId, SkillLevel,
               SkillType,    // 1 passive, 5 the basic attack
               SkillTemp,    // as it is shown: 1 passive, 2 active, 3 automatic
               MainSkillId,  // to which it belongs
               NextId),      // which follows it; 0: none
          // When it is fired; times are in steps of the battle.
          ints(TriggerFunc, CycleType, CycleValue, DelayTime),
          // Whom it reaches. TargetCount 0: everyone found.
          ints(TargetType, TargetCount, ChangeTarget, Arms, ScopeType),
          floats(ScopeRange, ScopeLength, AttackDistance),
          // What it does.
          ints(PurposeType, ExtraPurposeType, HarmFix, TrueDamageType), floats(HarmRatio, LifeCycle),
          ints(OriginMonsterId, OriginOccupation, ChangeMonsterId, ChangeOccupation),
          // How it looks and sounds: content keys, and the points of a fighter they are attached to.
          texts(ActionName, EffectName, HitEffectName, CSEffectName, SBEffectName, DREffectName,
                SuitBuffVFXId, SoundEffectId),
          ints(ActionTime, EffectStartPoint, TargetPoint, HitEffectPoint, HitEffectCloseValue, EffectType,
               CloseType, CloseValue, EffectFlyType, EffectFlySufferType, SuitBuffPoint, SuitBuffCloseValue,
               SoundEffectType),
          floats(SizeScale, HitEffectSizeScale, EffectFlySufferRange),
          // What it adds to the battle power.
          ints(SkillAPType, SkillTrigger), floats(SkillBase, SkillGainRate))

    // Of the cast, the hit, the critical hit, the block and the dodge, empty ones included.
    std::array<std::string, 5> GetVFXId() const {
        return {EffectName, HitEffectName, CSEffectName, SBEffectName, DREffectName};
    }
};
const RowOf<const SkillDataModel>& SelectSkill(int32_t skillId, int32_t skillLevel);
// Several at once, each id with the level at its place; in no particular order.
RowsOf<SkillDataModel> SelectSkill(std::span<const int32_t> skillIds, std::span<const int32_t> skillLevels);

struct EnergySkillDataModel {
    TABLE(EnergySkillDataModel, "energyskill", key(SkillId), ints(SkillId, CycleType, CycleValue),
          floats(LifeCycle), ints(PurposeType), floats(HarmRatio), ints(DeadCount))
};
inline auto SelectEnergySkill() { return SelectRows<EnergySkillDataModel>(); }
