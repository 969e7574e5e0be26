// A monster that isn't one of the player's collection, or is shown without it: one that a friend lends, an
// enemy of a tower's layer, a reward.
#pragma once

#include <vector>

#include "net/records/Friend.h"

struct SimpleMonsterData {
    int MonsterId = 0, ArmsId = 0, OccupationId = 0, RarityId = 0, Level = 0, Star = 0;
    int Strength = 0;  // strengthening steps taken
    int Sequence = 0;  // 0: not the player's own
    float ScaleSize = 0;
    std::vector<ZVEnemyEquipList> EquipDatas;
    int Power = 0;
};
