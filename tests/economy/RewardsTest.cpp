// The rewards for coming back: the chest, the day's crystal and login reward, the free gift and the wheel.
#include "data/tables/Stages.h"
#include "economy/ItemSystem.h"
#include "economy/rewards/BurstRewardUIPop.h"
#include "economy/rewards/LoginRewardsUIPop.h"
#include "economy/rewards/OfflineProfitPopCoordinator.h"
#include "economy/rewards/RoulettePop.h"
#include "economy/shop/ADGetItemPop.h"
#include "engine/platform/StoredSettings.h"
#include "net/packets/ClientADPacket.h"
#include "server/Belongings.h"
#include "shell/RedDotSystem.h"
#include "tests/app/PanelsFixture.h"

namespace {

// A player who comes back to rewards measured by time. The clock is taken over, so a test moves it
// by hand, and what is handed out is checked twice where it matters: in the client's own counts
// and in what the server holds. Both sides keep their own record of when the chest was emptied, so
// a test that shifts one has to shift the other.
class ComingBack : public PanelsTest {
protected:
    // Quantities differ within each table, so that the amount received tells which row was paid.
    void FillMore() override {
        Fill("item", {"ItemId", "ItemType"}, {{605, 1}, {701, 1}});
        // The quantities are what a full chest holds after 720 minutes. At stage 1 that makes one
        // of item 401 a minute, and 300 of item 101 over the whole time.
        Fill("offlinereward", {"StageId", "RewardItem1", "RewardItem2", "Quantity1", "Quantity2"},
             {{1, 101, 401, 300, 720}, {2, 101, 401, 600, 800}});
        Fill("adreward", {"ADId", "ItemId", "Quantity"}, {{0, 201, 5}, {1, 201, 10}});
        // There are three rows, so a fourth day's reward has an id but gives nothing.
        Fill("dailyreward", {"DailyId", "ItemId", "Quantity"}, {{1, 401, 1}, {2, 401, 10}, {3, 401, 100}});
        // The fourth place is won.
        for (int id = 1; id <= 12; ++id)
            Fill("roulettereward", {"ListId", "ChanceStar", "ChanceEnd", "ItemId", "Quantity"},
                 {{id, id == 4 ? 1 : 0, id == 4 ? 10000 : 0, 401, id}});
    }
    void SetUp() override {
        // This comes before the base's SetUp, so that whatever is stamped there already carries
        // this time. Two days before the end of a month leaves room to cross into the next.
        Clock::TakeOver(DateTime(2026, 1, 30, 9, 0, 0).Ticks());
        PanelsTest::SetUp();
        // Without this list the client would have no counts to measure a reward against.
        Await(Items().SendGetItemListPacket({}, false));
    }
    // The destructor runs after TearDown, so the clock stays taken over until the test has been
    // cleared away.
    ~ComingBack() override { Clock::GiveBack(); }

    // The player was away for so long since the chest was emptied.
    void BeAway(double minutes) {
        // The clock goes forward first. Taking the same minutes off the new time then gives the
        // moment at which the absence began.
        Clock::Advance(minutes * 60);
        User().SetOfflineRewardTime(DateTime::Now() - TimeSpan::FromMinutes(minutes), DateTime::Now());
        // The server reckons with its own record, so it gets the very ticks the client has.
        OnServer([](Player& player) {
            player.Part<ZVRR_AccountAUTH>()._OfflineRewardTime = User().OfflineRewardTime().Ticks();
        });
    }
    // Each call makes another coordinator. Keep the reference when a test means the same one
    // twice.
    OfflineProfitPopCoordinator& Coordinator() {
        return SceneObject::Create("coordinator").Add<OfflineProfitPopCoordinator>();
    }
    ItemSystem& Items() { return System<ItemSystem>(); }
    bool Dot(Enum_RedDotType dot) { return System<RedDotSystem>().GetRedDot(dot); }
    // Asks the server's own belongings, past the client's counts, which may already have been
    // changed on the screen.
    int ServerCount(int item) {
        return OnServer([&](Player& player) { return ItemCount(player, item); });
    }
};

}  // namespace

using enum Enum_RedDotType;

