// What the shops offer, in a list for each way to pay, and buying it.
//
//     co_await shop->GetCommodityList(EnumStoreType::GameShop, true);
//     if (co_await shop->BuyCommodity(good->_CommodityId, EnumCurrencyType::SoulGold) == 0) ...
//
// The lists hold what the server sells at any stage; the questions below answer with what is offered now.
#pragma once

#include "data/tables/Shop.h"
#include "framework/store/PurchasingService.h"
#include "net/packets/ShopPacket.h"
#include "shell/FeatureSystem.h"

class ShopSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    // Screens hold on to the goods that they show.
    using Goods = std::vector<std::shared_ptr<ZVCommodityList>>;

    // From the store for real money and diamonds.
    Goods NewTWD_shopList, BigGift_shopList, DiamondBall_shopList, RedDiamond_shopList, StageSpec_shopList;
    // From the store for what the game gives.
    Goods TWD_shopList, SoulGold_shopList, Baoyu_shopList, FriendPT_shopList, OrvoCoin_shopList,
        MonsterCoin_shopList, Grail_shopList, Guild_shopList, EquipCoupon_shopList;
    // From the event's.
    Goods Activity_shopList;

    // Raised once, after the next answer has been applied, and then forgotten; when that fails, it is only
    // forgotten.
    Event<> AfterShopReturnEvent;

    // The lists are there when this ends; goods for real money may still have to be made known to the store.
    Task<bool> GetCommodityList(EnumStoreType storeType, bool bMask, bool insists = false);

    // Applies what the answer gives and costs, and gives its error code. Goods for real money need the key
    // from the store's receipt; the store hears of it when the server has granted them. Purchases that the
    // store delivers late are sent like this by themselves; the player hears of them at home.
    Task<int> BuyCommodity(int CommodityID, EnumCurrencyType CurrencyType,
                           std::optional<std::string> PlatformDealKey = {});
    int GetBuyCommodityID() const { return Buy_CommodityID; }  // the last one; 0 when that failed
    // The key in a receipt; none when it can't be read.
    static std::optional<std::string> DealKeyOf(const Zavel::Purchasing::Product& product);

    // None when the currency's list has no such good; a currency without a list raises
    // ArgumentOutOfRangeException.
    std::shared_ptr<ZVCommodityList> GetCommodity(EnumCurrencyType type, int commodityId);
    // On whichever shelf it stands; none when it isn't offered any more.
    std::shared_ptr<ZVCommodityList> Offered(int commodityId);
    int GetCommodityCount(EnumCurrencyType curType);
    Goods GetEachGiftPackTypeList(EnumCurrencyType curType, int itype);
    // What is offered for the player's present stage only.
    std::shared_ptr<ZVCommodityList> SepcCommodity();
    bool HasSepcCommodity() { return SepcCommodity() != nullptr; }

    // ---- presents that the server offers now and then: they wait until a screen has time for them
    int BigGiftCommodityIdCount() const { return int(_bigGiftCommodityIds.size()); }
    Task<> OpenBigGiftPop();
    // A good for real money, as today's present.
    Task<> OpenBigGiftPop(int commodityId);

protected:
    void Initialize() override;

private:
    Task<int> Pay(int commodityId, EnumCurrencyType currency, std::optional<std::string> key,
                  std::vector<ZVItemList>* received);
    void OnPurchaseDelivered(const Purchasing::Product& product);
    Task<> TakeDelivery(Purchasing::Product product);
    void OnReturnDataCommondity(int commodityId);
    int CommodityBuyResponse(int commodityId, EnumCurrencyType currency, int errorCode,
                             const std::shared_ptr<ZVRR_CommodityPayReward>& answer);
    void Charge(int commodityId);
    void Remove(int commodityId);
    Task<> Renew(GameApplication::TimeUpdateType turn);
    Task<> CommodityListResponse(int errorCode, std::shared_ptr<ZVRR_CommodityList> answer);
    void File(EnumStoreType store, const std::vector<ZVCommodityList>& goods);
    Goods* ListOf(EnumCurrencyType currency);

    int Buy_CommodityID = 0;
    std::set<int> _underWay;  // purchases that the server hasn't answered yet
    std::deque<int> _bigGiftCommodityIds;
    ShopPacket m_shopPacket;
};
