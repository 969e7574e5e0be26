// The mailbox. Its first mail is a welcome with a gift.
#include "engine/core/DateTime.h"
#include "net/packets/MailPacket.h"
#include "server/GameServer.h"

static constexpr int kWelcome = 50001, kNewGift = 10, kDewGems = 201, kWoodenWhistle = 301;

static ZVRR_MailList GetMails(Player& player, const ZVR_MailGetList&) {
    return player.Part<ZVRR_MailList>([](ZVRR_MailList& mails) {
        auto& mail = mails._DataList.emplace_back();
        mail._MailId = 1;
        mail._MailTitle = kWelcome;
        mail._SendTime = DateTime::Now().ToString("yyyy/MM/dd HH:mm:ss fff");
        mail._AttachItemId1 = kDewGems;
        mail._AttachQuantity1 = 300;
        mail._AttachItemId2 = kWoodenWhistle;
        mail._AttachQuantity2 = 3;
        mail._MailStatus = kNewGift;
    });
}

SERVER_OPERATIONS({MailPacket::NetSysEvt::MAIL_GET_ARRAY, GetMails})
