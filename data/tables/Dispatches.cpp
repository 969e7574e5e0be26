/*
 * Reckons the price, duration and chances of dispatches and the price of ending one early. Prices
 * come from the cost row that the caller passes in, while duration and chances also look up a row
 * for each monster and for the helping friend. Nothing is kept between calls.
 */
#include "data/tables/Dispatches.h"

#include <cmath>

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(SendProbabilityDataModel, SendItemDataModel, SendCostDataModel, SendSpeedUpCostDataModel,
       SendLimitCostDataModel, SendTimeDiscountDataModel, SendFriendIncreaseDataModel,
       SendProbabilityUpDataModel)

int32_t SelectSendLimitMax() {
    return QueryNumbers(Sql(), "SELECT MAX(SendLimit) AS number FROM sendlimitcost")[0];
}

bool IsOn(DateTime now, const std::optional<DateTime>& start, const std::optional<DateTime>& end,
          const std::optional<TimeSpan>& dailyStart, const std::optional<TimeSpan>& dailyEnd) {
    // A missing bound means off. The starts are exclusive and the ends inclusive, and the daily
    // start must be earlier than the daily end for any hour to match.
    return start && end && dailyStart && dailyEnd && *start < now && now <= *end &&
           *dailyStart < now.TimeOfDay() && now.TimeOfDay() <= *dailyEnd;
}

// In single precision, to the nearest number; halves go to the even neighbour.
int SendPrice(const SendCostDataModel& cost, int level, const std::function<bool(int item)>& owns) {
    float first = owns(cost.DiscountItemId1) ? cost.DiscountRate1 : 0,
          second = owns(cost.DiscountItemId2) ? cost.DiscountRate2 : 0;
    // The third item's rate replaces the sum of the others: with rates 0.1, 0.2 and 0.5, owning
    // the first two gives 0.3, owning all three 0.5.
    float rate = owns(cost.DiscountItemId3) ? cost.DiscountRate3 : first + second;
    // Quantity 5 at rate 0.5 costs 2 at level 1 (from 2.5) and 8 at level 3 (from 7.5).
    return int(std::nearbyint((1 - rate) * float(cost.Quantity * level)));
}

int SendMinutes(const SendProbabilityDataModel& errand, const ErrandCompany& company) {
    constexpr int kAtLeast = 10;
    int minutes = errand.SearchTime;
    for (const auto& monster : company.monsters)
        if (auto row = SelectSendTimeDiscount(monster.rarity, monster.star)) minutes -= row->Discountminute;
    if (auto row = company.friendStage > 0 ? SelectSendFriendIncrease(company.friendStage) : nullptr)
        minutes -= row->Discountminute;
    // Discounts stop at 10 minutes, or at the errand's own time if that is shorter: 60 less 55
    // gives 10.
    return std::max(minutes, std::min(kAtLeast, errand.SearchTime));
}

std::array<float, 3> SendChances(const SendProbabilityDataModel& errand, const ErrandCompany& company) {
    float more = errand.Chance2, much = errand.Chance3;
    auto add = [&](const auto& row) {
        if (row) more += row->IncreaseChance2, much += row->IncreaseChance3;
    };
    for (const auto& monster : company.monsters) add(SelectSendProbabilityUp(monster.rarity, monster.level));
    if (company.friendStage > 0) add(SelectSendFriendIncrease(company.friendStage));
    // The best find is limited first and the middle one gets what it leaves, which keeps the sum
    // at 1: 0.6 and 0.7 become 0.3 and 0.7, with 0 for little.
    much = std::clamp(much, 0.0f, 1.0f);
    more = std::clamp(more, 0.0f, 1 - much);
    return {1 - much - more, more, much};
}

int SpeedUpPrice(const SendSpeedUpCostDataModel& cost, DateTime now, DateTime end) {
    double minutes = (end - now).TotalMilliseconds() / 60'000;
    if (minutes <= 0) return 0;
    bool cheaper =
        IsOn(now, cost.DiscountStart, cost.DiscountEnd, cost.DailyDiscountStart, cost.DailyDiscountEnd);
    // Part minutes count and the result is cut down: 90 seconds at 1.5 make 2.25, so 2.
    return int(float(minutes) * (cheaper ? cost.DiscountQuantity : cost.Quantity));
}
