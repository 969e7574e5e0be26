// The content key of a monster's model.
#pragma once

#include "data/state/UserMonster.h"
#include "engine/core/Format.h"

// MonsterId 12 with OccupationId 3 gives 12-3_Kivo_Prefab when MonsterType is 2, and
// 12-3_Monster_Prefab for other types.
inline std::string ModelKey(const UserMonsterDataModel& monster) {
    constexpr int kPartner = 2;
    return Format("{0}-{1}{2}", monster.MonsterId, monster.OccupationId,
                  monster.MonsterData.MonsterType == kPartner ? "_Kivo_Prefab" : "_Monster_Prefab");
}
