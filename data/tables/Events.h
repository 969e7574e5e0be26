// Events for a limited time, with their lottery, their shop and their game: the dice board or the card duel.
// And the roulette, which is always there.
#pragma once

#include "data/tables/Questions.h"
#include "data/tables/StageRows.h"

// An event's id says which game it has.
enum EventType { kDiceBoardEvent = 1, kCardDuelEvent };

// Windows are open from their start until before their end.
struct MainActivityDataModel {
    TABLE(MainActivityDataModel, "mainactivity", key(Id),
          ints(Id, RichManActivityId, ThanSizeActivityId, ActivityDrawId, ActivityShopId, ActivityItemId),
          texts(ActivityDrawImageId, ActivityBeforehandMainVisual),
          ints(EntranceButtonStyleId, EntranceButtonTextId, TaskButtonStyleId, TaskButtonTextId,
               DrawButtonShow,  // 0: there is none; likewise below
               DrawButtonStyleId, DrawButtonTextId, ShopButtonShow, ShopButtonStyleId, ShopButtonTextId),
          texts(ActivityMusicId),
          times(MainStartDay, MainEndDay,                                         // the event itself
                ReceiveStartDay, ReceiveEndDay,                                   // its lottery and shop
                TaskStartDay, TaskEndDay, BeforehandStartDay, BeforehandEndDay))  // its announcement
};
inline auto SelectMainActivity(int32_t id) { return SelectRow<MainActivityDataModel>({id}); }
MapOf<int32_t, MainActivityDataModel> SelectAllMainActivity();

struct ActivityDrawDataModel {
    TABLE(ActivityDrawDataModel, "activitydraw", key(Id, Index),
          ints(Id, Index, RewardItemId1, RewardQuantity1, StartChanceValue, EndChanceValue))
};
inline auto SelectActivityDraw(int32_t id) { return SelectRows<ActivityDrawDataModel>({"Id"}, {id}); }

struct ActivityShopDataModel {
    TABLE(ActivityShopDataModel, "activityshop", key(Id, CommodityId), ints(Id, CommodityId))
};
inline auto SelectActivityShop(int32_t id) { return SelectRows<ActivityShopDataModel>({"Id"}, {id}); }

struct RouletteRewardDataModel {
    TABLE(RouletteRewardDataModel, "roulettereward", key(ListId),
          ints(ListId, ChanceStar, ChanceEnd, ItemId, Quantity))
};
inline auto SelectRouletteReward() { return SelectRows<RouletteRewardDataModel>(); }

// ---------------------------------------------------------------- the dice board

struct RichManActivityDataModel {
    TABLE(RichManActivityDataModel, "richmanactivity", key(Id), ints(Id, RichManRewardId, RichManMapId))
};
inline auto SelectRichManActivity(int32_t id) { return SelectRow<RichManActivityDataModel>({id}); }

// An isle of the board, numbered from 1. NodeType: 1 is where a lap begins, 2 gives its reward, 3 has
// somebody to fight.
struct RichManMapDataModel {
    TABLE(RichManMapDataModel, "richmanmap", key(Id, NodeId),
          ints(Id, NodeId, NodeType, StageId, RewardItemId1, RewardItemId2, RewardItemId3, RewardItemId4,
               RewardItemId5, RewardQuantity1, RewardQuantity2, RewardQuantity3, RewardQuantity4,
               RewardQuantity5))
    RewardItems GetItemIdAndQuantitys() const { return REWARDS_5(RewardItemId, RewardQuantity); }
};
inline auto SelectRichManMap(int32_t id, int32_t nodeId) {
    return SelectRow<RichManMapDataModel>({id, nodeId});
}
inline auto SelectRichManMapAllNode(int32_t id) { return SelectRows<RichManMapDataModel>({"Id"}, {id}); }

// Where somebody stands who has come that far, counted from 1 over all laps.
struct RichManPlace {
    int node, lap;  // both from 1
};
constexpr RichManPlace RichManPlaceAt(int count, int isles) {
    return {(count - 1) % isles + 1, (count - 1) / isles + 1};
}

// For having gone round the board Cycle times.
struct RichManRewardDataModel {
    TABLE(RichManRewardDataModel, "richmanreward", key(Id, Cycle),
          ints(Id, Cycle, RewardItemId1, RewardItemId2, RewardItemId3, RewardItemId4, RewardItemId5,
               RewardQuantity1, RewardQuantity2, RewardQuantity3, RewardQuantity4, RewardQuantity5))
    RewardItems GetItemDataEnumerable() const { return REWARDS_5(RewardItemId, RewardQuantity); }
};
inline auto SelectRichManReward(int32_t id, int32_t cycle) {
    return SelectRow<RichManRewardDataModel>({id, cycle});
}
inline auto SelectRichManRewardbyActivityID(int32_t id) {
    return SelectRows<RichManRewardDataModel>({"Id"}, {id});
}

// ---------------------------------------------------------------- the card duel

struct ThanSizeActivityDataModel {
    TABLE(ThanSizeActivityDataModel, "thansizeactivity", key(Id),
          ints(Id, ThanSizeRewardId, ThanSizeDeckCardsId))
};
inline auto SelectThanSizeActivity(int32_t id) { return SelectRow<ThanSizeActivityDataModel>({id}); }

struct ThanSizeDeckCardDataModel {
    TABLE(ThanSizeDeckCardDataModel, "thansizedeckcard", key(Id, Index), ints(Id, Index, RarityId, ArmsId),
          texts(MonsterImageId))
};
inline auto SelectThanSizeDeckCard(int32_t id) { return SelectRows<ThanSizeDeckCardDataModel>({"Id"}, {id}); }

// For a won or drawn duel with so many points, or for so many wins in all.
enum class ThanSizeRewardType { BattleWonReward = 1, AccumReward, BattleTieReward };
struct ThanSizeRewardDataModel : IRewardItem {
    TABLE(ThanSizeRewardDataModel, "thansizereward", key(Id, RewardType, WinQuantity),
          ints(Id, RewardType, WinQuantity, RewardItemId1, RewardItemId2, RewardItemId3, RewardItemId4,
               RewardItemId5, RewardQuantity1, RewardQuantity2, RewardQuantity3, RewardQuantity4,
               RewardQuantity5, BonusRewardItemId1, BonusRewardItemId2, BonusRewardItemId3,
               BonusRewardQuantity1, BonusRewardQuantity2, BonusRewardQuantity3))
    RewardItems GetItemDataEnumerable() const override { return REWARDS_5(RewardItemId, RewardQuantity); }
    RewardItems GetBonusItemDataEnumerable() const {
        return REWARDS_3(BonusRewardItemId, BonusRewardQuantity);
    }
};
inline auto SelectThanSizeReward(int32_t id) { return SelectRows<ThanSizeRewardDataModel>({"Id"}, {id}); }
