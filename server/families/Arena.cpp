// The arena. Points decide a player's tier; opponents come from about the same one.
#include "server/Arena.h"

#include "data/ArenaTiers.h"
#include "data/MonsterBattlePower.h"
#include "data/state/UserData.h"
#include "data/tables/Modes.h"
#include "net/packets/ArenaPacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/Errands.h"
#include "server/GameServer.h"
#include "server/TaskBook.h"

static constexpr int kTeams = 2;

static ZVRR_ReturnSpace SetTeam(RequestContext& context, Player& player, const ZVR_ArenaTeamSet& request) {
    RefuseAway(player, request._DataList);
    TeamOf<ArenaTeams>(player, request._TeamType, kTeams) = request;
    if (request._TeamType == ArenaTeams::kDefence) Arena(context.world).TeamChanged(player);
    return {};
}
static ZVRR_ArenaTeamGet GetTeam(Player& player, const ZVR_ArenaTeamGet& request) {
    return {TeamOf<ArenaTeams>(player, request._TeamType, kTeams)._DataList};
}

// A second shield begins where the first one ends.
static ZVRR_ArenaProtect Protect(Player& player, const ZVR_ArenaProtect&) {
    constexpr int kShield = 3001, kHours = 8;
    TakeItem(player, kShield, 1);
    int64_t& end = player.Part<ZVRR_AccountAUTH>()._ArenaProtectCloseTime;
    end = (std::max(DateTime(end), DateTime::Now()) + TimeSpan::FromHours(kHours)).Ticks();
    return {end, ItemCount(player, kShield)};
}

// ---------------------------------------------------------------- battles

// Nobody plays them, but each tier has some.
static ZVRR_ArenaGetEnemy GetEnemies(RequestContext& context, Player& player, const ZVR_ArenaGetEnemy&) {
    constexpr int kOpponents = 5;
    int tier = ArenaTierOf(Arena(context.world).Of(player.Id)._PT);
    ZVRR_ArenaGetEnemy answer;
    for (int id = 1; id <= kOpponents; ++id) {
        auto row = SelectArenaEnemy(id, std::clamp(tier + id % 3 - 1, 1, kArenaTiers));
        if (!row) continue;
        auto& enemy = answer._DataList.emplace_back();
        enemy._UserId = enemy._VirtualNameId = id;
        enemy._Rank = enemy._LastRANK = row->RankId;
        enemy._HeadMarkId = row->HeadId;
        enemy._PT = row->Score;
        enemy._FPMT = int32_t(MonsterBattlePower::GetStageBattlePower(row->StageId));
        enemy._Virtual = 1;
    }
    return answer;
}

static ZVRR_ArenaSendAns Finish(RequestContext& context, Player& player, const ZVR_ArenaSendAns& request) {
    constexpr int kWon = 0, kCoins = 10;
    Arena arena(context.world);
    bool won = request._ResultType == kWon;
    auto standIn = SelectArenaEnemy(int32_t(request._UserId), request._Rank);
    if (!standIn) throw ServerError(kBadRequest);
    int before = ArenaTierOf(arena.Of(player.Id)._PT);
    int change = arena.FightStandIn(player.Id, standIn->Score, won);
    int points = arena.Of(player.Id)._PT, tier = ArenaTierOf(points);
    CountForTasks(context, player, EnumConditionType::RankChallege);
    if (tier > before) CountForTasks(context, player, EnumConditionType::RankUp, 0, tier - before);
    ZVRR_ArenaSendAns answer{points, change, tier, arena.RankOf(player.Id)};
    if (won) answer._DataList = Give(player, {{kOrvoCoin, kCoins}})._ItemList;
    return answer;
}

using Purpose = ArenaPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Arena_Get_Enemy, GetEnemies}, {Purpose::Arena_SendAns, Finish},
                  {Purpose::Arena_Team_Set, SetTeam}, {Purpose::Arena_Team_Get, GetTeam},
                  {Purpose::Arena_Protect, Protect})
