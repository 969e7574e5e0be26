// The mailbox.
#include "net/packets/MailPacket.h"
#include "server/GameServer.h"
#include "server/Mailbox.h"

static ZVRR_MailList GetMails(RequestContext& context, Player& player, const ZVR_MailGetList&) {
    return {MailsOf(context.world, player)};
}

SERVER_OPERATIONS({MailPacket::NetSysEvt::MAIL_GET_ARRAY, GetMails})
