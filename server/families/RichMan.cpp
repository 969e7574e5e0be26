// The dice board.
#include "data/tables/Events.h"
#include "data/tables/Stages.h"
#include "net/packets/RichManPacket.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/GameServer.h"

static constexpr int kDiceBoard = 1;

// Which round of the event the player's board belongs to.
struct RichManRound {
    int32_t _Round = 0;
    WIRE(RichManRound, property(_Round))
};
WIRE_RECORDS(RichManRound)

// Dice for every day, and an empty board for every round.
RENEWAL(Period::Day, [](World&, Player& player) {
    constexpr int kDailyRolls = 5;
    auto& board = player.Part<ZVRR_RichManGetData>();
    auto event = SelectMainActivity(kDiceBoard);
    int round = event ? event->Round : 0;
    bool isNew = std::exchange(player.Part<RichManRound>()._Round, round) != round;
    if (isNew || board._RichManCount == 0) board = {1};
    board._RichManDailyQuantity = kDailyRolls;
})

// Once in each lap, a battle's isle gives what its stage promises.
static ZVRR_RichManSendBattleAns Fight(Player& player, const ZVR_RichManSendBattleAns& request) {
    constexpr int kWon = 0;
    auto& board = player.Part<ZVRR_RichManGetData>();
    auto isle = SelectRichManMap(kDiceBoard, request._NodeId);
    auto stage = isle ? SelectNewStageInfo(isle->StageId) : nullptr;
    if (!stage) throw ServerError(kBadRequest);
    if (request._Ans != kWon) return {0, board._RichManCount};

    int isles = int(SelectRichManMapAllNode(kDiceBoard).size());
    int lap = RichManPlaceAt(board._RichManCount, isles).lap;
    for (const auto& explored : board._MapExploreHistory)
        if (explored._NodeId == request._NodeId && explored._Cycle == lap) throw ServerError(kNothingToClaim);
    board._MapExploreHistory.push_back({request._NodeId, lap});
    auto gifts = Give(player, ItemsOf(stage->GetItemDataEnumerable()));
    return {0, board._RichManCount, gifts._ItemList, gifts._MonsterList, gifts._MonsterEquipList};
}

// Asked for when the home page opens; the day's dice are there already.
static ZVRR_RichManUpdateData Update(Player&, const ZVR_RichManUpdateData&) { return {}; }

using Purpose = RichManPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Update, Update}, {Purpose::BattleAns, Fight},
                  {Purpose::GetData, Kept<ZVRR_RichManGetData, ZVR_RichManGetData>})
