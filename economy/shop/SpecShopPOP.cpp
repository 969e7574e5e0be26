/*
 * Shows the stage bonus that is offered to the player now, and sells it. OnStart fills the popup
 * through SetPop, which keeps the good in CommodityInfo for BuySpecGood to buy.
 */
#include "economy/shop/SpecShopPOP.h"

#include "economy/items/ItemWidgets.h"
#include "economy/shop/CommodityDetailPop.h"
#include "framework/ZVDebugMsg.h"
#include "shell/KivoExtension.h"

void Slot_ItemBanner::SetItemBanner(int ItemID, int Count) {
    ShowItemIcon(ItemIcon, ItemID);
    ItemName->SetText(DataText("ITEM_NAME_", ItemID));
    ItemInfo->SetText(DataText("ITEM_INFO_", ItemID));
    ItemCount->SetText(KivoExtension::CountFormat(Count));
}

void SpecShopPOP::OnStart() {
    MessagePopBase::OnStart();
    SetPop();
}

void SpecShopPOP::SetPop() {
    // Null when nothing is offered at the player's stage; the popup then closes before anything
    // reads the good.
    CommodityInfo = System<ShopSystem>()->SepcCommodity();
    if (!CommodityInfo) {
        ZVDebugMsg::CustomDebugLog("無此商品");
        return Close();
    }
    const ZVCommodityList& good = *CommodityInfo;
    InfoContent->SetText(DataText("COMMODITY_INFO_", good._CommodityId));
    auto contents = ContentsOf(good);
    // The panel fixes the number of rows: spare ones are hidden, and contents beyond the last
    // aren't shown.
    for (size_t i = 0; i < ItemList.size(); ++i) {
        ItemList[i]->SetActive(i < contents.size());
        if (i < contents.size()) ItemList[i]->SetItemBanner(contents[i]._ItemId, contents[i]._Quantity);
    }
    OriPrice->SetActive(good._DiscountPrice > 0);
    OriPrice->SetText(std::to_string(good._Price));
    Price->SetText(std::to_string(PriceOf(good)));
    Price->SetColor(OwnedToPay(good) < PriceOf(good) ? shortColor : priceColor);
}

Task<> SpecShopPOP::BuySpecGood() {
    constexpr int kOffers = 1299;
    _buyButton->SetInteractable(false);
    // A local copy, because the popup can be gone once Purchase ends: after the Alive check only
    // locals are used, so the success message still opens.
    Good good = CommodityInfo;
    bool bought = co_await Purchase(good);
    if (Alive()) bought ? Close() : _buyButton->SetInteractable(true);
    if (!bought) co_return;
    SuccessBuyUIPop::Items items;
    for (const auto& [item, quantity] : ContentsOf(*good)) items.Set(item, quantity);
    co_await SuccessBuyUIPop::Open(Text(kOffers), DataText("COMMODITY_NAME_", good->_CommodityId), items);
}

COMPONENTS(Slot_ItemBanner, SpecShopPOP)
