// The crusade. Each half day every player is dealt other stages, the same number to fight alone and with
// friends.
#include "data/tables/GameTables.h"
#include "data/tables/Modes.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/core/Random.h"
#include "net/packets/CursadePacket.h"
#include "server/GameServer.h"
#include "server/World.h"

struct CrusadeDeal {
    int64_t _HalfDay = 0;  // counted since year 1
    std::vector<ZVDareList> _Stages;
    WIRE(CrusadeDeal, plain(_HalfDay), plain(_Stages))
};
WIRE_RECORDS(CrusadeDeal)

static std::vector<ZVDareList> Deal(uint64_t seed) {
    constexpr int kStagesOfAKind = 5;
    auto rows = GameTables::Current().SelectAllDareReward();
    Random(seed).Shuffle(rows);
    std::vector<ZVDareList> stages;
    std::map<int, int> dealt;  // by kind
    for (const auto& row : rows)
        if (dealt[row.DareType]++ < kStagesOfAKind) stages.push_back({row.StageId});
    return stages;
}

static ZVRR_DareGetStageList GetStages(Player& player, const ZVR_DareGetStageList&) {
    auto& deal = player.Part<CrusadeDeal>();
    int64_t halfDay = Clock::CalendarTicks() / (12 * TimeSpan::kHour);
    if (deal._HalfDay != halfDay) deal = {halfDay, Deal(uint64_t(halfDay) << 32 ^ uint64_t(player.Id))};
    ZVRR_DareGetStageList answer;
    answer._DataList = deal._Stages;
    return answer;
}

static ZVRR_DareGetCanBattleFriend GetHelpers(RequestContext& context, Player& player,
                                              const ZVR_DareGetCanBattleFriend&) {
    ZVRR_DareGetCanBattleFriend answer;
    for (const auto& other : World(context.store, context.request._ServerId).Friends(player)._DataList)
        answer._DataList.push_back({other._FriendUserId});
    return answer;
}

using Purpose = CursadePacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GET_CURSADE_LIST, GetStages}, {Purpose::GET_SUPPORT_LIST, GetHelpers})
