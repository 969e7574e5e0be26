// The shop, as a page of the home scene and as a popup over other pages. The message of both is [store].
#pragma once

#include "economy/items/ItemWidgets.h"
#include "economy/shop/Storefront.h"
#include "shell/MessagePops.h"

class ShopUIPage : public UIPageBase {
    PANEL(ShopUIPage, UIPageBase, field(Title), field(_goods), action(ExipShop), action(CrossDayUpdate))

public:
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;
    EnumStoreType Store() const { return StoreType; }

protected:
    void Initialize() override { _goods->CurrencyChanged.Add(this, &ShopUIPage::SetTopBarCustom); }

private:
    void ExipShop();
    void CrossDayUpdate() { ShowGoods(_goods->Currency()); }
    void ShowGoods(EnumCurrencyType first);
    void SetTopBarCustom();

    Ref<UIText> Title;
    Ref<Storefront> _goods;
    EnumStoreType StoreType = EnumStoreType::GameShop;
};

class ShopUIPop : public MessagePopBase {
    PANEL(ShopUIPop, MessagePopBase, field(Title), field(_goods), field(_purses), field(Transfer),
          action(ExitShop), action(OpenMoneyTransferPop), action(CrossDayUpdate), action(OpenGoodRatePop),
          action(CloseSpecShop), optional(itemid), optional(DetailBack))

public:
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override { _goods->CurrencyChanged.Add(this, &ShopUIPop::ShowPurses); }

private:
    void ExitShop() { Close(); }
    void CrossDayUpdate();
    void OpenMoneyTransferPop();
    void OpenGoodRatePop();
    void CloseSpecShop() {
        if (DetailBack) DetailBack->SetActive(false);
    }
    void ShowPurses();

    Ref<UIText> Title;
    Ref<Storefront> _goods;
    std::vector<Ref<Slot_Currency>> _purses;  // what the player has of what is asked for
    Ref<SceneObject> Transfer;
    int itemid = 0;               // the pack whose contents it can show; 0: none
    Ref<SceneObject> DetailBack;  // a panel over the goods
    EnumStoreType StoreType = EnumStoreType::CashShop;
};
