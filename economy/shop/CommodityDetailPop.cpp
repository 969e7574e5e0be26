/*
 * Shows one good in detail and sells it, and thanks the player in a second popup. Open passes the
 * good as a message, SetPop fills the whole screen from it, and a click on a cell describes that
 * item. Buy and GoodsRenewed share _isBuying, so that a renewal doesn't replace the good in the
 * middle of a purchase. Several steps wait for answers, and after each such wait the popup must be
 * found alive before its widgets are touched.
 */
#include "economy/shop/CommodityDetailPop.h"

#include "data/tables/Items.h"
#include "economy/ItemSystem.h"
#include "economy/shop/GoodRatePop.h"
#include "framework/ZVDebugMsg.h"
#include "framework/ui/UIManager.h"
#include "shell/Notice.h"

using Currency = EnumCurrencyType;

static constexpr int kBuy = 1316;

static Task<> TellThatItIsSoldOut() {
    constexpr int kNote = 862, kSoldOut = 60418;
    return ShowNotice(kNote, kSoldOut);
}

Task<> CommodityDetailPop::Open(Good good, Action0 bought) {
    if (!good) co_return co_await TellThatItIsSoldOut();
    auto pop =
        co_await OpenWith<CommodityDetailPop>({EnumStoreType::CashShop, Currency(good->_CurrencyType), good});
    // The message has no place for the callback, so it is handed over once the popup exists. No
    // popup may have come of it.
    if (pop) pop->_bought = std::move(bought);
}

void CommodityDetailPop::Initialize() {
    constexpr int kContents = 1310;
    InfoTitle->SetText(Text(kContents));
    BuyText->SetText(Text(kBuy));
    // `i` is captured by value, which ties each cell to its own place in the list for Choose.
    for (int i = 0; i < int(_itemList.size()); ++i)
        _itemList[size_t(i)]->Clicked.Add([this, i](ScrollCellBase&, MyButtonEventArgs) { Choose(i); });
}

void CommodityDetailPop::ReceiveMessage(const ValueList& parameters) {
    SelCommodityData = parameters.at(2).As<Good>();
    SetPop();
}

void CommodityDetailPop::SetPop() {
    constexpr int kFree = 1367, kMayHold = 1346;
    const ZVCommodityList& good = *SelCommodityData;
    CommodityName->SetText(DataText("COMMODITY_NAME_", good._CommodityId));
    CommodityInfo->SetText(DataText("COMMODITY_INFO_", good._CommodityId));
    if (IsForAdvertisement(good)) BuyText->SetText(Text(kFree));
    watchAdIconImage->SetActive(AsksToWatch(good));

    auto contents = ContentsOf(good);
    // The last cell is reserved for the bonus, so the list needs at least one cell. With five
    // cells, contents take 0 to 3 and the bonus takes 4; a fifth content isn't shown.
    size_t bonus = _itemList.size() - 1;
    for (size_t i = 0; i < bonus; ++i) {
        _itemList[i]->SetActive(i < contents.size());
        if (i >= contents.size()) continue;
        const auto& [item, quantity] = contents[i];
        _itemList[i]->SetData_ScrollCell(item, quantity);
        auto row = SelectItem(item);
        // Remembers the pack whose chances OpenGoodRatePop will list. If there are several packs,
        // the last one counts.
        if (row && row->ItemType == int(ItemType::GiftPack)) PackageItemID = item;
    }
    _itemList[bonus]->SetActive(good._BonusItem > 0);
    if (good._BonusItem > 0) _itemList[bonus]->SetData_ScrollCell(good._BonusItem, good._BonusQuantity);
    GiftPackProbability->SetActive(PackageItemID > 0);
    GoodInfo->SetActive(PackageItemID > 0);
    if (PackageItemID > 0) GoodInfo->SetText(Text(kMayHold));
    UpdatePrice();
    // Comes after UpdatePrice, which shows the price of a guild good; CheckGuild hides it again if
    // the guild's level is too low. Its answer isn't waited for here.
    CheckGuild();
    if (!contents.empty()) Choose(0);
}

Task<> CommodityDetailPop::CheckGuild() {
    constexpr int kLevel = 873, kTooLow = 874;
    const ZVCommodityList& good = *SelCommodityData;
    bool guild = Currency(good._CurrencyType) == Currency::GuildCoin;
    guildLevelThresholdText->SetActive(guild);
    if (!guild) co_return;
    guildLevelThresholdText->SetText(Format(Text(kLevel), good._GuildLimitLevel));
    // GuildAllows gets its own copy. Don't read `good` after this wait: GoodsRenewed may have
    // replaced the object it refers to.
    bool allowed = co_await GuildAllows(good);
    if (!Alive()) co_return;
    purchaseButton->SetInteractable(allowed);
    BuyText->SetText(Text(allowed ? kBuy : kTooLow));
    price->SetActive(allowed);
}

