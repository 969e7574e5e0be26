// The shelves of a store: a tab for each currency that buys something there, a smaller one for each kind of
// goods, and the goods. The page of the shop is made of it, and so is the popup.
#pragma once

#include "economy/shop/Purchase.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"

class Storefront : public Component {
    PANEL(Storefront, Component, field(RowTgs), field(ColumnTgs), field(RowToggleGroup), field(GoodList))

public:
    // Fetches the store's goods and shows those for a currency; if there are none, the first that has some.
    // Without tabs, the other currencies stay out of sight.
    Task<> Open(EnumStoreType store, EnumCurrencyType first, bool withTabs = true);
    // What was bought may be sold out.
    void RefreshSubList();
    EnumCurrencyType Currency() const { return curType; }
    Event<> CurrencyChanged;

protected:
    void OnCreate() override;

private:
    bool IsSold(EnumCurrencyType currency) const;
    void Choose(EnumCurrencyType currency);
    void RefreshShopList();
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OpenGood(ScrollCellBase& cell, MyButtonEventArgs e);

    std::vector<Ref<ZVToggle>> RowTgs, ColumnTgs;  // currencies, and kinds of goods
    Ref<SceneObject> RowToggleGroup;
    Ref<RecycleVerticalScrollRect> GoodList;

    EnumCurrencyType curType = EnumCurrencyType::TWD;
    int curGiftPkType = 0;  // 1 to 12; 0: there are no goods
    bool _isStocked = false;
    int _lastClicked = 0;  // index of a good
    ShopSystem::Goods cur_shopList;
};
