// The grail that all players of a server fill together.
#include "net/packets/ItemPacket.h"
#include "server/GameServer.h"
#include "server/World.h"

static ZVRR_GetGrailCount GetCount(RequestContext& context, Player& player, const ZVR_GetGrailCount&) {
    ZVRR_GetGrailCount answer = player.Part<ZVRR_GetGrailCount>();
    for (int64_t id : World(context.store, context.request._ServerId).Players())
        answer._ServerCount += Player(context.store, id).Part<ZVRR_GetGrailCount>()._PersonalCount;
    return answer;
}

using Purpose = ItemPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GET_GRAIL_COUNT, GetCount},
                  {Purpose::GET_GRAIL_HISTORY, Kept<ZVRR_GetGrailHistory, ZVR_GetGrailHistory>})
