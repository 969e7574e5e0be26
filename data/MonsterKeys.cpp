/*
 * Puts together content keys from table ids; the formats must match the names in the content
 * exactly, or nothing is found under them.
 */
#include "data/MonsterKeys.h"

#include "data/state/UserMonster.h"
#include "engine/core/Format.h"

std::string ModelKey(int32_t monsterId, int32_t occupationId, bool isPartner) {
    // Monster 12 with occupation 3 gives "12-3_Monster_Prefab", or "12-3_Kivo_Prefab" for a
    // partner.
    return Format("{0}-{1}{2}", monsterId, occupationId, isPartner ? "_Kivo_Prefab" : "_Monster_Prefab");
}
std::string ModelKey(const UserMonsterDataModel& monster) {
    constexpr int kPartner = 2;
    // The monster's own row decides whether it is a partner.
    return ModelKey(monster.MonsterId, monster.OccupationId, monster.MonsterData.MonsterType == kPartner);
}

std::string MonsterIconKey(int32_t monsterId, int32_t occupationId) {
    return Format("{0}-{1}_MonsterIcon", monsterId, occupationId);
}
std::string OccupationIconKey(int32_t occupationId) { return Format("{0}_OccupationIcon", occupationId); }
std::string ClassIconKey(int32_t arms) { return Format("{0}_ClassIcon", arms); }
std::string RarityIconKey(int32_t rarityId) { return Format("{0}_RarityIcon", rarityId); }
