// Guilds and who is in them.
#include "net/packets/GuildPacket.h"
#include "net/records/Account.h"
#include "server/GameServer.h"
#include "server/World.h"

static ZVRR_GetGuildList GetGuilds(RequestContext& context, Player& player, const ZVR_GetGuildList&) {
    World world(context.store, context.request._ServerId);
    std::map<int, int> members;
    for (int64_t id : world.Players())
        ++members[Player(context.store, id).Part<ZVRR_AccountAUTH>()._GuildSequenceId];
    ZVRR_GetGuildList answer{player.Part<ZVRR_AccountAUTH>()._GuildSequenceId, world.Guilds()};
    for (auto& guild : answer._DataList) guild._MemberCount = members[guild._SequenceId];
    return answer;
}

SERVER_OPERATIONS({GuildPacket::NetSysEvt::GET_GUILD_LIST, GetGuilds})
