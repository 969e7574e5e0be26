#include "economy/items/ItemCells.h"

#include "app/Strings.h"
#include "battle/KivoExtension.h"
#include "economy/items/ItemPops.h"
#include "engine/core/Format.h"

static constexpr int kNeeded = 906;

// ---------------------------------------------------------------- received

void ScrollCell_GetItem::SetData_ScrollCell(int itemId, int quantity) {
    _itemId = itemId;
    ShowItemIcon(slot_image, itemId);
    slot_name->SetText(std::to_string(quantity));
}

void ScrollCell_GetItem::OnClicked() { ItemShowPop::Open(_itemId); }

// ---------------------------------------------------------------- to choose

void ScrollCell_ToggleItem::SetData_ScrollCell(int itemId, int quantity) {
    _itemId = itemId;
    ShowItemIcon(slot_image, itemId);
    slot_name->SetText(std::to_string(quantity));
}

void ScrollCell_ToggleItem::SwtichSelText(bool bl, int quantity) {
    CantMask->SetActive(bl);
    _Needtext->SetText(Format(Text(kNeeded), quantity));
}

// ---------------------------------------------------------------- with its description

void ScrollCell_Item::SetScrollCell(int itemID, int itemCount, int eqRank) {
    ShowItemIcon(slot_image, itemID);
    std::string name = DataText("ITEM_NAME_", itemID);
    if (eqRank >= 0 && eqRank < int(RankNames.size())) {
        name = Text(RankNames[size_t(eqRank)]) + " " + name;
        slot_name->SetColor(RankColors.at(size_t(eqRank)));
    }
    slot_name->SetText(name);
    _textContent->SetText(DataText("ITEM_INFO_", itemID));
    _textQuantity->SetText(KivoExtension::CountFormat(itemCount));
}
