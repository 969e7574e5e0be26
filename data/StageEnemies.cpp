/*
 * Builds a stage's enemies straight from its table rows and adds up their battle power. Both ways
 * go through ToMonster, which gives first-level skills and no strengthening; StageBattlePower then
 * selects skills, strengthens and equips before it measures. Unlike
 * MonsterBattlePower::CreateEnemy, nothing here applies a target power or the beginners' share.
 */
#include "data/StageEnemies.h"

#include "data/tables/Monsters.h"
#include "data/tables/Skills.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"

float KivoExtension::GetMonsterAllHp(const UserMonsterDataModel& monster,
                                     const std::vector<MonsterEquipDataModel>& equipment) {
    return FullLife(monster, equipment);
}

int KivoExtension::SkillToBattlePower(const MonsterSkill& skill) {
    static constexpr int weights[] = {0, 300, 500, 750, 1000, 400, 600, 800, 1000};
    size_t place = size_t(skill.Index);
    // A place outside the table counts 0, and so does a negative one, which the cast makes huge.
    // Place 2 at level 3 counts 500 * 3 = 1500.
    return place < std::size(weights) ? weights[place] * skill.SkillLevel() : 0;
}

static std::shared_ptr<UserMonsterDataModel> ToMonster(const IEnemyData& enemy) {
    auto data = SelectMonster(enemy.MonsterId, enemy.RarityId, enemy.OccupationId, enemy.Level, enemy.Star,
                              enemy.SizeScale, enemy.Strength);
    if (!data) return nullptr;
    return std::make_shared<UserMonsterDataModel>(
        MonsterKey{0, data->MonsterId, data->RarityId, data->OccupationId}, *data,
        SelectStrengthen(data->OccupationId, data->RarityId), FirstLevelSkills(*data));
}

std::vector<std::shared_ptr<UserMonsterDataModel>> KivoExtension::ToMonsterDatas(int stageId) {
    std::vector<std::shared_ptr<UserMonsterDataModel>> monsters;
    // Enemies without a monster row are dropped, so the list may be shorter than the stage's and
    // its positions may differ.
    for (const auto& enemy : SelectGameStage(stageId))
        if (auto monster = ToMonster(enemy)) monsters.push_back(monster);
    return monsters;
}

int64_t KivoExtension::StageBattlePower(int stageId) {
    int64_t power = 0;
    for (const auto& enemy : SelectGameStage(stageId)) {
        auto monster = ToMonster(enemy);
        if (!monster) {
            Zavel::ZVDebugMsg::CustomDebugLog(
                Format(
                    "(203)魔物職業素質表缺少資料\nMonsterId:{0}, OccupationId:{1}, RarityId:{2}, Level:{3}, "
                    "SizeScale:{4}",
                    enemy.MonsterId, enemy.OccupationId, enemy.RarityId, enemy.Level, enemy.SizeScale),
                "yellow");
            continue;
        }
        // Selectable skills count towards the power only when selected, so this must come before
        // MonsterFullAP.
        monster->MandatorySelectSkill();
        monster->StrengthenAbilitys(enemy.StrengthCount);
        power += MonsterBattlePower::MonsterFullAP(*monster, MonsterEquipment(enemy));
    }
    return power;
}
