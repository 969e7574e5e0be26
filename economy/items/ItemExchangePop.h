// Turns an item into something else, as long as the player has enough of it. The message is [the player's
// stack, what runs after closing].
#pragma once

#include "data/tables/Items.h"
#include "economy/items/ItemCells.h"
#include "economy/items/UseItems.h"
#include "framework/ui/RecycleScrollRect.h"
#include "net/records/Item.h"

class ItemExchangePop : public MessagePopBase {
    PANEL(ItemExchangePop, MessagePopBase, field(_ItemIcon), field(_NowQuantity), field(_AfterQuantity),
          field(btnConfirm), field(_scrollRectItem), action(ItemChange), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    // Both the button and SetPop, when it finds nothing left to exchange, leave through here, so
    // the callback is handed on either way.
    void Close() override { CloseThen(callback); }

private:
    void SetPop();
    void Select(int index);
    // Having exactly the cost is enough: 5 of 5 leaves 0.
    bool CanPay(const ItemExchangeDataModel& offer) const { return _Data->Quantity >= offer.Quantity; }
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void Choose(ScrollCellBase& cell, MyButtonEventArgs e);
    void ItemChange();
    // Static and with its arguments by value, since it may outlive the popup: the received items
    // are shown even then.
    static Task<> ShowAnswer(Ref<ItemExchangePop> self, int givenId,
                             std::shared_ptr<ZVRR_ItemExchenge> answer);

    Ref<UIImage> _ItemIcon;
    Ref<UIText> _NowQuantity, _AfterQuantity;
    Ref<UIButton> btnConfirm;
    Ref<RecycleVerticalScrollRect> _scrollRectItem;
    ItemStack _Data;
    // At most the first 20 offers, copied; selectindex counts in it.
    std::vector<ItemExchangeDataModel> _datalist;
    int selectindex = 0;
    // True from sending a request until its answer has been shown.
    bool _isChanging = false;
    Action0 callback;
};
