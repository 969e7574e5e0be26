/*
 * Lists the contents of a gift pack with their chances and adds the chances up. The message names
 * the pack, its rows are copied into `list`, and the scroll list asks FillCell for a row by its
 * index. A click on a cell opens the item it holds.
 */
#include "economy/shop/GoodRatePop.h"

#include "economy/items/ItemPops.h"
#include "economy/items/ItemWidgets.h"
#include "engine/core/Format.h"
#include "engine/core/Number.h"
#include "shell/KivoExtension.h"
#include "shell/Services.h"

void GoodRatePop::ReceiveMessage(const ValueList& parameters) {
    auto contents = SelectGiftPackProbability(parameters.at(0).As<int>());
    list.assign(contents.begin(), contents.end());
    double all = 0;
    for (const auto& content : list)
        all += Parse<double>(content.ShowChance.substr(0, content.ShowChance.find('%')));
    Goodrate->SetText(Format("{0}%", all));
    GoodRateList->totalCount = int(list.size());
    // `list` and totalCount must be set by now, since FillCell reads `list` by the index it is
    // given.
    GoodRateList->RefillCells();
}

void GoodRatePop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    dynamic_cast<ScrollCell_GoodRate&>(cell).SetScrollCell(list.at(size_t(e.index)));
}

void ScrollCell_GoodRate::SetScrollCell(const GiftPackProbabilityDataModel& content) {
    // Kept for OnClicked, and overwritten whenever the cell is given another row.
    _itemId = content.RewardItemId;
    ShowItemIcon(slot_image, _itemId);
    slot_name->SetText(DataText("ITEM_NAME_", _itemId));
    ItemCount->SetText(KivoExtension::CountFormat(content.RewardQuantity));
    ItemProbability->SetText(content.ShowChance);
}

void ScrollCell_GoodRate::OnClicked() { ItemShowPop::Open(_itemId); }

COMPONENTS(GoodRatePop, ScrollCell_GoodRate)
