// Both festivals in their main window, with a small board, over the real server. The day is Wednesday.
#pragma once

#include "engine/core/Clock.h"
#include "modes/events/NewActivitySystem.h"
#include "server/Belongings.h"
#include "tests/app/PanelsFixture.h"

// Sets up a world in which both festivals run at once: a fixed clock, the tables that describe
// them, and a client that has fetched its items. Tests change the server's player through
// OnServer, and the client sees that only after another fetch, which Own does itself.
// ExpectAgreement goes the other way and checks that what the client counted from the answers
// matches the server's list. The amounts in the tables are chosen so that a total tells which
// rewards were paid.
class EventsFixture : public PanelsTest {
protected:
    static constexpr int kTokens = 710, kDie = 1004;

    // The clock is taken in the constructor so that it stands before SetUp starts anything, and is
    // given back only after TearDown.
    EventsFixture() { Clock::TakeOver(DateTime(2026, 12, 23, 10).Ticks()); }
    ~EventsFixture() override { Clock::GiveBack(); }

    void SetUp() override {
        PanelsTest::SetUp();
        Await(System<ItemSystem>().SendGetItemListPacket({}, false));
    }
    void FillMore() override {
        Fill("item", {"ItemId", "ItemType"}, {{kTokens, 1}, {kDie, 1}, {303, 1}});
        // The two rows share windows, shop, lottery and tokens. They differ in the game they point
        // to: the board's row has 1 and 0, the duel's 0 and 2.
        for (int id : {kDiceBoardEvent, kCardDuelEvent})
            Fill("mainactivity",
                 {"Id", "RichManActivityId", "ThanSizeActivityId", "ActivityDrawId", "ActivityShopId",
                  "ActivityItemId", "ActivityMusicId", "DrawButtonShow", "ShopButtonShow",
                  "BeforehandStartDay", "BeforehandEndDay", "MainStartDay", "MainEndDay", "TaskStartDay",
                  "TaskEndDay", "ReceiveStartDay", "ReceiveEndDay"},
                 {{id, int(id == kDiceBoardEvent), id == kCardDuelEvent ? 2 : 0, 1, 1, kTokens,
                   "Festival_Music", 1, 1, kBefore, kStart, kStart, kEnd, kStart, kEnd, kStart, kLast}});
        Fill("richmanactivity", {"Id", "RichManRewardId", "RichManMapId"}, {{1, 1, 1}});
        // A start, gold on the even ones, somebody on 3, 7 and 8.
        for (int node = 1; node <= kIsles; ++node)
            Fill("richmanmap", {"Id", "NodeId", "NodeType", "StageId", "RewardItemId1", "RewardQuantity1"},
                 {{1, node, TypeOf(node), TypeOf(node) == 3 ? 5 : 0, TypeOf(node) == 2 ? 101 : 0, 100}});
        Fill("newstageinfo", {"StageId", "RewardItemId1", "RewardQuantity1"}, {{5, kTokens, 7}});
        // Lap n pays n pieces, so the chests of laps one and two add up to 3.
        for (int lap = 1; lap <= 7; ++lap)
            Fill("richmanreward", {"Id", "Cycle", "RewardItemId1", "RewardQuantity1"}, {{1, lap, 303, lap}});
        Fill("thansizeactivity", {"Id", "ThanSizeRewardId", "ThanSizeDeckCardsId"}, {{2, 2, 2}});
        // In the tests the first row pays a duel won with 3 points and the second a draw at 1:1.
        // The two rows of type 2 are claimed by the number of victories, 1 and 3.
        Fill("thansizereward",
             {"Id", "RewardType", "WinQuantity", "RewardItemId1", "RewardQuantity1", "BonusRewardItemId1",
              "BonusRewardQuantity1"},
             {{2, 1, 3, kTokens, 8, 401, 600},
              {2, 3, 1, kTokens, 2, 0, 0},
              {2, 2, 1, 303, 1, 0, 0},
              {2, 2, 3, 303, 2, 0, 0}});
        for (int card = 1; card <= 15; ++card)
            Fill("thansizedeckcard", {"Id", "Index", "RarityId", "ArmsId", "MonsterImageId"},
                 {{2, card, 1 + card % 3, 2 + card % 2, "Icon_Star"}});
        for (int cell = 1; cell <= 12; ++cell)
            Fill("activitydraw",
                 {"Id", "Index", "RewardItemId1", "RewardQuantity1", "StartChanceValue", "EndChanceValue"},
                 {{1, cell, 303, cell, cell * 1000 - 999, cell == 12 ? 10000 : cell * 1000}});
    }
    static constexpr int kIsles = 8;
    // Gives 1 for the start, 3 for nodes 3, 7 and 8, and 2 for nodes 2, 4, 5 and 6.
    static int TypeOf(int node) { return node == 1 ? 1 : node == 3 || node >= 7 ? 3 : 2; }
    // Neighbouring windows share a date, and that moment belongs to the later one: at kEnd the
    // main days are over.
    static constexpr const char *kBefore = "2026/12/14 00:00:00 000", *kStart = "2026/12/16 00:00:00 000",
                                *kEnd = "2026/12/30 00:00:00 000", *kLast = "2027/01/09 00:00:00 000";
    static void GoTo(DateTime time) { Clock::SetCalendar(time.Ticks()); }

    NewActivitySystem& Events() { return System<NewActivitySystem>(); }
    int Owned(int item) { return System<ItemSystem>().GetOwnItemCount(item); }
    void Own(int item, int count) {
        OnServer([&](Player& player) { AddItem(player, item, count); });
        Await(System<ItemSystem>().SendGetItemListPacket({}, false));
    }
    // The client's counts and the server's are the same.
    void ExpectAgreement() {
        auto counts = [&] {
            return std::array{Owned(101), Owned(303), Owned(401), Owned(kTokens), Owned(kDie)};
        };
        // Has to be read before the fetch, which replaces the client's own counts with the
        // server's.
        auto mine = counts();
        Await(System<ItemSystem>().SendGetItemListPacket({}, false));
        EXPECT_EQ(counts(), mine);
    }
    // What an operation of the service ends with.
    template <class Answer>
    auto Ends(int& error, std::shared_ptr<Answer>* kept = nullptr) {
        // Holds the caller's variables by reference and pointer, so they must live until the
        // operation has been awaited. The answer is kept whatever the code is; look at the error
        // before using it. Without kept, the answer's type has to be named in the call.
        return [&error, kept](int code, const std::shared_ptr<Answer>& answer) {
            error = code;
            if (kept) *kept = answer;
        };
    }
};
