/*
 * Answers questions about how monsters grow from the open database, keeping the strengthening rows
 * by occupation and rarity. The rest computes on rows once they are read. A treat's experience is
 * scaled by the time and the favourite item. A Farewell gathers any number of monsters: Add looks
 * up rows for the pay type given at construction and sums them by item, and Price() and Yield()
 * list the totals so far.
 */
#include "data/tables/Growth.h"

#include "data/tables/Answers.h"

using namespace Zavel::Data;

TABLES(StrengthenDataModel, StarupGradeDataModel, TransferDataModel, MonsterTransferDialogueDataModel,
       FavorabilityExpDataModel, SoulStoneDataModel, MonsterDecomposeLDataModel, MonsterDecomposeSDataModel,
       MonsterCallDataModel, MonsterProbabilityDotaModel, MonsterArrivalDataModel,
       MonsterBackpackExpansionDataModel, MonsterCPIndexDataModel)

static Cache<std::tuple<int32_t, int32_t>, RowsOf<StrengthenDataModel>> s_strengthenings;

// The query is handed to the cache as a function, and the caller gets a reference rather than a
// copy.
const RowsOf<StrengthenDataModel>& SelectStrengthen(int32_t occupationId, int32_t rarityId) {
    return s_strengthenings.Get({occupationId, rarityId}, [&] {
        return SelectRows<StrengthenDataModel>({"OccupationId", "RarityId"}, {occupationId, rarityId});
    });
}
std::vector<int32_t> SelectTransferOccupation(int32_t monsterId, int32_t rarityId, int32_t occupationId) {
    return SelectNumbers<TransferDataModel>(Sql(), "NextOccupationId",
                                            {"MonsterId", "RarityId", "OccupationId"},
                                            {monsterId, rarityId, occupationId});
}
RowsOf<MonsterProbabilityDotaModel> SelectMonsterProbabilityByCachaponId(int32_t cachaponId) {
    return QueryRows<MonsterProbabilityDotaModel>(
        Sql(), "SELECT * FROM `monsterprobability` WHERE `CachaponId` = ? ORDER BY `OrderBy`", {cachaponId});
}
RowsOf<MonsterArrivalDataModel> SelectMonsterArrivals() {
    // Selecting from a table that doesn't exist is an error in SQLite, so its name is looked up in
    // the schema first.
    auto found = QueryNumbers(Sql(), "SELECT 1 AS number FROM sqlite_master WHERE name = 'monsterarrival'");
    return found.empty() ? RowsOf<MonsterArrivalDataModel>() : SelectRows<MonsterArrivalDataModel>();
}

int32_t SelectMonsterBackpackExpansionQuantityMax() {
    // MAX without GROUP BY gives a single result row, hence the first number.
    return QueryNumbers(Sql(), "SELECT MAX(`BackpackQuantity`) AS number FROM `monsterbackpackexpansion`")[0];
}
MapOf<int32_t, MonsterCPIndexDataModel> SelectMonsterCPIndexAll() {
    return SelectMap(Sql(), &MonsterCPIndexDataModel::CPId);
}

// ---------------------------------------------------------------- treats

bool FavorabilityExpDataModel::IsTeatime(DateTime now) const {
    // The dates and the daily hours must both hold. Starts are exclusive and ends inclusive: with
    // hours from 14:00 to 16:00, 14:00 sharp is too early and 16:00 still counts.
    return DoubleStart < now && now <= DoubleEnd && DailyDoubleStart < now.TimeOfDay() &&
           now.TimeOfDay() <= DailyDoubleEnd;
}

std::vector<std::pair<int32_t, int32_t>> FavorabilityExpDataModel::Treats(DateTime now) const {
    int32_t scale = IsTeatime(now) ? 2 : 1;
    std::vector<std::pair<int32_t, int32_t>> treats{
        {ItemId1, Exp1}, {ItemId2, Exp2}, {ItemId3, Exp3}, {ItemId4, Exp4}, {ItemId5, Exp5}};
    // The two doublings multiply: at teatime 100 becomes 200, and 400 for the favourite item.
    for (auto& [itemId, exp] : treats) exp *= itemId == FavorabilityItemId ? 2 * scale : scale;
    return treats;
}

// ---------------------------------------------------------------- farewells

void Farewell::Add(int32_t level, int32_t rarityId, int32_t star, int32_t occupationId, int32_t steps) {
    // Without a row for the level, the strengthening steps below are still counted.
    if (auto row = SelectMonsterDecomposeL(level, rarityId, star, _payType)) {
        // Nothing more would come of somebody who hasn't grown.
        if (level > 1 || steps > 0) Sum(_price, {{row->NeedItem, row->NeedQuantity}});
        Sum(_yield, row->GetItemIdAndQuantitys());
    }
    if (steps < 1) return;
    // Steps add to the yield alone; the price comes from the level's row.
    if (auto row = SelectMonsterDecomposeS(occupationId, rarityId, steps, _payType))
        Sum(_yield, row->GetItemIdAndQuantitys());
}

void Farewell::Sum(Sums& sums, const RewardItems& items) {
    // Empty slots are skipped and repeated items merge: {7, 2}, {0, 0}, {7, 3} leave 5 of item 7.
    for (const auto& [itemId, quantity] : items)
        if (itemId > 0 && quantity > 0) sums[itemId] += quantity;
}

RewardItems Farewell::List(const Sums& sums) {
    RewardItems items;
    // The map sorts with std::greater, which puts the highest item id first.
    for (const auto& [itemId, quantity] : sums) items.push_back({itemId, quantity});
    return items;
}
