// What the shop sells, what draws may give, and how likely things are.
#pragma once

#include "data/tables/Questions.h"

enum class EnumCommodityType {
    Normal = 1,
    OnSale,
    OneTime,
    Daily,
    Weekly,
    Monthly,
    DailyMutiTime,
    LimitTime,
    Out,
    StageBonus,
    BigGift
};
enum class EnumCurrencyType {
    Dollar = 1,
    TWD,  // real money
    SoulGold,
    DiamondBall,
    Baoyu,
    UR_Baoyu,
    FriendPT,
    RedDiamond,
    OrvoCoin,
    MonsterCoin,  // paid with the good's SpecialItemId
    Grail,
    GuildCoin,
    EquipCoupon,       // like MonsterCoin
    ActivityPay = 51,  // like MonsterCoin
};
constexpr bool IsRealMoney(EnumCurrencyType currency) {
    return currency == EnumCurrencyType::Dollar || currency == EnumCurrencyType::TWD;
}
// The item that a currency is; none of real money. Some currencies leave it to the good.
int32_t PayingItem(EnumCurrencyType currency, int32_t specialItemId);
enum class EnumStoreType { CashShop = 1, GameShop, OrvoShop, LimitActivityShop = 5 };

// A good as the server sells it.
struct CommodityDataModel {
    TABLE(CommodityDataModel, "commodity", key(CommodityId, ServerId), ints(CommodityId, ServerId),
          texts(GooglePlayId, AppleAppStoreId),
          ints(CommodityType, CurrencyType,
               MaxBuy,  // below 1: as often as one likes
               SpecialItemId, AdBuy, Price,
               DiscountPrice,  // from 1 on it replaces the price
               ShowOrderBy, ItemId1, Quantity1, ItemId2, Quantity2, ItemId3, Quantity3, ItemId4, Quantity4,
               ItemId5, Quantity5),
          optional_times(OpenTime, CloseTime),
          ints(StageOpen, StageClose,  // for players from this stage on, and before that one
               StoreType, BonusItem, BonusQuantity, GiftPackType),
          texts(IconId))
};
inline auto SelectCommodity(int32_t id, int32_t serverId) {
    return SelectRow<CommodityDataModel>({id, serverId});
}
inline auto SelectCommodityAll() { return SelectRows<CommodityDataModel>(); }

// The good that is promoted at an hour of a day of the week.
struct DynamicPromotionDataModel {
    TABLE(DynamicPromotionDataModel, "dynamicpromotion", key(WeekId, HourId),
          ints(WeekId, HourId, CommodityId))
};
inline auto SelectDynamicPromotion(int32_t weekId, int32_t hourId) {
    return SelectRow<DynamicPromotionDataModel>({weekId, hourId});
}

// A pool of monsters to draw from. The chance values are the upper ends of three bands, in 1/10,000.
struct CachaponDataModel {
    TABLE(CachaponDataModel, "cachapon", key(CachaponId),
          ints(CachaponId, ItemId, ItemQuantity, RarityId1, ChanceValue1, RarityId2, ChanceValue2, RarityId3,
               ChanceValue3, OrderBy),
          texts(MainTitleTextId, MinorTitleTextId, MonsterImageId, MonsterCurrencyImageId),
          optional_days(StarDay, EndDay), texts(ExtraTitleTextId, SlotBGImageId))
};
MapOf<int32_t, CachaponDataModel> SelectAllCachapon();

struct CachaponElementDataModel {
    TABLE(CachaponElementDataModel, "cachaponelement", key(CachaponId, RarityType, MonsterId),
          ints(CachaponId, RarityType, MonsterId))
};
inline auto SelectCachaponElementByCachaponId(int32_t cachaponId) {
    return SelectRows<CachaponElementDataModel>({"CachaponId"}, {cachaponId});
}

// What may be in a gift pack. ShowChance is text such as "12.5%".
struct GiftPackProbabilityDataModel {
    TABLE(GiftPackProbabilityDataModel, "giftpackprobability", key(ItemId, RewardItemId),
          ints(ItemId, RewardItemId, RewardQuantity, ChanceStar, ChanceEnd, OrderId), texts(ShowChance),
          ints(ShowType))
};
RowsOf<GiftPackProbabilityDataModel> SelectGiftPackProbability(int32_t itemId);

// How much one such item raises a chance.
struct LuckyBoostDataModel {
    TABLE(LuckyBoostDataModel, "luckyboost", key(ItemId), ints(ItemId), floats(IncreaseChance))
};
inline auto SelectLuckyBoost(int32_t itemId) { return SelectRow<LuckyBoostDataModel>({itemId}); }
