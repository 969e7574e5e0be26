// Events for a limited time, with their lottery, their shop and their game: the dice board or the card duel.
// And the roulette, which is always there.
#pragma once

#include "data/tables/StageRows.h"
#include "framework/data/Table.h"

// Id 1 is the dice board's event, 2 the card duel's. Windows are open from their start until before their
// end.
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

struct ActivityDrawDataModel {
    TABLE(ActivityDrawDataModel, "activitydraw", key(Id, Index),
          ints(Id, Index, RewardItemId1, RewardQuantity1, StartChanceValue, EndChanceValue))
};
struct ActivityShopDataModel {
    TABLE(ActivityShopDataModel, "activityshop", key(Id, CommodityId), ints(Id, CommodityId))
};
struct RouletteRewardDataModel {
    TABLE(RouletteRewardDataModel, "roulettereward", key(ListId),
          ints(ListId, ChanceStar, ChanceEnd, ItemId, Quantity))
};

// ---------------------------------------------------------------- the dice board

struct RichManActivityDataModel {
    TABLE(RichManActivityDataModel, "richmanactivity", key(Id), ints(Id, RichManRewardId, RichManMapId))
};
// A place on the board. NodeType tells its look, from 1; 0: no island.
struct RichManMapDataModel {
    TABLE(RichManMapDataModel, "richmanmap", key(Id, NodeId),
          ints(Id, NodeId, NodeType, StageId, RewardItemId1, RewardItemId2, RewardItemId3, RewardItemId4,
               RewardItemId5, RewardQuantity1, RewardQuantity2, RewardQuantity3, RewardQuantity4,
               RewardQuantity5))
    RewardItems GetItemIdAndQuantitys() const { return REWARDS_5(RewardItemId, RewardQuantity); }
};
// For having gone round the board Cycle times.
struct RichManRewardDataModel {
    TABLE(RichManRewardDataModel, "richmanreward", key(Id, Cycle),
          ints(Id, Cycle, RewardItemId1, RewardItemId2, RewardItemId3, RewardItemId4, RewardItemId5,
               RewardQuantity1, RewardQuantity2, RewardQuantity3, RewardQuantity4, RewardQuantity5))
    RewardItems GetItemDataEnumerable() const { return REWARDS_5(RewardItemId, RewardQuantity); }
};

// ---------------------------------------------------------------- the card duel

struct ThanSizeActivityDataModel {
    TABLE(ThanSizeActivityDataModel, "thansizeactivity", key(Id),
          ints(Id, ThanSizeRewardId, ThanSizeDeckCardsId))
};
struct ThanSizeDeckCardDataModel {
    TABLE(ThanSizeDeckCardDataModel, "thansizedeckcard", key(Id, Index), ints(Id, Index, RarityId, ArmsId),
          texts(MonsterImageId))
};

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
