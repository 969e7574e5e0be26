/*
 * Lists the player's gift packs and opens a chosen number of one kind. SetPop collects the packs
 * anew from the player's items at the start and after each opening, then Select sets the count
 * chooser and redraws the list, or the popup closes when none is left.
 */
#include "economy/items/OpenGiftPackagePop.h"

#include "data/GiftPacks.h"
#include "data/tables/Items.h"
#include "economy/items/ItemCells.h"
#include "shell/Services.h"

void OpenGiftPackagePop::Initialize() {
    _scrollRectItem->DataSetEvent.Add(this, &OpenGiftPackagePop::FillCell);
    _scrollRectItem->Clicked.Add(this, &OpenGiftPackagePop::Choose);
}

void OpenGiftPackagePop::OnStart() {
    MessagePopBase::OnStart();
    SetPop();
}

void OpenGiftPackagePop::SetPop() {
    size_t before = _itemData.size();
    _itemData.clear();
    for (const auto& [id, stack] : User().UserItem)
        if (stack->Data->Place == 1 && stack->Data->ItemType == int(ItemType::GiftPack) &&
            stack->Quantity > 0)
            _itemData.push_back(stack);
    if (_itemData.empty()) return ExitPop();
    // When the last of a kind was opened, the one before it is next.
    bool usedUp = _itemData.size() + 1 == before;
    // With four kinds and index 2 used up, three remain and index 1 is next; at index 0 the clamp
    // turns -1 into 0. On the first run `before` is 0, so nothing counts as used up.
    Select(std::clamp(selectindex - usedUp, 0, int(_itemData.size()) - 1));
}

void OpenGiftPackagePop::Select(int index) {
    selectindex = index;
    // Every selection starts the chooser afresh, limited by the stack and by kMostPacksAtOnce.
    _Allcount->Begin(std::min(_itemData.at(size_t(index))->Quantity, kMostPacksAtOnce));
    _scrollRectItem->totalCount = int(_itemData.size());
    _scrollRectItem->RefillCells();
}

void OpenGiftPackagePop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const ItemStack& stack = _itemData.at(size_t(e.index));
    auto& item = dynamic_cast<ScrollCell_ToggleItem&>(cell);
    item.SetData_ScrollCell(stack->ItemId, stack->Quantity);
    item.SwtichSelMode(e.index == selectindex);
}

void OpenGiftPackagePop::OpenGiftPack() {
    const ItemStack& stack = _itemData.at(size_t(selectindex));
    if (stack->Quantity < _Allcount->Count()) return SetPop();  // it was opened elsewhere meanwhile
    OpenGiftPacks(stack->ItemId, _Allcount->Count(), false, [self = Ref<OpenGiftPackagePop>(this)] {
        // The popup may be gone by the time the packs are opened.
        if (self) self->SetPop();
    });
}

COMPONENTS(OpenGiftPackagePop)
