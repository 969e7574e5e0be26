// The rules of the card duel: five cards for each side, and one from each in every round. What weapons don't
// decide, rarity does. All results are the player's.
#pragma once

#include <optional>

#include "data/tables/Events.h"

using DuelCard = ThanSizeDeckCardDataModel;

enum class ArmsCompareResult { PlayerLose, PlayerWin, Equals, NoContact };
enum class RarityCompareResult { PlayerLose, PlayerWin, Equals };
enum class RoundResult { PlayerLose, PlayerWin, Tie };
enum class DuelResult { Victory, PerfectVictory, Tie, Failed };

struct CompareTable {
    // Each class of monsters beats one other, round in a ring.
    static ArmsCompareResult CompareArms(int opponentArms, int playerArms);
    static RarityCompareResult CompareRarity(int opponentRarity, int playerRarity);
    static RoundResult Compare(const DuelCard& opponent, const DuelCard& player);
};

class CardDeck {
public:
    explicit CardDeck(RowsOf<DuelCard> cards = {}) : _cards(std::move(cards)) {}
    void Shuffle();
    // None when all have been drawn.
    std::optional<DuelCard> GetOneCard();
    bool IsCardDeckEmpty() const { return _cards.empty(); }
    RowsOf<DuelCard> usedDecks;  // drawn so far, the last one last

private:
    RowsOf<DuelCard> _cards;  // the last is drawn next
};

// The cards of one who has no choice to make, place by place, and plays them as they were dealt.
struct OpponentHandCards {
    std::vector<std::optional<DuelCard>> cards;
    // The first place that still holds one; none: all have been played.
    std::optional<size_t> GetSlotWithCard() const;
};

constexpr int kDuelRounds = 5;
DuelResult ResultOfDuel(int playerScore, int opponentScore);
// What it pays; the server gives the same.
struct DuelRewards {
    RewardItems rewards, bonus;
};
DuelRewards RewardsOfDuel(int activityId, int playerScore, int opponentScore);
