/*
 * Fills one-shelf popups with goods and opens the detail popup of whichever is tapped. Each
 * subclass decides through Offered what is for sale; Refill stores that answer, and the cell and
 * click handlers look goods up in it by row index. The event store shows nothing until its message
 * has brought the event's row.
 */
#include "economy/shop/StorePops.h"

#include "economy/shop/CommodityDetailPop.h"
#include "economy/shop/ScrollCell_Good.h"
#include "framework/ZVDebugMsg.h"

static Ref<ShopSystem> Shop() { return System<ShopSystem>(); }

void ShelfPop::Initialize() {
    GoodList->DataSetEvent.Add([this](ScrollCellBase& cell, DataSetEventArgs e) {
        if (e.index >= 0) dynamic_cast<ScrollCell_Good&>(cell).SetGood(*cur_shopList.at(size_t(e.index)));
    });
    GoodList->Clicked.Add([this](ScrollCellBase&, MyButtonEventArgs e) {
        CommodityDetailPop::Open(cur_shopList.at(size_t(e.index)));
    });
}

// Also after a purchase, which may have been the last.
void ShelfPop::OnUIFocus(bool isFocus) {
    if (isFocus) Refill();
}

void ShelfPop::Refill() {
    // The list is replaced before the rows are shown, because cells are filled from it by index.
    cur_shopList = Offered();
    GoodList->ShowRows(int(cur_shopList.size()));
}

ShopSystem::Goods TradeStorePop::Offered() const {
    constexpr int kGeneral = 1;
    auto goods = Shop()->GetEachGiftPackTypeList(EnumCurrencyType::TWD, kGeneral);
    // Works on a copy, so the shop's own list stays whole.
    std::erase_if(goods, [](auto& good) { return good->_ItemId1 != kDiamondBalls; });
    return goods;
}

void LimitedTimeActionShopPop::ReceiveMessage(const ValueList& parameters) {
    auto* event = parameters.at(0).Try<std::shared_ptr<MainActivityDataModel>>();
    if (!event || !*event) return ZVDebugMsg::CustomDebugLog("無活動");
    m_ActivityData = *event;
    Title->SetText(Text(m_ActivityData->ShopButtonTextId));
    OnUIFocus(true);
}

void LimitedTimeActionShopPop::OnUIFocus(bool isFocus) {
    // Focus may come before the message; ReceiveMessage calls this again once the event is known.
    if (!isFocus || !m_ActivityData) return;
    CostItem->SetCurrencySlot(m_ActivityData->ActivityItemId, false);
    Refill();
}

ShopSystem::Goods LimitedTimeActionShopPop::Offered() const {
    if (!m_ActivityData) return {};
    auto rows = SelectActivityShop(m_ActivityData->ActivityShopId);
    ZVDebugMsg::CustomDebugLog(Format("活動商品數{0}", rows.size()));
    auto goods = Shop()->Activity_shopList;
    // Keeps the shop's order: with event rows 9 and 5 and shop goods 5, 7, 9, the shelf shows 5,
    // 9.
    std::erase_if(goods, [&](auto& good) {
        return std::none_of(rows.begin(), rows.end(),
                            [&](auto& row) { return row.CommodityId == good->_CommodityId; });
    });
    return goods;
}

COMPONENTS(ShelfPop, TradeStorePop, LimitedTimeActionShopPop)
