#include "data/tables/Events.h"

#include "data/tables/Answers.h"
#include "data/tables/Rounds.h"

using namespace Zavel::Data;

TABLES(MainActivityDataModel, ActivityDrawDataModel, ActivityShopDataModel, RouletteRewardDataModel,
       RichManActivityDataModel, RichManMapDataModel, RichManRewardDataModel, ThanSizeActivityDataModel,
       ThanSizeDeckCardDataModel, ThanSizeRewardDataModel)

static void ComeRound(DateTime now, MainActivityDataModel& row) {
    row.Round =
        ComeRound(now, {&row.BeforehandStartDay, &row.BeforehandEndDay, &row.MainStartDay, &row.MainEndDay,
                        &row.TaskStartDay, &row.TaskEndDay, &row.ReceiveStartDay, &row.ReceiveEndDay});
}
RowOf<MainActivityDataModel> SelectMainActivity(int32_t id, DateTime now) {
    auto row = SelectRow<MainActivityDataModel>({id});
    if (row) ComeRound(now, *row);
    return row;
}
MapOf<int32_t, MainActivityDataModel> SelectAllMainActivity(DateTime now) {
    auto rows = SelectMap(Sql(), &MainActivityDataModel::Id);
    for (auto& [id, row] : rows) ComeRound(now, row);
    return rows;
}
