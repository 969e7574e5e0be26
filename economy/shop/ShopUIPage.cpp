/*
 * Two frames around a Storefront, which shows the goods: a page and a popup. In each,
 * ReceiveMessage takes the store and opens the goods at a first currency; after that,
 * CurrencyChanged and a regained focus bring the items that the player pays with up to date.
 * CrossDayUpdate opens the goods again at the currency already shown.
 */
#include "economy/shop/ShopUIPage.h"

#include "economy/shop/GoodRatePop.h"
#include "economy/shop/MoneyTransferUIPop.h"
#include "framework/ui/UIManager.h"

using Currency = EnumCurrencyType;

static std::string TitleOf(EnumStoreType store) {
    constexpr int kGems = 1354, kShop = 1301, kStamps = 656;
    return Text(store == EnumStoreType::CashShop   ? kGems
                : store == EnumStoreType::OrvoShop ? kStamps
                                                   : kShop);
}

// What the goods for a currency are paid with. Monsters' coins differ from good to good.
static std::vector<int> ItemsOf(Currency currency) {
    switch (currency) {
        case Currency::Baoyu:
        case Currency::UR_Baoyu:
            return {501, 502};
        case Currency::EquipCoupon:
            return {211, 212, 213, 214};
        default:
            // No good is at hand here, so 0 is passed for the special item. A currency without an
            // item gives an empty list, which sets an empty top bar on the page and hides the
            // popup's purses.
            int item = PayingItem(currency, 0);
            return item ? std::vector{item} : std::vector<int>();
    }
}

// ---------------------------------------------------------------- the page

void ShopUIPage::ReceiveMessage(const ValueList& parameters) {
    StoreType = parameters.at(0).As<EnumStoreType>();
    Title->SetText(TitleOf(StoreType));
    ShowGoods(StoreType == EnumStoreType::CashShop ? Currency::TWD : Currency::Baoyu);
}

// As a page, the store for real money sells for nothing else, and all others sell what the game's does.
void ShopUIPage::ShowGoods(EnumCurrencyType first) {
    // StoreType and the title keep the store that was asked for, even where the goods shown are
    // the game shop's.
    bool forMoney = StoreType == EnumStoreType::CashShop;
    _goods->Open(forMoney ? StoreType : EnumStoreType::GameShop, first, !forMoney);
}

void ShopUIPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    _goods->RefreshSubList();
    SetTopBarCustom();
}

void ShopUIPage::SetTopBarCustom() {
    OrderedMap<int, bool> bar;
    for (int item : ItemsOf(_goods->Currency())) bar.Set(item, false);
    GameApplication::Instance()->SetPageTopBar(bar);
}

void ShopUIPage::ExipShop() { UIManager::Instance()->CloseUI(*this, true); }

// ---------------------------------------------------------------- the popup

void ShopUIPop::ReceiveMessage(const ValueList& parameters) {
    StoreType = parameters.at(0).As<EnumStoreType>();
    bool forMoney = StoreType == EnumStoreType::CashShop;
    Title->SetText(TitleOf(StoreType));
    Transfer->SetActive(forMoney);
    _goods->Open(StoreType, forMoney ? Currency::TWD : Currency::Grail);
}

void ShopUIPop::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    _goods->RefreshSubList();
    ShowPurses();
}

void ShopUIPop::ShowPurses() {
    auto items = ItemsOf(_goods->Currency());
    // The panel fixes the number of purses. With four, the items of EquipCoupon fill them all,
    // while the two of Baoyu leave the last two hidden; items beyond the last purse aren't shown.
    for (size_t i = 0; i < _purses.size(); ++i) {
        _purses[i]->SetActive(i < items.size());
        if (i < items.size()) _purses[i]->SetCurrencySlot(items[i], false);
    }
}

// Closed once the player knows that there are new goods; until then a good that is open follows them.
void ShopUIPop::CrossDayUpdate() {
    _goods->Open(StoreType, _goods->Currency());
    constexpr int kShopTitle = 862, kNewGoods = 1324, kClose = 116;
    // Holds a Ref and tests it, as the popup can be gone before the message is answered; a bare
    // this would then dangle.
    Action0 close = [self = Ref<ShopUIPop>(this)] {
        if (self) self->Close();
    };
    GameApplication::Instance()->OpenMessageText1Pop(Text(kNewGoods), Text(kShopTitle), Text(kClose), false,
                                                     close, close);
}

void ShopUIPop::OpenMoneyTransferPop() { UIManager::Instance()->OpenPopAsync<MoneyTransferUIPop>(); }

void ShopUIPop::OpenGoodRatePop() {
    // While itemid is 0 there is no pack to show, and the action does nothing.
    if (itemid > 0) OpenWith<GoodRatePop>({itemid});
}

COMPONENTS(ShopUIPage, ShopUIPop)
