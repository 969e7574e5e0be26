#include "data/tables/Shop.h"

#include "data/tables/GameTables.h"

using namespace Zavel::Data;

RowOf<CommodityDataModel> GameTables::SelectCommodity(int32_t id, int32_t serverId) {
    return SelectRow<CommodityDataModel>(Sql(), {id, serverId});
}
RowsOf<CommodityDataModel> GameTables::SelectCommodityAll() { return SelectRows<CommodityDataModel>(Sql()); }
RowOf<DynamicPromotionDataModel> GameTables::SelectDynamicPromotion(int32_t weekId, int32_t hourId) {
    return SelectRow<DynamicPromotionDataModel>(Sql(), {weekId, hourId});
}
MapOf<int32_t, CachaponDataModel> GameTables::SelectAllCachapon() {
    return SelectMap(Sql(), &CachaponDataModel::CachaponId);
}
RowsOf<CachaponElementDataModel> GameTables::SelectCachaponElementByCachaponId(int32_t cachaponId) {
    return SelectRows<CachaponElementDataModel>(Sql(), {"CachaponId"}, {cachaponId});
}
RowsOf<GiftPackProbabilityDataModel> GameTables::SelectGiftPackProbability(int32_t itemId) {
    return QueryRows<GiftPackProbabilityDataModel>(
        Sql(), "SELECT * FROM giftpackprobability WHERE ItemId = ? ORDER BY OrderId", {itemId});
}
RowOf<LuckyBoostDataModel> GameTables::SelectLuckyBoost(int32_t itemId) {
    return SelectRow<LuckyBoostDataModel>(Sql(), {itemId});
}
