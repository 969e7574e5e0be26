/*
 * Keeps the goods that the server sells in lists by currency, sends purchases and applies their
 * outcome. The table in Shelves() ties this together: File spreads an answer over the lists by it,
 * and ListOf, Charge and Remove walk it again. CommodityListResponse files the goods first and
 * then readies the store for real money. BuyCommodity and late deliveries both go through Pay and
 * CommodityBuyResponse, so that rewards, price and confirmation are handled in one place.
 */
#include "economy/shop/ShopSystem.h"

#include <nlohmann/json.hpp>

#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "economy/shop/BigGiftPop.h"
#include "economy/shop/Purchase.h"
#include "engine/core/Format.h"
#include "engine/core/Number.h"
#include "framework/ZVDebugMsg.h"
#include "framework/store/ZVStoreController.h"
#include "framework/ui/UIManager.h"

using namespace Zavel::Purchasing;
using Store = EnumStoreType;
using Currency = EnumCurrencyType;

// Where a store's goods are filed. The first line that suits a good counts; what suits none isn't offered.
struct Shelf {
    Store store;
    std::vector<Currency> currencies;
    // A pointer to member, as the table is static: a method reaches its own list with
    // this->*shelf.goods.
    ShopSystem::Goods ShopSystem::*goods;
    EnumCommodityType only = {};  // goods of this type alone, in the order of the answer
};
static const std::vector<Shelf>& Shelves() {
    using enum EnumStoreType;
    using enum EnumCurrencyType;
    // The order matters. A BigGift good priced in Dollar suits the first two lines and must meet
    // the narrower one first; the same holds for StageBonus before the other RedDiamond goods.
    static const std::vector<Shelf> shelves = {
        {CashShop, {Dollar, TWD}, &ShopSystem::BigGift_shopList, EnumCommodityType::BigGift},
        {CashShop, {Dollar, TWD}, &ShopSystem::NewTWD_shopList},
        {CashShop, {DiamondBall}, &ShopSystem::DiamondBall_shopList},
        {CashShop, {RedDiamond}, &ShopSystem::StageSpec_shopList, EnumCommodityType::StageBonus},
        {CashShop, {RedDiamond}, &ShopSystem::RedDiamond_shopList},
        {GameShop, {Dollar, TWD}, &ShopSystem::TWD_shopList},
        {GameShop, {SoulGold}, &ShopSystem::SoulGold_shopList},
        {GameShop, {Baoyu, UR_Baoyu}, &ShopSystem::Baoyu_shopList},
        {GameShop, {FriendPT}, &ShopSystem::FriendPT_shopList},
        {GameShop, {OrvoCoin}, &ShopSystem::OrvoCoin_shopList},
        {GameShop, {MonsterCoin}, &ShopSystem::MonsterCoin_shopList},
        {GameShop, {Grail}, &ShopSystem::Grail_shopList},
        {GameShop, {GuildCoin}, &ShopSystem::Guild_shopList},
        {GameShop, {EquipCoupon}, &ShopSystem::EquipCoupon_shopList},
        {LimitActivityShop, {ActivityPay}, &ShopSystem::Activity_shopList},
    };
    return shelves;
}
static bool Takes(const Shelf& shelf, Currency currency) {
    return std::find(shelf.currencies.begin(), shelf.currencies.end(), currency) != shelf.currencies.end();
}

// An event sells to everyone.
static bool IsOffered(const std::shared_ptr<ZVCommodityList>& good) {
    // The stage before the present one counts as cleared, and the range is half open: with
    // _StageOpen 10 and _StageClose 20, a good is offered from GameStage 11 to 20, and no longer
    // at 21.
    int cleared = User().GameStage() - 1;
    return Currency(good->_CurrencyType) == Currency::ActivityPay ||
           (good->_StageOpen <= cleared && cleared < good->_StageClose);
}

// ---------------------------------------------------------------- fetching

