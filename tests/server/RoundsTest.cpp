/*
 * Checks that the game's events come round again and again, with the shipped tables and a clock
 * that the test sets. The server's tables give dates that fit the current time whenever a row is
 * selected, while the client has them put into its own database by Rounds().Show. Both have to
 * agree, and the dates in the shipped file have to stay as they are.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "data/tables/Events.h"
#include "data/tables/Tasks.h"
#include "engine/core/Clock.h"
#include "engine/platform/Files.h"
#include "server/ServerTables.h"

// The game's own tables.
class RoundsTest : public testing::Test {
protected:
    void SetUp() override { SetShippedFolder(std::filesystem::canonical("/proc/self/exe").parent_path()); }
    void TearDown() override {
        Clock::GiveBack();
        SetShippedFolder({});
    }
    static void GoTo(DateTime time) { Clock::TakeOver(time.Ticks()); }
};

// Whatever the day, there is an event to play, and another that is over or still to come.
TEST_F(RoundsTest, FestivalsTakeTurnsForEver) {
    ServerTables tables;
    GameTables::InUse inUse(tables);
    std::map<int, std::set<DateTime>> rounds;
    // Three years of days, 1096 in all, each looked at by noon.
    for (DateTime now(2026, 1, 1, 12); now < DateTime(2029, 1, 1); now += TimeSpan::FromDays(1)) {
        GoTo(now);
        int open = 0, others = 0, running = 0;
        for (const auto& [id, event] : SelectAllMainActivity()) {
            auto in = [&](DateTime from, DateTime to) { return from <= now && now < to; };
            bool main = in(event.MainStartDay, event.MainEndDay);
            // An event outside its main days counts among the others if it is in exactly one of
            // the two periods, collecting or announcing.
            open += main;
            others += !main && (in(event.ReceiveStartDay, event.ReceiveEndDay) !=
                                in(event.BeforehandStartDay, event.BeforehandEndDay));
            if (main) rounds[running = id].insert(event.MainStartDay);
        }
        // The tens count open events and the units the others, so 11 means one of each; none open
        // and two others would give 2.
        EXPECT_EQ(open * 10 + others, 11) << now.ToString();
        constexpr int kDie = 1004;
        int tasks = 0, dice = 0;
        for (const auto& [id, task] : SelectAllActiveTask())
            if (task.StartTime <= now && now < task.EndTime) ++tasks, dice += task.RewardItemId1 == kDie;
        EXPECT_EQ(tasks, 6) << now.ToString();
        EXPECT_EQ(dice > 0, running == kDiceBoardEvent) << now.ToString() << ": dice are for the board";
    }
    EXPECT_THAT(rounds, testing::SizeIs(2));
    // 1096 days hold 39 whole periods of 28. The set keeps each beginning once, however many days
    // the round was seen.
    for (const auto& [id, begins] : rounds) EXPECT_GE(begins.size(), 39u) << "every four weeks";
}

// The client asks by the server's clock, wherever its device's stands.
TEST_F(RoundsTest, BothSidesShowTheSameRound) {
    const DateTime now(2026, 12, 24, 12);
    ServerTables server;
    Zavel::Data::ZVSqlite client(ShippedFolder() + "/data.db");
    client.Open();
    for (int ahead : {0, 61, -61, 700}) {
        GoTo(now);
        std::vector<DateTime> begins;
        {
            GameTables::InUse inUse(server);
            for (const auto& [id, event] : SelectAllMainActivity()) begins.push_back(event.MainStartDay);
        }
        // From here on the clock plays the device's, which is wrong by that many days. Show is
        // given the server's time and must not look at this clock.
        GoTo(now + TimeSpan::FromDays(ahead));
        Rounds().Show(client, now);
        std::vector<DateTime> shown;
        for (const auto& event : Zavel::Data::SelectRows<MainActivityDataModel>(client))
            shown.push_back(event.MainStartDay);
        EXPECT_EQ(shown, begins) << ahead << " days ahead";
    }
}

TEST_F(RoundsTest, TheTablesStayAsTheyAre) {
    GoTo(DateTime(2026, 6, 1));
    ServerTables tables;
    GameTables::InUse inUse(tables);
    // A function, so that the row is selected anew after the clock has changed.
    auto event = [] { return SelectMainActivity(kDiceBoardEvent); };
    EXPECT_EQ(event()->MainStartDay.Year(), 2026);
    GoTo(DateTime(1999, 1, 1));
    // Before the first round the dates aren't moved back: 1999 still shows the round of 2000.
    EXPECT_EQ(event()->MainStartDay.Year(), 2000) << "the first is still to come";

    // A connection of its own reads the file as it is shipped: the round shown for 2026 has left
    // the stored year at 2000.
    Zavel::Data::ZVSqlite others(ShippedFolder() + "/data.db");
    others.Open();
    auto rows = Zavel::Data::SelectRows<MainActivityDataModel>(others);
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].MainStartDay.Year(), 2000);
}
