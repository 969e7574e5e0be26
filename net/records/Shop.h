// The shops, the draws and the rewards for advertisements. Times are 100 ns ticks since year 1.
#pragma once

#include <array>
#include <utility>

#include "net/records/Rewards.h"

// A monster drawn, and the item that comes with it.
struct ZVCachaponRewardList {
    int32_t _SequenceId = 0;
    int32_t _MonsterId = 0;
    int32_t _RarityId = 0;
    int32_t _OccupationId = 0;
    int32_t _Level = 0;
    float _SizeScale = 0;
    int32_t _HistoryCount = 0;  // how many of it the player has had
    int32_t _ExtraItemId = 0;
    int32_t _ExtraItemQuantity = 0;
    WIRE(ZVCachaponRewardList, property(_SequenceId), property(_MonsterId), property(_RarityId),
         property(_OccupationId), property(_Level), property(_SizeScale), property(_HistoryCount),
         property(_ExtraItemId), property(_ExtraItemQuantity))
};

// How likely a pool gives a monster, as it is shown.
struct ZVCachaponChanceList {
    int32_t _CachaponId = 0;
    int32_t _MonsterId = 0;
    int32_t _RarityId = 0;
    std::string _ClientChanceValue;
    int32_t _OrderBy = 0;
    int32_t _NextWeekId = 0;
    int32_t _ChanceBouns = 0;
    int32_t _ThisWeekChanceBouns = 0;  // 1: this week's featured pick
    int64_t _CloseTime = 0;            // end of the featured pick
    std::string _ShowString;           // empty or "0": none
    std::string _ShowImageId;
    WIRE(ZVCachaponChanceList, property(_CachaponId), property(_MonsterId), property(_RarityId),
         property(_ClientChanceValue), property(_OrderBy), property(_NextWeekId), property(_ChanceBouns),
         property(_ThisWeekChanceBouns), property(_CloseTime), property(_ShowString), property(_ShowImageId))
};

// How near a pool is to its guaranteed draw.
struct ZVCachaponGuaranteedList {
    int32_t _CachaponId = 0;
    int32_t _CachaponCount = 0;
    WIRE(ZVCachaponGuaranteedList, property(_CachaponId), property(_CachaponCount))
};

// A line of the gift packs' rates. The client makes it; it never travels.
struct ZVGoodRateList {
    int32_t _ItemId = 0;
    int32_t _RewardItemId = 0;
    int32_t _Quantity = 0;
    std::string Iteminfo;
    int32_t _ShowOrderBy = 0;
    std::string _ItemProbability;
    int32_t _ShowType = 0;
    WIRE(ZVGoodRateList, property(_ItemId), property(_RewardItemId), property(_Quantity), property(Iteminfo),
         property(_ShowOrderBy), property(_ItemProbability), property(_ShowType))
};

struct ZVCommodityList {
    int32_t _CommodityId = 0;
    std::string _GooglePlayId;
    std::string _AppleAppStoreId;
    int32_t _CommodityType = 0;  // 10: stage special, 11: big gift
    int32_t _CurrencyType = 0;
    int32_t _MaxBuy = 0;
    int32_t _BuyCount = 0;
    int32_t _SpecialItemId = 0;
    int32_t _AdBuy = 0;  // 1: for watching an advertisement
    int32_t _Price = 0;
    int32_t _DiscountPrice = 0;
    int32_t _ShowOrderBy = 0;
    int32_t _ItemId1 = 0;
    int32_t _Quantity1 = 0;
    int32_t _ItemId2 = 0;
    int32_t _Quantity2 = 0;
    int32_t _ItemId3 = 0;
    int32_t _Quantity3 = 0;
    int32_t _ItemId4 = 0;
    int32_t _Quantity4 = 0;
    int32_t _ItemId5 = 0;
    int32_t _Quantity5 = 0;
    std::string _OpenTime;
    std::string _CloseTime;
    int32_t _BonusItem = 0;
    int32_t _BonusQuantity = 0;
    int32_t _StageOpen = 0;  // offered while _StageOpen <= stage progress - 1 < _StageClose
    int32_t _StageClose = 0;
    int32_t _GiftPackType = 0;
    std::string _IconId;
    std::string _FrameId;
    std::string _ArmsId;  // a number
    int32_t _GuildLimitLevel = 0;