void CommodityDetailPop::UpdatePrice() {
    const ZVCommodityList& good = *SelCommodityData;
    bool money = IsRealMoney(Currency(good._CurrencyType));
    costPreview->SetActive(!IsForAdvertisement(good));
    // This second price, with the paying item's icon, is for goods paid with items. Real money is
    // shown by costPreview alone, and an advertisement needs neither.
    price->SetActive(!IsForAdvertisement(good) && !money);
    if (money) return costPreview->SetSlotCash(good);
    costPreview->SetSlot(PayingItemOf(good), OwnedToPay(good), PriceOf(good));
    ShowItemIcon(priceIcon, PayingItemOf(good));
    priceText->SetText(std::to_string(PriceOf(good)));
}

void CommodityDetailPop::Choose(int index) {
    constexpr int kOwned = 1370;
    // Goes through every cell, so that the previous choice is unmarked as the new one is marked.
    for (int i = 0; i < int(_itemList.size()); ++i) _itemList[size_t(i)]->SwtichSelMode(i == index);
    int item = _itemList.at(size_t(index))->ItemId();
    ItemName->SetText(DataText("ITEM_NAME_", item));
    ItemContent->SetText(DataText("ITEM_INFO_", item));
    ownedCountText->SetText(Text(kOwned) + std::to_string(System<ItemSystem>()->GetOwnCount(item)));
    SetGroundItemString(item);
}

void CommodityDetailPop::SetGroundItemString(int itemId) {
    // 7 × 24 × 60 = 10,080 and 30 × 24 × 60 = 43,200. An item without a row in the cycle table
    // doesn't run out.
    constexpr int kWeek = 10'080, kMonth = 43'200;  // minutes
    constexpr int kForGood = 1912, kForAWeek = 1911, kForAMonth = 1910;
    auto row = SelectCycleItemReward(itemId);
    if (!row)
        ValidDate->SetText(Text(kForGood));
    else if (row->LifeCycle == kWeek || row->LifeCycle == kMonth)
        ValidDate->SetText(Text(row->LifeCycle == kWeek ? kForAWeek : kForAMonth));
}

// Once at a time: the button waits for the purchase that is under way.
Task<> CommodityDetailPop::Buy() {
    // Set before the wait, so that a renewal arriving meanwhile leaves the good alone.
    _isBuying = true;
    purchaseButton->SetInteractable(false);
    // The good and the callback are copied out of the popup, because both are needed after it has
    // closed or been destroyed. The callback is therefore told of a purchase even when the popup
    // is gone.
    Good good = SelCommodityData;
    Action0 told = _bought;
    bool bought = co_await Purchase(good);
    if (!bought) {
        if (!Alive()) co_return;
        _isBuying = false;
        purchaseButton->SetInteractable(true);
        // Makes up for a renewal that was turned away during the purchase, and sets the button
        // again for guild goods. _isBuying must be false by now, or this would return at once.
        co_return GoodsRenewed();
    }
    if (Alive()) Close();
    if (told) told();
    co_await ShowBought(*good);
}

// With a new day a good may cost something else, or not be sold at all. What is under way ends first.
void CommodityDetailPop::GoodsRenewed() {
    if (!SelCommodityData || _isBuying) return;
    SelCommodityData = System<ShopSystem>()->Offered(SelCommodityData->_CommodityId);
    if (SelCommodityData) return SetPop();
    // Asked before Close, so that it tells whether the player was looking at the good. A popup
    // that wasn't active closes without a notice.
    bool wasSeen = IsActive();
    Close();
    if (wasSeen) TellThatItIsSoldOut();
}

// Over this popup.
void CommodityDetailPop::OpenGoodRatePop() {
    constexpr int kAbove = 32;
    UIManager::Instance()->OpenPopAsync<GoodRatePop>(
        [item = PackageItemID](GoodRatePop& pop) { pop.ReceiveMessage({item}); }, kAbove);
}

// ---------------------------------------------------------------- thanks

Task<> SuccessBuyUIPop::Open(std::string title, std::string content, Items items) {
    co_await OpenWith<SuccessBuyUIPop>({title, content, "ItemList", items});
}

void SuccessBuyUIPop::ReceiveMessage(const ValueList& parameters) {
    constexpr int kThanks = 1317, kInYourBag = 1318;
    if (auto* title = parameters.at(0).Try<std::string>()) Text_Title->SetText(*title);
    if (auto* content = parameters.at(1).Try<std::string>()) Text_Content->SetText(*content);
    // The items are at index 3, behind the word "ItemList". Title and content may be of another
    // type and are then skipped, but the items are required.
    const auto& items = parameters.at(3).As<Items>();
    if (items.Count() == 0) return ZVDebugMsg::CustomDebugLog("沒有物件資料可以顯示");
    Text_Talk->SetText(Text(kThanks));
    Text_Talk1->SetText(Text(kInYourBag));
    // All slots are hidden first, then as many as there are items come back. With eight items and
    // six slots, the first six are shown.
    for (auto& slot : BuyItem) slot->SetActive(false);
    size_t shown = 0;
    for (const auto& [item, quantity] : items) {
        if (shown == BuyItem.size()) break;
        BuyItem[shown]->SetActive(true);
        BuyItem[shown++]->SetItem(item, quantity);
    }
}

COMPONENTS(CommodityDetailPop, SuccessBuyUIPop)
