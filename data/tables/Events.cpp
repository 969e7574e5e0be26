#include "data/tables/Events.h"

#include "data/tables/GameTables.h"

using namespace Zavel::Data;

RowOf<MainActivityDataModel> GameTables::SelectMainActivity(int32_t id) {
    return SelectRow<MainActivityDataModel>(Sql(), {id});
}
MapOf<int32_t, MainActivityDataModel> GameTables::SelectAllMainActivity() {
    return SelectMap(Sql(), &MainActivityDataModel::Id);
}
RowsOf<ActivityDrawDataModel> GameTables::SelectActivityDraw(int32_t id) {
    return SelectRows<ActivityDrawDataModel>(Sql(), {"Id"}, {id});
}
RowsOf<ActivityShopDataModel> GameTables::SelectActivityShop(int32_t id) {
    return SelectRows<ActivityShopDataModel>(Sql(), {"Id"}, {id});
}
RowsOf<RouletteRewardDataModel> GameTables::SelectRouletteReward() {
    return SelectRows<RouletteRewardDataModel>(Sql());
}

RowOf<RichManActivityDataModel> GameTables::SelectRichManActivity(int32_t id) {
    return SelectRow<RichManActivityDataModel>(Sql(), {id});
}
RowOf<RichManMapDataModel> GameTables::SelectRichManMap(int32_t id, int32_t nodeId) {
    return SelectRow<RichManMapDataModel>(Sql(), {id, nodeId});
}
RowsOf<RichManMapDataModel> GameTables::SelectRichManMapAllNode(int32_t id) {
    return SelectRows<RichManMapDataModel>(Sql(), {"Id"}, {id});
}
RowOf<RichManRewardDataModel> GameTables::SelectRichManReward(int32_t id, int32_t cycle) {
    return SelectRow<RichManRewardDataModel>(Sql(), {id, cycle});
}
RowsOf<RichManRewardDataModel> GameTables::SelectRichManRewardbyActivityID(int32_t id) {
    return SelectRows<RichManRewardDataModel>(Sql(), {"Id"}, {id});
}

RowOf<ThanSizeActivityDataModel> GameTables::SelectThanSizeActivity(int32_t id) {
    return SelectRow<ThanSizeActivityDataModel>(Sql(), {id});
}
RowsOf<ThanSizeDeckCardDataModel> GameTables::SelectThanSizeDeckCard(int32_t id) {
    return SelectRows<ThanSizeDeckCardDataModel>(Sql(), {"Id"}, {id});
}
RowsOf<ThanSizeRewardDataModel> GameTables::SelectThanSizeReward(int32_t id) {
    return SelectRows<ThanSizeRewardDataModel>(Sql(), {"Id"}, {id});
}
