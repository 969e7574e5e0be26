// The card duel. It is played on the client; a key of its own lets each duel be reported once.
#include "engine/core/Format.h"
#include "net/packets/ThanSizePacket.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/Festival.h"

struct ThanSizeBook {
    int32_t _Round = 0;          // of the event that the player's victories belong to
    std::string _CompletionKey;  // of the duel that hasn't been reported yet
    WIRE(ThanSizeBook, property(_Round), property(_CompletionKey))
};
WIRE_RECORDS(ThanSizeBook)

// A duel may go on over midnight: its key stays.
RENEWAL(Period::Day, [](World&, Player& player) {
    auto& book = player.Part<ThanSizeBook>();
    auto& duels = player.Part<ZVRR_ThanSizeGetData>();
    int round = RoundOf(kCardDuelEvent);
    if (round != book._Round) book = {round}, duels = {};
    duels._DailyBattleUse = 0;
})

static RowOf<ThanSizeRewardDataModel> RewardFor(ThanSizeRewardType type, int wins) {
    auto event = SelectMainActivity(kCardDuelEvent);
    auto duel = event ? SelectThanSizeActivity(event->ThanSizeActivityId) : nullptr;
    if (!duel) throw ServerError(kBadRequest);
    return SelectRow<ThanSizeRewardDataModel>({duel->ThanSizeRewardId, int(type), wins});
}

static ZVRR_ThanSizeBattleStart Begin(Player& player, const ZVR_ThanSizeBattleStart&) {
    constexpr int kDailyDuels = 5;
    RunningEvent(kCardDuelEvent);
    int& used = player.Part<ZVRR_ThanSizeGetData>()._DailyBattleUse;
    if (used >= kDailyDuels) throw ServerError(kNotEnough);
    ++used;
    constexpr int kMost = std::numeric_limits<int>::max();
    return {player.Part<ThanSizeBook>()._CompletionKey =
                Format("{0}-{1}", DrawNumber(0, kMost), DrawNumber(0, kMost))};
}

static ZVRR_ThanSizeBattleAns Report(Player& player, const ZVR_ThanSizeBattleAns& request) {
    constexpr int kRounds = 5;
    int mine = request._UserScore, theirs = request._EnemyScore;
    auto& key = player.Part<ThanSizeBook>()._CompletionKey;
    if (mine < 0 || theirs < 0 || mine > kRounds || theirs > kRounds - mine || key.empty() ||
        request._CompletionKey != key)
        throw ServerError(kBadRequest);
    key.clear();
    if (mine > theirs) ++player.Part<ZVRR_ThanSizeGetData>()._Score;
    using enum ThanSizeRewardType;
    auto reward =
        mine < theirs ? nullptr : RewardFor(mine > theirs ? BattleWonReward : BattleTieReward, mine);
    if (!reward) return {};
    auto items = ItemsOf(reward->GetItemDataEnumerable()),
         bonus = ItemsOf(reward->GetBonusItemDataEnumerable());
    items.insert(items.end(), bonus.begin(), bonus.end());
    return Give(player, items);
}

// For so many victories in all.
static ZVRR_ThanSizeGetReward Claim(Player& player, const ZVR_ThanSizeGetReward& request) {
    using Kind = ThanSizePacket::GetRewardType;
    if (Kind(request._RewardType) != Kind::AccumReward) throw ServerError(kBadRequest);
    auto& duels = player.Part<ZVRR_ThanSizeGetData>();
    auto& claimed = duels._ScoreRewardHistory;
    auto reward = RewardFor(ThanSizeRewardType::AccumReward, request._RewardId);
    if (!reward || duels._Score < request._RewardId ||
        std::ranges::find(claimed, request._RewardId) != claimed.end())
        throw ServerError(kNothingToClaim);
    claimed.push_back(request._RewardId);
    return Give(player, ItemsOf(reward->GetItemDataEnumerable()));
}

using Purpose = ThanSizePacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetThanSizeData, Kept<ZVRR_ThanSizeGetData, ZVR_ThanSizeGetData>},
                  {Purpose::StartThanSizeBattle, Begin},
                  {Purpose::GetThanSizeBattleAnswer, Report, BattleBehind(0)},
                  {Purpose::GetThanSizeReward, Claim})
