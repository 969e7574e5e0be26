// Small stores with one shelf: dew gems for money, wherever a player is short of them, and what an event's
// currency buys.
#pragma once

#include "data/tables/Events.h"
#include "economy/items/ItemWidgets.h"
#include "economy/shop/Purchase.h"
#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"

class ShelfPop : public MessagePopBase {
    PANEL(ShelfPop, MessagePopBase, field(Title), field(GoodList), action(ExitPop), action(GoodsRenewed))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void ExitPop() { Close(); }
    void GoodsRenewed() { Refill(); }
    virtual ShopSystem::Goods Offered() const = 0;
    void Refill();

    Ref<UIText> Title;
    Ref<RecycleVerticalScrollRect> GoodList;

private:
    ShopSystem::Goods cur_shopList;
};

class TradeStorePop : public ShelfPop {
    PANEL(TradeStorePop, ShelfPop)

private:
    ShopSystem::Goods Offered() const override;
};

// The message is [the event's row].
class LimitedTimeActionShopPop : public ShelfPop {
    PANEL(LimitedTimeActionShopPop, ShelfPop, field(CostItem))

public:
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

private:
    ShopSystem::Goods Offered() const override;

    Ref<Slot_Currency> CostItem;
    std::shared_ptr<MainActivityDataModel> m_ActivityData;
};
