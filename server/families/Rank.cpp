// The ranking of a server's players.
#include "net/packets/RankPacket.h"
#include "net/records/Account.h"
#include "server/GameServer.h"
#include "server/World.h"

static constexpr size_t kRanks = 100;

static ZVRR_GetDailyStageList GetRanking(RequestContext& context, Player& player,
                                         const ZVR_GetDailyStageList& request) {
    World world(context.store, context.request._ServerId);
    ZVRR_GetDailyStageList answer;
    answer._GloryPoints = int32_t(player.Part<ZVRR_AccountAUTH>()._GloryPoints);
    auto& rows = answer._DataList;
    for (int64_t id : world.Players()) {
        Player other(context.store, id);
        const auto& profile = other.Part<ZVRR_AccountAUTH>();
        if (profile._UserName.empty()) continue;  // has not begun yet
        rows.push_back({0, id, context.request._ServerId, profile._UserName, profile._HeadMarkId,
                        profile._GloryPoints, profile._GuildSequenceId, std::max(profile._GameStage - 1, 0),
                        0, request._StageType});
    }
    std::stable_sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a._GameStage > b._GameStage; });
    if (rows.size() > kRanks) rows.resize(kRanks);
    for (size_t i = 0; i < rows.size(); ++i) rows[i]._ListId = int32_t(i + 1);
    return answer;
}

SERVER_OPERATIONS({RankPacket::NetSysEvt::Get_RankList, GetRanking})