std::vector<LoginLoad> ShopSystem::LoginLoads() {
    return {{22, 0.72f, [this] { return GetCommodityList(EnumStoreType::CashShop, false); }},
            {23, 0.76f, [this] { return GetCommodityList(EnumStoreType::LimitActivityShop, false); }}};
}

// Screens that show what is there already, without asking for it, would go on with yesterday's.
Task<> ShopSystem::Renew(GameApplication::TimeUpdateType turn) {
    if (turn != GameApplication::TimeUpdateType::Hour_24) co_return;
    for (Store store : {Store::CashShop, Store::LimitActivityShop}) {
        co_await GetCommodityList(store, false, true);
        // The system can be gone after the wait, and the next round would use its members.
        if (!Alive()) co_return;
    }
}

Task<bool> ShopSystem::GetCommodityList(Store storeType, bool bMask, bool insists) {
    return m_shopPacket.SendCommodityListGet(
        int(storeType),
        [this](int errorCode, const auto& answer) { CommodityListResponse(errorCode, answer); }, bMask,
        insists);
}

Task<> ShopSystem::CommodityListResponse(int errorCode, std::shared_ptr<ZVRR_CommodityList> answer) {
    if (errorCode != 0) {
        ZVDebugMsg::CustomDebugLog(Format("商城清單取得錯誤 錯誤碼:{0}", errorCode), "red");
        AfterShopReturnEvent.Clear();
        co_return;
    }
    // Must come before the store is looked at, because File registers the products that Products()
    // is asked for below.
    File(Store(answer->_StoreType), answer->_DataList);
    if (auto panels = UIManager::Instance()) panels->SendPanels("GoodsRenewed");

    auto store = GameApplication::Instance()->GetController<ZVStoreController>();
    if (store->Initialized()) {
        store->RestorePurchases();  // what was paid for, but couldn't be granted then
    } else if (!store->Products().empty()) {
        // co_await isn't allowed inside a catch handler, so the failure is only noted there and
        // the message opened afterwards. The goods are filed by then and stay listed.
        bool failed = false;
        try {
            co_await store->InitializePurchasingAsync();
        } catch (const InitializePurchaseException&) {
            failed = true;
        }
        if (failed) {
            AfterShopReturnEvent.Clear();
            co_await GameApplication::Instance()->OpenMessageText1Pop("In App Purchase Initialization Error",
                                                                      "Error", Text(9903));
            co_return;
        }
    }
    // Who asks again while being told waits for that answer.
    std::exchange(AfterShopReturnEvent, {})();
}

// The commodity's number as text is the product's id: OnPurchaseDelivered parses it back, and
// ConfirmPendingPurchase is given the same text.
static void MakeKnown(const ZVCommodityList& good) {
    GameApplication::Instance()->GetController<ZVStoreController>()->AddProduct(
        {std::to_string(good._CommodityId), ProductType::Consumable, good._GooglePlayId,
         MoneyText(PriceOf(good))});
}

void ShopSystem::File(Store store, const std::vector<ZVCommodityList>& goods) {
    // An event's are in the order of the answer.
    bool isEvent = store == Store::LimitActivityShop;
    // Only this store's lists are emptied, so an answer for one store leaves the others' goods
    // alone.
    for (const Shelf& shelf : Shelves())
        if (shelf.store == store) (this->*shelf.goods).clear();
    for (const auto& good : goods) {
        auto currency = Currency(good._CurrencyType);
        auto shelf = std::find_if(Shelves().begin(), Shelves().end(), [&](const Shelf& shelf) {
            return shelf.store == store && Takes(shelf, currency) &&
                   (shelf.only == EnumCommodityType() || int(shelf.only) == good._CommodityType);
        });
        if (shelf == Shelves().end()) continue;
        (this->*shelf->goods).push_back(std::make_shared<ZVCommodityList>(good));
        if (IsRealMoney(currency)) MakeKnown(good);
    }
    for (const Shelf& shelf : Shelves()) {
        // Shelves for a single type keep the answer's order, on which SepcCommodity depends when
        // it takes the first good that is offered.
        if (isEvent || shelf.store != store || shelf.only != EnumCommodityType()) continue;
        auto& list = this->*shelf.goods;
        // The number breaks ties, as std::sort doesn't keep equal elements in order: (1, 300)
        // comes before (2, 100), and that before (2, 200).
        std::sort(list.begin(), list.end(), [](auto& a, auto& b) {
            return std::pair(a->_ShowOrderBy, a->_CommodityId) < std::pair(b->_ShowOrderBy, b->_CommodityId);
        });
    }
}

