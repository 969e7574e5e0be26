// A stage's enemies as monsters, and what single monsters and skills count.
#pragma once

#include "data/MonsterBattlePower.h"

namespace KivoExtension {

// Hit points with strengthening and equipment.
float GetMonsterAllHp(const UserMonsterDataModel& monster,
                      const std::vector<MonsterEquipDataModel>& equipment);
// What a skill's levels count for, by its place.
int SkillToBattlePower(const MonsterSkill& skill);

// Before strengthening, and their power as the table describes them.
std::vector<std::shared_ptr<UserMonsterDataModel>> ToMonsterDatas(int stageId);
int64_t StageBattlePower(int stageId);

}  // namespace KivoExtension