// The cases are one player's story and can't be reordered. The id counts the days on which the
// player came in a month, not the days of the calendar: 9 February is the fourth visit of that
// month and gets id 4. Setting the clock back from the 31st to the 30th leaves the id at 2 and
// gives nothing.
TEST_F(ComingBack, EachDaysRewardComesOnce) {
    struct {
        DateTime day;
        int taken, gives;
        const char* when;
    } cases[] = {{{2026, 1, 30}, 1, 1, "first"},
                 {{2026, 1, 30}, 1, 0, "asked again"},
                 {{2026, 1, 31}, 2, 10, "the next day"},
                 {{2026, 1, 30}, 2, 0, "the clock was set back"},
                 {{2026, 2, 1}, 1, 1, "a new month"},
                 {{2026, 2, 2}, 2, 10, ""},
                 {{2026, 2, 3}, 3, 100, ""},
                 {{2026, 2, 9}, 4, 0, "there are no more"}};
    for (auto& c : cases) {
        Clock::SetCalendar(c.day.Ticks());
        int owned = Items().GetOwnItemCount(401), taken = 0;
        if (c.day.Day() == 1) User().ResetDailyRecord();  // as midnight does
        // The client must know before it asks whether there is something to get, so this stands
        // ahead of the request.
        EXPECT_EQ(LoginRewardsUIPop::IsDue(), c.gives > 0) << c.when;
        // An answer that is missing becomes -1, which no case expects.
        Await(Items().SendGetDailyLoginRewardRequest(
            [&](int, const auto& answer) { taken = answer ? answer->_DailyId : -1; }));
        EXPECT_EQ(taken, c.taken) << c.when;
        Await(Items().SendGetItemListPacket({}, false));
        EXPECT_EQ(Items().GetOwnItemCount(401) - owned, c.gives) << c.when;
        // The day counts as taken even when nothing was given, as on 9 February.
        EXPECT_TRUE(User().CheckIsGetDailyReward(c.day.Day()));
    }
}

// Only the list of items tells what the reward was, and the server is in trouble just then.
TEST_F(ComingBack, TheListBehindARewardIsAskedForUntilItComes) {
    int owned = Items().GetOwnItemCount(401);
    // The fault is bound to the list alone, so the reward itself is granted. Two requests for the
    // list are refused and the third gets through.
    server.SetFault({.purpose = int(ItemPacket::NetSysEvt::GET_ITEM_ARRAY), .errorCode = 301, .times = 2});
    Await(Items().SendGetDailyLoginRewardRequest({}));
    EXPECT_FALSE(application->Loading) << "the player can go on";
    // Every turn moves the clock by a twentieth of a second, so that a pause between two attempts
    // can run out.
    Until([&] {
        Clock::Advance(0.05);
        return Items().GetOwnItemCount(401) == owned + 1;
    });
    EXPECT_TRUE(application->Errors.empty()) << "nor hears of it";
}

// One wrong bit of a save, or an answer that makes no sense.
TEST_F(ComingBack, WhatIsNoTimeKeepsNobodyOut) {
    KivoThreadService::Create("KivoThreadService");  // for the chest's clock
    auto& accounts = System<AccountSystem>();
    auto account = AccountSystem::StoredAccount(1).value();
    // The first three lie outside the range of dates. The last is a proper date, but so late that
    // the time passed since then is negative.
    for (int64_t time : {int64_t(-1), INT64_MIN, INT64_MAX, DateTime(9999, 12, 31, 23, 59, 59).Ticks()}) {
        OnServer([time](Player& player) {
            auto& profile = player.Part<ZVRR_AccountAUTH>();
            profile._OfflineRewardTime = profile._LastCrystalADTime = profile._GuildQuitTime = time;
        });
        Clock::Advance(60);
        // Starting from -1 makes a callback that never ran count as a failure.
        int error = -1;
        Await(accounts.SendLoginPacket(account.UserId, account.Password, 1, [&](int code) { error = code; }));
        EXPECT_EQ(error, 0) << time;
        User().InitializeTreasureChest(GameSetting::CurrentTime());
        // Twelve hours are the 720 minutes in which a chest fills.
        Clock::Advance(12 * 3600);
        EXPECT_TRUE(Coordinator().IsAvailable(OfflineProfitPopCoordinator::RewardType::TreasureChest))
            << time;
        // Set back again, or the 0 from the login would pass for the chest's answer.
        error = -1;
        Await(Items().SendGetOffLineRewardPacket([&](int code, const auto&) { error = code; }, 0));
        EXPECT_EQ(error, 0) << time;
    }
}

