#include "data/tables/Guilds.h"

#include "data/tables/GameTables.h"

using namespace Zavel::Data;

std::array<GuildDailyExpItemDataModel::DonateItemSet, 4> GuildDailyExpItemDataModel::GetDonateItemSets()
    const {
    return {{{GuildDonateItem1, GuildDonateQuantity1, GetActiveValue1, GuildGetExp1},
             {GuildDonateItem2, GuildDonateQuantity2, GetActiveValue2, GuildGetExp2},
             {GuildDonateItem3, GuildDonateQuantity3, GetActiveValue3, GuildGetExp3},
             {GuildDonateItem4, GuildDonateQuantity4, GetActiveValue4, GuildGetExp4}}};
}

RowOf<GuildUpgradeDataModel> GameTables::SelectGuildUpgrade(int32_t level) {
    return SelectRow<GuildUpgradeDataModel>(Sql(), {level});
}
RowsOf<GuildUpgradeDataModel> GameTables::SelectAllGuildUpgrade() {
    return SelectRows<GuildUpgradeDataModel>(Sql());
}
RowOf<GuildDailyExpItemDataModel> GameTables::SelectGuildDailyExpItem(int32_t weekly) {
    return SelectRow<GuildDailyExpItemDataModel>(Sql(), {weekly});
}
RowsOf<GuildHeadDataModel> GameTables::SelectAllGuildHead() { return SelectRows<GuildHeadDataModel>(Sql()); }

RowOf<GuildStageDataModel> GameTables::SelectGuildStage(int32_t stageId) {
    return SelectRow<GuildStageDataModel>(Sql(), {stageId});
}
RowsOf<GuildStageDataModel> GameTables::SelectAllGuildStage() {
    return SelectRows<GuildStageDataModel>(Sql());
}

RowsOf<GuildScheduleDataModel> GameTables::SelectGuildSchedule(DateTime time) {
    return SelectByTime<GuildScheduleDataModel>(Sql(), time);
}
RowOf<GuildScheduleDataModel> GameTables::SelectGuildSchedule(int32_t battleId) {
    return SelectRow<GuildScheduleDataModel>(Sql(), {battleId});
}

RowsOf<GuildRewardDataModel> GameTables::SelectGuildSendRewardWeekly(int32_t rewardId, int32_t ranking) {
    return QueryRows<GuildRewardDataModel>(Sql(),
                                           "SELECT * FROM guildsendreward WHERE RewardId = ? AND SendType = "
                                           "? AND StartListId <= ? AND EndListId >= ?",
                                           {rewardId, int32_t(GuildSendType::WeekRanking), ranking, ranking});
}
RowsOf<GuildRewardDataModel> GameTables::SelectGuildSendReward(int32_t rewardId) {
    return SelectRows<GuildRewardDataModel>(Sql(), {"RewardId"}, {rewardId});
}
