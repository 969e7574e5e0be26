/*
 * Checks the mailbox from the sending on the server to the gifts in the player's hands, through
 * MailSystem and through the popup. Send puts mails into the mailbox without telling the client,
 * and States fetches the list and returns the status of each mail in the order of their numbers.
 * What the client may claim depends on the list it fetched last, so the order of Send and States
 * matters in these tests. The welcome is mail 1, and mails sent by a test start at 2.
 */
#include <gmock/gmock.h>

#include "economy/ItemSystem.h"
#include "net/packets/MailPacket.h"
#include "net/records/Account.h"
#include "net/records/Monster.h"
#include "server/Mailbox.h"
#include "social/mail/MailUIPop.h"
#include "tests/app/PanelsFixture.h"

using namespace testing;

// The welcome and its gifts are there from the start.
class MailTest : public PanelsTest {
protected:
    // Goes straight to the server's mailbox; the client sees nothing of it until it fetches the
    // list again.
    void Send(std::vector<NewMail> mails) {
        Meanwhile([&](World& world) {
            for (const NewMail& mail : mails) SendMail(world, world.PlayerOf(User().Id), mail);
        });
    }
    // The numbers come out as 10 for a new mail with gifts, 30 for a new one without, 40 once the
    // gifts are taken and 50 for a letter that was read.
    std::vector<int> States() {
        Await(System<MailSystem>().SendMailGetListPacket({}));
        std::vector<int> states;
        for (const auto& [id, mail] : System<MailSystem>().UserMails()) states.push_back(mail.MailStatus);
        return states;
    }
};

// A season's winner can get any number of frames.
TEST_F(MailTest, WhatOneMailCannotHoldComesWithTheNext) {
    std::vector<ZVItemList> gifts;
    for (int amount = 1; amount <= 11; ++amount) gifts.push_back({101, amount});
    Send({{50002, gifts}});
    // Eleven gifts are spread over three mails, which makes four with the welcome. All of the
    // money arrives: 1 + 2 + ... + 11 = 66.
    EXPECT_EQ(States(), (std::vector{10, 10, 10, 10}));
    int money = User().OwnMoney;
    EXPECT_TRUE(Await(System<MailSystem>().SendMailGetRewardAllPacket()));
    EXPECT_EQ(User().OwnMoney, money + 66);
}

TEST_F(MailTest, GiftsAreClaimedOnceAndOnlyThoseThatWereSeen) {
    auto& mails = System<MailSystem>();
    Send({{50002, {{101, 10}, {401, 2}}}, {50025}, {50003, {{101, 5}, {901, 2}}}});
    EXPECT_EQ(States(), (std::vector{10, 10, 30, 10}));
    // Sent after the list was fetched. Claiming everything must leave this mail alone, so the
    // money grows by 10 + 5 and not by 1000 more.
    Send({{50002, {{101, 1000}}}});
    int money = User().OwnMoney;
    EXPECT_TRUE(Await(mails.SendMailGetRewardPacket(2)));
    EXPECT_FALSE(Await(mails.SendMailGetRewardPacket(2)));
    EXPECT_EQ(User().OwnMoney, money + 10);
    EXPECT_FALSE(Await(mails.SendMailRemovePacket(4))) << "it still holds its gifts";
    EXPECT_TRUE(Await(mails.SendMailGetRewardAllPacket()));
    EXPECT_EQ(User().OwnMoney, money + 15);
    // Two pieces of 901 in mail 4 turn into two monsters instead of an item.
    EXPECT_EQ(User().UserMonsters.Count(), 2u);
    EXPECT_FALSE(User().UserItem.Contains(901)) << "it stands for a monster";

    Await(mails.SendMailOpenPacket(3, [](const ZVRR_MailContent&) {}));
    EXPECT_EQ(States(), (std::vector{40, 40, 50, 40, 10}));
    // Removes what is claimed or read. Mail 5 still holds its gifts and stays, and the next mail
    // gets number 6.
    Await(mails.SendMailRemoveAllPacket());
    Send({{50025}});
    EXPECT_EQ(States(), (std::vector{10, 30}));
    EXPECT_FALSE(mails.UserMails().Contains(4)) << "numbers are used once";

    server.SetFault({.purpose = int(MailPacket::NetSysEvt::MAIL_GET_ARRAY), .errorCode = 90003});
    EXPECT_THAT(States(), SizeIs(2)) << "what was there stays";
}

