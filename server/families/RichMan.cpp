// The dice board. Players go round it; what lies on an isle is found once in each lap, and whoever stands in
// the way is settled with before the next throw.
#include "data/tables/Stages.h"
#include "net/packets/RichManPacket.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/Festival.h"

static constexpr int kDie = 1004;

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
    int round = RoundOf(kDiceBoardEvent);
    bool isNew = std::exchange(player.Part<RichManRound>()._Round, round) != round;
    if (isNew || board._RichManCount == 0) board = {1};
    board._RichManDailyQuantity = kDailyRolls;
})

// The day's dice, and those that the player owns.
static int DiceOf(Player& player) {
    return player.Part<ZVRR_RichManGetData>()._RichManDailyQuantity + ItemCount(player, kDie);
}
// The day's go first.
static void TakeDie(Player& player) {
    int& daily = player.Part<ZVRR_RichManGetData>()._RichManDailyQuantity;
    daily > 0 ? void(--daily) : TakeItem(player, kDie, 1);
}

// ---------------------------------------------------------------- the board

class RichManBoard {
public:
    explicit RichManBoard(Player& player) : _state(player.Part<ZVRR_RichManGetData>()) {
        auto event = SelectMainActivity(kDiceBoardEvent);
        auto board = event ? SelectRichManActivity(event->RichManActivityId) : nullptr;
        if (board) _isles = SelectRichManMapAllNode(board->RichManMapId), _rewardId = board->RichManRewardId;
        if (_isles.empty()) throw ServerError(kBadRequest);
    }

    int Count() const { return _state._RichManCount; }
    RichManPlace Place() const { return RichManPlaceAt(Count(), int(_isles.size())); }
    const RichManMapDataModel& Isle() const { return _isles[size_t(Place().node - 1)]; }
    int RewardId() const { return _rewardId; }

    // Somebody stands in the way here.
    bool IsBlocked() const { return Isle().NodeType == kFight && !IsExplored(); }
    void Explore() { _state._MapExploreHistory.push_back({Place().node, Place().lap}); }

    // At the most back to where the lap began, or on to where the next one begins. Returns the steps.
    int Move(int steps) {
        int index = Place().node - 1;
        steps = std::clamp(steps, -index, int(_isles.size()) - index);
        _state._RichManCount += steps;
        return steps;
    }
    // What lies here, when nobody has been here in this lap.
    std::vector<ZVItemList> Land() {
        if (IsExplored() || IsBlocked()) return {};
        Explore();
        return ItemsOf(Isle().GetItemIdAndQuantitys());
    }

private:
    static constexpr int kFight = 3;
    bool IsExplored() const {
        return std::ranges::any_of(_state._MapExploreHistory, [here = Place()](const auto& explored) {
            return explored._NodeId == here.node && explored._Cycle == here.lap;
        });
    }

    ZVRR_RichManGetData& _state;
    RowsOf<RichManMapDataModel> _isles;
    int _rewardId = 0;
};

// ---------------------------------------------------------------- operations

static ZVRR_RichManGetData GetData(Player& player, const ZVR_RichManGetData&) {
    auto answer = player.Part<ZVRR_RichManGetData>();
    answer._RichManDailyQuantity = DiceOf(player);
    return answer;
}

static ZVRR_RichManDice Throw(Player& player, const ZVR_RichManDice&) {
    RunningEvent(kDiceBoardEvent);
    RichManBoard board(player);
    if (board.IsBlocked()) throw ServerError(kBadRequest);
    TakeDie(player);
    int eyes = DrawNumber(1, 7);
    board.Move(eyes);
    auto gifts = Give(player, board.Land());
    return {DiceOf(player),         eyes, board.Count(), gifts._ItemList, gifts._MonsterList,
            gifts._MonsterEquipList};
}

static ZVRR_RichManGetReward ClaimLap(Player& player, const ZVR_RichManGetReward& request) {
    RichManBoard board(player);
    int lap = request._RewardId;
    auto reward = SelectRichManReward(board.RewardId(), lap);
    auto& claimed = player.Part<ZVRR_RichManGetData>()._CycleRewardHistory;
    if (!reward || lap >= board.Place().lap || std::ranges::find(claimed, lap) != claimed.end())
        throw ServerError(kNothingToClaim);
    claimed.push_back(lap);
    return Give(player, ItemsOf(reward->GetItemDataEnumerable()));
}

// Also after the event, for a battle that began before its end.
static ZVRR_RichManSendBattleAns Settle(Player& player, const ZVR_RichManSendBattleAns& request) {
    constexpr int kWon = 0, kSteps[] = {2, -2, -1};  // won, lost, given up
    if (request._Ans < 0 || request._Ans >= std::ssize(kSteps)) throw ServerError(kBadRequest);
    RichManBoard board(player);
    if (!board.IsBlocked() || request._NodeId != board.Place().node) throw ServerError(kNothingToClaim);
    std::vector<ZVItemList> items;
    auto stage = SelectNewStageInfo(board.Isle().StageId);
    if (request._Ans == kWon && stage) items = ItemsOf(stage->GetItemDataEnumerable());
    if (request._Ans == kWon) BringGrail(player);
    board.Explore();
    int steps = board.Move(kSteps[request._Ans]);
    auto found = board.Land();
    items.insert(items.end(), found.begin(), found.end());
    auto gifts = Give(player, items);
    return {steps, board.Count(), gifts._ItemList, gifts._MonsterList, gifts._MonsterEquipList};
}

// Asked for when the home page opens; the day's dice are there already.
static ZVRR_RichManUpdateData Update(Player&, const ZVR_RichManUpdateData&) { return {}; }

using Purpose = RichManPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetData, GetData}, {Purpose::Dice, Throw}, {Purpose::GetcycReward, ClaimLap},
                  {Purpose::BattleAns, Settle, BattleBehind(0)}, {Purpose::Update, Update})
