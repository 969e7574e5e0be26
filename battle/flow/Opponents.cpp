/*
 * Turns rows of the enemy tables into monsters with stats, skills and equipment, ready to be
 * placed. AddOpponent does so for an enemy and LentTeam for the monsters lent to the player; both
 * go through MakeMonster and leave out a row for which it returns null. WornPieces builds
 * equipment from a list of piece numbers instead of an enemy row.
 */
#include "battle/flow/Opponents.h"

#include "battle/BattleKind.h"
#include "data/tables/Equipment.h"
#include "data/tables/Growth.h"
#include "data/tables/Monsters.h"
#include "data/tables/Skills.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"

std::shared_ptr<UserMonsterDataModel> MakeMonster(int monsterId, int rarityId, int occupationId, int level,
                                                  int star, float sizeScale, float strength, float life) {
    auto data = SelectMonster(monsterId, rarityId, occupationId, level, star, sizeScale, strength);
    if (!data) {
        ZVDebugMsg::CustomDebugLog(
            Format("資料庫無該資料 MonsterId:{0}, OccupationId:{1}, RarityId:{2}, Star:{3}, "
                   "Level:{4}, SizeScale:{5}",
                   monsterId, occupationId, rarityId, star, level, sizeScale),
            "white");
        return nullptr;
    }
    // Life scales the hit points alone and is applied after the lookup, which gets only size and
    // strength. The product is rounded, not cut off: 1000 hit points at 0.25 give 250.
    data->RoleHP = std::llrint(float(data->RoleHP) * life);
    auto monster = std::make_shared<UserMonsterDataModel>(
        MonsterKey{0, data->MonsterId, data->RarityId, data->OccupationId}, *data,
        SelectStrengthen(data->OccupationId, data->RarityId), FirstLevelSkills(*data));
    monster->MandatorySelectSkill();
    return monster;
}

void AddOpponent(Opponents& opponents, const IEnemyData& enemy) {
    // Outside training the factor is 1, which leaves the row's own life as it is.
    float share = BattleKind::Now().isTraining ? BeginnersShare(BattleSetting::StageId) : 1;
    // A row with a target power is looked up at strength 1, because its magnification is worked
    // out further down; otherwise its own strength goes in here.
    auto monster =
        MakeMonster(enemy.MonsterId, enemy.RarityId, enemy.OccupationId, enemy.Level, enemy.Star,
                    enemy.SizeScale, enemy.TargetPower < 1 ? enemy.Strength : 1, share * enemy.Life);
    if (!monster) return;
    monster->StrengthenAbilitys(enemy.StrengthCount);
    MonsterEquipment equipment(enemy);
    // The conversion needs the strengthened monster and its equipment, so it comes after both.
    // When it yields no value the magnification stays as it was. The equipment may be moved away
    // only after this.
    if (enemy.TargetPower > 0)
        monster->Magnification = MonsterBattlePower::ConvertMonsterAP(*monster, equipment, enemy.TargetPower)
                                     .value_or(monster->Magnification);
    opponents.push_back({enemy.SetPoint, monster, std::move(equipment)});
}

Opponents LentTeam() {
    constexpr int kOurs = 0, kLastLesson = 5;
    // Stages 0 to 4 lend monsters with a quarter of their life, later ones with three quarters:
    // for a row whose life is 1, 2000 hit points become 500 or 1500.
    float share = BattleSetting::StageId < kLastLesson ? 0.25f : 0.75f;
    Opponents team;
    for (const IEnemyData& lent : SelectGameTrain(BattleSetting::StageId, kOurs))
        if (auto monster = MakeMonster(lent.MonsterId, lent.RarityId, lent.OccupationId, lent.Level,
                                       lent.Star, lent.SizeScale, lent.Strength, share * lent.Life))
            team.push_back({lent.SetPoint, monster, MonsterEquipment(lent)});
    return team;
}

MonsterEquipment WornPieces(const std::vector<ZVEnemyEquipList>& pieces) {
    std::vector<MonsterEquipDataModel> rows;
    for (const auto& piece : pieces) {
        // Number 0 means that there is no piece, so it is passed over without a note. A number
        // that the table lacks is noted, and the other pieces still count.
        if (piece._EquipId == 0) continue;
        if (auto row = SelectEquipMent(piece._EquipId, piece._EquipFluxing))
            rows.push_back(*row);
        else
            ZVDebugMsg::CustomDebugLog(Format("關卡敵人資料表，無該編號資料，Id:{0}、EquipIdFluxing:{1}",
                                              piece._EquipId, piece._EquipFluxing),
                                       "yellow");
    }
    return MonsterEquipment(std::move(rows));
}
