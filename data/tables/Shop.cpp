/*
 * Answers lookups on the shop's tables and turns a currency into the id of the item that pays for
 * it, which is fixed for some currencies and comes from the caller for others.
 */
#include "data/tables/Shop.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(CommodityDataModel, DynamicPromotionDataModel, CachaponDataModel, CachaponElementDataModel,
       GiftPackProbabilityDataModel, LuckyBoostDataModel)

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
            // These three have no fixed item: ActivityPay with specialItemId 9001 gives 9001,
            // while SoulGold gives 101 whatever was passed.
            return specialItemId;
        default:
            return 0;
    }
}

MapOf<int32_t, CachaponDataModel> SelectAllCachapon() {
    return SelectMap(Sql(), &CachaponDataModel::CachaponId);
}
RowsOf<GiftPackProbabilityDataModel> SelectGiftPackProbability(int32_t itemId) {
    // The rows come in the order of OrderId, which SelectRows has no argument for.
    return QueryRows<GiftPackProbabilityDataModel>(
        Sql(), "SELECT * FROM giftpackprobability WHERE ItemId = ? ORDER BY OrderId", {itemId});
}
