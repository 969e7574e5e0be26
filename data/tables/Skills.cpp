/*
 * Reads skill rows one at a time through a cache keyed by id and level, or several in one query
 * that bypasses it.
 */
#include "data/tables/Skills.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(SkillDataModel, EnergySkillDataModel)

static Cache<std::tuple<int32_t, int32_t>, RowOf<const SkillDataModel>> s_skills;

const RowOf<const SkillDataModel>& SelectSkill(int32_t skillId, int32_t skillLevel) {
    return s_skills.Get({skillId, skillLevel}, [&] {
        return SelectRow<SkillDataModel>({skillId, skillLevel});
    });
}

RowsOf<SkillDataModel> SelectSkill(std::span<const int32_t> skillIds, std::span<const int32_t> skillLevels) {
    std::string terms;
    ValueList values;
    // Whatever the longer list has beyond the shorter one is ignored.
    for (size_t i = 0; i < std::min(skillIds.size(), skillLevels.size()); ++i) {
        terms += terms.empty() ? " WHERE " : " OR ";
        terms += "(`SkillId` = ? AND `SkillLevel` = ?)";
        values.insert(values.end(), {skillIds[i], skillLevels[i]});
    }
    // Without a pair there would be no WHERE, and the query would return the whole table.
    if (values.empty()) return {};
    return QueryRows<SkillDataModel>(Sql(), "SELECT * FROM `skill`" + terms, values);
}
