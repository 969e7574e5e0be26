/*
 * Flattens monsters into one plain value record, whatever they come from. Both converting
 * constructors hand their fields to the member-wise one; the one for a player's monster then fills
 * EquipDatas by looking up each worn piece in the player's record.
 */
#include "data/state/SimpleMonsterData.h"

#include "data/state/UserData.h"
#include "data/tables/Modes.h"

SimpleMonsterData::SimpleMonsterData(int monsterId, int occupationId, int rarityId, int level, int star,
                                     int strength, int sequence, float scaleSize,
                                     std::vector<ZVEnemyEquipList> equipment)
    : MonsterId(monsterId),
      OccupationId(occupationId),
      RarityId(rarityId),
      Level(level),
      Star(star),
      Strength(strength),
      Sequence(sequence),
      ScaleSize(scaleSize),
      EquipDatas(std::move(equipment)) {}

SimpleMonsterData::SimpleMonsterData(const UserDataModel& player, const UserMonsterDataModel& monster)
    : SimpleMonsterData(monster.MonsterId, monster.OccupationId, monster.RarityId, monster.Level,
                        monster.Star, monster.Strengthens().StrengthenCount(), monster.SequenceId,
                        monster.SizeScale()) {
    // EquipItems holds sequence ids. One that the record doesn't hold, such as 0 for an empty
    // place, is skipped, so EquipDatas may be shorter than the list of places.
    for (const auto& [place, sequenceId] : monster.EquipItems)
        if (auto* piece = player.UserMonsterEquips.Find(sequenceId))
            EquipDatas.push_back({(*piece)->EquipID(), (*piece)->Level});
}

SimpleMonsterData::SimpleMonsterData(const TowerStageDataModel& enemy)
    : SimpleMonsterData(enemy.MonsterId, enemy.OccupationId, enemy.RarityId, enemy.Level, enemy.Star,
                        enemy.StrengthCount, 0, enemy.SizeScale) {}
