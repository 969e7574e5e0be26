// Buying on the screen, from the real server: what is charged, what arrives, and that it arrives once.
#include <fstream>

#include "economy/ItemSystem.h"
#include "economy/gacha/RewardShowUIPage.h"
#include "economy/gacha/Slot_Banner.h"
#include "economy/shop/BigGiftPop.h"
#include "economy/shop/CommodityDetailPop.h"
#include "economy/shop/PremiumAccountInfoPop.h"
#include "economy/shop/ShopUIPage.h"
#include "engine/core/Clock.h"
#include "net/packets/CachaponPacket.h"
#include "server/Belongings.h"
#include "shell/GameSetting.h"
#include "tests/app/PanelsFixture.h"

namespace {

// A player with a known purse in front of a small stock of goods. Tests tap through the screens as
// a player would, then compare the client's counts with sums that follow from the prices below.
// The server keeps its own counts, so a purchase is right when both sides still agree after the
// list of items is fetched again.
class ShopScreens : public PanelsTest {
protected:
    void SetUp() override {
        PanelsTest::SetUp();
        // The whole list is replaced, so whatever isn't named here is owned zero times. Item 303,
        // which most goods contain, therefore starts from nothing.
        OnServer([](Player& player) {
            player.Part<ZVRR_ItemList>()._DataList = {{101, 500}, {201, 7}, {501, 90}, {710, 60}};
        });
        Await(Items().SendGetItemListPacket({}, false));
        // The pass (15501) and the present (11) belong to this store, and their tests go straight
        // to their own pops without opening the shop.
        Await(Shop().GetCommodityList(EnumStoreType::CashShop, false));
    }
    void FillMore() override {
        Fill("item", {"ItemId", "ItemType"}, {{303, 1}, {501, 1}, {701, 1}, {710, 1}});
        Fill("cycleitemreward", {"ItemId", "LifeCycle"}, {{9001, 43200}});
        // Three gems make 7.5 at this rate, which shows that a fraction is rounded up to 8.
        Fill("offlinereward", {"StageId", "TransferScale"}, {{1, 2.5f}});
        Fill("clientrparameter", {"Key", "Value"}, {{"MainLineMaxStage", "200"}});
        // Every good sold this way holds two of its item, so a count of 4 means two purchases.
        auto sell = [&](int id, EnumStoreType store, EnumCurrencyType currency, int price, int item,
                        int most = 0, EnumCommodityType type = EnumCommodityType::Normal, int adBuy = 0) {
            Fill("commodity",
                 {"CommodityId", "ServerId", "StoreType", "CurrencyType", "Price", "MaxBuy", "CommodityType",
                  "StageClose", "ItemId1", "Quantity1", "GiftPackType", "AdBuy"},
                 {{id, 1, int(store), int(currency), price, most, int(type), 9, item, 2, 1, adBuy}});
        };
        using enum EnumStoreType;
        using enum EnumCurrencyType;
        // Good 52 is put forward in each of the 168 hours of the week, so the tests don't depend
        // on when they run. Hour 30, for example, becomes day 1, hour 6.
        for (int hour = 0; hour < 7 * 24; ++hour)
            Fill("dynamicpromotion", {"WeekId", "HourId", "CommodityId"}, {{hour / 24, hour % 24, 52}});
        // The two goods are alike, down to the lower price. What sets them apart is that the
        // promotions name 52 and not 53, so 52 costs 15 and 53 costs 20.
        for (int id : {52, 53})
            Fill("commodity",
                 {"CommodityId", "ServerId", "StoreType", "CurrencyType", "Price", "DiscountPrice",
                  "CommodityType", "StageClose", "ItemId1", "Quantity1", "GiftPackType"},
                 {{id, 1, int(GameShop), int(Grail), 20, 15, int(EnumCommodityType::OnSale), 9, 303, 1, 2}});
        sell(31, GameShop, SoulGold, 300, 303);
        sell(51, GameShop, Baoyu, 40, 303, 2);
        // May be bought twice. The 90 in the purse cover both purchases, so it is the limit that
        // ends the sale and not a lack of means.
        sell(12, CashShop, TWD, 30, 303);
        sell(15501, CashShop, TWD, 150, 9001);
        sell(11, CashShop, TWD, 60, 303, 1, EnumCommodityType::BigGift);
    }
    ItemSystem& Items() { return System<ItemSystem>(); }
    ShopSystem& Shop() { return System<ShopSystem>(); }
    int Owned(int item) { return Items().GetOwnItemCount(item); }
    // The client's counts and the server's are the same.
    void ExpectAgreement() {
        // The item bought and two of the currencies that pay for goods.
        auto count = [this] { return std::array{Owned(303), Owned(501), Owned(710)}; };
        // Taken before the list is fetched, because that overwrites the client's counts with the
        // server's.
        auto mine = count();
        Await(Items().SendGetItemListPacket({}, false));
        EXPECT_EQ(count(), mine);
    }
};

TEST_F(ShopScreens, GoodsAreBoughtUntilTheyAreSoldOut) {
    Open<ShopUIPop>()->ReceiveMessage({EnumStoreType::GameShop});
    // After the first purchase the good is still there with its remaining times; after the second
    // it vanishes from the shop.
    Do(R"(
        wait GoodName
        tap "1339"
        expect GoodPrice 40
        tap GoodName
        tap purchaseButton
        tap Pop_MessageGetItem/_buttonClose
        wait gone Pop_CommodityDetail
        expect GoodBuyTimes 613
        tap GoodName
        tap purchaseButton
        tap Pop_MessageGetItem/_buttonClose
        wait gone GoodName
    )");
    EXPECT_EQ(Owned(303), 4);
    // 90 less two times 40.
    EXPECT_EQ(Owned(501), 10);
    ExpectAgreement();
}

TEST_F(ShopScreens, GoodsOnSaleAreCheaperWhileTheyArePutForward) {
    Open<ShopUIPop>()->ReceiveMessage({EnumStoreType::GameShop});
    // The first cell is good 52 with both prices, the second is 53, which shows no struck price.
    // Paying 15 of 60 leaves 45 in the purse.
    Do(R"(
        wait GoodName
        expect ScrollCell_0/GoodPrice 15
        expect ScrollCell_0/GoodOriPrice 20
        expect ScrollCell_1/GoodPrice 20
        wait gone ScrollCell_1/GoodOriPrice
        tap ScrollCell_0
        tap purchaseButton
        tap Pop_MessageGetItem/_buttonClose
        wait gone Pop_CommodityDetail
        expect Pop_Shop/_purses/amount 45
    )");
    ExpectAgreement();
}

TEST_F(ShopScreens, AGoodThatIsOpenOverMidnightFollowsItsShop) {
    Open<ShopUIPop>()->ReceiveMessage({EnumStoreType::GameShop});
    Do("wait GoodName\n tap ScrollCell_0\n expect Pop_CommodityDetail/priceText 15");
    // The promotions now name 53 in place of 52, as if the new day had brought other offers.
    OnServer([](Player&) {
        GameTables::Current().Sql().Update("dynamicpromotion", {"CommodityId"}, {"53"}, {"CommodityId"},
                                           {"52"});
    });
    // A login a day back makes the timer see that midnight has passed. It is then called by hand
    // instead of being waited for.
    User().LoginTime = GameSetting::CurrentTime() - TimeSpan::FromDays(1);
    application->CrossDayTimer();
    // The open detail must first take on the full price. Once the message is answered, the shop
    // and the detail close together.
    Do(R"(
        expect Pop_CommodityDetail/priceText 20
        tap Pop_MessageText/116
        wait gone Pop_Shop
        wait gone Pop_CommodityDetail
    )");
}

TEST_F(ShopScreens, PageForRealMoneySellsForNothingElse) {
    Await(Panels().OpenPageAsync<ShopUIPage>())->ReceiveMessage({EnumStoreType::CashShop});
    Do("wait GoodName\n expect GoodPrice 30$\n wait gone RowToggleGroup");
}

TEST_F(ShopScreens, PageOfStampsSellsWhatTheGameGives) {
    Await(Panels().OpenPageAsync<ShopUIPage>())->ReceiveMessage({EnumStoreType::OrvoShop});
    // No good is filled in for this store. The 40 is the price of good 51 from the game's own
    // shop, so the page draws on that stock.
    Do("wait GoodName\n expect GoodPrice 40\n wait RowToggleGroup");
}

TEST_F(ShopScreens, WhatCantBePaidIsNotAskedFor) {
    Open<ShopUIPop>()->ReceiveMessage({EnumStoreType::GameShop});
    // Only the client's count is lowered, to 30, which is less than the 40 asked. The server would
    // still see 90 and agree, so the message can come from nowhere but the client's own check.
    Items().ModifyUserItem(501, 60, QuantityChange::Less);
    Do(R"(
        wait GoodName
        tap "1339"
        tap GoodName
        tap purchaseButton
        wait Pop_MessageText
        expect Pop_MessageText/_contentText 1342
    )");
    // No error means that no request was sent and refused.
    EXPECT_TRUE(application->Errors.empty());
}

TEST_F(ShopScreens, GemsBecomeGoldAtTheRateOfTheStage) {
    Panels().OpenPanelAsync("Pop_MoneyTransfer");
    Do("wait Pop_MoneyTransfer/fewer");
    // The choice starts at no gems, where there is nothing to take away.
    EXPECT_NE(VisibleTree("Pop_MoneyTransfer").find("fewer (disabled)"), std::string::npos);
    // Three taps choose three gems, worth 7.5 and shown as 8.
    Do(R"(
        tap Pop_MoneyTransfer/more
        tap Pop_MoneyTransfer/more
        tap Pop_MoneyTransfer/more
        expect SoulGoldNum 8
        tap btnTransfer
        wait Pop_BuySuccess
    )");
    // 7 less 3 gems, and below it 500 and 8 gold.
    EXPECT_EQ(Owned(kDiamondBalls), 4);
    EXPECT_EQ(Owned(kSoulGold), 508);
}

TEST_F(ShopScreens, PassIsBoughtOnceWhileItIsGood) {
    int told = 0;
    auto pop = Open<PremiumAccountInfoPop>();
    pop->SetOnSuccessfulPurchaseAction([&] { ++told; });
    // The purchase goes through, but the list that proves the pass is refused three times. The
    // client has to keep asking.
    server.SetFault({.purpose = int(ItemPacket::NetSysEvt::GET_CYCLELIST), .errorCode = 301, .times = 3});
    Do(R"(
        tap _openBuyUiButton
        tap purchaseButton
        tap Pop_MessageGetItem/_buttonClose
        wait _expirationDateInfoText
        wait gone _openBuyUiButton
    )");
    Until([&] { return told > 0; });  // the pop shows it as soon as any list has told
    // The repeated requests must not report the same purchase again.
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(PremiumAccountInfoPop::HasPremiumAccountAvailabled());
    EXPECT_TRUE(application->Errors.empty()) << "the list of passes was asked for until it came";
}

TEST_F(ShopScreens, PresentsWaitAndAskBeforeTheyGo) {
    auto connection = KivoClientSocketController::Current();
    // Good 11 is announced twice but may be bought once, and 99 is in none of the rows filled
    // here. Of the three, two are left waiting.
    for (int good : {11, 11, 99}) connection->ReturnDataCommondity.Raise(good);
    ASSERT_EQ(Shop().BigGiftCommodityIdCount(), 2);
    Shop().OpenBigGiftPop();
    // Closing asks first. Cancelling that question keeps the present open, so it can still be
    // bought.
    Do(R"(
        wait Pop_BigGift
        tap Pop_BigGift/close
        tap Pop_OKCancelMsg/_cancelText
        wait gone Pop_OKCancelMsg
        tap _buyButton
        tap Pop_MessageGetItem/_buttonClose
        wait gone Pop_BigGift
    )");
    EXPECT_EQ(Owned(303), 2);
    Await(Shop().OpenBigGiftPop());
    EXPECT_FALSE(Panels().GetSceneUI<BigGiftPop>()) << "what isn't sold isn't offered";
}

TEST_F(ShopScreens, NobodyIsThankedForAdvertisementsThatNeverCame) {
    constexpr int kCharm = 701;
    // Made by hand and not taken from the tables, since the pop needs no more than the good
    // itself.
    auto gift = std::make_shared<ZVCommodityList>();
    gift->_AdBuy = 1, gift->_ItemId1 = 303, gift->_Quantity1 = 1;
    // The round without the charm has to come first, because the charm isn't taken away again.
    for (bool spared : {false, true}) {
        if (spared) Items().ModifyUserItem(kCharm, 1, QuantityChange::Add);
        Await(CommodityDetailPop::Open(gift));
        auto pop = Panels().GetSceneUI<CommodityDetailPop>();
        // With the charm there is no advertisement to watch, so the sign for it is hidden.
        EXPECT_EQ(pop->Holder().FindNamed("watchAdIconImage")->ActiveSelf(), !spared);
        // Shows the result without a purchase, so that the wording alone is tested: one text for
        // those who were spared, another for the rest.
        ShowBought(*gift);
        Do(std::string("wait Pop_MessageGetItem/") + (spared ? "1318" : "1369") +
           "\n tap Pop_MessageGetItem/_buttonClose\n wait gone Pop_MessageGetItem\n "
           "tap Pop_CommodityDetail/close\n wait gone Pop_CommodityDetail");
    }
}

TEST_F(ShopScreens, RecruitmentLeadsIntoTheShopAndAsksForItsRatesOnce) {
    server.SetFault({.purpose = int(CachaponPacket::NetSysEvt::GetRateList), .errorCode = kServerFailed});
    Await(Panels().OpenPanelAsync("Page_Cachapon"));
    Until([&] { return !application->Errors.empty(); });
    // The first fault has been used up by now. This one lies in wait: if the page asked for its
    // rates again on its return, a second error would appear.
    server.SetFault({.purpose = int(CachaponPacket::NetSysEvt::GetRateList), .errorCode = kServerFailed});
    // Whoever closes what tells of the refusal gives the page its focus back, too.
    Panels().SendPanels("ForwardStore");
    // The short wait at the end gives a late request time to show itself before the errors are
    // counted.
    Do(R"(
        tap Pop_Shop/GoodName
        tap Pop_CommodityDetail/close
        tap Pop_Shop/close
        wait gone Pop_Shop
        wait 0.2
    )");
    EXPECT_EQ(application->Errors.size(), 1u);
}

// Our screens don't use them.
TEST_F(ShopScreens, ControlsForOtherScreensWork) {
    auto shop = Open<ShopUIPop>();
    shop->ReceiveMessage({EnumStoreType::GameShop});
    // The fields are reached by name through the type's description, the way a screen's data would
    // fill them.
    auto field = [&](const char* name) { return shop->Type().FindField(name); };
    *static_cast<int*>(field("itemid")->at(shop.Get())) = 4001;
    SceneObject& detail = SceneObject::Create("detail", shop->Holder());
    // The panel must know its detail before the next message, which is the one that hides it.
    field("DetailBack")->type->refer(field("DetailBack")->at(shop.Get()), detail);
    Panels().SendPanels("CloseSpecShop");
    EXPECT_FALSE(detail.ActiveSelf());
    Panels().SendPanels("OpenGoodRatePop");
    Do("wait Pop_GoodRate");

    std::filesystem::create_directories(folder + "/screens");
    // A small screen written for this test: a cell with two texts and its other slots left empty.
    std::ofstream(folder + "/screens/Cell_Banner.screen")
        << "cell ScrollCell_Banner slot_Button=none slot_image=none slot_name=none\n"
           "    text indexText\n"
           "    text positionText\n";
    // The folder has to be among the catalogs before the cell is asked for by name.
    Content::AddCatalog(std::make_unique<FolderCatalog>(folder + "/screens"));
    auto banner = Await(ZVAddressable::InstantiateAsync("Cell_Banner"));
    // The index and the position each end up in their own text.
    banner->Get<ScrollCell_Banner>()->SetBanner(2, 0.5f);
    EXPECT_EQ(banner->FindNamed("indexText")->Get<UIText>()->Text(), "2");
    EXPECT_EQ(banner->FindNamed("positionText")->Get<UIText>()->Text(), "0.5");
}

TEST_F(ShopScreens, NewMonstersSpeakAndLeave) {
    int told = 0;
    // The rarity and the monster's id together make the key of what it says: R and 12001 give
    // MONSTER_GET_R_12001.
    RewardShowUIPage::Open(
        {.MonsterID = 12001, .rarityType = Enum_MonsterRarityType::R, .ProfessionID = 120001},
        [&] { ++told; });
    Do("wait TalkBG\n tap Page_RewardShow\n expect TalkConetent MONSTER_GET_R_12001\n wait gone "
       "Page_RewardShow");
    // Checked after the page is gone: whoever opened it hears of the end once.
    EXPECT_EQ(told, 1);
}

}  // namespace
