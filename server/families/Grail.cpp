// The grail that all players of a server fill together.
#include "net/packets/ItemPacket.h"
#include "server/GameServer.h"

static ZVRR_GetGrailCount GetCount(RequestContext& context, Player& player, const ZVR_GetGrailCount&) {
    ZVRR_GetGrailCount answer = player.Part<ZVRR_GetGrailCount>();
    for (int64_t id : context.world.Players()) answer._ServerCount += context.world.Meet(id).grails;
    return answer;
}

using Purpose = ItemPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GET_GRAIL_COUNT, GetCount},
                  {Purpose::GET_GRAIL_HISTORY, Kept<ZVRR_GetGrailHistory, ZVR_GetGrailHistory>})
