// Guilds, who is in them, and the giants that they fight together.
#include "data/state/UserMonster.h"
#include "data/tables/Guilds.h"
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

// ---------------------------------------------------------------- giants

// How far each guild has come, as it is told; a server keeps this.
struct GuildGiants {
    std::vector<ZVRR_GuildSendAns> _Guilds;
    WIRE(GuildGiants, plain(_Guilds))
};
WIRE_RECORDS(GuildGiants)

// 0: there is no such giant.
static int32_t LifeOf(int stageId) {
    auto row = SelectGuildStage(stageId);
    if (!row) return 0;
    auto giant = UserMonsterDataModel::Create({0, row->MonsterId, row->RarityId, row->OccupationId},
                                              row->Level, row->Star, row->SizeScale, row->Strength);
    return giant ? int32_t(std::min<int64_t>(giant->BasicHP(), INT32_MAX)) : 0;
}

static ZVRR_GuildSendAns& GiantOf(GuildGiants& giants, int guildId) {
    for (auto& guild : giants._Guilds)
        if (guild._SequenceId == guildId) return guild;
    auto& guild = giants._Guilds.emplace_back();
    guild._SequenceId = guildId;
    guild._GuildStageId = 1;
    guild._GuildStageHP = LifeOf(1);
    return guild;
}

static int RankOf(const GuildGiants& giants, const ZVRR_GuildSendAns& guild) {
    auto progress = [](const ZVRR_GuildSendAns& other) {
        return std::pair(other._ClearedStageList.size(), -other._GuildStageHPRate);
    };
    return 1 + int(std::count_if(giants._Guilds.begin(), giants._Guilds.end(),
                                 [&](const auto& other) { return progress(other) > progress(guild); }));
}

static ZVRR_GuildSendAns Fight(RequestContext& context, Player& player, const ZVR_GuildSendAns& request) {
    constexpr int kEnded = 1, kNoGuild = 23003;
    int guildId = player.Part<ZVRR_AccountAUTH>()._GuildSequenceId;
    if (guildId == 0 || guildId != request._SequenceId) throw ServerError(kNoGuild);
    Player server(context.store, -context.request._ServerId);
    auto& giants = server.Part<GuildGiants>();
    auto& guild = GiantOf(giants, guildId);
    // Another member may have beaten it meanwhile.
    if (request._Status == kEnded && request._GuildStageId == guild._GuildStageId)
        guild._GuildStageHP -= std::clamp(request._HurtDamage, 0, guild._GuildStageHP);
    if (guild._GuildStageHP == 0 && LifeOf(guild._GuildStageId + 1) > 0) {
        guild._ClearedStageList.push_back(guild._GuildStageId++);
        guild._GuildStageHP = LifeOf(guild._GuildStageId);
    }
    guild._GuildStageHPRate = float(guild._GuildStageHP) / float(std::max(LifeOf(guild._GuildStageId), 1));
    guild._WeekRanking = RankOf(giants, guild);
    ZVRR_GuildSendAns answer = guild;
    server.Save();
    return answer;
}

using Purpose = GuildPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GET_GUILD_LIST, GetGuilds}, {Purpose::GUILD_SEND_ANS, Fight})
