/*
 * Checks that the player's stock of items, currencies, monsters and equipment stays the same in
 * the game and on the server. The fixture loads the stock once. The tests then change it locally,
 * through rewards or through claims sent to the server, and load it again to see whether both
 * sides agree. Every pack, exchange and wheel in the tables has a fixed outcome, so totals can be
 * given exactly.
 */
#include "economy/ItemSystem.h"
#include "monsters/EquipSystem.h"
#include "monsters/MonsterSystem.h"
#include "server/Belongings.h"
#include "tests/app/StartersFixture.h"

namespace {

class Items : public StartersTest {
protected:
    void SetUp() override {
        StartersTest::SetUp();
        // Taken and loaded after the base's SetUp, because the system and the server have to be
        // running by then.
        items = &System<ItemSystem>();
        Await(items->SendGetItemListPacket({}, false));
    }
    void FillMore() override {
        // A life of 1440 minutes, which is one day for each piece.
        Fill("cycleitemreward", {"ItemId", "LifeCycle"}, {{9001, 1440}});
        Fill("item", {"ItemId", "ItemType"}, {{301, 1}, {302, 1}, {605, 1}});
        Fill("giftpackprobability", {"ItemId", "RewardItemId", "RewardQuantity", "ChanceStar", "ChanceEnd"},
             {{301, 401, 10, 1, 10000}});
        // The second exchange takes three of item 301 and gives two of item 901, each of which
        // becomes a monster.
        Fill("itemexchange", {"ItemId", "SequenceId", "Quantity", "ExchangeItemId", "ExchangeQuantity"},
             {{301, 1, 9, 401, 1}, {301, 2, 3, 901, 2}});
        Fill("roulettereward", {"ListId", "ChanceStar", "ChanceEnd", "ItemId", "Quantity"},
             {{4, 1, 10000, 7510, 1}});
        Fill("offlinereward", {"StageId", "RewardItem1", "RewardItem2", "Quantity1", "Quantity2"},
             {{1, 101, 401, 2400, 720}});
    }
    Ref<ItemSystem> items;
};

}  // namespace

TEST_F(Items, CurrenciesAndStacksAreCountedAlike) {
    EXPECT_EQ(items->GetOwnItemCount(kSoulGold), 5000);
    EXPECT_EQ(items->GetOwnItemCount(kDiamondBalls), 300);
    EXPECT_EQ(items->GetOwnItemCount(401), 2000);
    EXPECT_EQ(items->GetOwnItemCount(9999), 0);

    int told = 0;
    items->ModifyMoneyDiamondEvent.Add([&] { ++told; });
    // One more than the 300 owned: refused as a whole, without an event. Taking exactly 300 is
    // allowed.
    EXPECT_FALSE(items->ModifyUserItem(kDiamondBalls, 301, QuantityChange::Less));
    EXPECT_EQ(told, 0);
    EXPECT_TRUE(items->ModifyUserItem(kDiamondBalls, 300, QuantityChange::Less));
    items->ModifyUserItems({{401, 2001}, {kSoulGold, 1}}, QuantityChange::Less);
    // One event for the diamonds and one for the gold. The refused stack of 401 raises none, and
    // neither does the loading below.
    EXPECT_EQ(told, 2);
    EXPECT_EQ(items->GetOwnItemCount(401), 2000) << "refused, and the next is done all the same";
    EXPECT_EQ(User().OwnMoney, 4999);

    // The changes so far were made in the game alone, so loading brings back the server's 300
    // diamonds.
    Await(items->SendGetItemListPacket({}, false));
    EXPECT_EQ(User().OwnDiamond, 300) << "the server's word holds";
    EXPECT_EQ(told, 2);
}

TEST_F(Items, WhatBecomesAMonsterOrAPieceIsCountedToo) {
    constexpr int kCardOf12001 = 901, kSword = 7210;
    // Both lists have to be loaded first: these items are counted by the monsters and pieces they
    // turned into, not by a stack.
    Await(System<MonsterSystem>().SendGetMonsterListPacket({}, false));
    Await(System<EquipSystem>().SendAllGetMonsterEquipListPacket({}, false));
    EXPECT_EQ(items->GetOwnCount(kCardOf12001), 1);
    EXPECT_EQ(items->GetOwnCount(kSword), 1);
    EXPECT_EQ(items->GetOwnCount(401), 2000);
}