TEST_F(ComingBack, FreeGiftsComeEveryHourByTurns) {
    ClientADPacket packet;
    // Gives the quantity received, or 0 when the server refuses. The answer isn't looked into
    // after an error.
    auto take = [&] {
        int quantity = 0;
        Await(packet.GetRewardbyViewAD([&](int errorCode, const auto& answer) {
            quantity = errorCode ? 0 : answer->_DataList[0]._Quantity;
        }));
        return quantity;
    };
    EXPECT_EQ(take(), 5);
    EXPECT_EQ(take(), 0);
    // One second more than the hour. After the second gift the turn goes back to the first, so the
    // amounts run 5, 10, 5.
    Clock::Advance(3601);
    EXPECT_EQ(take(), 10);
    Clock::Advance(3601);
    EXPECT_EQ(take(), 5);
}

TEST_F(ComingBack, WhoAsksForTheFreeGiftHearsOfIt) {
    std::vector<int> told;
    for (int tries = 0; tries < 2; ++tries) {
        auto pop = Open<ADGetItemPop>();
        // The callback has to be in place before the request goes out.
        pop->SetGetRewardCallback([&](int errorCode) { told.push_back(errorCode); });
        pop->SendGetReward();
        // The pop leaves by itself in both rounds. In the first the caller hears of it after the
        // message with the gift is closed; in the second, within the same hour, there is no gift
        // and the refusal is passed on.
        Do("wait gone Pop_ADGetItem");
        if (tries == 0) {
            EXPECT_TRUE(told.empty()) << "not before it has been seen";
            Do("tap Pop_MessageGetItem/_buttonClose\n wait gone Pop_MessageGetItem");
        }
    }
    EXPECT_EQ(told, (std::vector{0, int(kNothingToClaim)}));
}

TEST_F(ComingBack, WhatHasExpiredIsGone) {
    OnServer([](Player& player) {
        AddItem(player, 701, 2);
        AddItem(player, 605, 4);
        // The times are kept as text. One ran out a second ago, the other has an hour left.
        player.Part<ZVRR_CycleItemGetList>()._DataList = {
            {701, (DateTime::Now() - TimeSpan::FromSeconds(1)).ToString("yyyy/MM/dd HH:mm:ss fff")},
            {605, (DateTime::Now() + TimeSpan::FromHours(1)).ToString("yyyy/MM/dd HH:mm:ss fff")}};
    });
    Await(Items().SendGetItemListPacket({}, false));
    Await(Items().SendGetCycleItemListPacket());
    // The server still holds two of them, but the client doesn't count what has run out.
    EXPECT_EQ(Items().GetOwnItemCount(701), 0);
    EXPECT_EQ(Items().GetOwnItemCount(605), 5);
    EXPECT_EQ(Items().GetCycList().size(), 1u);
}

TEST_F(ComingBack, TheChestIsDoubledForAnAdvertisementAndThenEmpty) {
    BeAway(95);
    Coordinator().Open();
    // 95 of 720 minutes give 300 * 95 / 720 = 39.58, cut to 39, and 720 * 95 / 720 = 95. The first
    // try at doubling is broken off by closing the message.
    Do(R"(
        expect _treasureChestRewards/count 39
        expect _treasureChestRewards/count#2 95
        tap _treasureChestReceiveButton
        tap AdsDouble
        tap Pop_MessageText/frame/close
        wait Pop_MessageText/60354
        tap Pop_MessageText/9903
        wait gone Pop_MessageText
    )");
    EXPECT_EQ(ServerCount(401), 2000) << "it was not watched";
    // Twice 95 is 190, which makes 2190 with the 2000 owned before. The chest is then empty and
    // its button goes.
    Do(R"(
        tap AdsDouble
        tap Pop_MessageText/60352
        expect _itemDatas/count#2 190
        tap Pop_MessageGetItem/9903
        wait gone Pop_MessageGetItem
        expect _treasureChestRewards/count#2 0
        wait gone _treasureChestReceiveButton
    )");
    EXPECT_EQ(Items().GetOwnItemCount(401), 2190);
    EXPECT_EQ(ServerCount(401), 2190);
    EXPECT_FALSE(Dot(OfflineProfit_TreasureChest));
    BeAway(720);
    // The panel is still open and has to notice the new amount by itself.
    Do("wait 1.1\n expect _treasureChestRewards/count 300");
    EXPECT_TRUE(Dot(OfflineProfit_TreasureChest)) << "it is full";
}

