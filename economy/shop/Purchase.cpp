/*
 * Carries a purchase from the first check to the popup with what was received. Purchase asks about
 * the guild and the room in the bag, has the player pay in the way the good demands, and then has
 * ShopSystem carry out the deal. The small helpers answer questions about a good, and the screens
 * use them too, so what is displayed and what is charged follow the same rules.
 */
#include "economy/shop/Purchase.h"

#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "economy/shop/AdsSystem.h"
#include "framework/ZVDebugMsg.h"
#include "framework/store/ZVStoreController.h"
#include "framework/ui/UIManager.h"
#include "shell/Notice.h"
#include "social/guild/GuildSystem.h"

using Currency = EnumCurrencyType;

bool AsksToWatch(const ZVCommodityList& good) {
    return IsForAdvertisement(good) && !System<AdsSystem>()->AdsRemoved();
}

int PayingItemOf(const ZVCommodityList& good) {
    return PayingItem(Currency(good._CurrencyType), good._SpecialItemId);
}
int OwnedToPay(const ZVCommodityList& good) {
    return System<ItemSystem>()->GetOwnItemCount(PayingItemOf(good));
}

std::vector<ZVItemList> ContentsOf(const ZVCommodityList& good) {
    std::vector<ZVItemList> contents;
    for (auto [item, quantity] : good.GetItemIdAndQuantities())
        if (item > 0 && quantity > 0) contents.push_back({item, quantity});
    return contents;
}

// Takes a copy of the good, which stays valid while the guild list is fetched. Goods in other
// currencies pass without a request, and a player without a guild is refused without one.
Task<bool> GuildAllows(ZVCommodityList good) {
    if (Currency(good._CurrencyType) != Currency::GuildCoin) co_return true;
    if (User().GuildSequenceId < 1) co_return false;
    auto guilds = System<GuildSystem>();
    co_await guilds->GetGuildListAsync({});
    // `guilds` is tested again after the wait. A level equal to the limit is enough: with a limit
    // of 5, level 5 may buy and level 4 may not.
    auto guild = guilds ? guilds->TryGetSelfGuildData() : nullptr;
    co_return guild && guild->Level >= good._GuildLimitLevel;
}

// ---------------------------------------------------------------- ways to pay

static constexpr int kNote = 862;

// What a player hears who is short of something.
static int ShortText(const ZVCommodityList& good) {
    constexpr int kOfThat = 1357, kOfTheEvents = 907;
    static const std::map<int, int> texts = {
        {kSoulGold, 851},      {kDiamondBalls, 853}, {501, 1342}, {502, 1343},
        {kFriendPoints, 1344}, {kOrvoCoin, 1358},    {710, 648},  {104, 648}};
    // Event goods are answered before the table is consulted, whichever item pays for them. The
    // coupon's text below is used when its item has no entry in the table.
    if (Currency(good._CurrencyType) == Currency::ActivityPay) return kOfTheEvents;
    auto text = texts.find(PayingItemOf(good));
    if (text != texts.end()) return text->second;
    return Currency(good._CurrencyType) == Currency::EquipCoupon ? 2535 : kOfThat;
}

// The receipt's key, or none when nothing was paid now.
static Task<std::optional<std::string>> PayInStore(int commodityId) {
    constexpr int kFailed = 60403, kUnderWay = 60404, kUnderWayText = 60405;
    auto store = GameApplication::Instance()->GetController<Purchasing::ZVStoreController>();
    std::optional<std::string> key;
    // C++ allows no co_await inside a catch block, so the reason is stored there and the player is
    // told after it.
    std::optional<ZVPurchaseFailureReason> failure;
    try {
        // The store knows a good by its number as text, so 15501 becomes "15501". The callback
        // writes to `key` by reference, which holds because this coroutine waits for the call to
        // end.
        co_await store->BuyProductIdAsync(std::to_string(commodityId),
                                          [&](const Purchasing::Product* product) {
                                              if (product) key = ShopSystem::DealKeyOf(*product);
                                          });
    } catch (const BuyProductException& e) {
        ZVDebugMsg::CustomLogWarn(e.Message());
        failure = e.PurchaseFailed();
    }
    if (failure == ZVPurchaseFailureReason::ExistingPurchasePending)
        co_await ShowNotice(kUnderWay, kUnderWayText);
    else if (failure)
        co_await OpenWith<MessageErrorPop>(
            {Text(kFailed), DataText("PURCHASE_FAILED_", int(*failure)), int(*failure)});
    co_return key;
}

// `good` must not be null. The guild and the room are checked before any payment, so a purchase
// that fails on them costs neither money nor the time for an advertisement.
Task<bool> Purchase(Good good) {
    constexpr int kGuildChanged = 875, kNotForYou = 876;
    // The comma waits for the notice and then returns false.
    if (!co_await GuildAllows(*good)) co_return co_await ShowNotice(kGuildChanged, kNotForYou), false;
    if (!System<ItemSystem>()->HasRoomFor(ContentsOf(*good))) co_return false;

    auto currency = Currency(good->_CurrencyType);
    std::optional<std::string> receipt;
    // Asked first, so a good for an advertisement reaches neither the store nor the balance check,
    // whatever its currency.
    if (IsForAdvertisement(*good)) {
        if (!co_await System<AdsSystem>()->Watch()) co_return false;
    } else if (IsRealMoney(currency)) {
        receipt = co_await PayInStore(good->_CommodityId);
        if (!receipt) co_return false;
    } else if (OwnedToPay(*good) < PriceOf(*good)) {
        co_return co_await ShowNotice(kNote, ShortText(*good)), false;
    }
    // The deal itself comes last, with the receipt for real money and none for the other ways. An
    // answer of 0 means success.
    co_return co_await System<ShopSystem>()->BuyCommodity(good->_CommodityId, currency, receipt) == 0;
}

Task<> ShowBought(ZVCommodityList good, Action0 closed) {
    constexpr int kBought = 1308, kInYourBag = 1318, kYours = 1368, kThanks = 1369, kConfirm = 9903;
    bool free = IsForAdvertisement(good);
    auto contents = ContentsOf(good);
    // Contents are split into a column of ids and one of quantities, in the same order. The thanks
    // are for players who had to watch; owners of the charm read the usual text about the bag.
    return GameApplication::Instance()->OpenMessageGetItemScrollUIPop(
        ColumnOf(contents, &ZVItemList::_ItemId), ColumnOf(contents, &ZVItemList::_Quantity),
        Text(AsksToWatch(good) ? kThanks : kInYourBag), Text(free ? kYours : kBought), Text(kConfirm), false,
        std::move(closed));
}
