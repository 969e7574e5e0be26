/*
 * Builds the equipment queries and turns the numbered columns of a suit into lists.
 */
#include "data/tables/Equipment.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(MonsterEquipDataModel, MonsterEquipSuitDataModel)

std::vector<int32_t> MonsterEquipSuitDataModel::GetEqIDs() const {
    std::vector<int32_t> ids{EquipId1, EquipId2, EquipId3, EquipId4, EquipId5, EquipId6};
    // An id of 0 or less marks an empty place, so the list can be shorter than six.
    std::erase_if(ids, [](int32_t id) { return id <= 0; });
    return ids;
}

std::array<std::string, 10> MonsterEquipSuitDataModel::GetSuitVFXs() const {
    return {SuitVFXId0, SuitVFXId1, SuitVFXId2, SuitVFXId3, SuitVFXId4,
            SuitVFXId5, SuitVFXId6, SuitVFXId7, SuitVFXId8, SuitVFXId9};
}
std::optional<std::string> MonsterEquipSuitDataModel::GetSuitVFX(int32_t fluxing) const {
    auto effects = GetSuitVFXs();
    // Levels 0 to 9 have an entry.
    if (fluxing < 0 || fluxing >= std::ssize(effects)) return std::nullopt;
    return effects[fluxing];
}
