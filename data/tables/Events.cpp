/*
 * Builds the queries for the events' tables, their games and the roulette.
 */
#include "data/tables/Events.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(MainActivityDataModel, ActivityDrawDataModel, ActivityShopDataModel, RouletteRewardDataModel,
       RichManActivityDataModel, RichManMapDataModel, RichManRewardDataModel, ThanSizeActivityDataModel,
       ThanSizeDeckCardDataModel, ThanSizeRewardDataModel)

MapOf<int32_t, MainActivityDataModel> SelectAllMainActivity() {
    // Id is the table's key, so no two events share an entry.
    return SelectMap(Sql(), &MainActivityDataModel::Id);
}
