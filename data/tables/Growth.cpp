#include "data/tables/Growth.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(StrengthenDataModel, StarupGradeDataModel, TransferDataModel, MonsterTransferDialogueDataModel,
       FavorabilityExpDataModel, SoulStoneDataModel, MonsterDecomposeLDataModel, MonsterDecomposeSDataModel,
       MonsterCallDataModel, MonsterProbabilityDotaModel, MonsterBackpackExpansionDataModel,
       MonsterCPIndexDataModel)

static Cache<std::tuple<int32_t, int32_t>, RowsOf<StrengthenDataModel>> s_strengthenings;

const RowsOf<StrengthenDataModel>& SelectStrengthen(int32_t occupationId, int32_t rarityId) {
    return s_strengthenings.Get({occupationId, rarityId}, [&] {
        return SelectRows<StrengthenDataModel>({"OccupationId", "RarityId"}, {occupationId, rarityId});
    });
}
std::vector<int32_t> SelectTransferOccupation(int32_t monsterId, int32_t rarityId, int32_t occupationId) {
    return SelectNumbers<TransferDataModel>(Sql(), "NextOccupationId",
                                            {"MonsterId", "RarityId", "OccupationId"},
                                            {monsterId, rarityId, occupationId});
}
RowsOf<MonsterProbabilityDotaModel> SelectMonsterProbabilityByCachaponId(int32_t cachaponId) {
    return QueryRows<MonsterProbabilityDotaModel>(
        Sql(), "SELECT * FROM `monsterprobability` WHERE `CachaponId` = ? ORDER BY `OrderBy`", {cachaponId});
}

int32_t SelectMonsterBackpackExpansionQuantityMax() {
    return QueryNumbers(Sql(), "SELECT MAX(`BackpackQuantity`) AS number FROM `monsterbackpackexpansion`")[0];
}
MapOf<int32_t, MonsterCPIndexDataModel> SelectMonsterCPIndexAll() {
    return SelectMap(Sql(), &MonsterCPIndexDataModel::CPId);
}
