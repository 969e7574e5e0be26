// The card duel. It is played on the client; a key of its own lets each duel be reported once.
#include "engine/core/Format.h"
#include "net/packets/ThanSizePacket.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/Festival.h"

// A player has one duel open at most: an empty _CompletionKey means there is none, and Report
// refuses then.
struct ThanSizeBook {
    int32_t _Round = 0;          // of the event that the player's victories belong to
    std::string _CompletionKey;  // of the duel that hasn't been reported yet
    WIRE(ThanSizeBook, property(_Round), property(_CompletionKey))
};
WIRE_RECORDS(ThanSizeBook)

static RowsOf<ThanSizeRewardDataModel> Rewards(ThanSizeRewardType type) {
    // Goes from the event to its duel activity and from there to the reward rows. If either is
    // missing the list is empty, so callers find nothing to give instead of failing.
    auto event = SelectMainActivity(kCardDuelEvent);
    auto duel = event ? SelectThanSizeActivity(event->ThanSizeActivityId) : nullptr;
    if (!duel) return {};
    auto rewards = SelectThanSizeReward(duel->ThanSizeRewardId);
    std::erase_if(rewards, [&](const auto& reward) { return reward.RewardType != int(type); });
    return rewards;
}

// For so many victories in all, those that `which` chooses.
template <class Which>
static std::vector<ZVItemList> TakeRewards(Player& player, Which which) {
    std::vector<ZVItemList> items;
    auto& duels = player.Part<ZVRR_ThanSizeGetData>();
    auto& taken = duels._ScoreRewardHistory;
    for (const auto& reward : Rewards(ThanSizeRewardType::AccumReward)) {
        int wins = reward.WinQuantity;
        // Skips a threshold that isn't reached, was taken before or isn't chosen. With a _Score of
        // 5 and 3 in the history, rows for 3, 5 and 10 leave only 5.
        if (wins > duels._Score || std::ranges::count(taken, wins) || !which(wins)) continue;
        // Noted in the same pass that collects the items, so the next call can't give this
        // threshold again, whether it comes from Claim or from the mail.
        taken.push_back(wins);
        std::ranges::copy(ItemsOf(reward.GetItemDataEnumerable()), std::back_inserter(items));
    }
    return items;
}

static void MailRewards(World& world, Player& player) {
    MailWhatWasLeft(world, player, TakeRewards(player, [](int) { return true; }));
}

// A duel may go on over midnight: its key stays.
RENEWAL(Period::Day, [](World& world, Player& player) {
    auto& book = player.Part<ThanSizeBook>();
    auto& duels = player.Part<ZVRR_ThanSizeGetData>();
    int round = RoundOf(kCardDuelEvent);
    // Has to come before the reset below, because TakeRewards reads the score and the history that
    // the reset empties.
    if (round != book._Round || IsOver(kCardDuelEvent)) MailRewards(world, player);
    // Replaces the whole book, so the key goes too: a duel begun in an earlier round can't be
    // reported in this one.
    if (round != book._Round) book = {round}, duels = {};
    duels._DailyBattleUse = 0;
})

static ZVRR_ThanSizeBattleStart Begin(Player& player, const ZVR_ThanSizeBattleStart&) {
    constexpr int kDailyDuels = 5;
    RunningEvent(kCardDuelEvent);
    int& used = player.Part<ZVRR_ThanSizeGetData>()._DailyBattleUse;
    if (used >= kDailyDuels) throw ServerError(kNotEnough);
    // Counted at the start and not at the report, so a duel that is given up still uses one of the
    // five.
    ++used;
    constexpr int kMost = std::numeric_limits<int>::max();
    // Stores the key and answers with it. It overwrites one that wasn't reported, so only the
    // latest duel can be.
    return {player.Part<ThanSizeBook>()._CompletionKey =
                Format("{0}-{1}", DrawNumber(0, kMost), DrawNumber(0, kMost))};
}

static ZVRR_ThanSizeBattleAns Report(RequestContext& context, Player& player,
                                     const ZVR_ThanSizeBattleAns& request) {
    constexpr int kRounds = 5;
    int mine = request._UserScore, theirs = request._EnemyScore;
    auto& key = player.Part<ThanSizeBook>()._CompletionKey;
    // Both scores share five rounds: 3 to 2 passes, 3 to 3 doesn't. Subtracting from kRounds,
    // after mine is known to be at most 5, can't overflow as a sum could. An empty stored key is
    // refused by itself, or an empty one in the request would match it.
    if (mine < 0 || theirs < 0 || mine > kRounds || theirs > kRounds - mine || key.empty() ||
        request._CompletionKey != key)
        throw ServerError(kBadRequest);
    // Used up before the result counts, so the same duel can't be reported twice, not even a lost
    // one.
    key.clear();
    if (mine < theirs) return {};
    if (mine > theirs) ++player.Part<ZVRR_ThanSizeGetData>()._Score;
    // This win may have reached a threshold after the renewal had already mailed the others.
    if (IsOver(kCardDuelEvent)) MailRewards(context.world, player);
    using enum ThanSizeRewardType;
    auto rewards = Rewards(mine > theirs ? BattleWonReward : BattleTieReward);
    // Here WinQuantity is compared with the player's score in this duel, not with all victories: 3
    // to 2 looks for the row with 3. Without such a row the answer is empty, but the victory stays
    // counted.
    auto reward = std::ranges::find(rewards, mine, &ThanSizeRewardDataModel::WinQuantity);
    if (reward == rewards.end()) return {};
    auto items = ItemsOf(reward->GetItemDataEnumerable()),
         bonus = ItemsOf(reward->GetBonusItemDataEnumerable());
    items.insert(items.end(), bonus.begin(), bonus.end());
    return Give(player, items);
}

static ZVRR_ThanSizeGetReward Claim(Player& player, const ZVR_ThanSizeGetReward& request) {
    using Kind = ThanSizePacket::GetRewardType;
    if (Kind(request._RewardType) != Kind::AccumReward) throw ServerError(kBadRequest);
    // _RewardId holds the number of victories that the reward asks for. One not reached, already
    // taken or unknown leaves the list empty and gets the same error.
    auto items = TakeRewards(player, [&](int wins) { return wins == request._RewardId; });
    if (items.empty()) throw ServerError(kNothingToClaim);
    return Give(player, items);
}

using Purpose = ThanSizePacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::GetThanSizeData, Kept<ZVRR_ThanSizeGetData, ZVR_ThanSizeGetData>},
                  {Purpose::StartThanSizeBattle, Begin},
                  {Purpose::GetThanSizeBattleAnswer, Report, BattleBehind(0)},
                  {Purpose::GetThanSizeReward, Claim})
