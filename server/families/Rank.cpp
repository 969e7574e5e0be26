// The ranking of a server's players.
#include "net/packets/RankPacket.h"
#include "net/records/Account.h"
#include "server/GameServer.h"
#include "server/Guilds.h"

// Builds the ranking afresh for each request: one row for every person of the world, ordered by
// stage, cut to the first 100 and then numbered.
static constexpr size_t kRanks = 100;

static ZVRR_GetDailyStageList GetRanking(RequestContext& context, Player& player,
                                         const ZVR_GetDailyStageList& request) {
    Guilds guilds(context.world);
    ZVRR_GetDailyStageList answer;
    answer._GloryPoints = int32_t(player.Part<ZVRR_AccountAUTH>()._GloryPoints);
    auto& rows = answer._DataList;
    for (const Person& person : context.world.Everyone()) {
        const Guild* guild = guilds.GuildOf(person.id);
        // The stage shown is one below gameStage: 21 becomes 20, while 0 and 1 both become 0.
        rows.push_back({0, person.id, context.world.Number, person.name, person.headMarkId,
                        person.gloryPoints, guild ? guild->_SequenceId : 0, std::max(person.gameStage - 1, 0),
                        0, request._StageType});
    }
    // Persons on the same stage keep the order in which Everyone() gives them.
    std::stable_sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a._GameStage > b._GameStage; });
    if (rows.size() > kRanks) rows.resize(kRanks);
    // Numbered after the cut, from 1; equal stages still get different numbers.
    for (size_t i = 0; i < rows.size(); ++i) rows[i]._ListId = int32_t(i + 1);
    return answer;
}

SERVER_OPERATIONS({RankPacket::NetSysEvt::Get_RankList, GetRanking})
