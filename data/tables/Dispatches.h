// Dispatches: two monsters go away for a while and bring items back.
#pragma once

#include <functional>
#include <optional>

#include "data/tables/Questions.h"
#include "data/tables/StageRows.h"
#include "engine/core/DateTime.h"

struct SendProbabilityDataModel {
    TABLE(SendProbabilityDataModel, "sendprobability", key(SendId),
          ints(SendId, Arms1, Arms2,  // the weapon classes asked for
               SearchTime),           // minutes
          floats(Chance1, Chance2, Chance3),
          ints(SearchId1, SearchId2, SearchId3, GameStage,
               DifficultStage))  // the hard stage that opens the second place
};
inline auto SelectSendProbability(int32_t sendId) { return SelectRow<SendProbabilityDataModel>({sendId}); }
inline auto SelectAllSendProbability() { return SelectRows<SendProbabilityDataModel>(); }

// What is brought back, DoubleScale times as much from DoubleStart to DoubleEnd at the daily hours.
struct SendItemDataModel {
    TABLE(SendItemDataModel, "senditem", key(SearchId),
          ints(SearchId, ItemId1, ItemId2, ItemId3, ItemId4, ItemId5, ItemId6, Quantity1, Quantity2,
               Quantity3, Quantity4, Quantity5, Quantity6, DoubleScale),
          optional_times(DoubleStart, DoubleEnd), optional_hours(DailyDoubleStart, DailyDoubleEnd))

    RewardItems GetItemIdAndQuantitys() const {
        return {{ItemId1, Quantity1}, {ItemId2, Quantity2}, {ItemId3, Quantity3},
                {ItemId4, Quantity4}, {ItemId5, Quantity5}, {ItemId6, Quantity6}};
    }
};
inline auto SelectSendItem(int32_t searchId) { return SelectRow<SendItemDataModel>({searchId}); }

// What a monster of this rarity costs for each of its levels, less the rates of the discount items that the
// player owns.
struct SendCostDataModel {
    TABLE(SendCostDataModel, "sendcost", key(RarityId), ints(RarityId, ItemId, Quantity, DiscountItemId1),
          floats(DiscountRate1), ints(DiscountItemId2), floats(DiscountRate2), ints(DiscountItemId3),
          floats(DiscountRate3))
};
inline auto SelectSendCost(int32_t rarityId) { return SelectRow<SendCostDataModel>({rarityId}); }

// To end a dispatch at once, for each minute left; at some hours it is cheaper.
struct SendSpeedUpCostDataModel {
    TABLE(SendSpeedUpCostDataModel, "sendspeedupcost", key(SendId), ints(SendId, ItemId),
          floats(Quantity, DiscountQuantity), optional_times(DiscountStart, DiscountEnd),
          optional_hours(DailyDiscountStart, DailyDiscountEnd))
};
inline auto SelectSendSpeedUpCost(int32_t sendId) { return SelectRow<SendSpeedUpCostDataModel>({sendId}); }

// To be able to send SendLimit dispatches at a time, having had one less.
struct SendLimitCostDataModel {
    TABLE(SendLimitCostDataModel, "sendlimitcost", key(SendLimit), ints(SendLimit, ItemId, Quantity))
};
inline auto SelectSendLimitCost(int32_t sendLimit) { return SelectRow<SendLimitCostDataModel>({sendLimit}); }
int32_t SelectSendLimitMax();

// Minutes that a monster saves, and a friend who has come to that stage.
struct SendTimeDiscountDataModel {
    TABLE(SendTimeDiscountDataModel, "sendtimediscount", key(RarityId, Star),
          ints(RarityId, Star, Discountminute))
};
inline auto SelectSendTimeDiscount(int32_t rarityId, int32_t star) {
    return SelectRow<SendTimeDiscountDataModel>({rarityId, star});
}

struct SendFriendIncreaseDataModel {
    TABLE(SendFriendIncreaseDataModel, "sendfriendIncrease", key(GameStage), ints(GameStage),
          floats(IncreaseChance1, IncreaseChance2, IncreaseChance3), ints(Discountminute))
};
inline auto SelectSendFriendIncrease(int32_t gamestage) {
    return SelectRow<SendFriendIncreaseDataModel>({gamestage});
}

// ---- rules that client and server reckon alike
// Whether something is on at that moment: between two days, at the daily hours.
bool IsOn(DateTime now, const std::optional<DateTime>& start, const std::optional<DateTime>& end,
          const std::optional<TimeSpan>& dailyStart, const std::optional<TimeSpan>& dailyEnd);
// Provisions for one monster.
int SendPrice(const SendCostDataModel& cost, int level, const std::function<bool(int item)>& owns);
// Who goes on an errand: the better they are, the sooner it is over and the more is found.
struct ErrandCompany {
    struct Monster {
        int rarity, star, level;
    };
    std::vector<Monster> monsters;
    int friendStage = 0;  // the last that a friend who helps has won; 0: none helps
};
int SendMinutes(const SendProbabilityDataModel& errand, const ErrandCompany& company);
// How likely little, more and much is found; together 1.
std::array<float, 3> SendChances(const SendProbabilityDataModel& errand, const ErrandCompany& company);
// To end it at once.
int SpeedUpPrice(const SendSpeedUpCostDataModel& cost, DateTime now, DateTime end);

struct SendProbabilityUpDataModel {
    TABLE(SendProbabilityUpDataModel, "sendprobabilityup", key(RarityId, Level), ints(RarityId, Level),
          floats(IncreaseChance1, IncreaseChance2, IncreaseChance3))
};
inline auto SelectSendProbabilityUp(int32_t rarityId, int32_t level) {
    return SelectRow<SendProbabilityUpDataModel>({rarityId, level});
}
