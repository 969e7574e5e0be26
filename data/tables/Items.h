// What players own, open and exchange, and the small rewards for coming back.
#pragma once

#include "data/tables/Questions.h"
#include "data/tables/StageRows.h"

enum class ItemType { Monster = 3, GiftPack = 4, Exchange = 5, MonsterCoin = 7 };

struct ItemDataModel {
    TABLE(ItemDataModel, "item", key(ItemId),
          ints(ItemId, ItemType, Price,
               Place,  // 1: listed in the backpack
               EffectType, UseEffect, UseTime,
               // The monster that an item of that type stands for.
               MonsterId, RarityId, OccupationId, RoleLevel, Star),
          floats(SizeScale), texts(Explan),
          ints(CycleType,  // 1: for a limited time, see CycleItemRewardDataModel
               HeapType,
               UseConsumable))  // 1: can be used or exchanged
};
inline auto SelectItem(int32_t id) { return SelectRow<ItemDataModel>({id}); }

// One of the things that an item can be exchanged for.
struct ItemExchangeDataModel {
    TABLE(ItemExchangeDataModel, "itemexchange", key(ItemId, SequenceId),
          ints(ItemId, SequenceId, Quantity, ExchangeItemId, ExchangeQuantity))
};
RowsOf<ItemExchangeDataModel> SelectItemExchange(int32_t itemId);

// What somebody gets on each day of an item that runs out. LifeCycle is in minutes.
struct CycleItemRewardDataModel {
    TABLE(CycleItemRewardDataModel, "cycleitemreward", key(ItemId),
          ints(ItemId, RewardItem1, RewardItem2, RewardItem3, RewardItem4, RewardItem5, RewardQuantity1,
               RewardQuantity2, RewardQuantity3, RewardQuantity4, RewardQuantity5, LifeCycle, UnitType,
               MailType))
    RewardItems GetItemIdAndQuantitys() const { return REWARDS_5(RewardItem, RewardQuantity); }
};
inline auto SelectCycleItemReward(int32_t itemId) { return SelectRow<CycleItemRewardDataModel>({itemId}); }

// For the days of logging in.
struct DailyRewardDataModel {
    TABLE(DailyRewardDataModel, "dailyreward", key(DailyId), ints(DailyId, ItemId, Quantity))
};
inline auto SelectDailyReward() { return SelectRows<DailyRewardDataModel>(); }

// For watching an advertisement.
struct ADRewardDataModel {
    TABLE(ADRewardDataModel, "adreward", key(ADId), ints(ADId, ItemId, Quantity, Scale))
};
inline auto SelectADReward(int32_t id) { return SelectRow<ADRewardDataModel>({id}); }
inline auto SelectAllADReward() { return SelectRows<ADRewardDataModel>(); }