TEST_F(Items, RewardsBringMonstersAndWhatRunsOut) {
    // Empty, negative and unlisted ids count for nothing. In the second list 950 and 2950 are
    // monsters' items, 2 + 1 = 3, while 899 and 1000 lie just outside.
    EXPECT_EQ(ItemSystem::GetMonsterItemCount({0, -3, 901, 9999}), 1);
    EXPECT_EQ(ItemSystem::GetMonsterItemQuantity({{950, 2}, {2950, 1}, {1000, 5}, {899, 4}}), 3);

    Gifts gifts;
    // The server books the gifts first, and the game then takes in the same ones, so both sides
    // know of them before the next loading.
    OnServer([&](Player& player) { gifts = Give(player, {{401, 7}, {901, 2}, {9001, 2}}); });
    items->ReceiveRewards(gifts.Rewards());
    EXPECT_EQ(items->GetOwnItemCount(401), 2007);
    EXPECT_EQ(items->GetOwnItemCount(901), 0) << "it became two monsters";
    EXPECT_EQ(User().UserMonsters.Count(), 2u);

    Await(items->SendGetCycleItemListPacket());
    ASSERT_EQ(items->GetCycList().size(), 1u);
    auto left =
        DateTime::ParseExact(items->GetCycList()[0]._RemoveTime, "yyyy/MM/dd HH:mm:ss fff") - DateTime::Now();
    // Two pieces at 1440 minutes each add up to 48 hours in a single entry.
    EXPECT_NEAR(left.TotalHours(), 48, 0.1);
    items->DeleteCycList(9002);
    EXPECT_EQ(items->GetCycList().size(), 1u);
    items->DeleteCycList(9001);
    EXPECT_TRUE(items->GetCycList().empty());

    // Deleting the entry removed the deadline from the list but not the items themselves.
    EXPECT_EQ(items->GetOwnItemCount(9001), 2);
    OnServer([](Player& player) {
        player.Part<ZVRR_CycleItemGetList>()._DataList.at(0)._RemoveTime = "2020/01/01 00:00:00 000";
    });
    Await(items->SendGetCycleItemListPacket());
    EXPECT_EQ(items->GetOwnItemCount(9001), 0) << "both sides know that it has run out";
}

TEST_F(Items, ClaimsGiveAndTakeOnBothSidesAlike) {
    int failures = 0;
    auto told = [&](int errorCode, const auto&) { failures += errorCode != 0; };
    Await(items->SendGetGiftPackRewardPacket(301, 2, told));
    // The 3 is the number of pieces paid, not of exchanges: one exchange is made, and it brings
    // the two monsters counted below.
    Await(items->SendGetItemExchangePacket(301, 2, 3, told));
    Await(items->SendGetRouletteRewardPacket(told));
    Await(items->SendGetDailyCrystalAsync(told));
    Await(items->SendGetMiningRewardPacket(1, told));
    OnServer([](Player& player) {
        player.Part<ZVRR_AccountAUTH>()._OfflineRewardTime =
            (DateTime::Now() - TimeSpan::FromMinutes(72.5)).Ticks();
    });
    Await(items->SendGetOffLineRewardPacket(told, 1));
    EXPECT_EQ(failures, 0);
    EXPECT_EQ(User().UserMonsters.Count(), 2);
    EXPECT_EQ(User().UserMonsterEquips.Count(), 1);
    // The first round checks what the game booked from the answers, and the second what the server
    // has after a fresh loading.
    for (const char* when : {"as answered", "as loaded"}) {
        EXPECT_EQ(items->GetOwnItemCount(301), 0) << when;
        EXPECT_EQ(items->GetOwnItemCount(605), 0) << when;
        // Two packs give 20. The absence of 72.5 minutes gives a fifth of the table's amounts: 720
        // / 5 = 144 here, and 2400 / 5 = 480 for the gold.
        EXPECT_EQ(items->GetOwnItemCount(401), 2000 + 20 + 144) << when;
        EXPECT_EQ(items->GetOwnItemCount(kSoulGold), 5000 + 480) << when;
        EXPECT_EQ(items->GetOwnItemCount(kDiamondBalls), 350) << when;
        Await(items->SendGetItemListPacket({}, false));
    }
    // There is nothing left to pay with, or to claim.
    Await(items->SendGetGiftPackRewardPacket(301, 1, told));
    Await(items->SendGetItemExchangePacket(301, 2, 3, told));
    Await(items->SendGetRouletteRewardPacket(told));
    Await(items->SendGetDailyCrystalAsync(told));
    Await(items->SendGetOffLineRewardPacket(told, 0));
    // Each of the five repeated claims reports an error, and the stock stays as it was.
    EXPECT_EQ(failures, 5);
    EXPECT_EQ(items->GetOwnItemCount(401), 2164);
}
