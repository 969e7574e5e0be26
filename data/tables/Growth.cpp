#include "data/tables/Growth.h"

#include "data/tables/Caches.h"

using namespace Zavel::Data;

const RowsOf<StrengthenDataModel>& GameTables::SelectStrengthen(int32_t occupationId, int32_t rarityId) {
    return _caches->strengthenings.Get({occupationId, rarityId}, [&] {
        return SelectRows<StrengthenDataModel>(Sql(), {"OccupationId", "RarityId"}, {occupationId, rarityId});
    });
}
RowOf<StarupGradeDataModel> GameTables::SelectStarupGrade(int32_t occupationId, int32_t rarityId,
                                                          int32_t star) {
    return SelectRow<StarupGradeDataModel>(Sql(), {occupationId, rarityId, star});
}
RowsOf<TransferDataModel> GameTables::SelectTransfer(int32_t monsterId, int32_t rarityId,
                                                     int32_t occupationId) {
    return SelectRows<TransferDataModel>(Sql(), {"MonsterId", "RarityId", "OccupationId"},
                                         {monsterId, rarityId, occupationId});
}
std::vector<int32_t> GameTables::SelectTransferOccupation(int32_t monsterId, int32_t rarityId,
                                                          int32_t occupationId) {
    return SelectNumbers<TransferDataModel>(Sql(), "NextOccupationId",
                                            {"MonsterId", "RarityId", "OccupationId"},
                                            {monsterId, rarityId, occupationId});
}
RowOf<MonsterTransferDialogueDataModel> GameTables::SelectByMonsterIdAndOccupationId(int32_t monsterId,
                                                                                     int32_t occupationId) {
    return SelectRow<MonsterTransferDialogueDataModel>(Sql(), {"MonsterId", "OccupationId"},
                                                       {monsterId, occupationId});
}

RowOf<FavorabilityExpDataModel> GameTables::SelectFavorabilityExp(int32_t monsterId, int32_t rarityId,
                                                                  int32_t level) {
    return SelectRow<FavorabilityExpDataModel>(Sql(), {monsterId, rarityId, level});
}
RowsOf<FavorabilityExpDataModel> GameTables::SelectAllFavorabilityExp() {
    return SelectRows<FavorabilityExpDataModel>(Sql());
}
RowOf<SoulStoneDataModel> GameTables::SelectSoulStone(int32_t stoneId, int32_t stoneLevel) {
    return SelectRow<SoulStoneDataModel>(Sql(), {stoneId, stoneLevel});
}

RowOf<MonsterDecomposeLDataModel> GameTables::SelectMonsterDecomposeL(int32_t level, int32_t rarityId,
                                                                      int32_t star, int32_t payType) {
    return SelectRow<MonsterDecomposeLDataModel>(Sql(), {level, rarityId, star, payType});
}
RowsOf<MonsterDecomposeLDataModel> GameTables::SelectMonsterDecomposeLByLevelAndRarityAndStar(
    int32_t level, int32_t rarityId, int32_t star) {
    return SelectRows<MonsterDecomposeLDataModel>(Sql(), {"Level", "RarityId", "Star"},
                                                  {level, rarityId, star});
}
RowOf<MonsterDecomposeSDataModel> GameTables::SelectMonsterDecomposeS(int32_t occupationId, int32_t rarityId,
                                                                      int32_t steps, int32_t payType) {
    return SelectRow<MonsterDecomposeSDataModel>(Sql(), {occupationId, rarityId, steps, payType});
}
RowsOf<MonsterDecomposeSDataModel> GameTables::SelectMonsterDecomposeSByOccupationIdAndStar(
    int32_t occupationId, int32_t rarityId, int32_t steps) {
    return SelectRows<MonsterDecomposeSDataModel>(Sql(), {"OccupationId", "RarityId", "Strength"},
                                                  {occupationId, rarityId, steps});
}

RowsOf<MonsterCallDataModel> GameTables::SelectMonsterCall(int32_t skillId) {
    return SelectRows<MonsterCallDataModel>(Sql(), {"SkillId"}, {skillId});
}
RowsOf<MonsterProbabilityDotaModel> GameTables::SelectMonsterProbabilityByCachaponId(int32_t cachaponId) {
    return QueryRows<MonsterProbabilityDotaModel>(
        Sql(), "SELECT * FROM `monsterprobability` WHERE `CachaponId` = ? ORDER BY `OrderBy`", {cachaponId});
}

RowOf<MonsterBackpackExpansionDataModel> GameTables::SelectMonsterBackpackExpansion(int32_t quantity) {
    return SelectRow<MonsterBackpackExpansionDataModel>(Sql(), {quantity});
}
int32_t GameTables::SelectMonsterBackpackExpansionQuantityMax() {
    return QueryNumbers(Sql(), "SELECT MAX(`BackpackQuantity`) AS number FROM `monsterbackpackexpansion`")[0];
}
RowOf<MonsterCPIndexDataModel> GameTables::SelectMonsterCPIndex(int32_t id) {
    return SelectRow<MonsterCPIndexDataModel>(Sql(), {id});
}
MapOf<int32_t, MonsterCPIndexDataModel> GameTables::SelectMonsterCPIndexAll() {
    return SelectMap(Sql(), &MonsterCPIndexDataModel::CPId);
}
