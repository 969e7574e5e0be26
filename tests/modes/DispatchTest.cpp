// Errands: who may go, what it costs, and that what they find comes once.
#include "economy/ItemSystem.h"
#include "engine/core/Clock.h"
#include "modes/dispatch/MonsterSendUIPop.h"
#include "modes/dispatch/SendSystem.h"
#include "monsters/MonsterSystem.h"
#include "server/Belongings.h"
#include "tests/app/PanelsFixture.h"

namespace {

constexpr int kSeeds = 303;

class DispatchTest : public PanelsTest {
protected:
    DispatchTest() { Clock::TakeOver(DateTime(2026, 12, 23, 10).Ticks()); }
    ~DispatchTest() override { Clock::GiveBack(); }
    void SetUp() override {
        PanelsTest::SetUp();
        {
            GameTables::InUse tables(*this);
            Player player(server.Store(), User().Id);
            player.Part<ZVRR_ItemList>()._DataList = {{kSoulGold, 1000}};
            player.Part<ZVRR_AccountAUTH>()._MaxSendRole = 2;
            player.Save();
        }
        User().MaxSendRoleNum = 2;
        Await(Items().SendGetItemListPacket({}, false));
        Await(Errands().SendGetListAsync());
    }
    void FillMore() override {
        Fill("item", {"ItemId", "ItemType"}, {{kSeeds, 1}});
        Fill("sendprobability", {"SendId", "Arms1", "Arms2", "SearchTime", "SearchId1", "SearchId2", "SearchId3"},
             {{1, 2, 2, 60, 11, 11, 11}, {2, 2, 2, 60, 11, 11, 11}});
        Fill("senditem", {"SearchId", "ItemId1", "Quantity1"}, {{11, kSeeds, 4}});
        Fill("sendcost", {"RarityId", "ItemId", "Quantity"}, {{1, kSoulGold, 10}});
        Fill("sendspeedupcost", {"SendId", "ItemId", "Quantity"}, {{1, kSoulGold, 2}});
    }
    ItemSystem& Items() { return System<ItemSystem>(); }
    SendSystem& Errands() { return System<SendSystem>(); }
    int Choose(int errand, int monster) {
        int error = -1;
        Await(Errands().SendSetAsync({{errand, monster}}, [&](int code) { error = code; }));
        return error;
    }
    int Collect(int errand) {
        int error = -1;
        Await(Errands().SendGetRewardAsync({errand}, [&](int code, auto&) { error = code; }));
        return error;
    }
};

TEST_F(DispatchTest, WhatAnErrandFindsComesOnceAndOnlyWhenItIsOver) {
    int monster = User().UserMonsters.begin()->first;
    EXPECT_EQ(Choose(1, monster), 0);
    EXPECT_EQ(Errands().MonstersOut(), 1);
    int gold = Items().GetOwnItemCount(kSoulGold);
    Await(Errands().SendStarAsync({1}, {}));
    EXPECT_LT(Items().GetOwnItemCount(kSoulGold), gold);
    EXPECT_EQ(User().UserMonsters.At(monster)->SendType, UserMonsterDataModel::IsSend);

    // It is away: it can't go elsewhere, and has nothing yet.
    EXPECT_NE(Choose(2, monster), 0);
    EXPECT_NE(Collect(1), 0);
    EXPECT_EQ(Items().GetOwnItemCount(kSeeds), 0);

    Clock::TakeOver(DateTime(2026, 12, 23, 12).Ticks());
    EXPECT_EQ(Collect(1), 0);
    EXPECT_EQ(Items().GetOwnItemCount(kSeeds), 4);
    EXPECT_NE(Collect(1), 0);
    EXPECT_EQ(Items().GetOwnItemCount(kSeeds), 4);
    EXPECT_NE(User().UserMonsters.At(monster)->SendType, UserMonsterDataModel::IsSend);
}

}  // namespace
