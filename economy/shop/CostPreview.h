// What the player has of a currency and, behind an arrow, what is left after paying. Too little is red.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "net/records/Shop.h"

class Slot_CostPreview : public Component {
    PANEL(Slot_CostPreview, Component, field(cashColor), field(currencyIcon), field(currentValueText),
          field(arrow), field(previewValueText), field(sufficientColor), field(insufficientColor))

public:
    void SetSlot(int itemId, int current, int cost);
    void SetSlotCash(const ZVCommodityList& good);  // only its price

private:
    Ref<UIImage> currencyIcon, arrow;
    Ref<UIText> currentValueText, previewValueText;
    Color cashColor, sufficientColor, insufficientColor;
};
