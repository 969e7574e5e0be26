/*
 * Checks the shop, purchases for money and the rates of recruitment pools by letting the game's
 * systems talk to a test server. Each test writes its table rows with Fill before it calls Begin,
 * then awaits requests and reads the outcome from the systems' lists, the item counts or the
 * errors gathered by the application. Failures are staged by setting a fault on the server shortly
 * before the request that has to meet it. The purchase tests compare with counts taken beforehand,
 * so they don't depend on what a new player starts with.
 */
#include "economy/ItemSystem.h"
#include "economy/gacha/CachaponSystem.h"
#include "economy/shop/Purchase.h"
#include "tests/app/ServicesFixture.h"

// Keeps the order of the list, so comparing the result checks the sorting as well as which goods
// are there.
static std::vector<int> Ids(const ShopSystem::Goods& goods) {
    std::vector<int> ids;
    for (auto& good : goods) ids.push_back(good->_CommodityId);
    return ids;
}

TEST_F(ServicesTest, GoodsStandInTheListOfTheirCurrency) {
    using Type = EnumCommodityType;
    using Currency = EnumCurrencyType;
    // The last digit of the id doubles as the gift pack type, so 12 gets type 2 and 13 gets type
    // 3. Unless told otherwise, goods are open from stage 0 to 5, which includes the stage of a
    // new player.
    auto sell = [&](int id, EnumStoreType store, Currency currency, int order = 0, Type type = Type::Normal,
                    int stageOpen = 0, int stageClose = 5) {
        Fill("commodity",
             {"CommodityId", "ServerId", "StoreType", "CurrencyType", "ShowOrderBy", "CommodityType",
              "StageOpen", "StageClose", "GiftPackType"},
             {{id, 1, int(store), int(currency), order, int(type), stageOpen, stageClose, id % 10}});
    };
    // Goods 13 and 12 share order 2 and are inserted with the higher id first; the list is
    // expected to put 12 before 13 all the same, after 19 with order 1.
    sell(13, EnumStoreType::CashShop, Currency::TWD, 2);
    sell(12, EnumStoreType::CashShop, Currency::Dollar, 2);
    sell(19, EnumStoreType::CashShop, Currency::TWD, 1);
    sell(14, EnumStoreType::CashShop, Currency::TWD, 0, Type::BigGift);
    sell(15, EnumStoreType::CashShop, Currency::RedDiamond, 0, Type::StageBonus, 0, 1);
    sell(16, EnumStoreType::CashShop, Currency::RedDiamond);
    sell(17, EnumStoreType::CashShop, Currency::RedDiamond, 0, Type::Normal, 1);  // from the second stage on
    sell(18, EnumStoreType::CashShop, Currency::SoulGold);                        // not sold there
    sell(21, EnumStoreType::GameShop, Currency::UR_Baoyu, 2);
    sell(22, EnumStoreType::GameShop, Currency::Baoyu, 1);
    // Neither the order nor the stages 90 to 91 may matter for this store: 52 is expected in the
    // list, and ahead of 51.
    sell(52, EnumStoreType::LimitActivityShop, Currency::ActivityPay, 2, Type::Normal, 90, 91);
    sell(51, EnumStoreType::LimitActivityShop, Currency::ActivityPay, 1);
    Begin();

    auto& shop = System<ShopSystem>();
    int told = 0;
    // Added once before three successful requests but expected to run once: raising the event also
    // drops its handlers.
    shop.AfterShopReturnEvent.Add([&] { ++told; });
    Await(shop.GetCommodityList(EnumStoreType::CashShop, false));
    Await(shop.GetCommodityList(EnumStoreType::LimitActivityShop, false));
    Await(shop.GetCommodityList(EnumStoreType::GameShop, false));
    EXPECT_EQ(told, 1);
    EXPECT_EQ(Ids(shop.NewTWD_shopList), (std::vector{19, 12, 13}));
    EXPECT_EQ(Ids(shop.BigGift_shopList), (std::vector{14}));
    EXPECT_EQ(Ids(shop.StageSpec_shopList), (std::vector{15}));
    // Of the three goods for red diamonds this counts 16 alone, as 15 went to the list of stage
    // offers and 17 isn't open yet.
    EXPECT_EQ(shop.GetCommodityCount(Currency::RedDiamond), 1);
    EXPECT_EQ(Ids(shop.Baoyu_shopList), (std::vector{22, 21}));
    EXPECT_EQ(Ids(shop.Activity_shopList), (std::vector{52, 51})) << "as the server sent them";
    EXPECT_TRUE(shop.SoulGold_shopList.empty());
    auto store = application->GetController<Purchasing::ZVStoreController>();
    EXPECT_TRUE(store->Initialized());
    // The four goods for TWD or Dollar: 12, 13, 14 and 19. Goods for the game's own currencies are
    // not registered with the store.
    EXPECT_EQ(store->Products().size(), 4u);
    EXPECT_EQ(store->StoreProduct("13")->localizedPrice,
              MoneyText(PriceOf(*shop.GetCommodity(Currency::Dollar, 13))));

    // TWD and Dollar share one list, so 13, entered for TWD, is found under Dollar too. Good 14
    // isn't, since big gifts stand in a list of their own, and a currency without a list throws
    // instead of giving null.
    EXPECT_EQ(shop.GetCommodity(Currency::Dollar, 13)->_CommodityId, 13);
    EXPECT_FALSE(shop.GetCommodity(Currency::Dollar, 14));
    EXPECT_THROW(shop.GetCommodity(Currency(0), 13), ArgumentOutOfRangeException);
    EXPECT_EQ(shop.GetCommodityCount(Currency::UR_Baoyu), 2);
    EXPECT_EQ(Ids(shop.GetEachGiftPackTypeList(Currency::TWD, 2)), (std::vector{12}));
    EXPECT_TRUE(shop.HasSepcCommodity());
    // Stage 2 is past the closing stage 1 of good 15 and past the opening stage 1 of good 17, so
    // one change takes the stage offer away and raises the red diamond count from 1 to 2, without
    // a new request.
    User().SetGameStage(2);
    EXPECT_FALSE(shop.HasSepcCommodity());
    EXPECT_EQ(shop.GetCommodityCount(Currency::RedDiamond), 2) << "the new stage brings more";

    shop.AfterShopReturnEvent.Add([&] { ++told; });
    // The fault is spent on the first of the two requests. Had the handler survived that failure,
    // the second answer would have raised the count to 2.
    server.SetFault({.errorCode = 301});
    Await(shop.GetCommodityList(EnumStoreType::CashShop, false));
    Await(shop.GetCommodityList(EnumStoreType::GameShop, false));
    EXPECT_EQ(told, 1) << "a failure forgets who waited";
    // The failed request must leave the old list standing: 19, 12 and 13.
    EXPECT_EQ(shop.GetCommodityCount(Currency::TWD), 3);

    shop.Activity_shopList.clear();  // sold out, until midnight
    server.SetFault({.purpose = 20801, .errorCode = 301, .skip = 1});
    application->OnTimeUpdate(GameApplication::TimeUpdateType::Hour_24);
    // The list was emptied above, so it can reach two goods again only through a new answer. The
    // reload goes on after OnTimeUpdate has returned, hence the waiting.
    Until([&] { return shop.Activity_shopList.size() == 2; });
}

