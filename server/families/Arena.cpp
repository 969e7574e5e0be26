// The arena. Points decide a player's tier; opponents come from about the same one.
#include "data/MonsterBattlePower.h"
#include "data/state/UserData.h"
#include "data/tables/Modes.h"
#include "net/packets/ArenaPacket.h"
#include "net/records/Account.h"
#include "server/Belongings.h"
#include "server/GameServer.h"
#include "server/TaskBook.h"

// The team to attack with and the one that defends, each as it was sent.
struct ArenaTeams {
    std::vector<ZVR_ArenaTeamSet> _Teams;
    WIRE(ArenaTeams, plain(_Teams))
};
WIRE_RECORDS(ArenaTeams)

static constexpr int kTeams = 2;

static ZVRR_ReturnSpace SetTeam(Player& player, const ZVR_ArenaTeamSet& request) {
    TeamOf<ArenaTeams>(player, request._TeamType, kTeams) = request;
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

static constexpr int kTiers = 20, kPointsATier = 100, kFirstPoints = 1100;

static int TierOf(int points) { return std::clamp((points - 1000) / kPointsATier, 1, kTiers); }

static ZVRR_ArenaGetData& RecordOf(Player& player) {
    return player.Part<ZVRR_ArenaGetData>([](ZVRR_ArenaGetData& record) {
        record._PT = kFirstPoints;
        record._RANK = record._LastRANK = 1;
    });
}

// Nobody plays them, but each tier has some.
static ZVRR_ArenaGetEnemy GetEnemies(Player& player, const ZVR_ArenaGetEnemy&) {
    constexpr int kOpponents = 5;
    int tier = RecordOf(player)._RANK;
    ZVRR_ArenaGetEnemy answer{RecordOf(player)._TodayRefrish};
    for (int id = 1; id <= kOpponents; ++id) {
        auto row = SelectArenaEnemy(id, std::clamp(tier + id % 3 - 1, 1, kTiers));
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

// Who beats a higher tier wins more, and loses less to it.
static ZVRR_ArenaSendAns Finish(RequestContext& context, Player& player, const ZVR_ArenaSendAns& request) {
    constexpr int kWon = 0, kPoints = 20, kCoins = 10;
    auto& record = RecordOf(player);
    int above = 2 * (std::clamp(request._Rank, 1, kTiers) - record._RANK);
    bool won = request._ResultType == kWon;
    int change = won ? std::max(kPoints + above, 1) : std::min(above - kPoints / 2, -1);
    record._PT = std::max(record._PT + change, kFirstPoints);
    record._LastRANK = std::exchange(record._RANK, TierOf(record._PT));
    CountForTasks(context, player, EnumConditionType::RankChallege);
    ZVRR_ArenaSendAns answer{record._PT, change, record._RANK, record._Ranking, record._TodayRefrish};
    if (won) answer._DataList = Give(player, {{kOrvoCoin, kCoins}})._ItemList;
    return answer;
}

using Purpose = ArenaPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Arena_Get_Enemy, GetEnemies}, {Purpose::Arena_SendAns, Finish},
                  {Purpose::Arena_Team_Set, SetTeam}, {Purpose::Arena_Team_Get, GetTeam},
                  {Purpose::Arena_Protect, Protect})
