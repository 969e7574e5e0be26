// The content keys of what shows a monster: its model, its portrait, and the marks of what it is.
#pragma once

#include <cstdint>
#include <string>

class UserMonsterDataModel;

std::string ModelKey(int32_t monsterId, int32_t occupationId, bool isPartner = false);
std::string ModelKey(const UserMonsterDataModel& monster);

std::string MonsterIconKey(int32_t monsterId, int32_t occupationId);
std::string OccupationIconKey(int32_t occupationId);
std::string ClassIconKey(int32_t arms);
std::string RarityIconKey(int32_t rarityId);
