// What the player owns, on four shelves of items and one of equipment; a tap opens what can be done with a
// thing. The page of the backpack is made of it, and so is the popup.
#pragma once

#include "economy/items/ItemConfirmPop.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "monsters/EquipSystem.h"

class Backpack : public Component {
    PANEL(Backpack, Component, field(_tabs), field(_scrollRectItem), field(EqScrollList), field(_textNothing),
          field(_buttonFilter), field(_buttonOpenPacks), field(VouchersAreItems), action(OpenFilter),
          action(OpenPacks))

public:
    // Everything anew: counts and equipment change in the popups that are opened from here.
    void Reload();

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void Show(ItemConfirmType shelf);
    bool IsOnShelf(const ItemDataModel& row) const;
    void SortItems();
    void ShowItems();
    void ShowEquipment();
    void FillItem(ScrollCellBase& cell, DataSetEventArgs e);
    void FillEquipment(ScrollCellBase& cell, DataSetEventArgs e);
    void OpenItem(ScrollCellBase& cell, MyButtonEventArgs e);
    void OpenEquipment(ScrollCellBase& cell, MyButtonEventArgs e);
    void OpenFilter();
    void OpenPacks();

    std::vector<Ref<ZVToggle>> _tabs;
    Ref<RecycleVerticalScrollRect> _scrollRectItem, EqScrollList;
    Ref<UIText> _textNothing;  // in place of an empty shelf
    Ref<UIButton> _buttonFilter, _buttonOpenPacks;
    bool VouchersAreItems = false;  // else they lie with the gift packs

    ItemConfirmType _shelf = ItemConfirmType::Item;
    std::vector<ItemStack> _items;  // of the shelf that is shown
    std::vector<EquipSystem::Piece> _pieces;
};