TEST_F(ComingBack, TheCrystalIsNotOfferedBeforeTheServerHasTold) {
    BeAway(10);
    server.SetFault({.purpose = 20210, .errorCode = 301});
    auto& coordinator = Coordinator();
    using enum OfflineProfitPopCoordinator::RewardType;
    EXPECT_FALSE(coordinator.IsAvailable(DailyCrystal));
    // Waiting for the error makes sure that the refusal has arrived. Otherwise the next check
    // would merely repeat the one before it.
    Until([&] { return !application->Errors.empty(); });
    EXPECT_FALSE(coordinator.IsAvailable(DailyCrystal));
    coordinator.Open();
    Do(R"(
        tap _dailyCrystal/_receiveButton
        expect _itemDatas/count 50
        tap Pop_MessageGetItem/9903
        wait gone _dailyCrystal/_receiveButton
        tap _freeGift/_receiveButton
        expect _itemDatas/count 5
        tap Pop_MessageGetItem/9903
        wait gone _freeGift/_receiveButton
        wait 1.1
    )");
    EXPECT_EQ(User().OwnDiamond, 355);
    // The chest still holds ten minutes' worth, but that is far from full and lights no dot.
    EXPECT_FALSE(Dot(OfflineProfit_Main));
}

// One reminder of the full chest waits at a time, and each time it is emptied a new one takes its place.
TEST_F(ComingBack, EachFullChestHasItsReminder) {
    constexpr const char* kReminder = "OfflinePlayRefKey";
    // Ten minutes leave the chest 710 short of full, so there is still something to be reminded
    // of.
    BeAway(10);
    Coordinator();
    int first = StoredSettings::GetInt(kReminder);
    EXPECT_GT(first, 0);
    OfflineProfitPopCoordinator::TreasureChestReceived();
    // A higher number shows that it is a new reminder and not the first one kept.
    EXPECT_GT(StoredSettings::GetInt(kReminder), first);
}

TEST_F(ComingBack, TheLoginRewardsCanAlwaysBeClosed) {
    Open<LoginRewardsUIPop>();
    Do("wait hint\n wait RewardSlots/AlreadyGet\n tap tap-area\n wait gone Pop_LoginRewards");
    Until([&] { return Items().GetOwnItemCount(401) == 2001; });  // the list of items comes by itself
    // Now the server refuses the reward, and the panel must still let the player out.
    server.SetFault({.purpose = 20203, .errorCode = 301});
    Open<LoginRewardsUIPop>();
    Do("wait hint\n tap tap-area\n wait gone Pop_LoginRewards");

    // Another panel takes its place at once, and later it is opened again.
    auto pop = Open<LoginRewardsUIPop>();
    // A tenth of a second cuts into the opening. Hiding and showing the panel again must not cost
    // it its way out.
    Do("wait 0.1");
    pop->Hide();
    Do("wait 1");
    pop->Show();
    Do("tap tap-area\n wait gone Pop_LoginRewards");
}

TEST_F(ComingBack, TheWheelStopsAtWhatWasWon) {
    auto pop = Open<RoulettePop>();
    // The tap on close falls into the turning and has to be without effect.
    Do("expect SpinValue \"1 / 1\"\n tap SpinBtn\n wait SpinGrayMask\n tap Pop_Roulette/frame/close\n wait "
       "0.1");
    EXPECT_TRUE(pop) << "it can't be left while it turns";
    Do("expect _itemDatas/count 4");
    // Where the board's upward direction points after the spin tells how far it has turned.
    Vec3 top = pop->Holder().FindNamed("MainBoard")->rotation * Vec3{0, 1, 0};
    // Twelve places of 30 degrees each: the fourth is three steps from the first, so 90 degrees.
    // The minus sign makes a turn to the left positive.
    EXPECT_NEAR(std::atan2(-top.x, top.y), 3 * 30 * 3.14159265 / 180, 1e-3) << "three places on, to the left";
    Do("tap Pop_MessageGetItem/9903\n wait gone Pop_MessageGetItem\n expect SpinValue 0\n"
       "tap Pop_Roulette/frame/close\n wait gone Pop_Roulette");
    EXPECT_EQ(Items().GetOwnItemCount(401), 2004);
}

TEST_F(ComingBack, PresentsShowMonstersAndThings) {
    // Packs a single reward into a present. Item 401 must end in the message for things, 901 in
    // the one for monsters.
    auto show = [&](int item, int quantity) {
        auto present = std::make_shared<BurstRewardDataModel>();
        present->RewardItemId1 = item, present->RewardQuantity1 = quantity;
        Open<BurstRewardUIPop>()->ReceiveMessage({present});
    };
    show(401, 7);
    Do("tap Pop_BurstReward/9903\n expect _itemDatas/count 7\n tap Pop_MessageGetItem/9903\n wait gone "
       "Pop_BurstReward");
    show(901, 1);
    Do("tap Pop_BurstReward/9903\n wait Pop_MessageGetMonster\n wait gone Pop_BurstReward");
}
