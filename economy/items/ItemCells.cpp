/*
 * Fills three kinds of cells from an item's id and count: one that tells what was received, one to
 * choose from, and one with a description whose button uses the stack. In the last, the overload
 * for a bare id draws the item without any use, and the one for a stack builds on it, adding the
 * button and a time limit. What follows a use comes back through callbacks that check whether the
 * cell still exists.
 */
#include "economy/items/ItemCells.h"

#include "data/tables/Items.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemPops.h"
#include "engine/core/Format.h"
#include "shell/GameSetting.h"
#include "shell/KivoExtension.h"
#include "shell/Services.h"

static constexpr int kNeeded = 906;

// ---------------------------------------------------------------- received

void ScrollCell_GetItem::SetData_ScrollCell(int itemId, int quantity) {
    _itemId = itemId;
    ShowItemIcon(slot_image, itemId);
    slot_name->SetText(std::to_string(quantity));
}

void ScrollCell_GetItem::OnClicked() { ItemShowPop::Open(_itemId); }

// ---------------------------------------------------------------- to choose

// Unmarked: the cell may come from a list that marks what is chosen.
void ScrollCell_ToggleItem::SetData_ScrollCell(int itemId, int quantity) {
    _itemId = itemId;
    MaskSet->SetActive(false);
    CantMask->SetActive(false);
    ShowItemIcon(slot_image, itemId);
    slot_name->SetText(std::to_string(quantity));
}

void ScrollCell_ToggleItem::SwtichSelText(bool bl, int quantity) {
    // The text is set whether or not the mask is shown; with bl false the mask is just hidden.
    CantMask->SetActive(bl);
    _Needtext->SetText(Format(Text(kNeeded), quantity));
}

// ---------------------------------------------------------------- with its description

void ScrollCell_Item::SetScrollCell(int itemID, int itemCount, int eqRank) {
    // -1 turns into the largest size_t, so both comparisons with the tables fail, and the name
    // gets no rank and NameColor.
    auto rank = size_t(eqRank);  // beyond all ranks for what is no equipment
    bool named = rank < RankNames.size();
    ShowItemIcon(slot_image, itemID);
    slot_name->SetText((named ? Text(RankNames[rank]) + " " : "") + DataText("ITEM_NAME_", itemID));
    slot_name->SetColor(rank < RankColors.size() ? RankColors[rank] : NameColor);
    _textContent->SetText(DataText("ITEM_INFO_", itemID));
    _textQuantity->SetText(KivoExtension::CountFormat(itemCount));
    // Undoes what an earlier stack left in this cell: without it the button would still stand
    // there for the wrong item.
    _itemdata = nullptr;
    _buttonClick->SetActive(false);
    LimitTimeStr->SetActive(false);
}

// Use relies on this choice: the button is active for these stacks alone, so whatever is neither
// an exchange nor the shield is a gift pack there.
static bool CanBeUsed(const UserItemDataModel& stack) {
    return stack.Data->ItemType == int(ItemType::GiftPack) ||
           stack.Data->ItemType == int(ItemType::Exchange) || stack.ItemId == kArenaShield;
}

void ScrollCell_Item::SetScrollCell(const ItemStack& data) {
    // Has to come first, since it clears _itemdata and hides the button and the time that are set
    // below.
    SetScrollCell(data->ItemId, data->Quantity, -1);
    _itemdata = data;
    _buttonClick->SetActive(CanBeUsed(*data));

    static const std::vector<int> kForALimitedTime = {702, 703};
    if (std::find(kForALimitedTime.begin(), kForALimitedTime.end(), data->ItemId) == kForALimitedTime.end())
        return;
    auto end = System<ItemSystem>()->RemoveTime(kForALimitedTime, GameSetting::CurrentTime());
    // Without an end time the label stays hidden and its old text is left alone.
    LimitTimeStr->SetActive(end.has_value());
    if (end) LimitTimeStr->SetText(end->Local().ToString("MM/dd HH:mm"));
}

void ScrollCell_Item::Use() {
    if (_itemdata->Data->ItemType == int(ItemType::Exchange)) return OpenExchange(_itemdata, {});
    // The shield's new count is written straight into the cell, with no message to the list.
    if (_itemdata->ItemId == kArenaShield)
        return UseArenaShield(_itemdata, [self = Ref<ScrollCell_Item>(this)](int left) {
            if (self) self->_textQuantity->SetText(std::to_string(left));
        });
    // Opens one pack at a time, and none from an empty stack. The list is told afterwards, if it
    // has set _receiveMessage, so that it can draw the page again.
    if (_itemdata->Quantity > 0)
        OpenGiftPacks(_itemdata->ItemId, 1, false, [self = Ref<ScrollCell_Item>(this)] {
            if (self && self->_receiveMessage) self->_receiveMessage({"UpdatePage"});
        });
}

COMPONENTS(ScrollCell_GetItem, ScrollCell_ToggleItem, ScrollCell_Item)
