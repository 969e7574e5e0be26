// The festivals' screens: what is on, and their lottery.
#include "engine/core/Text.h"
#include "framework/audio/AudioManager.h"
#include "modes/events/LimitedTimeActionLotteryPop.h"
#include "modes/events/LimitedTimeEventUIPage.h"
#include "tests/modes/EventsFixture.h"

namespace {

using EventScreens = EventsFixture;

// Draws ten times and then once, from 112 tokens: 12 remain after the first and 2 after the
// second. The masks over the two buttons must follow, so after the first draw a single one is
// still offered and after the second neither.
TEST_F(EventScreens, TheLotteryTakesItsPriceAndGivesWhatWasDrawn) {
    Own(kTokens, 112);
    Await(LimitedTimeActionLotteryPop::Open(*SelectMainActivity(1)));
    struct {
        const char* draw;
        int price;
        bool again, tenAgain;
    } cases[] = {{"tap MultiBtn", 100, true, false}, {"tap OneBtn", 10, false, false}};
    for (auto& c : cases) {
        int tokens = Owned(kTokens), prizes = Owned(303);
        // The popup's close button is tapped half a second into the draw. The popup has to survive
        // that, since the checks below still look into it and the next case draws from it.
        Do(std::string(c.draw) +
           "\n tap Pop_MessageText/9903\n wait 0.5\n tap Pop_LimitedTimeActionLottery/frame/close");
        Do("tap 9903\n wait gone 9903");
        EXPECT_EQ(Owned(kTokens), tokens - c.price);
        // Which cell is hit is left to chance, but all of them pay item 303, so only a rise can be
        // expected.
        EXPECT_GT(Owned(303), prizes);
        EXPECT_EQ(
            Panels().GetSceneUI<LimitedTimeActionLotteryPop>()->Holder().FindNamed("OneMask")->IsActive(),
            !c.again);
        EXPECT_EQ(
            Panels().GetSceneUI<LimitedTimeActionLotteryPop>()->Holder().FindNamed("MultiMask")->IsActive(),
            !c.tenAgain);
    }
    ExpectAgreement();
    Do("tap Pop_LimitedTimeActionLottery/frame/close\n wait gone Pop_LimitedTimeActionLottery");
}

TEST_F(EventScreens, EachWindowOpensItsOwnWays) {
    // One date from each window: before the start, in the main days, and the first moment of the
    // days when only rewards are handed out.
    struct {
        const char* name;
        DateTime now;
        std::string banner, shown, hidden;
    } cases[] = {
        {"announced",
         {2026, 12, 15},
         "40013",
         "announcementStartDateText",
         "limitedTimeTaskButtonStyles lotteryButtonStyles"},
        {"running",
         {2026, 12, 23},
         "40005",
         "limitedTimeTaskButtonStyles lotteryButtonStyles rewardExchangeButtonStyles",
         "rewardExchangeTipTextFrame bottomFrameObject"},
        {"paying out",
         {2026, 12, 30},
         "40006",
         "bottomFrameObject rewardExchangeTipTextFrame lotteryButtonStyles",
         "limitedTimeTaskButtonStyles entranceButtonStyles"},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        GoTo(c.now);
        // The page is opened after the calendar has moved and closed after each case, so no case
        // sees what another window showed.
        auto page = Await(Panels().OpenPageAsync<LimitedTimeEventUIPage>());
        page->SelectDefaultActivitySlot();
        std::string script = "expect topFrameText " + c.banner + "\n";
        // The names are split at blanks and become one line of script each: those in shown must
        // appear, those in hidden must be gone.
        for (auto& name : Split(c.shown, " ")) script += "wait " + name + "\n";
        for (auto& name : Split(c.hidden, " ")) script += "wait gone " + name + "\n";
        Do(script);
        page->Close();
    }
}

// Devices may live in another year, and the game's own days go on when their clock is set back.
TEST_F(EventScreens, FestivalsFollowTheServersClock) {
    // The device's date lies long after both festivals, so they can be found only if the offset to
    // the server's time is added.
    GoTo({2028, 5, 1});
    GameSetting::TimeOffset = DateTime(2026, 12, 23, 10) - DateTime::Now();
    Events().UpdateActivityData();
    EXPECT_THAT(Events().activities, testing::SizeIs(2));
    // The offset is static and would otherwise shift the time of tests that run later in the same
    // process.
    GameSetting::TimeOffset = {};
}

TEST_F(EventScreens, AWindowThatClosesMeanwhileIsTold) {
    // Opened while the festival runs; the calendar then jumps to the end of its last window, so
    // the page on the screen is out of date when the button is tapped. Confirming the message has
    // to close the page as well.
    auto page = Await(Panels().OpenPageAsync<LimitedTimeEventUIPage>());
    GoTo({2027, 1, 9});
    Do("tap lotteryButtonStyles\n expect Pop_MessageText/_contentText 60852\n tap 9903\n wait gone "
       "Page_LimitedTimeAction");
}

TEST_F(EventScreens, TheFirstVisitOfAnEventBeginsWithItsTips) {
    struct {
        EventType event;
        const char* page;
        bool hubStays;
    } cases[] = {{kCardDuelEvent, "Page_ThanSizeActivity", true},
                 {kDiceBoardEvent, "Page_RichManActivity", false}};
    for (auto& c : cases)
        for (bool first : {true, false}) {
            SCOPED_TRACE(c.page);
            auto hub = Await(Panels().OpenPageAsync<LimitedTimeEventUIPage>());
            hub->SelectActivityTypeSlot(c.event, false);
            // The last wait gives the tips time to come up; without it their absence on the second
            // visit would prove nothing.
            Do(std::string("tap entranceButtonStyles\n wait ") + c.page + "\n wait 1");
            EXPECT_EQ(bool(Panels().GetSceneUI("Pop_Tip")), first);
            if (first) Do("tap Pop_Tip/frame/close\n wait gone Pop_Tip");
            EXPECT_EQ(bool(Panels().GetSceneUI<LimitedTimeEventUIPage>()), c.hubStays);
            // Clears whatever is open, since the hub stays under one page and not under the other.
            Panels().ClearUI();
        }
}

// Each popup that closes shows the page anew.
TEST_F(EventScreens, TheMusicGoesOnWhileItsEventIsShown) {
    auto page = Await(Panels().OpenPageAsync<LimitedTimeEventUIPage>());
    auto music = [&] { return application->MainMusic()->clip; };
    auto loaded = [](const char* key) { return Await(AudioManager::GetAudioAsset(key)); };
    Until([&] { return music() == loaded("Festival_Music"); });
    // An empty clip serves as a mark: if regaining the focus started the music again, the clip
    // would be set once more.
    application->MainMusic()->clip = nullptr;
    page->OnUIFocus(false), page->OnUIFocus(true);
    Do("wait 0.5");
    EXPECT_FALSE(music()) << "it began again";
    page->Close();
    // Closing the page has to bring back the music of the home screen.
    Until([&] { return music() == loaded("10002_Home"); });
}

TEST_F(EventScreens, VisitsAreKeptAndSpoiltOnesLeftOut) {
    // Of the four entries, one has no comma and one no readable date; both are skipped without
    // losing the rest. Activity 1 appears twice, and the first entry, from 2024, is the one that
    // holds.
    StoredSettings::Set("MainActivity.LastVisitDate",
                        "1,2024/05/01 13:05:09 042;x;2,bad;1,2025/01/01 00:00:00 000");
    Events().LoadActivityLastVisitDatePlayerPref();
    EXPECT_EQ(Events().LastVisitDate(1)->Year(), 2024);
    EXPECT_FALSE(Events().LastVisitDate(2));
    Events().SetActivityLastVisitDate(2, DateTime(2026, 1, 2));
    // Loading again shows that the new date reached the stored settings and not just the memory.
    Events().LoadActivityLastVisitDatePlayerPref();
    EXPECT_EQ(Events().LastVisitDate(2), DateTime(2026, 1, 2));
}

}  // namespace
