// The mailbox. Its first mail is a welcome with a gift.
#include "engine/core/DateTime.h"
#include "net/packets/MailPacket.h"
#include "server/GameServer.h"
#include "server/Mailbox.h"

static void Put(ZVRR_MailList& mails, int title, const std::vector<ZVItemList>& items) {
    constexpr int kNewGift = 10;
    ZVUserMailList mail;
    mail._MailId = 1;
    for (const auto& other : mails._DataList) mail._MailId = std::max(mail._MailId, other._MailId + 1);
    mail._MailTitle = title;
    mail._SendTime = DateTime::Now().ToString("yyyy/MM/dd HH:mm:ss fff");
    mail._MailStatus = kNewGift;
    std::pair<int32_t*, int32_t*> places[] = {{&mail._AttachItemId1, &mail._AttachQuantity1},
                                              {&mail._AttachItemId2, &mail._AttachQuantity2},
                                              {&mail._AttachItemId3, &mail._AttachQuantity3},
                                              {&mail._AttachItemId4, &mail._AttachQuantity4},
                                              {&mail._AttachItemId5, &mail._AttachQuantity5}};
    for (size_t i = 0; i < std::min(items.size(), std::size(places)); ++i)
        std::tie(*places[i].first, *places[i].second) = std::tie(items[i]._ItemId, items[i]._Quantity);
    mails._DataList.push_back(mail);
}

static ZVRR_MailList& MailsOf(Player& player) {
    constexpr int kDewGems = 201, kWoodenWhistle = 301;
    return player.Part<ZVRR_MailList>([](ZVRR_MailList& mails) {
        Put(mails, kWelcomeMail, {{kDewGems, 300}, {kWoodenWhistle, 3}});
    });
}

void SendMail(Player& player, int title, const std::vector<ZVItemList>& items) {
    Put(MailsOf(player), title, items);
}

static ZVRR_MailList GetMails(Player& player, const ZVR_MailGetList&) { return MailsOf(player); }

SERVER_OPERATIONS({MailPacket::NetSysEvt::MAIL_GET_ARRAY, GetMails})