// Goods for gold cost it and run out; goods for money are granted once for each receipt, however often it
// comes.
TEST_F(ServicesTest, BuyingGivesTheGoodsForTheirPrice) {
    using Currency = EnumCurrencyType;
    // Every good hands out two of item 301. A limit of 0 means no limit: good 32 is refused for
    // its price and not as sold out.
    auto sell = [&](int id, EnumStoreType store, Currency currency, int price, int most, int opens = 0) {
        Fill("commodity",
             {"CommodityId", "ServerId", "StoreType", "CurrencyType", "Price", "MaxBuy", "CommodityType",
              "StageClose", "ItemId1", "Quantity1", "StageOpen"},
             {{id, 1, int(store), int(currency), price, most, int(EnumCommodityType::Daily), 9, 301, 2,
               opens}});
    };
    Fill("item", {"ItemId", "ItemType"}, {{301, 2}});
    sell(31, EnumStoreType::GameShop, Currency::SoulGold, 1000, 2);
    sell(32, EnumStoreType::GameShop, Currency::SoulGold, 1000000, 0);
    sell(33, EnumStoreType::GameShop, Currency::SoulGold, 10, 0, 8);
    sell(34, EnumStoreType::GameShop, Currency::GuildCoin, 0, 0);
    sell(12, EnumStoreType::CashShop, Currency::TWD, 30, 0);
    Begin();
    auto& items = System<ItemSystem>();
    auto& shop = System<ShopSystem>();
    // The counts have to be loaded before they are noted down, or the later differences would
    // compare with an empty bag.
    Await(items.SendGetItemListPacket({}, false));
    int gold = items.GetOwnItemCount(kSoulGold), owned = items.GetOwnItemCount(301), told = 0;
    Await(shop.GetCommodityList(EnumStoreType::GameShop, false));
    // The handler is added anew for each purchase because the event drops it after one use,
    // whether the purchase succeeds or not.
    auto buy = [&](int id, Currency currency) {
        shop.AfterShopReturnEvent.Add([&] { ++told; });
        Await(shop.BuyCommodity(id, currency));
    };
    buy(31, Currency::SoulGold);
    EXPECT_EQ(items.GetOwnItemCount(301), owned + 2);
    EXPECT_EQ(items.GetOwnItemCount(kSoulGold), gold - 1000);
    EXPECT_EQ(shop.GetCommodity(Currency::SoulGold, 31)->_BuyCount, 1);
    buy(31, Currency::SoulGold);
    // The second purchase reaches the limit of 2, and the good leaves the list at once, before any
    // reload.
    EXPECT_FALSE(shop.GetCommodity(Currency::SoulGold, 31));
    EXPECT_EQ(told, 2);
    // One reason for refusal each, in the order of the errors below: limit reached, too little
    // gold, stage 8 not reached, no guild, and money goods asked for without a receipt.
    for (auto [id, currency] : {std::pair(31, Currency::SoulGold),
                                {32, Currency::SoulGold},
                                {33, Currency::SoulGold},
                                {34, Currency::GuildCoin},
                                {12, Currency::TWD}})
        buy(id, currency);
    EXPECT_EQ(application->Errors, (std::vector<int>{kSoldOut, kNotEnough, kSoldOut, kNoGuild, kBadRequest}));
    EXPECT_EQ(told, 2);
    EXPECT_EQ(shop.GetBuyCommodityID(), 0);
    // Two purchases at 1000 each; the five refusals cost nothing.
    EXPECT_EQ(items.GetOwnItemCount(kSoulGold), gold - 2000);
    Await(shop.GetCommodityList(EnumStoreType::GameShop, false));
    // Good 33 is listed although its stage lies ahead. The list holds it, and buying is what
    // refuses it.
    EXPECT_EQ(Ids(shop.SoulGold_shopList), (std::vector{32, 33})) << "the server remembers";
}

