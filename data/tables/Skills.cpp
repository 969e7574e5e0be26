#include "data/tables/Skills.h"

#include "data/tables/Caches.h"

using namespace Zavel::Data;

const RowOf<const SkillDataModel>& GameTables::SelectSkill(int32_t skillId, int32_t skillLevel) {
    return _caches->skills.Get({skillId, skillLevel}, [&] {
        return SelectRow<SkillDataModel>(Sql(), {skillId, skillLevel});
    });
}

RowsOf<SkillDataModel> GameTables::SelectSkill(std::span<const int32_t> skillIds,
                                               std::span<const int32_t> skillLevels) {
    std::string terms;
    ValueList values;
    for (size_t i = 0; i < std::min(skillIds.size(), skillLevels.size()); ++i) {
        terms += terms.empty() ? " WHERE " : " OR ";
        terms += "(`SkillId` = ? AND `SkillLevel` = ?)";
        values.insert(values.end(), {skillIds[i], skillLevels[i]});
    }
    if (values.empty()) return {};
    return QueryRows<SkillDataModel>(Sql(), "SELECT * FROM `skill`" + terms, values);
}

RowsOf<EnergySkillDataModel> GameTables::SelectEnergySkill() {
    return SelectRows<EnergySkillDataModel>(Sql());
}