    // What it is made of, as (item, quantity); an item id of 0 is nothing.
    std::array<std::pair<int32_t, int32_t>, 5> GetItemIdAndQuantities() const {
        return {{{_ItemId1, _Quantity1},
                 {_ItemId2, _Quantity2},
                 {_ItemId3, _Quantity3},
                 {_ItemId4, _Quantity4},
                 {_ItemId5, _Quantity5}}};
    }
    WIRE(ZVCommodityList, property(_CommodityId), property(_GooglePlayId), property(_AppleAppStoreId),
         property(_CommodityType), property(_CurrencyType), property(_MaxBuy), property(_BuyCount),
         property(_SpecialItemId), property(_AdBuy), property(_Price), property(_DiscountPrice),
         property(_ShowOrderBy), property(_ItemId1), property(_Quantity1), property(_ItemId2),
         property(_Quantity2), property(_ItemId3), property(_Quantity3), property(_ItemId4),
         property(_Quantity4), property(_ItemId5), property(_Quantity5), property(_OpenTime),
         property(_CloseTime), property(_BonusItem), property(_BonusQuantity), property(_StageOpen),
         property(_StageClose), property(_GiftPackType), property(_IconId), property(_FrameId),
         property(_ArmsId), property(_GuildLimitLevel))
};

struct ZVR_Cachapon {
    int32_t _CachaponId = 0;
    int32_t _Quantity = 0;
    WIRE(ZVR_Cachapon, property(_CachaponId), property(_Quantity))
};

struct ZVRR_CachaponReward {
    std::vector<ZVCachaponRewardList> _DataList;
    WIRE(ZVRR_CachaponReward, plain(_DataList))
};

struct ZVRR_CachaponChanceList {
    std::vector<ZVCachaponChanceList> _DataList;
    WIRE(ZVRR_CachaponChanceList, plain(_DataList))
};

struct ZVR_CommodityListGet {
    int32_t _StoreType = 0;
    int32_t _Platform = 0;  // 1: Android, 2: iOS, 3: others
    WIRE(ZVR_CommodityListGet, property(_StoreType), property(_Platform))
};

struct ZVRR_CommodityList {
    int32_t _StoreType = 0;
    std::vector<ZVCommodityList> _DataList;
    WIRE(ZVRR_CommodityList, property(_StoreType), plain(_DataList))
};

struct ZVR_CommodityPay {
    int32_t _CommodityId = 0;
    int32_t _DealPlatform = 0;  // 1: iOS, 2: Android, 0: others, and whatever costs no real money
    std::optional<std::string> _PlatformDealKey;  // from the store's receipt; none without a store
    WIRE(ZVR_CommodityPay, property(_CommodityId), property(_DealPlatform), property(_PlatformDealKey))
};

struct ZVRR_CommodityPayReward {
    REWARDS(_ItemDataList)
    WIRE(ZVRR_CommodityPayReward, rewards(_ItemDataList))
};

struct ZVR_CommodityTransfer {
    int32_t _Quantity = 0;
    WIRE(ZVR_CommodityTransfer, property(_Quantity))
};

struct ZVRR_CommodityTransfer {
    int32_t _TransferQuantity = 0;  // soul gold
    WIRE(ZVRR_CommodityTransfer, property(_TransferQuantity))
};

struct ZVRR_ClientViewADReward {
    int32_t _NextADId = 0;
    int64_t _LastCrystalADTime = 0;  // when this reward was given
    std::vector<ZVItemList> _DataList;
    WIRE(ZVRR_ClientViewADReward, property(_NextADId), property(_LastCrystalADTime), plain(_DataList))
};

// Without members.
WIRE_EMPTY(ZVR_CachaponChanceList, ZVR_ClientViewADReward)
