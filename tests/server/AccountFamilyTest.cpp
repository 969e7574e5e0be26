/*
 * Plays one or more devices against a real GameServer and checks who gets into an account and what
 * it is given. The fixture first lays out a shipped folder with a copy of the test tables, since
 * the server of each test reads them. Requests go through Device, which sends its user, server and
 * session with each Ask: a test sets the user before Login, and Login keeps the session for what
 * follows. Tests that restart the server share a database file between the runs, the others keep
 * theirs in memory.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/content/ReadFile.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/platform/Files.h"
#include "net/packets/AccountPacket.h"
#include "net/packets/ItemPacket.h"
#include "tests/data/TablesFixture.h"
#include "tests/server/Device.h"

namespace {

using Purpose = AccountPacket::NetSysEvt;

// What new players begin with is looked up in the tables, however empty they are.
class Accounts : public TablesTest {
protected:
    Accounts() {
        std::string folder = testing::TempDir() + "accounts";
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        SetShippedFolder(folder);
        // SQLite refuses to vacuum into a file that already has content, so the folder has to be
        // emptied first.
        sql.ExecuteReader("VACUUM INTO ?", {}, {folder + "/data.db"});
    }
};

}  // namespace

TEST_F(Accounts, LastAndLetOnlyTheirOwnersIn) {
    std::string file = testing::TempDir() + "accounts.db";
    // SQLite may leave a -wal and a -shm file beside the database. All three go, or accounts of an
    // earlier run would still be there.
    for (const char* end : {"", "-wal", "-shm"}) std::filesystem::remove(file + end);
    auto server = std::make_unique<GameServer>(file, 0);
    Device device{server->Port()};
    auto account = device.Ask<ZVRR_AccountData>(Purpose::ACCOUNT_CREATE, ZVR_AccountCreate{}).second;
    device.user = account->_UserId;
    EXPECT_EQ(device.Login("guess"), kWrongPassword);
    device.server = 2;
    EXPECT_EQ(device.Login(account->_PW), kWrongServer);
    device.server = 1;
    ASSERT_EQ(device.Login(account->_PW), 0);
    device.Ask<ZVRR_AccountAUTH>(Purpose::ACCOUNT_MODIFY, ZVR_AccountModify{"小島主人", "0_UserIcon", 2601});

    // The new server is built before the assignment destroys the old one, so for a moment both
    // have the file open. Port 0 lets the system choose a free port for each, which is why the
    // device has to be told the new one.
    server = std::make_unique<GameServer>(file, 0);
    device.port = server->Port();
    EXPECT_EQ(device.Login(account->_PW), 0);
    EXPECT_EQ(device.name, "小島主人");
    // The password is right, but for another user id: the answer has to name the account as
    // unknown, not the password as wrong.
    device.user = 7;
    EXPECT_EQ(device.Login(account->_PW), kUnknownAccount);
}

// The file keeps answers for those who ask again, but none that tells a password.
TEST_F(Accounts, AreMadeOnceAndTheirPasswordsStandNowhere) {
    std::string file = testing::TempDir() + "passwords.db";
    for (const char* end : {"", "-wal", "-shm"}) std::filesystem::remove(file + end);
    GameServer server(file, 0);
    Device device{server.Port()};
    // Built by hand because Ask would make a new request each time. The same object sent twice
    // stands for a device that asks again, and must get the first account, not a second one.
    RequestInfo request(2, 1, int(Purpose::ACCOUNT_CREATE), 0, 1, "", ZVR_AccountCreate{});
    auto account = device.Send<ZVRR_AccountData>(request).second;
    auto again = device.Send<ZVRR_AccountData>(request).second;
    EXPECT_EQ(again->_UserId, account->_UserId);
    EXPECT_EQ(again->_PW, account->_PW);
    // The server still runs, so recent writes may stand in the -wal file only; the database file
    // alone would prove little.
    for (const char* end : {"", "-wal"})
        EXPECT_EQ(ReadFile(file + end).find(account->_PW), std::string::npos) << "players.db" << end;
}

// What a day brings comes neither twice nor late, whatever the machine's clock says when the server starts.
TEST_F(Accounts, DaysGoOnWhenTheClockIsSetBack) {
    std::string file = testing::TempDir() + "days.db";
    for (const char* end : {"", "-wal", "-shm"}) std::filesystem::remove(file + end);
    // The counts fit a time that never runs backwards. It stays on 4 May through both set-backs,
    // an hour later it is still 4 May, and a day later it is 5 May with the second reward. Set
    // right to 5 May 11:00 is therefore the same day, and 6 May brings the third.
    struct {
        const char* when;
        DateTime machine;
        int taken;  // login rewards so far
    } cases[] = {{"the first day", {2026, 5, 4, 9, 0, 0}, 1},
                 {"set back by a day", {2026, 5, 3, 9, 0, 0}, 1},
                 {"and by a month", {2026, 4, 3, 9, 0, 0}, 1},
                 {"an hour later", {2026, 4, 3, 10, 0, 0}, 1},
                 {"a day later, long before the machine has caught up", {2026, 4, 4, 10, 0, 0}, 2},
                 {"set right", {2026, 5, 5, 11, 0, 0}, 2},
                 {"the day after", {2026, 5, 6, 9, 0, 0}, 3}};
    Device device{0};
    for (auto& c : cases) {
        Clock::TakeOver(c.machine.Ticks());
        GameServer server(file, 0);
        device.port = server.Port();
        // Only the first round makes an account. Later rounds go on with its user and session, so
        // both have to outlast the restart.
        if (!device.user) device.Begin();
        auto [code, answer] =
            device.Ask<ZVRR_ItemDailyReward>(ItemPacket::NetSysEvt::GET_LOGINREWARD, ZVR_ItemDailyReward{});
        // Without an answer the error code appears as a negative number, which can't be mistaken
        // for a count of rewards.
        EXPECT_EQ(answer ? answer->_DailyId : -code, c.taken) << c.when;
    }
    Clock::GiveBack();
}

TEST_F(Accounts, ASignInServiceBringsThemToAnotherDevice) {
    GameServer server(":memory:", 0);
    Device first{server.Port()}, second{server.Port()}, third{server.Port()};
    auto account = first.Ask<ZVRR_AccountData>(Purpose::ACCOUNT_CREATE, ZVR_AccountCreate{}).second;
    first.user = account->_UserId;
    first.Login(account->_PW);
    EXPECT_EQ(second.Ask<ZVRR_Account>(Purpose::GOOGLE_GET_ACCOUNT, ZVR_GetGoogleAccount{"mika"}).first,
              kUnknownIdentity);
    EXPECT_EQ(first.Ask<ZVRR_ReturnSpace>(Purpose::ACCOUNT_AUTH_GOOGLE, ZVR_AUTH_Google{"mika"}).first, 0);
    auto found = second.Ask<ZVRR_Account>(Purpose::GOOGLE_GET_ACCOUNT, ZVR_GetGoogleAccount{"mika"}).second;
    // Stops here on a null answer, which the next line would dereference.
    ASSERT_TRUE(found);
    second.user = found->_UserId;
    EXPECT_EQ(second.user, first.user);
    EXPECT_EQ(second.Login(found->_PW), 0);
    EXPECT_EQ(first.Login(account->_PW), 0) << "the first device keeps its password";

    auto other = third.Ask<ZVRR_AccountData>(Purpose::ACCOUNT_CREATE, ZVR_AccountCreate{}).second;
    third.user = other->_UserId;
    third.Login(other->_PW);
    EXPECT_EQ(third.Ask<ZVRR_ReturnSpace>(Purpose::ACCOUNT_AUTH_GOOGLE, ZVR_AUTH_Google{"mika"}).first,
              kIdentityTaken);
}

TEST_F(Accounts, RedeemEachCodeOnce) {
    GameServer server(":memory:", 0);
    Device first{server.Port()}, second{server.Port()};
    first.Begin();
    second.Begin();
    auto redeem = [](Device& device, const char* code) {
        return device.Ask<ZVRR_MSerialReward>(ItemPacket::NetSysEvt::GET_NUMBER, ZVR_MSerialReward{code});
    };
    // Lower case is accepted, and the same code in capitals then counts as used: case makes no
    // difference.
    auto [code, reward] = redeem(first, "freshstart202612");
    ASSERT_EQ(code, 0);
    ASSERT_EQ(reward->_DataList.size(), 2u);
    EXPECT_EQ(reward->_DataList[0]._ItemId, 201);
    EXPECT_EQ(reward->_DataList[0]._Quantity, 300);
    EXPECT_EQ(redeem(first, "FRESHSTART202612").first, kCodeUsed);
    EXPECT_EQ(redeem(second, "FRESHSTART202612").first, 0) << "once for every player";
    // One digit off, nothing at all, a lone sign, and the item and quantity of the reward in place
    // of its code.
    for (const char* wrong : {"FRESHSTART202613", "", "#", "201x300"})
        EXPECT_EQ(redeem(first, wrong).first, kUnknownCode) << wrong;
}
