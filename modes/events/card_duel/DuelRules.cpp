/*
 * Decides rounds and whole duels from the cards and scores alone, apart from the class ring and
 * the reward table, which it looks up. A round is settled by class first and by rarity after that;
 * the rounds won make up the scores, from which the result and the rewards follow. The deck moves
 * each drawn card to a second list, so none is drawn twice.
 */
#include "modes/events/card_duel/DuelRules.h"

#include "battle/flow/BattleReport.h"
#include "data/WeaponClass.h"
#include "engine/core/Random.h"

ArmsCompareResult CompareTable::CompareArms(int opponentArms, int playerArms) {
    using enum ArmsCompareResult;
    int opponentBeats = WeaponClass::BeatenBy(opponentArms), playerBeats = WeaponClass::BeatenBy(playerArms);
    // A class that beats none gives 0 and has no part in the ring, so even two equal ones are
    // NoContact here.
    if (!opponentBeats || !playerBeats) return NoContact;
    return opponentArms == playerArms    ? Equals
           : opponentBeats == playerArms ? PlayerLose
           : playerBeats == opponentArms ? PlayerWin
                                         : NoContact;
}

RarityCompareResult CompareTable::CompareRarity(int opponentRarity, int playerRarity) {
    using enum RarityCompareResult;
    return playerRarity == opponentRarity ? Equals : playerRarity > opponentRarity ? PlayerWin : PlayerLose;
}

RoundResult CompareTable::Compare(const DuelCard& opponent, const DuelCard& player) {
    auto arms = CompareArms(opponent.ArmsId, player.ArmsId);
    if (arms == ArmsCompareResult::PlayerWin) return RoundResult::PlayerWin;
    if (arms == ArmsCompareResult::PlayerLose) return RoundResult::PlayerLose;
    // Reached for equal classes as well as for those without contact. Rarity 4 against the
    // opponent's 3 then wins, and 3 against 3 is a tie.
    auto rarity = CompareRarity(opponent.RarityId, player.RarityId);
    return rarity == RarityCompareResult::Equals      ? RoundResult::Tie
           : rarity == RarityCompareResult::PlayerWin ? RoundResult::PlayerWin
                                                      : RoundResult::PlayerLose;
}

// Mixes only the cards still to be drawn; those in usedDecks stay there.
void CardDeck::Shuffle() { Random::Shared().Shuffle(_cards); }

std::optional<DuelCard> CardDeck::GetOneCard() {
    if (_cards.empty()) return {};
    usedDecks.push_back(_cards.back());
    _cards.pop_back();
    // Read from usedDecks because the card has already left _cards.
    return usedDecks.back();
}

std::optional<size_t> OpponentHandCards::GetSlotWithCard() const {
    auto slot = std::ranges::find_if(cards, [](const auto& card) { return card.has_value(); });
    return slot == cards.end() ? std::nullopt : std::optional(size_t(slot - cards.begin()));
}

DuelResult ResultOfDuel(int playerScore, int opponentScore) {
    // Must come before the comparison, which would call five wins a plain Victory. 3 to 1 is a
    // Victory, 2 to 2 a Tie.
    return playerScore == kDuelRounds     ? DuelResult::PerfectVictory
           : playerScore > opponentScore  ? DuelResult::Victory
           : playerScore == opponentScore ? DuelResult::Tie
                                          : DuelResult::Failed;
}

DuelRewards RewardsOfDuel(int activityId, int playerScore, int opponentScore) {
    if (playerScore < opponentScore) return {};
    using enum ThanSizeRewardType;
    int type = int(playerScore > opponentScore ? BattleWonReward : BattleTieReward);
    // The row must match both kind and number of wins: 3 to 1 looks for a won row with 3. A
    // perfect duel has no kind of its own and is found as a won row with 5. Without a match the
    // rewards are empty.
    for (const auto& row : SelectThanSizeReward(activityId))
        if (row.RewardType == type && row.WinQuantity == playerScore)
            return {Filled(row.GetItemDataEnumerable()), Filled(row.GetBonusItemDataEnumerable())};
    return {};
}
