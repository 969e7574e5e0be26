// A good on a shelf of the shop: its price, red while the player can't pay it, how often it can still be
// bought, and when that begins anew.
#pragma once

#include "economy/shop/Purchase.h"
#include "framework/ui/ScrollCellBase.h"

class ScrollCell_Good : public ScrollCellBase {
    PANEL(ScrollCell_Good, ScrollCellBase, field(DiscountPic), field(GoodName), field(GoodBuyTimes),
          field(GoodPrice), field(GoodOriPrice), field(image_Currency), field(watchAdCurrencyIconImage),
          field(TimeLeft), field(color1), field(color2), field(priceColor), field(shortColor), field(EqFrame),
          field(monsterArmsIconImage))

public:
    void SetGood(const ZVCommodityList& commodityData);

private:
    void SetPrice(const ZVCommodityList& good);
    void SetBuyCount(int BuyCount, int MaxCount);
    void SetTimeLeft();

    Ref<UIImage> DiscountPic, image_Currency, watchAdCurrencyIconImage, EqFrame, monsterArmsIconImage;
    Ref<UIText> GoodName, GoodBuyTimes, GoodPrice, GoodOriPrice, TimeLeft;
    Color color1, color2;  // of the time left: of what is renewed, and of a bonus
    Color priceColor, shortColor;
    int _period = 0;  // after which it is renewed
};
