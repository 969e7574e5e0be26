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
    }
    bool Exists() const { return !_isles.empty(); }

    int Count() const { return _state._RichManCount; }
    RichManPlace Place() const { return RichManPlaceAt(Count(), int(_isles.size())); }
    const RichManMapDataModel& Isle() const { return _isles[size_t(Place().node - 1)]; }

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
    // Opens the chests of completed laps that `which` chooses.
    template <class Which>
    std::vector<ZVItemList> OpenChests(Which which) {
        std::vector<ZVItemList> found;
        auto& opened = _state._CycleRewardHistory;
        for (const auto& chest : SelectRichManRewardbyActivityID(_rewardId)) {
            if (chest.Cycle >= Place().lap || std::ranges::count(opened, chest.Cycle) || !which(chest))
                continue;
            opened.push_back(chest.Cycle);
            std::ranges::copy(ItemsOf(chest.GetItemDataEnumerable()), std::back_inserter(found));
        }
        return found;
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

static RichManBoard BoardOf(Player& player) {
    RichManBoard board(player);
    if (!board.Exists()) throw ServerError(kBadRequest);
    return board;
}

// ---------------------------------------------------------------- its days

static void MailChests(World& world, Player& player) {
    RichManBoard board(player);
    if (board.Exists()) MailWhatWasLeft(world, player, board.OpenChests([](auto&) { return true; }));
}

// Dice for every day, and an empty board for every round.
RENEWAL(Period::Day, [](World& world, Player& player) {
    constexpr int kDailyRolls = 5;
    auto& board = player.Part<ZVRR_RichManGetData>();
    int round = RoundOf(kDiceBoardEvent);
    bool isNew = std::exchange(player.Part<RichManRound>()._Round, round) != round;
    if (isNew || IsOver(kDiceBoardEvent)) MailChests(world, player);
    if (isNew || board._RichManCount == 0) board = {1};
    board._RichManDailyQuantity = kDailyRolls;
})

// ---------------------------------------------------------------- operations

static ZVRR_RichManGetData GetData(Player& player, const ZVR_RichManGetData&) {
    auto answer = player.Part<ZVRR_RichManGetData>();
    answer._RichManDailyQuantity = DiceOf(player);
    return answer;
}

static ZVRR_RichManDice Throw(Player& player, const ZVR_RichManDice&) {
    RunningEvent(kDiceBoardEvent);
    RichManBoard board = BoardOf(player);
    if (board.IsBlocked()) throw ServerError(kBadRequest);
    TakeDie(player);
    int eyes = DrawNumber(1, 7);
    board.Move(eyes);
    auto gifts = Give(player, board.Land());
    return {DiceOf(player),         eyes, board.Count(), gifts._ItemList, gifts._MonsterList,
            gifts._MonsterEquipList};
}

static ZVRR_RichManGetReward ClaimLap(Player& player, const ZVR_RichManGetReward& request) {
    auto found =
        BoardOf(player).OpenChests([&](const auto& chest) { return chest.Cycle == request._RewardId; });
    if (found.empty()) throw ServerError(kNothingToClaim);
    return Give(player, found);
}

// Also after the event, for a battle that began before its end.
static ZVRR_RichManSendBattleAns Settle(RequestContext& context, Player& player,
                                        const ZVR_RichManSendBattleAns& request) {
    constexpr int kWon = 0, kSteps[] = {2, -2, -1};  // won, lost, given up
    if (request._Ans < 0 || request._Ans >= std::ssize(kSteps)) throw ServerError(kBadRequest);
    RichManBoard board = BoardOf(player);
    if (!board.IsBlocked() || request._NodeId != board.Place().node) throw ServerError(kNothingToClaim);
    std::vector<ZVItemList> items;
    auto stage = SelectNewStageInfo(board.Isle().StageId);
    if (request._Ans == kWon && stage) items = ItemsOf(stage->GetItemDataEnumerable());
    if (request._Ans == kWon) BringGrail(player);
    board.Explore();
    int steps = board.Move(kSteps[request._Ans]);
    auto found = board.Land();
    items.insert(items.end(), found.begin(), found.end());
    if (IsOver(kDiceBoardEvent)) MailChests(context.world, player);
    auto gifts = Give(player, items);
    return {steps, board.Count(), gifts._ItemList, gifts._MonsterList, gifts._MonsterEquipList};
}

// Asked for when the home page opens; the day's dice are there already.
static ZVRR_RichManUpdateData Update(Player&, const ZVR_RichManUpdateData&) { return {}; }

using Purpose = RichManPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetData, GetData}, {Purpose::Dice, Throw}, {Purpose::GetcycReward, ClaimLap},
                  {Purpose::BattleAns, Settle, BattleBehind(0)}, {Purpose::Update, Update})
