/*
 * Checks what a session takes over from stored settings and what it must leave behind. Begin from
 * the fixture starts the services and logs in a new player; the second test then fills the
 * player's data, the services and the static settings, logs in another player and begins a
 * session, after which all of that has to be back at its start.
 */
#include "battle/BattleSetting.h"
#include "data/tables/Stages.h"
#include "shell/GameSetting.h"
#include "shell/RedDotSystem.h"
#include "social/friends/SocialSystem.h"
#include "tests/app/ServicesFixture.h"

class SessionTest : public ServicesTest {
protected:
    // The parts are static and would carry over into other tests, so the destructor empties them
    // again.
    SessionTest() { GameApplication::Parts.addServices = AddFeatureSystems; }
    ~SessionTest() override { GameApplication::Parts = {}; }
};

// Logins tell it, so that slow connections are known.
TEST_F(SessionTest, TheMostUsualTimeOfAnswersIsKept) {
    // Both entries have the same count, 70, so this also settles what happens in a tie.
    StoredSettings::Set("Time.ReceiveTime", R"({"Milliseconds_3000": 70, "Milliseconds_4000": 70})");
    Begin();
    EXPECT_EQ(application->ReceiveTimeDelayRange(), std::pair(70, 7));
}

TEST_F(SessionTest, OfThePlayerBeforeNothingStays) {
    Begin();
    int64_t before = User().Id;
    // Leaves a trace in each kind of place: the user's data, two services, and the static
    // settings, which don't belong to any player.
    User().UserMonsterHistory.Set({11101, 111101, 1}, "Icon");
    User().ShowCases.push_back(20);
    System<SocialSystem>().RecommandList.push_back(nullptr);
    System<RedDotSystem>().SetRedDot(Enum_RedDotType::Task_Daily, true);
    GameSetting::MainPageRecord = "OpenArenaPage";
    GameSetting::BattleResultRecord = std::make_shared<BurstRewardDataModel>();
    BattleSetting::StageType = BattleSetting::Guild;
    BattleSetting::GuildBattle.StageIds = {7};

    auto& accounts = System<AccountSystem>();
    Await(accounts.SendCreatePacket(1, {}));
    auto account = AccountSystem::StoredAccount(1).value();
    // With the same player again, the checks below would prove nothing.
    ASSERT_NE(account.UserId, before);
    Await(accounts.SendLoginPacket(account.UserId, account.Password, 1, {}));
    // The login alone is not the whole change; the checks come after the session has begun.
    application->BeginSession();

    EXPECT_EQ(User().UserMonsterHistory.Count(), 0);
    EXPECT_TRUE(User().ShowCases.empty());
    EXPECT_TRUE(System<SocialSystem>().RecommandList.empty());
    EXPECT_FALSE(System<RedDotSystem>().GetRedDot(Enum_RedDotType::Task_Main));
    EXPECT_EQ(GameSetting::MainPageRecord, "");
    EXPECT_FALSE(GameSetting::BattleResultRecord);
    EXPECT_EQ(BattleSetting::StageType, BattleSetting::Main_Line);
    EXPECT_TRUE(BattleSetting::GuildBattle.StageIds.empty());
}
