/*
 * Checks what happens as the server's clock passes noon and midnight. One group of tests takes
 * over the clock and collects the turns that CrossDayTimer reports; the other shifts the time
 * offset and watches open panels. LoginTime is where the counting starts, so tests set it before
 * the first turn.
 */
#include <fstream>

#include "economy/shop/ShopUIPage.h"
#include "engine/core/Clock.h"
#include "shell/GameSetting.h"
#include "shell/OwnTime.h"
#include "social/friends/SocialPop.h"
#include "tests/app/PanelsFixture.h"

using Turn = GameApplication::TimeUpdateType;

class DayTimerTest : public ServicesTest {
protected:
    void SetUp() override {
        Begin();
        application->OnTimeUpdate.Add([this](Turn turn) { turns.push_back(turn); });
    }
    ~DayTimerTest() override { Clock::GiveBack(); }

    // What turned since the last look, when the server's calendar shows this time.
    std::vector<Turn> At(int day, int hour, int minute) {
        Clock::TakeOver(DateTime(2026, 5, day, hour, minute, 0).Ticks());
        // An offset left from before would be added to the time set here.
        GameSetting::TimeOffset = {};
        application->CrossDayTimer();
        // Hands the turns over and empties the list, so each look sees only what is new.
        return std::exchange(turns, {});
    }
    std::vector<Turn> turns;
};

TEST_F(DayTimerTest, EachTurnComesOnce) {
    const std::vector<Turn> none, noon{Turn::Hour_12}, midnight{Turn::Hour_24},
        both{Turn::Hour_12, Turn::Hour_24};
    User().LoginTime = DateTime(2026, 5, 4, 11, 0, 0);
    // The count has to outlast the noon and go back to 0 at midnight.
    User()._FreeCachaponCount1 = 3;
    EXPECT_EQ(At(4, 11, 59), none);
    EXPECT_EQ(At(4, 12, 0), noon);
    EXPECT_EQ(At(4, 12, 1), none);
    EXPECT_EQ(At(4, 11, 58), none) << "the clock was set back";
    EXPECT_EQ(At(4, 12, 2), none) << "and this noon was there already";
    EXPECT_EQ(User()._FreeCachaponCount1, 3);
    EXPECT_EQ(At(5, 0, 0), midnight);
    EXPECT_EQ(User()._FreeCachaponCount1, 0);
    // Three noons and two midnights have passed since the last look, yet each kind is reported
    // once.
    EXPECT_EQ(At(7, 15, 0), both) << "after two days asleep";
    EXPECT_EQ(At(7, 15, 1), none);
}

// A device in another time zone must not bring tomorrow, which would then be over when it comes.
TEST_F(DayTimerTest, ALoginSetsTheClock) {
    // The login has to replace this offset before the timer looks, so that no turn is reported.
    GameSetting::TimeOffset = TimeSpan::FromDays(1);
    auto account = AccountSystem::StoredAccount(1).value();
    Await(System<AccountSystem>().SendLoginPacket(account.UserId, account.Password, 1, {}));
    application->CrossDayTimer();
    EXPECT_EQ(turns, std::vector<Turn>());
}

// They are written by the server's.
TEST_F(DayTimerTest, TextsNameHoursByThePlayersClock) {
    Clock::TakeOver(DateTime(2026, 5, 7, 10).Ticks());  // a Thursday
    GameSetting::TimeOffset = {};
    // In TZ notation CST-8 is eight hours ahead of UTC, and there the server's hours stay as they
    // are. Its 00:00 is 16:00 by UTC and 21:30 in a zone 5:30 ahead. Monday's midnight falls on
    // the day before in both, so 61661 replaces 61662.
    struct {
        const char *zone, *shown;
    } cases[] = {{"CST-8", "00:00, 16:00, 61662"},
                 {"UTC0", "16:00, 08:00, 61661"},
                 {"IST-5:30", "21:30, 13:30, 61661"}};
    for (auto& c : cases) {
        setenv("TZ", c.zone, 1);
        // Makes the C library take up the changed TZ.
        tzset();
        EXPECT_EQ(InOwnTime("[00:00], [16:00], [Mon 00:00]"), c.shown) << c.zone;
    }
    unsetenv("TZ");
    tzset();
}

// Shows something that changes with the day.
class DailyPop : public UIPopBase {
    LOCAL_COMPONENT(DailyPop, UIPopBase, action(DailyReset), action(CrossDayUpdate))

public:
    std::string calls;

protected:
    void Close() override {}

private:
    void DailyReset() { calls += "reset "; }
    void CrossDayUpdate() { calls += "update "; }
};

class DayTimerPanelsTest : public PanelsTest {
protected:
    ~DayTimerPanelsTest() override {
        Clock::GiveBack();
        // The offset is shared, so it would shift the time of later tests.
        GameSetting::TimeOffset = {};
    }
    // The clock stands there at first, and then goes on.
    void Turn(int day, int hour) {
        GameSetting::TimeOffset = DateTime(2026, 5, day, hour, 0, 0) - DateTime::Now();
        application->CrossDayTimer();
    }
};

TEST_F(DayTimerPanelsTest, OpenPanelsHearOfTheTurnsThatTheyNameAnOperationFor) {
    std::filesystem::create_directories(folder + "/screens");
    std::ofstream(folder + "/screens/Pop_Daily.screen") << "group DailyPop\n";
    Content::AddCatalog(std::make_unique<FolderCatalog>(folder + "/screens"));
    Panels().AddUIObjectPath<DailyPop>("Pop_Daily", 5);
    User().LoginTime = DateTime(2026, 5, 4, 11, 0, 0);
    // This noon passes before the panel opens, so it must not appear in its calls.
    Turn(4, 12);
    auto pop = Open<DailyPop>();
    Turn(5, 0);
    // Midnight calls both operations; the noon after it adds only a reset.
    EXPECT_EQ(pop->calls, "reset update ");
    Turn(5, 12);
    EXPECT_EQ(pop->calls, "reset update reset ");
}

TEST_F(DayTimerPanelsTest, YesterdaysListsAreClosedOnceThePlayerKnows) {
    // Logged in after noon, so the next turn is midnight alone.
    User().LoginTime = DateTime(2026, 5, 4, 13, 0, 0);
    Open<SocialPop>();
    Turn(5, 0);
    Do("wait Pop_MessageText/261\n tap Pop_MessageText/9903\n wait gone Pop_Social");
    Open<ShopUIPop>()->ReceiveMessage({EnumStoreType::GameShop});
    Turn(6, 0);
    Do("wait Pop_MessageText/1324\n tap Pop_MessageText/116\n wait gone Pop_Shop");
}
