/*
 * Fetches guild seasons by time and weekly rewards by ranking, and regroups the flat donation
 * columns of a row into four sets.
 */
#include "data/tables/Guilds.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(GuildUpgradeDataModel, GuildDailyExpItemDataModel, GuildHeadDataModel, GuildStageDataModel,
       GuildScheduleDataModel, GuildRewardDataModel)

std::array<GuildDailyExpItemDataModel::DonateItemSet, 4> GuildDailyExpItemDataModel::GetDonateItemSets()
    const {
    // Index 0 holds the columns that end in 1, index 3 those that end in 4.
    return {{{GuildDonateItem1, GuildDonateQuantity1, GetActiveValue1, GuildGetExp1},
             {GuildDonateItem2, GuildDonateQuantity2, GetActiveValue2, GuildGetExp2},
             {GuildDonateItem3, GuildDonateQuantity3, GetActiveValue3, GuildGetExp3},
             {GuildDonateItem4, GuildDonateQuantity4, GetActiveValue4, GuildGetExp4}}};
}

RowsOf<GuildScheduleDataModel> SelectGuildSchedule(DateTime time) {
    return SelectByTime<GuildScheduleDataModel>(Sql(), time);
}
// Both ends of a band count: a row for 4 to 10 matches places 4 and 10, but not 11. The place is
// bound twice, once for each end.
RowsOf<GuildRewardDataModel> SelectGuildSendRewardWeekly(int32_t rewardId, int32_t ranking) {
    return QueryRows<GuildRewardDataModel>(Sql(),
                                           "SELECT * FROM guildsendreward WHERE RewardId = ? AND SendType = "
                                           "? AND StartListId <= ? AND EndListId >= ?",
                                           {rewardId, int32_t(GuildSendType::WeekRanking), ranking, ranking});
}