// ---------------------------------------------------------------- buying

void ShopSystem::Initialize() {
    GameApplication::Instance()->OnTimeUpdate.Add(this, &ShopSystem::Renew);
    GameApplication::Instance()->GetController<ZVStoreController>()->PurchaseDelivered.Add(
        this, &ShopSystem::OnPurchaseDelivered);
    if (auto connection = KivoClientSocketController::Current())
        connection->ReturnDataCommondity.Add(this, &ShopSystem::OnReturnDataCommondity);
}

// Was paid for in an earlier run, or while the server couldn't be reached. With nobody logged in it stays
// pending, and comes with the next login.
void ShopSystem::OnPurchaseDelivered(const Product& product) {
    // A number in _underWay belongs to a purchase that Pay has already sent; taking delivery here
    // too would ask for the same goods twice.
    if (User().SessionKey.empty() || _underWay.contains(Parse<int32_t>(product.definition.id))) return;
    TakeDelivery(product);
}

// A receipt that was used before brings nothing.
Task<> ShopSystem::TakeDelivery(Product product) {
    constexpr int kArrived = 60419;
    std::vector<ZVItemList> received;
    // The currency only decides in CommodityBuyResponse whether the store gets its confirmation,
    // so TWD stands for any real money here.
    int error =
        co_await Pay(Parse<int32_t>(product.definition.id), Currency::TWD, DealKeyOf(product), &received);
    if (error != 0 || received.empty()) co_return;
    // Looked at once per frame; UIManager may be missing at that moment. The rewards are applied
    // already, and only the message waits.
    auto isAtHome = [] {
        auto ui = UIManager::Instance();
        return ui && ui->GetSceneUI("MainPage_Main");
    };
    while (Alive() && !isAtHome()) co_await NextFrameTask();
    if (Alive()) co_await ShowReceived(received, Text(kArrived));
}

std::optional<std::string> ShopSystem::DealKeyOf(const Product& product) {
    // With false as its last argument, parse gives a discarded value instead of throwing, and that
    // is no object. So a broken receipt, one without Payload and one whose Payload isn't text all
    // end in no key.
    auto receipt = nlohmann::json::parse(product.receipt, nullptr, false);
    auto payload = receipt.is_object() ? receipt.find("Payload") : receipt.end();
    if (payload == receipt.end() || !payload->is_string()) return {};
    return payload->get<std::string>();
}

Task<int> ShopSystem::BuyCommodity(int CommodityID, Currency CurrencyType,
                                   std::optional<std::string> PlatformDealKey) {
    return Pay(CommodityID, CurrencyType, std::move(PlatformDealKey), nullptr);
}

Task<int> ShopSystem::Pay(int commodityId, Currency currency, std::optional<std::string> key,
                          std::vector<ZVItemList>* received) {
    constexpr int kNoPhoneStore = 0;
    Buy_CommodityID = commodityId;
    // Noted before sending, so that a delivery by the store in the meantime is recognised as this
    // purchase.
    _underWay.insert(commodityId);
    int error = 0;
    co_await m_shopPacket.SendCommodityBuy(
        commodityId, std::move(key),
        [this, commodityId, currency, received, &error](int errorCode, const auto& answer) {
            // Removed on failure too; otherwise OnPurchaseDelivered would go on ignoring this
            // good.
            _underWay.erase(commodityId);
            error = CommodityBuyResponse(commodityId, currency, errorCode, answer);
            // Points to a local of TakeDelivery, which waits for Pay and so outlives this write;
            // BuyCommodity passes null.
            if (received && error == 0) *received = answer->_ItemDataList;
        },
        kNoPhoneStore);
    co_return error;
}

