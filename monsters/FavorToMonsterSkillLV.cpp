/*
 * Reads skill level and top favour level from the favour table, one row lower where needed.
 */
#include "monsters/FavorToMonsterSkillLV.h"

#include "data/tables/Growth.h"
#include "engine/core/Format.h"
#include "framework/Exceptions.h"

static FavorabilityExpDataModel RowBelow(int monsterId, int rarityId, int level) {
    // Favour level 6 reads row 5; level 1 has no row below it and reads row 1 itself.
    auto row = SelectFavorabilityExp(monsterId, rarityId, std::max(level - 1, 1));
    if (!row)
        throw Zavel::ZVException(Format("好感度等級\nMonsterID:{0}, RairtyID:{1}", monsterId, rarityId));
    return *row;
}

int FavorToMonsterSkillLV::ConvertToMonsterSkillLevel(int MonsterID, int RairtyID, int FavorLevel) {
    return RowBelow(MonsterID, RairtyID, FavorLevel).SkillLevel;
}

int FavorToMonsterSkillLV::GetFavorLevelMax(int MonsterID, int RairtyID, int FavorLevel) {
    auto row = SelectFavorabilityExp(MonsterID, RairtyID, FavorLevel);
    // At one above the last row, the last row still gives the maximum.
    return row ? row->MaxLevel : RowBelow(MonsterID, RairtyID, FavorLevel).MaxLevel;
}
