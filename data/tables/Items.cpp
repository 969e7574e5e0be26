#include "data/tables/Items.h"

#include "data/tables/GameTables.h"

using namespace Zavel::Data;

RowOf<ItemDataModel> GameTables::SelectItem(int32_t id) { return SelectRow<ItemDataModel>(Sql(), {id}); }
RowsOf<ItemExchangeDataModel> GameTables::SelectItemExchange(int32_t itemId) {
    return QueryRows<ItemExchangeDataModel>(
        Sql(), "SELECT * FROM itemexchange WHERE ItemId = ? ORDER BY SequenceId", {itemId});
}
RowOf<CycleItemRewardDataModel> GameTables::SelectCycleItemReward(int32_t itemId) {
    return SelectRow<CycleItemRewardDataModel>(Sql(), {itemId});
}
RowsOf<DailyRewardDataModel> GameTables::SelectDailyReward() {
    return SelectRows<DailyRewardDataModel>(Sql());
}
RowOf<ADRewardDataModel> GameTables::SelectADReward(int32_t id) {
    return SelectRow<ADRewardDataModel>(Sql(), {id});
}
