/*
 * Offers one good in its own popup and sells it there. The message brings the good and its kind,
 * ShowGood writes them to the widgets, and a renewal of the shop runs ShowGood again with the
 * fresh good. The buy button goes through Purchase, then closes the popup and shows what was
 * received.
 */
#include "economy/shop/BigGiftPop.h"

#include "economy/shop/Purchase.h"

void BigGiftPop::ReceiveMessage(const ValueList& parameters) {
    auto* item = parameters.at(0).Try<BigGiftPopItem>();
    // A message of another type is ignored. An accepted one must carry a good, as ShowGood
    // dereferences it unchecked.
    if (!item) return;
    _itemToPop = *item;
    ShowGood();
}

void BigGiftPop::GoodsRenewed() {
    // A renewal can come before the message has brought a good. If the shop no longer offers this
    // one, the popup keeps what it shows.
    if (!_itemToPop.Good) return;
    if (auto good = System<ShopSystem>()->Offered(_itemToPop.Good->_CommodityId))
        _itemToPop.Good = good, ShowGood();
}

void BigGiftPop::ShowGood() {
    SetTextLanguage();
    SetSlotItem();
    SetTextPrice();
}

void BigGiftPop::SetTextLanguage() {
    constexpr int kToday = 2485, kRare = 1364, kFree = 1367, kBuy = 1365;
    const ZVCommodityList& good = *_itemToPop.Good;
    _dialogText->SetText(Text(_itemToPop.GiftType == DAILY_GIFT ? kToday : kRare));
    _titleText->SetText(DataText("COMMODITY_NAME_", good._CommodityId));
    _contentText->SetText(DataText("COMMODITY_INFO_", good._CommodityId));
    _buyButtonText->SetText(Text(IsForAdvertisement(good) ? kFree : kBuy));
}

void BigGiftPop::SetSlotItem() {
    auto contents = ContentsOf(*_itemToPop.Good);
    for (size_t i = 0; i < _slotItems.size(); ++i) {
        // With three contents and five slots, slots 0 to 2 are filled and 3 and 4 hidden. Contents
        // beyond the last slot aren't shown.
        _slotItems[i]->SetActive(i < contents.size());
        if (i < contents.size()) _slotItems[i]->SetItem(contents[i]._ItemId, contents[i]._Quantity);
    }
}

void BigGiftPop::SetTextPrice() {
    const ZVCommodityList& good = *_itemToPop.Good;
    bool free = IsForAdvertisement(good);
    _priceText->SetText(MoneyText(PriceOf(good)));
    _priceText->SetActive(!free);
    _oriPriceText->SetText(MoneyText(good._Price));
    // The old price appears next to a real discount: 300 lowered to 199 shows both, while without
    // a discount PriceOf returns _Price and this text stays hidden.
    _oriPriceText->SetActive(!free && good._Price != PriceOf(good));
    _watchAdIconImage->SetActive(AsksToWatch(good));
}

Task<> BigGiftPop::OnBuyCommodity() {
    _buyButton->SetInteractable(false);
    // Held locally, because GoodsRenewed may replace the member during the purchase, and the popup
    // itself may be gone when ShowBought needs the good.
    auto good = _itemToPop.Good;
    bool bought = co_await Purchase(good);
    if (Alive()) bought ? Close() : _buyButton->SetInteractable(true);
    if (bought) co_await ShowBought(*good);
}

void BigGiftPop::OnClose() {
    constexpr int kNote = 21515, kLeave = 1366, kConfirm = 9903;
    if (_itemToPop.GiftType == DAILY_GIFT) return Close();
    GameApplication::Instance()->OpenOKCancelPop(Text(kLeave), Text(kNote), Text(kConfirm),
                                                 [self = Ref<BigGiftPop>(this)] {
                                                     if (self) self->Close();
                                                 });
}

COMPONENTS(BigGiftPop)
