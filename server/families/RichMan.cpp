// The dice board.
#include "data/tables/Events.h"
#include "data/tables/Stages.h"
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "net/packets/RichManPacket.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/GameServer.h"

// When the player last got the day's rolls.
struct RichManDay {
    int64_t _Day = 0;  // counted since year 1
    WIRE(RichManDay, plain(_Day))
};
WIRE_RECORDS(RichManDay)

static ZVRR_RichManUpdateData Update(Player& player, const ZVR_RichManUpdateData&) {
    constexpr int kDailyRolls = 5;
    int64_t today = Clock::CalendarTicks() / TimeSpan::kDay;
    if (std::exchange(player.Part<RichManDay>()._Day, today) != today)
        player.Part<ZVRR_RichManGetData>()._RichManDailyQuantity = kDailyRolls;
    return {};
}

// Once in each lap, a battle's isle gives what its stage promises.
static ZVRR_RichManSendBattleAns Fight(Player& player, const ZVR_RichManSendBattleAns& request) {
    constexpr int kBoard = 1, kWon = 0;
    auto& board = player.Part<ZVRR_RichManGetData>();
    auto isle = SelectRichManMap(kBoard, request._NodeId);
    auto stage = isle ? SelectNewStageInfo(isle->StageId) : nullptr;
    if (!stage) throw ServerError(kBadRequest);
    if (request._Ans != kWon) return {0, board._RichManCount};

    int isles = int(SelectRichManMapAllNode(kBoard).size()), lap = board._RichManCount / isles;
    for (const auto& explored : board._MapExploreHistory)
        if (explored._NodeId == request._NodeId && explored._Cycle == lap) throw ServerError(kNothingToClaim);
    board._MapExploreHistory.push_back({request._NodeId, lap});
    auto gifts = Give(player, ItemsOf(stage->GetItemDataEnumerable()));
    return {0, board._RichManCount, gifts._ItemList, gifts._MonsterList, gifts._MonsterEquipList};
}

using Purpose = RichManPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Update, Update}, {Purpose::BattleAns, Fight},
                  {Purpose::GetData, Kept<ZVRR_RichManGetData, ZVR_RichManGetData>})
