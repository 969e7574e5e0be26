#include "data/tables/Dispatches.h"

#include "data/tables/GameTables.h"

using namespace Zavel::Data;

RowOf<SendProbabilityDataModel> GameTables::SelectSendProbability(int32_t sendId) {
    return SelectRow<SendProbabilityDataModel>(Sql(), {sendId});
}
RowsOf<SendProbabilityDataModel> GameTables::SelectAllSendProbability() {
    return SelectRows<SendProbabilityDataModel>(Sql());
}
RowOf<SendItemDataModel> GameTables::SelectSendItem(int32_t searchId) {
    return SelectRow<SendItemDataModel>(Sql(), {searchId});
}
RowOf<SendCostDataModel> GameTables::SelectSendCost(int32_t rarityId) {
    return SelectRow<SendCostDataModel>(Sql(), {rarityId});
}
RowOf<SendSpeedUpCostDataModel> GameTables::SelectSendSpeedUpCost(int32_t sendId) {
    return SelectRow<SendSpeedUpCostDataModel>(Sql(), {sendId});
}

RowOf<SendLimitCostDataModel> GameTables::SelectSendLimitCost(int32_t sendLimit) {
    return SelectRow<SendLimitCostDataModel>(Sql(), {sendLimit});
}
int32_t GameTables::SelectSendLimitMax() {
    return QueryNumbers(Sql(), "SELECT MAX(SendLimit) AS number FROM sendlimitcost")[0];
}

RowOf<SendTimeDiscountDataModel> GameTables::SelectSendTimeDiscount(int32_t rarityId, int32_t star) {
    return SelectRow<SendTimeDiscountDataModel>(Sql(), {rarityId, star});
}
RowOf<SendFriendIncreaseDataModel> GameTables::SelectSendFriendIncrease(int32_t gamestage) {
    return SelectRow<SendFriendIncreaseDataModel>(Sql(), {gamestage});
}
RowOf<SendProbabilityUpDataModel> GameTables::SelectSendProbabilityUp(int32_t rarityId, int32_t level) {
    return SelectRow<SendProbabilityUpDataModel>(Sql(), {rarityId, level});
}