// Answers are lost, and asked for once more after something else was done.
TEST_F(MailTest, ListsThatCrossADeedAreAskedForAnew) {
    auto& mails = System<MailSystem>();
    auto& items = System<ItemSystem>();
    Send({{50002, {{401, 2}}}, {50025}});
    States();
    Await(items.SendGetItemListPacket({}, false));
    int owned = items.GetOwnItemCount(401);
    auto connection = KivoClientSocketController::Current();
    int64_t silent = 0;
    connection->SendPacketTimeOut.Add([&](const RequestInfo& request) { silent = request._RequestNumber; });
    // Sends a request whose answer the server keeps back, and returns the unfinished task once the
    // network error has been reported. The handler refers to a local variable, so it has to be
    // removed before the function returns.
    auto lose = [&](MailPacket::NetSysEvt purpose, const std::function<Task<bool>()>& send) {
        bool handled = false;
        connection->NetworkError.Add([&](const RequestInfo&) { handled = true; }, &handled);
        server.SetFault({.purpose = int(purpose), .silent = true});
        Task<bool> task = send();
        Until([&] { return handled; });
        connection->NetworkError.Remove(&handled);
        return task;
    };
    // Moves the clock on until the lost request is reported as timed out, then sends it again
    // under its own number. The exchange sets silent back to 0, so the next round waits for its
    // own request.
    auto sendAgain = [&] {
        Clock::TakeOver(Clock::CalendarTicks());
        Clock::Advance(5);
        Until([&] { return silent != 0; });
        Clock::GiveBack();
        Await(connection->SendAgain(std::exchange(silent, 0)));
    };

    auto list = lose(MailPacket::NetSysEvt::MAIL_GET_ARRAY, [&] { return mails.SendMailGetListPacket({}); });
    // Mail 3 is read and deleted while the list is still unanswered. The repeated list may still
    // name it and must not bring it back.
    Await(mails.SendMailOpenPacket(3, [](const ZVRR_MailContent&) {}));
    Await(mails.SendMailRemovePacket(3));
    sendAgain();
    Await(list);
    EXPECT_FALSE(mails.UserMails().Contains(3)) << "the list was older than that";

    auto claim =
        lose(MailPacket::NetSysEvt::MAIL_GET_REWARD, [&] { return mails.SendMailGetRewardPacket(2); });
    // Started but not awaited, so that the item list crosses the repeated claim. The list may
    // already hold the two pieces from mail 2, and adding the claim on top would give 4.
    auto all = items.SendGetItemListPacket({}, false);
    sendAgain();
    EXPECT_TRUE(Await(claim));
    EXPECT_TRUE(Await(all));
    EXPECT_EQ(items.GetOwnItemCount(401), owned + 2) << "it isn't counted twice";
}

TEST_F(MailTest, MailsAreReadClaimedAndDeletedOnScreen) {
    Send({{50002, {{101, 10}}}, {50018, {{901, 3}}, 12001}, {.title = 50007, .content = "A letter"}});
    Open<MailUIPop>();
    Do(R"(
        wait ScrollCell_3
        tap MAIL_TITLE_50007
        expect _textContent "A letter"
        tap _textGetOrDelete
        tap Pop_MessageText/_button2
        wait gone Pop_MailContent
        wait gone MAIL_TITLE_50007
        tap MAIL_TITLE_50002
        tap Pop_MailContent/_textGetOrDelete
        tap Pop_MessageGetItem/_buttonClose
        wait gone _groupItems
        expect Pop_MailContent/_textGetOrDelete 10005
        tap Pop_MailContent/frame/close
    )");
    // The house is over-full.
    int room = std::exchange(User().MonsterBagSize, -1);
    Do("tap _buttonAllGet\n wait Pop_MessageText/863\n tap Pop_MessageText/739\n wait gone Pop_Mail");
    User().MonsterBagSize = 0;  // full, which letters don't mind
    Open<MailUIPop>();
    Do(R"(
        tap _buttonAllGet
        tap Pop_MessageGetItem/_buttonClose
        tap _buttonAllDelect
        tap Pop_MessageText/_button2
        wait _nothingText
    )");
    EXPECT_EQ(User().UserMonsters.Count(), 3u);
    User().MonsterBagSize = room;
}

TEST_F(MailTest, MonstersWithoutRoomWaitInTheMailbox) {
    std::vector<ZVItemList> given;
    Meanwhile([&](World& world) {
        Player& player = world.PlayerOf(User().Id);
        int owned = int(player.Part<ZVRR_MonsterList>()._DataList.size());
        // Room for two more. Of the 5 + 1 monsters two are handed over, and 3 and 1 go into a mail
        // each. The money needs no room and is given at once.
        player.Part<ZVRR_AccountAUTH>()._MonsterBagSize = owned + 2;
        given = MailWhatHasNoRoom(world, player, {{901, 5}, {101, 50}, {901, 1}});
    });
    ASSERT_EQ(given.size(), 2u);
    EXPECT_EQ(given[0]._Quantity, 2);
    EXPECT_EQ(given[1]._ItemId, 101);
    EXPECT_THAT(States(), SizeIs(3)) << "the welcome, and two with what is left";
    // What waits in both mails is added up: 3 + 1 = 4.
    EXPECT_EQ(System<MailSystem>().MailRewardAll().back()._Quantity, 4);
}
