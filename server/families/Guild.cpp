// Guilds, who is in them, and the giants that they fight together.
#include "net/packets/GuildPacket.h"
#include "server/GameServer.h"
#include "server/Guilds.h"

static ZVRR_GetGuildList GetGuilds(RequestContext& context, Player& player, const ZVR_GetGuildList&) {
    Guilds guilds(context.world);
    const Guild* own = guilds.GuildOf(player.Id);
    ZVRR_GetGuildList answer{own ? own->_SequenceId : 0};
    for (const Guild& guild : guilds.All())
        answer._DataList.push_back({guild._SequenceId, guild._Name, guild._Introduce, guild._Level,
                                    guild._HeadIconId, guild._JoinType, guild._PositionType,
                                    guild._ClaimStage, int32_t(guild._Members.size())});
    return answer;
}

static ZVRR_GuildSendAns Fight(RequestContext& context, Player& player, const ZVR_GuildSendAns& request) {
    constexpr int kEnded = 1;
    Guilds guilds(context.world);
    const Guild& guild = request._Status == kEnded
                             ? guilds.EndFight(player.Id, request._GuildStageId, request._HurtDamage)
                             : guilds.BeginFight(player.Id);
    return {guild._SequenceId,
            guild._GuildStageId,
            int32_t(std::min<int64_t>(guild._GuildStageHP, INT32_MAX)),
            guild._ClearedStageList,
            guild.LifeLeft(),
            guilds.RankOf(guild)};
}

using Purpose = GuildPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GET_GUILD_LIST, GetGuilds}, {Purpose::GUILD_SEND_ANS, Fight})
