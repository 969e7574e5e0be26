// A monster that isn't one of the player's collection, or is shown without it: one that a friend lends, an
// enemy of a tower's layer, a reward.
#pragma once

#include <vector>

#include "net/records/Friend.h"

class UserDataModel;
class UserMonsterDataModel;
struct TowerStageDataModel;

struct SimpleMonsterData {
    SimpleMonsterData() = default;
    // One of the player's, with the pieces that it wears.
    SimpleMonsterData(const UserDataModel& player, const UserMonsterDataModel& monster);
    // As the tower's previews show it: without equipment.
    explicit SimpleMonsterData(const TowerStageDataModel& enemy);
    SimpleMonsterData(int monsterId, int occupationId, int rarityId, int level, int star, int strength,
                      int sequence, float scaleSize, std::vector<ZVEnemyEquipList> equipment = {});

    // Weapon class, power and the bare ids of the equipment come from whoever knows them; no constructor sets
    // them.
    int MonsterId = 0, ArmsId = 0, OccupationId = 0, RarityId = 0, Level = 0, Star = 0;
    int Strength = 0;  // strengthening steps taken
    int Sequence = 0;  // 0: not the player's own
    float ScaleSize = 0;
    std::vector<int32_t> EquipIdTs;
    std::vector<ZVEnemyEquipList> EquipDatas;
    int Power = 0;
};
