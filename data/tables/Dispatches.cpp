#include "data/tables/Dispatches.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(SendProbabilityDataModel, SendItemDataModel, SendCostDataModel, SendSpeedUpCostDataModel,
       SendLimitCostDataModel, SendTimeDiscountDataModel, SendFriendIncreaseDataModel,
       SendProbabilityUpDataModel)

int32_t SelectSendLimitMax() {
    return QueryNumbers(Sql(), "SELECT MAX(SendLimit) AS number FROM sendlimitcost")[0];
}
