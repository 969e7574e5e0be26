// What is offered at the player's stage only, for rose dew.
#pragma once

#include "economy/shop/Purchase.h"
#include "shell/MessagePops.h"

// An item with its name and what it is for.
class Slot_ItemBanner : public Component {
    PANEL(Slot_ItemBanner, Component, field(ItemIcon), field(ItemCount), field(ItemName), field(ItemInfo))

public:
    void SetItemBanner(int ItemID, int Count);

private:
    Ref<UIImage> ItemIcon;
    Ref<UIText> ItemCount, ItemName, ItemInfo;
};

class SpecShopPOP : public MessagePopBase {
    PANEL(SpecShopPOP, MessagePopBase, field(InfoContent), field(ItemList), field(Price), field(OriPrice),
          field(_buyButton), field(priceColor), field(shortColor), action(BuySpecGood), action(GoodsRenewed),
          action(ExitPop))

protected:
    void OnStart() override;

private:
    void SetPop();
    void GoodsRenewed() { SetPop(); }
    Task<> BuySpecGood();
    void ExitPop() { Close(); }

    Ref<UIText> InfoContent, Price, OriPrice;
    std::vector<Ref<Slot_ItemBanner>> ItemList;
    Ref<UIButton> _buyButton;
    Color priceColor, shortColor;
    Good CommodityInfo;
};
