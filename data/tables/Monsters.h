// What monsters are, and what they become by level, star, occupation and rarity.
#pragma once

#include <array>

#include "data/tables/Questions.h"

struct MonsterBaseDataModel {
    TABLE(MonsterBaseDataModel, "monsterbase", key(Id),
          ints(Id, Type, SkillId, InitialOccupation, HighOccupation))
};
inline auto SelectMonsterBase(int32_t id) { return SelectRow<MonsterBaseDataModel>({id}); }
inline auto SelectAllMonsterIdMonsterBase() { return SelectRows<MonsterBaseDataModel>(); }

// An occupation at one rarity, star and size: what it has at level 1 and gains with each level.
struct OccupationBaseDataModel {
    TABLE(OccupationBaseDataModel, "occupationbase", key(Id, RarityId, Star, SizeScale),
          ints(Id, RarityId, Star), floats(SizeScale),
          ints(Type, Hierarchy, Arms,
               TransferLevel,  // from which it can become another occupation; 0: never
               MaxLevel, HP, SV),
          floats(SVRate, HPGrowing), ints(ATK), floats(ATKGrowing), ints(DEF),
          floats(DEFGrowing, RD, AS, MS, DR, SB, SBL, CS, CD, HD, SuckHP, FixedSuckHP, SuckHPRate, SHRate,
                 SHRRate, PHRate, PHRRate, LHRate, LHRRate, BHRate, BHRRate, LAHRate, LAHRRate, CureRate),
          ints(TrueDamage), floats(AR, AP),
          ints(RoleType, SkillId1, SkillId2, SkillId3, SkillId4, SkillId5, SkillId6, SkillId7, SkillId8,
               SkillId9, SkillId10, AttackId))

    // The item that a monster's keeper pays to choose this occupation for it; 0: it can't be chosen.
    int32_t TransferItem() const;
};
inline auto SelectOccupationBase(int32_t id, int32_t rarityId, int32_t star, float sizeScale) {
    return SelectRow<OccupationBaseDataModel>({id, rarityId, star, sizeScale});
}
// By id, rarity, star and size.
MapOf<std::tuple<int32_t, int32_t, int32_t, float>, OccupationBaseDataModel> SelectOccupationBaseAll();
// The weapon class of an occupation, and back: an id for every row of the class.
std::optional<int32_t> SelectOccupationBaseConvertArms(int32_t id);
std::vector<int32_t> SelectOccupationBaseConvertOccupationId(int32_t arms);

// What the step from a level to the next costs: items 401 and 101.
struct MonsterLevelDataModel {
    TABLE(MonsterLevelDataModel, "MonsterLevel", key(Level, RarityId), ints(Level, RarityId, EXP, Money))
};
MapOf<std::tuple<int32_t, int32_t>, MonsterLevelDataModel> SelectMonsterLevelAll();  // by level and rarity
// What the step from a level to the next costs; 0 where there is none.
int32_t ConvertLevelExp(int32_t level, int32_t rarity);
int32_t ConvertLevelMoney(int32_t level, int32_t rarity);

// A monster's stats, computed from the tables above.
struct OccupationQualityDataModel {
    int32_t MonsterId = 0, RarityId = 0, OccupationId = 0, RoleLevel = 0, Star = 0;
    float SizeScale = 0;
    int32_t MonsterType = 0, OccupationType = 0, OccupationHierarchy = 0, Arms = 0;
    int64_t RoleHP = 0;
    int32_t RoleSV = 0;
    float SVRate = 0;
    int32_t RoleATK = 0, RoleDEF = 0;
    float RoleRD = 0, RoleAS = 0, RoleMS = 0, RoleDR = 0, RoleSB = 0, RoleSBL = 0, RoleCS = 0, RoleCD = 0,
          RoleHD = 0;
    int32_t RoleType = 0;
    float RoleAR = 0, SuckHP = 0, FixedSuckHP = 0, SuckHPRate = 0, SHRate = 0, SHRRate = 0, PHRate = 0,
          PHRRate = 0, LHRate = 0, LHRRate = 0, BHRate = 0, BHRRate = 0, LAHRate = 0, LAHRRate = 0,
          CureRate = 0;
    int32_t TransferLevel = 0, MaxLevel = 0, LevelEXP = 0, LevelMoney = 0, TrueDamage = 0;
    int64_t AP = 0;  // not set by the tables
    // The basic attack, the monster's own skill, then those of its occupation; 0: none.
    int32_t SkillId1 = 0, SkillId2 = 0, SkillId3 = 0, SkillId4 = 0, SkillId5 = 0, SkillId6 = 0, SkillId7 = 0,
            SkillId8 = 0, SkillId9 = 0, SkillId10 = 0, SkillId11 = 0, SkillId12 = 0;
    // For special actions; the tables name none.
    std::string ActionName1, ActionName2, ActionName3, ActionName4;
    int32_t ActionTime1 = 0, ActionTime2 = 0, ActionTime3 = 0, ActionTime4 = 0;
    std::string EffectName1, EffectName2, EffectName3, EffectName4;

    std::array<int32_t, 12> GetSkillIds() const;
    // The battle power of having these skills, whatever they do, and that of the three main stats.
    int64_t DefaultSkillAP() const;
    static int64_t CalculationPower(int64_t hp, int32_t atk, int32_t def);

    struct Number {
        std::string titleId, number;  // an interface text, and the value as it is shown
    };
    std::vector<Number> GetNumbers() const;
};
// The stats of a monster. Enemies are stronger or weaker by strength, all others have 1.
RowOf<OccupationQualityDataModel> SelectMonster(int32_t monsterId, int32_t rarityId, int32_t occupationId,
                                                int32_t roleLevel, int32_t star, float sizeScale,
                                                float strength);
