#include "data/tables/Shop.h"

#include "data/tables/GameTables.h"

using namespace Zavel::Data;

int32_t PayingItem(EnumCurrencyType currency, int32_t specialItemId) {
    using enum EnumCurrencyType;
    switch (currency) {
        case SoulGold:
            return 101;
        case DiamondBall:
            return 201;
        case Baoyu:
            return 501;
        case UR_Baoyu:
            return 502;
        case FriendPT:
            return 102;
        case RedDiamond:
            return 202;
        case OrvoCoin:
            return 103;
        case Grail:
            return 710;
        case GuildCoin:
            return 104;
        case MonsterCoin:
        case EquipCoupon:
        case ActivityPay:
            return specialItemId;
        default:
            return 0;
    }
}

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