TEST_F(ServicesTest, APurchaseThatComesLateIsStillGranted) {
    Fill("item", {"ItemId", "ItemType"}, {{301, 2}});
    Fill("commodity",
         {"CommodityId", "ServerId", "StoreType", "CurrencyType", "StageClose", "ItemId1", "Quantity1"},
         {{12, 1, int(EnumStoreType::CashShop), int(EnumCurrencyType::TWD), 9, 301, 2}});
    const std::string paid = R"({"12": "{\"Payload\": \"12-777\"}"})";
    // Has to be stored before Begin, so that the new run finds it. The key is the commodity's id,
    // and the payload is the receipt that the server will be asked to honour.
    StoredSettings::Set("Store.Pending", paid);  // by a run that ended too soon
    Begin();
    auto& items = System<ItemSystem>();
    auto& shop = System<ShopSystem>();
    Await(items.SendGetItemListPacket({}, false));
    int owned = items.GetOwnItemCount(301);
    // The first attempt to grant the receipt meets this fault. The error that follows shows that
    // the attempt was made, and the receipt must still be stored afterwards.
    server.SetFault({.purpose = int(ShopPacket::NetSysEvt::Commodity_Pay), .errorCode = kServerFailed});
    Await(shop.GetCommodityList(EnumStoreType::CashShop, false));
    auto pending = [] { return StoredSettings::GetString("Store.Pending"); };
    Until([&] { return !application->Errors.empty(); });
    EXPECT_NE(pending().find("12-777"), std::string::npos) << "not before it is granted";

    auto store = application->GetController<Purchasing::ZVStoreController>();
    // Without a session key a restore must send nothing. One step of the loop would be enough to
    // see a request on its way. The key is kept and put back for the real attempt.
    std::string session = std::exchange(User().SessionKey, "");
    store->RestorePurchases();
    Loop::Step(0.01);
    EXPECT_TRUE(KivoClientSocketController::Current()->IsIdle()) << "nobody is logged in";
    User().SessionKey = session;
    store->RestorePurchases();
    Until([&] { return pending().find("12-777") == std::string::npos; });
    EXPECT_EQ(items.GetOwnItemCount(301), owned + 2);
    // The same receipt again, this time straight through the shop: the call may go through, but
    // the count stays at the two pieces granted before.
    Await(shop.BuyCommodity(12, EnumCurrencyType::TWD, "12-777"));
    EXPECT_EQ(items.GetOwnItemCount(301), owned + 2) << "a receipt counts once";
}

TEST_F(ServicesTest, PoolsShowTheirRates) {
    // The chance values are running totals out of 10000: 9500, 9500 and 10000 leave 95% for rarity
    // 1, nothing for rarity 2 and 5% for rarity 3.
    Fill("cachapon", {"CachaponId", "ChanceValue1", "ChanceValue2", "ChanceValue3"},
         {{1001, 9500, 9500, 10000}, {6001, 0, 0, 10000}});
    Fill("monsterprobability", {"CachaponId", "RarityId", "MonsterId", "OrderBy"},
         {{1001, 1, 12001, 2}, {1001, 3, 12001, 1}, {6001, 3, 12002, 1}});
    Begin();
    auto& recruitment = System<CachaponSystem>();
    EXPECT_TRUE(recruitment.GetCachaponRateList(1001).empty());
    Await(recruitment.GetAllPoolRateList(false));
    // The refused reload must not wipe the rates that the first one brought.
    server.SetFault({.errorCode = 301});
    Await(recruitment.GetAllPoolRateList(false));
    auto rates = recruitment.GetCachaponRateList(1001);
    ASSERT_EQ(rates.size(), 2u);
    // The first entry is the one with OrderBy 1, which is the monster of rarity 3, although its
    // row was inserted second.
    EXPECT_EQ(rates[0]._ClientChanceValue, "5%");
}
