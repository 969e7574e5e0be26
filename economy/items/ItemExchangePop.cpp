/*
 * Shows what a stack can be exchanged for and asks the server for the offer that the player picks.
 * ReceiveMessage keeps the stack, SetPop loads its offers, and Select redraws the list, whose
 * cells FillCell marks by selectindex. ItemChange sends the request; ShowAnswer shows what came
 * back and runs SetPop again, which closes the popup once the stack is used up.
 */
#include "economy/items/ItemExchangePop.h"

#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "engine/core/Format.h"
#include "shell/Services.h"

void ItemExchangePop::Initialize() {
    _scrollRectItem->DataSetEvent.Add(this, &ItemExchangePop::FillCell);
    _scrollRectItem->Clicked.Add(this, &ItemExchangePop::Choose);
}

void ItemExchangePop::ReceiveMessage(const ValueList& parameters) {
    _Data = parameters.at(0).As<ItemStack>();
    callback = CallbackIn(parameters, 1);
    if (_Data->Quantity > 0) SetPop();
}

void ItemExchangePop::SetPop() {
    constexpr size_t kMost = 20;
    auto offers = SelectItemExchange(_Data->ItemId);
    if (offers.empty() || _Data->Quantity < 1) return Close();
    _datalist.assign(offers.begin(), offers.begin() + std::min(kMost, offers.size()));
    ShowItemIcon(_ItemIcon, _Data->ItemId);
    _NowQuantity->SetText(std::to_string(_Data->Quantity));

    // What was chosen stays, if it can still be paid; at first it is the first that can be.
    auto payable =
        std::find_if(_datalist.begin(), _datalist.end(), [&](auto& offer) { return CanPay(offer); });
    // Index 0 also stands for nothing chosen yet, so the first payable offer is taken then: with 5
    // in the stack and costs of 10, 5 and 3, that is index 1.
    if (selectindex > 0)
        Select(CanPay(_datalist.at(size_t(selectindex))) ? selectindex : 0);
    else
        Select(payable == _datalist.end() ? 0 : int(payable - _datalist.begin()));
}

void ItemExchangePop::Select(int index) {
    selectindex = index;
    const ItemExchangeDataModel& offer = _datalist.at(size_t(index));
    int left = _Data->Quantity - offer.Quantity;
    _AfterQuantity->SetText(Format(left < 0 ? "<color=#FF0000>{0}</color>" : "{0}", left));
    // The list can still be clicked while a request is out; the flag keeps such a click from
    // enabling the button again.
    btnConfirm->SetInteractable(CanPay(offer) && !_isChanging);
    _scrollRectItem->totalCount = int(_datalist.size());
    _scrollRectItem->RefillCells();
}

void ItemExchangePop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const ItemExchangeDataModel& offer = _datalist.at(size_t(e.index));
    auto& item = dynamic_cast<ScrollCell_ToggleItem&>(cell);
    item.SetData_ScrollCell(offer.ExchangeItemId, offer.ExchangeQuantity);
    // When nothing can be paid, index 0 is selected all the same, but no cell is marked.
    item.SwtichSelMode(e.index == selectindex && CanPay(offer));
    item.SwtichSelText(!CanPay(offer), offer.Quantity);
}

void ItemExchangePop::Choose(ScrollCellBase&, MyButtonEventArgs e) {
    if (CanPay(_datalist.at(size_t(e.index)))) Select(e.index);
}

void ItemExchangePop::ItemChange() {
    const ItemExchangeDataModel& offer = _datalist.at(size_t(selectindex));
    auto items = System<ItemSystem>();
    // Asked before the flag is set, so that a lack of room leaves the button as it was.
    if (!items->HasRoomFor({{offer.ExchangeItemId, offer.ExchangeQuantity}})) return;
    _isChanging = true;
    btnConfirm->SetInteractable(false);
    // The answer comes later, so the id is copied: `offer` refers into _datalist, which SetPop
    // refills.
    items->SendGetItemExchangePacket(offer.ItemId, offer.SequenceId, offer.Quantity,
                                     [self = Ref<ItemExchangePop>(this), givenId = offer.ExchangeItemId](
                                         int errorCode, const std::shared_ptr<ZVRR_ItemExchenge>& answer) {
                                         ShowAnswer(self, givenId, errorCode == 0 ? answer : nullptr);
                                     });
}

// None: the server has refused.
Task<> ItemExchangePop::ShowAnswer(Ref<ItemExchangePop> self, int givenId,
                                   std::shared_ptr<ZVRR_ItemExchenge> answer) {
    if (answer) {
        std::vector<ZVItemList> received = answer->_ItemList;
        // Monsters become a single entry under the offer's own item id: three of them give
        // {givenId, 3}.
        if (!answer->_MonsterList.empty()) received.push_back({givenId, int(answer->_MonsterList.size())});
        for (const ZVEquipList& piece : answer->_MonsterEquipList) received.push_back({piece._EquipId, 1});
        if (!received.empty()) co_await ShowReceived(received);
    }
    if (!self) co_return;
    // Cleared before SetPop, because Select reads it to enable the button. A refusal comes through
    // here too.
    self->_isChanging = false;
    self->SetPop();
}

COMPONENTS(ItemExchangePop)
