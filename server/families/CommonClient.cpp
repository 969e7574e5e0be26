// The clock, and whether a request was handled whose answer was lost.
#include "engine/core/Clock.h"
#include "net/packets/CommonClientPacket.h"
#include "net/wire/Frame.h"
#include "server/GameServer.h"

static ZVRR_GetSysTicks GetSysTicks(Player&, const ZVR_GetSysTicks&) {
    ZVRR_GetSysTicks answer;
    answer._SysTicks = Clock::CalendarTicks();
    return answer;
}

// The client's own notes of what its player does; nobody reads them here.
static ZVRR_ReturnSpace Record(Player&, const ZVR_ClientOperatingRecord&) { return {}; }

static ZVRR_ClientCheckTransaction CheckTransaction(RequestContext& context, Player& player,
                                                    const ZVR_ClientCheckTransaction& request) {
    ZVRR_ClientCheckTransaction answer;
    auto given = context.store.Answer(player.Id, request._RequestNumber);
    answer._Status = given ? 0 : 1;
    if (given) {
        FrameReader frame;
        frame.Add(*given);
        answer._Data = *frame.Envelope().As<ReturnData>();
    }
    return answer;
}

using Purpose = CommonClientPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::ClientRecord, Record}, {Purpose::GetSysTicks, GetSysTicks},
                  {Purpose::CheckTransaction, CheckTransaction})
