// Pieces of equipment at each of their refine levels, and the suits that they form.
#pragma once

#include "data/tables/Questions.h"
#include "data/tables/StageRows.h"

enum class Enum_EquipPlace { Weapon = 1, Helmet, Hand, Armor, Shoe, Necklace, Max };
enum class Enum_EquipRank { Advance, HighClass, Rare, Epic, Max };

// The stats that bonuses raise; battle powers are weighed by the same numbers.
enum class Enum_BuffAddType {
    Blood = 1,
    Blood_Max,
    ATK,
    ATK_Rate,
    DEF,
    DEF_Rate,
    RD_Rate,
    ATK_Speed,
    Move_Speed,
    ATK_Distance,
    Dodge_Rate,
    SB_Rate,
    CH_Rate,
    CriticalHit,
    SuckHP,
    SuckHP_Rate,
    SH_Rate,
    SHR_Rate,
    PH_Rate,
    PHR_Rate,
    LH_Rate,
    LHR_Rate,
    BH_Rate,
    BHR_Rate,
    SBL_Rate,
    NonDEF_Damage,
    GH_Rate,
    GHR_Rate,
    PD_Rate,
    Cure_Rate,
    Shield,
    Shield_Rate,
    Fixed_SuckHP,
    Max
};

// A piece at the level Fluxing, and what a try for the next level costs.
struct MonsterEquipDataModel {
    TABLE(MonsterEquipDataModel, "equipment", key(EquipId, Fluxing),
          ints(EquipId, Fluxing, EquipPlace, Arms, EquipRank, BuffType1, BuffAdd1), floats(BuffValue1),
          ints(BuffType2, BuffAdd2), floats(BuffValue2), floats(FluxingChance),
          ints(FluxingItemId, FluxingQuantity))

    std::array<EquipBonus, 2> GetMonsterEquipNumbers() const {
        return {{{BuffType1, BuffAdd1, BuffValue1}, {BuffType2, BuffAdd2, BuffValue2}}};
    }
    EquipData GetMonsterEquip() const { return {EquipId, Fluxing}; }
};
inline auto SelectEquipMent(int32_t equipId, int32_t fluxing) {
    return SelectRow<MonsterEquipDataModel>({equipId, fluxing});
}
inline auto SelectEquipMent() { return SelectRows<MonsterEquipDataModel>(); }

// Who wears all pieces has the skill EquipSkill, and an effect by the lowest level among them.
struct MonsterEquipSuitDataModel {
    TABLE(MonsterEquipSuitDataModel, "equipmentsuit", key(EquipSuitId),
          ints(EquipSuitId, EquipId1, EquipId2, EquipId3, EquipId4, EquipId5, EquipId6, Arms, EquipSuitRank,
               EquipSkill, SkillLevel),
          texts(SuitVFXId0, SuitVFXId1, SuitVFXId2, SuitVFXId3, SuitVFXId4, SuitVFXId5, SuitVFXId6,
                SuitVFXId7, SuitVFXId8, SuitVFXId9))

    std::vector<int32_t> GetEqIDs() const;  // without empty places
    struct Skill {
        int32_t SkillId, SkillLevel;
        bool operator==(const Skill&) const = default;
    };
    std::array<Skill, 1> GetMonsterEquipSkills() const { return {{{EquipSkill, SkillLevel}}}; }
    // The effects' keys by refine level; a key may be empty.
    std::array<std::string, 10> GetSuitVFXs() const;
    // Nothing for a level that suits don't have.
    std::optional<std::string> GetSuitVFX(int32_t fluxing) const;
};
inline auto SelectEquipMentSuit() { return SelectRows<MonsterEquipSuitDataModel>(); }
