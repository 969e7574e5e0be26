/*
 * Runs the shelves of a store through three nested choices: currency, kind of goods, good. Open
 * fetches the goods, shows the tabs that have any and calls Choose, which has RefreshShopList pick
 * a kind and RefreshSubList fill the scroll list. Toggle taps enter the same chain at their own
 * level. Cells and clicks find their good by index in cur_shopList, so that list and the scroll
 * list must change together.
 */
#include "economy/shop/Storefront.h"

#include "economy/shop/CommodityDetailPop.h"
#include "economy/shop/ScrollCell_Good.h"
#include "engine/ui/UILayout.h"

using Kind = EnumCurrencyType;

static Ref<ShopSystem> Shop() { return System<ShopSystem>(); }

// In the order of the tabs. Each is of one store.
struct CurrencyTab {
    EnumStoreType store;
    Kind currency;
};
static constexpr CurrencyTab kTabs[] = {
    {EnumStoreType::CashShop, Kind::TWD},         {EnumStoreType::CashShop, Kind::DiamondBall},
    {EnumStoreType::CashShop, Kind::RedDiamond},  {EnumStoreType::GameShop, Kind::Baoyu},
    {EnumStoreType::GameShop, Kind::FriendPT},    {EnumStoreType::GameShop, Kind::OrvoCoin},
    {EnumStoreType::GameShop, Kind::MonsterCoin}, {EnumStoreType::GameShop, Kind::Grail},
    {EnumStoreType::GameShop, Kind::GuildCoin},   {EnumStoreType::GameShop, Kind::EquipCoupon}};

void Storefront::OnCreate() {
    // Toggles pair with kTabs by position alone, so the toggles in the scene must stand in the
    // order of the table.
    for (size_t i = 0; i < std::size(kTabs); ++i)
        RowTgs.at(i)->onValueChanged.Add([this, currency = kTabs[i].currency](bool isOn) {
            if (isOn) Choose(currency);
        });
    for (size_t i = 0; i < ColumnTgs.size(); ++i)
        ColumnTgs[i]->onValueChanged.Add([this, type = int(i) + 1](bool isOn) {
            if (!isOn) return;
            curGiftPkType = type;
            // The index belonged to the list of the previous kind and means nothing in the next
            // one.
            _lastClicked = 0;
            RefreshSubList();
        });
    GoodList->DataSetEvent.Add(this, &Storefront::FillCell);
    GoodList->Clicked.Add(this, &Storefront::OpenGood);
}

bool Storefront::IsSold(Kind currency) const { return Shop()->GetCommodityCount(currency) > 0; }

Task<> Storefront::Open(EnumStoreType store, Kind first, bool withTabs) {
    RowToggleGroup->SetActive(false);  // a tab chosen before the goods are there would be forgotten
    for (auto& kind : ColumnTgs) kind->SetActive(false);
    co_await Shop()->GetCommodityList(store, true);
    // The component may have been destroyed during the fetch; its members must not be touched
    // then.
    if (!Alive()) co_return;
    // Must come before Choose, since RefreshSubList does nothing while this is false.
    _isStocked = true;
    RowToggleGroup->SetActive(withTabs);
    std::optional<size_t> chosen;
    for (size_t i = 0; i < std::size(kTabs); ++i) {
        bool sold = kTabs[i].store == store && IsSold(kTabs[i].currency);
        RowTgs[i]->SetActive(sold);
        // The first sold tab is taken, and replaced only by the one asked for. If Baoyu (3),
        // FriendPT (4) and OrvoCoin (5) are sold and FriendPT is asked for, chosen goes 3, 4 and
        // stays 4.
        if (sold && (!chosen || kTabs[i].currency == first)) chosen = i;
    }
    // Set without notice, or the toggle's handler would run Choose a second time.
    if (chosen) RowTgs[*chosen]->SetIsOnWithoutNotify(true);
    Choose(chosen ? kTabs[*chosen].currency : first);
    UILayout::ForceRebuild(Holder());  // taps meet the tabs where they are from now on
}

void Storefront::Choose(Kind currency) {
    curType = currency;
    RefreshShopList();
    CurrencyChanged();
}

void Storefront::RefreshShopList() {
    curGiftPkType = 0;
    // Counts down so that the lowest kind with goods is the last one stored: with kinds 2 and 5
    // sold, it ends at 2.
    for (int type = int(ColumnTgs.size()); type >= 1; --type) {
        bool sold = !Shop()->GetEachGiftPackTypeList(curType, type).empty();
        ColumnTgs[size_t(type - 1)]->SetActive(sold);
        if (sold) curGiftPkType = type;
    }
    if (curGiftPkType) ColumnTgs[size_t(curGiftPkType - 1)]->SetIsOnWithoutNotify(true);
    // An empty old list makes RefreshSubList start from the top, even if the new currency happens
    // to have equally many goods.
    cur_shopList.clear();
    _lastClicked = 0;
    RefreshSubList();
}

// A list that is as long as before stays where it was scrolled to; a shorter one returns to what was bought.
void Storefront::RefreshSubList() {
    if (!_isStocked) return;
    auto goods = Shop()->GetEachGiftPackTypeList(curType, curGiftPkType);
    // This cannot go round forever: RefreshShopList settles on a kind that has goods or on 0, and
    // 0 does not come back here.
    if (goods.empty() && curGiftPkType) return RefreshShopList();  // the last of its kind was sold
    bool same = !goods.empty() && goods.size() == cur_shopList.size();
    cur_shopList = std::move(goods);
    GoodList->totalCount = int(cur_shopList.size());
    same ? GoodList->RefreshCells() : GoodList->RefillCells();
    if (!same && _lastClicked > 0) GoodList->ScrollToCell(_lastClicked);
}

void Storefront::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    if (e.index >= 0) dynamic_cast<ScrollCell_Good&>(cell).SetGood(*cur_shopList.at(size_t(e.index)));
}

void Storefront::OpenGood(ScrollCellBase&, MyButtonEventArgs e) {
    _lastClicked = e.index;
    CommodityDetailPop::Open(cur_shopList.at(size_t(e.index)));
}

COMPONENTS(Storefront)
