/*
 * Fetches an item's exchange offers in the order of their SequenceId, querying the database on
 * each call.
 */
#include "data/tables/Items.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(ItemDataModel, ItemExchangeDataModel, CycleItemRewardDataModel, DailyRewardDataModel,
       ADRewardDataModel)

RowsOf<ItemExchangeDataModel> SelectItemExchange(int32_t itemId) {
    return QueryRows<ItemExchangeDataModel>(
        Sql(), "SELECT * FROM itemexchange WHERE ItemId = ? ORDER BY SequenceId", {itemId});
}
