/*
 * Shows either a balance before and after paying, or just a price in real money. Both methods use
 * the same widgets, so each sets the visibility the other may have changed.
 */
#include "economy/shop/CostPreview.h"

#include "economy/shop/Purchase.h"

void Slot_CostPreview::SetSlot(int itemId, int current, int cost) {
    int left = current - cost;
    currencyIcon->SetActive(true);
    ShowItemIcon(currencyIcon, itemId);
    currentValueText->SetText(std::to_string(current));
    // 500 with a cost of 120 leaves 380 behind the arrow. 100 leaves -20: the balance takes the
    // insufficient color and the rest is hidden. Exactly 0 is still enough.
    currentValueText->SetColor(left < 0 ? insufficientColor : sufficientColor);
    previewValueText->SetText(std::to_string(left));
    arrow->SetActive(left >= 0);
    previewValueText->SetActive(left >= 0);
}

void Slot_CostPreview::SetSlotCash(const ZVCommodityList& good) {
    for (const Ref<UIGraphic>& part :
         {Ref<UIGraphic>(currencyIcon), Ref<UIGraphic>(arrow), Ref<UIGraphic>(previewValueText)})
        part->SetActive(false);
    currentValueText->SetText(MoneyText(PriceOf(good)));
    currentValueText->SetColor(cashColor);
}

COMPONENTS(Slot_CostPreview)