// Things that last for a time, whose ends are loaded anew.
static bool IsForLimitedTime(int commodityId) {
    static constexpr int ids[] = {16005, 17002, 17012, 700010, 99997, 16057,
                                  15037, 99999, 15036, 15501,  99998};
    return std::find(std::begin(ids), std::end(ids), commodityId) != std::end(ids);
}

int ShopSystem::CommodityBuyResponse(int commodityId, Currency currency, int errorCode,
                                     const std::shared_ptr<ZVRR_CommodityPayReward>& answer) {
    // On an error nothing is granted, charged or confirmed, so a purchase for real money stays
    // pending at the store.
    if (errorCode != 0) {
        ZVDebugMsg::CustomDebugLog(Format("商品購買錯誤 錯誤碼:{0}", errorCode), "red");
        Buy_CommodityID = 0;
        AfterShopReturnEvent.Clear();
        return errorCode;
    }
    if (IsForLimitedTime(commodityId)) System<ItemSystem>()->SendGetCycleItemListPacket({}, true);
    System<ItemSystem>()->ReceiveRewards(answer->Rewards());
    Charge(commodityId);
    // Of these pairs, for money and for rose dew, players buy only one.
    static constexpr std::pair<int, int> pairs[] = {{15036, 99999}, {15037, 16057}};
    // Buying 99999 removes 15036 from the shelves, and the other way round.
    for (auto [one, other] : pairs)
        if (commodityId == one || commodityId == other) Remove(commodityId == one ? other : one);
    // Comes after the rewards: a confirmed purchase isn't delivered again, so confirming earlier
    // could lose goods that were paid for.
    if (IsRealMoney(currency))
        GameApplication::Instance()->GetController<ZVStoreController>()->ConfirmPendingPurchase(
            std::to_string(commodityId));
    std::exchange(AfterShopReturnEvent, {})();
    return 0;
}

// Takes the price, and the good from its shelf when the player can't have more of it.
void ShopSystem::Charge(int commodityId) {
    for (const Shelf& shelf : Shelves()) {
        Goods& goods = this->*shelf.goods;
        auto it = std::find_if(goods.begin(), goods.end(),
                               [&](const auto& good) { return good->_CommodityId == commodityId; });
        // Big gifts are passed over: they are neither charged here nor taken from their list, and
        // the search goes on to the other shelves.
        if (it == goods.end() || shelf.only == EnumCommodityType::BigGift) continue;
        ZVCommodityList& good = **it;
        int item = PayingItem(Currency(good._CurrencyType), good._SpecialItemId);
        if (item && good._AdBuy != 1)
            System<ItemSystem>()->ModifyUserItem(item, PriceOf(good), QuantityChange::Less);
        // With _MaxBuy 3 and _BuyCount 2, this purchase makes it 3 and the good leaves. With
        // _MaxBuy 0 the && stops early, so the count isn't raised and the good stays. A StageBonus
        // leaves after a single purchase.
        bool last = good._MaxBuy > 0 && ++good._BuyCount >= good._MaxBuy;
        if (last || shelf.only == EnumCommodityType::StageBonus) goods.erase(it);
        return;
    }
}

void ShopSystem::Remove(int commodityId) {
    for (const Shelf& shelf : Shelves())
        std::erase_if(this->*shelf.goods,
                      [&](const auto& good) { return good->_CommodityId == commodityId; });
}

// ---------------------------------------------------------------- asking

