// The cells of lists of items.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "economy/items/UseItems.h"

// Something that was received; a tap tells what it is.
class ScrollCell_GetItem : public ScrollCellBase {
    PANEL(ScrollCell_GetItem, ScrollCellBase)

public:
    void SetData_ScrollCell(int itemId, int quantity);

protected:
    void OnClicked() override;

private:
    int _itemId = 0;
};

// An item to choose, with a mark when it is chosen, and another when there is too little to pay for it.
class ScrollCell_ToggleItem : public ScrollCellBase {
    PANEL(ScrollCell_ToggleItem, ScrollCellBase, field(MaskSet), field(CantMask), field(_Needtext))

public:
    void SetData_ScrollCell(int itemId, int quantity);
    int ItemId() const { return _itemId; }
    void SwtichSelMode(bool bl) { MaskSet->SetActive(bl); }
    // How many are needed, while there are too few.
    void SwtichSelText(bool bl, int quantity);

private:
    Ref<SceneObject> MaskSet, CantMask;
    Ref<UIText> _Needtext;
    int _itemId = 0;
};

// An item with its description. One of the player's own can be used from here.
class ScrollCell_Item : public ScrollCellBase {
    PANEL(ScrollCell_Item, ScrollCellBase, field(_textContent), field(_textQuantity), field(_buttonClick),
          field(LimitTimeStr), field(NameColor), field(RankNames), field(RankColors), action(Use))

public:
    // Of a piece of equipment the name tells the rank; -1: it is none.
    void SetScrollCell(int itemID, int itemCount, int eqRank);
    void SetScrollCell(const ItemStack& data);
    // Told ["UpdatePage"] when packs were opened.
    std::function<void(const ValueList&)> _receiveMessage;

private:
    void Use();

    Ref<UIText> _textContent, _textQuantity, LimitTimeStr;
    Ref<UIButton> _buttonClick;
    ItemStack _itemdata;  // none for what isn't the player's
    Color NameColor;      // of what is no equipment
    std::vector<int> RankNames;
    std::vector<Color> RankColors;
};
