#include "engine/core/Clock.h"
#include "tests/app/ServicesFixture.h"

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
        GameSetting::TimeOffset = {};
        application->CrossDayTimer();
        return std::exchange(turns, {});
    }
    std::vector<Turn> turns;
};

TEST_F(DayTimerTest, EachTurnComesOnce) {
    const std::vector<Turn> none, noon{Turn::Hour_12}, midnight{Turn::Hour_24},
        both{Turn::Hour_12, Turn::Hour_24};
    User().LoginTime = DateTime(2026, 5, 4, 11, 0, 0);
    User()._FreeCachaponCount1 = 3;
    EXPECT_EQ(At(4, 11, 59), none);
    EXPECT_EQ(At(4, 12, 0), noon);
    EXPECT_EQ(At(4, 12, 1), none);
    EXPECT_EQ(At(4, 11, 58), none) << "the clock was set back";
    EXPECT_EQ(At(4, 12, 2), none) << "and this noon was there already";
    EXPECT_EQ(User()._FreeCachaponCount1, 3);
    EXPECT_EQ(At(5, 0, 0), midnight);
    EXPECT_EQ(User()._FreeCachaponCount1, 0);
    EXPECT_EQ(At(7, 15, 0), both) << "after two days asleep";
    EXPECT_EQ(At(7, 15, 1), none);
}