// Real money means the goods of the store for it.
ShopSystem::Goods* ShopSystem::ListOf(Currency currency) {
    // Shelves for a single type are skipped, so big gifts and stage bonuses can't be found by
    // currency. Dollar and TWD lead to NewTWD_shopList, not to TWD_shopList, whose line comes
    // later.
    for (const Shelf& shelf : Shelves())
        if (shelf.only == EnumCommodityType() && Takes(shelf, currency)) return &(this->*shelf.goods);
    return nullptr;
}

std::shared_ptr<ZVCommodityList> ShopSystem::GetCommodity(Currency type, int commodityId) {
    Goods* list = ListOf(type);
    if (!list) throw ArgumentOutOfRangeException("未被處理的列舉成員");
    auto good = std::find_if(list->begin(), list->end(), [&](auto& good) {
        return good->_CommodityId == commodityId && IsOffered(good);
    });
    return good == list->end() ? nullptr : *good;
}

// Unlike GetCommodity, this also searches the shelves for a single type.
std::shared_ptr<ZVCommodityList> ShopSystem::Offered(int commodityId) {
    for (const Shelf& shelf : Shelves())
        for (const auto& good : this->*shelf.goods)
            if (good->_CommodityId == commodityId && IsOffered(good)) return good;
    return nullptr;
}

int ShopSystem::GetCommodityCount(Currency curType) {
    Goods* list = ListOf(curType);
    // A currency without a list counts 0, where GetCommodity throws.
    return list ? int(std::count_if(list->begin(), list->end(), IsOffered)) : 0;
}

// The vector is new, but its goods are those on the shelf: a later Charge shows in their
// _BuyCount.
ShopSystem::Goods ShopSystem::GetEachGiftPackTypeList(Currency curType, int itype) {
    Goods found;
    if (Goods* list = ListOf(curType))
        std::copy_if(list->begin(), list->end(), std::back_inserter(found),
                     [&](auto& good) { return good->_GiftPackType == itype && IsOffered(good); });
    return found;
}

std::shared_ptr<ZVCommodityList> ShopSystem::SepcCommodity() {
    auto good = std::find_if(StageSpec_shopList.begin(), StageSpec_shopList.end(), IsOffered);
    return good == StageSpec_shopList.end() ? nullptr : *good;
}

// ---------------------------------------------------------------- presents

void ShopSystem::OnReturnDataCommondity(int commodityId) {
    // An offer waits only once, however often it is announced; when it has been taken out, it can
    // be queued again.
    if (std::find(_bigGiftCommodityIds.begin(), _bigGiftCommodityIds.end(), commodityId) ==
        _bigGiftCommodityIds.end())
        _bigGiftCommodityIds.push_back(commodityId);
}

// The list may be older than the offer. One that isn't sold any more is let go.
static Task<> OpenGift(ShopSystem& shop, ShopSystem::Goods& list, int id, BigGiftPop::GiftType type) {
    // Searches the list anew at each call, since GetCommodityList can fill it again in between.
    auto find = [&] {
        auto good =
            std::find_if(list.begin(), list.end(), [id](auto& good) { return good->_CommodityId == id; });
        return good == list.end() ? nullptr : *good;
    };
    auto good = find();
    if (!good) {
        co_await shop.GetCommodityList(EnumStoreType::CashShop, false);
        good = find();
    }
    if (good) co_await OpenWith<BigGiftPop>({BigGiftPop::BigGiftPopItem{good, type}});
}

Task<> ShopSystem::OpenBigGiftPop() {
    if (_bigGiftCommodityIds.empty()) co_return;
    int id = _bigGiftCommodityIds.front();
    // Taken out before the wait, so that a second call meanwhile gets the next present, and one
    // that isn't found doesn't block the queue.
    _bigGiftCommodityIds.pop_front();
    co_await OpenGift(*this, BigGift_shopList, id, BigGiftPop::BIG_GIFT);
}

Task<> ShopSystem::OpenBigGiftPop(int commodityId) {
    co_await OpenGift(*this, NewTWD_shopList, commodityId, BigGiftPop::DAILY_GIFT);
}
