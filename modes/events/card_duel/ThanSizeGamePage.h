// A card duel, from the shuffle to the last round. The server gives a key for it and in return for the score
// what it earned; everything between is played here.
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "engine/audio/AudioClip.h"
#include "engine/ui/UIText.h"
#include "framework/Names.h"
#include "framework/ui/UIBase.h"
#include "modes/events/card_duel/CardSlots.h"

// One sound out of several, so that what is heard often doesn't tire.
struct Audio {
    std::vector<std::shared_ptr<AudioClip>> clips;
    void Play() const;
    RECORD(Audio, field(clips))
};

class ThanSizeGamePage : public UIPageBase {
    PANEL(ThanSizeGamePage, UIPageBase, field(gameTitleObject), field(maskImage), field(scoreboardGroup),
          field(scoreboardText), field(playerHeadIcon), field(currentRoundText), field(fillCardStartPoint),
          field(tablePoint), field(topWinSprite), field(noContactSprite), field(equalsSprite),
          field(opponentTableSide), field(playerTableSide), field(gameResultTieObject),
          field(compareResultArmsImage), field(compareResultRarityImage), field(opponentHandCards),
          field(playerHandCards), field(playCardsButton), field(playCardsButtonText),
          field(dummyDeckCardsRoot), field(dummyDeckCardImages), field(unUsedCards), field(fillDeckSfx),
          field(shuffleDeckSfx), field(dealCardSfx), field(revealCardSfx), field(deckRemoveSfx),
          field(cardPlaySfx), field(armsResultSfx), field(rarityResultSfx), field(roundResultSfx),
          field(scoreboardFadeInSfx), field(scoreboardChangedSfx), field(scoreboardFadeOutSfx),
          field(cardPlayButtonSfx), field(cardSelectSfx), action(OnPlayButtonClicked),
          action(OnCloseButtonClicked))

public:
    // The event whose deck is played. Once for each page.
    void SetThanSizeActivityData(const MainActivityDataModel& event) { activityData = event; }
    void PrepareGame();
    // Begins a game that is prepared, or prepares the next one.
    Task<> StartGame();
    // What the server gave for this game, and wants back with its score.
    void SetCompletionKey(std::string key) { completionKey = std::move(key); }
    void SetScore(int player, int opponent) { playerScore = player, opponentScore = opponent; }
    void SetCompareResultTieObject(bool shown) { gameResultTieObject->SetActive(shown); }
    void OnColorUpdated(float darkness) { maskImage->SetAlpha(darkness); }

protected:
    void Initialize() override;

private:
    // ---- before the game
    Routine GamePrepare();
    Routine FillDeck();
    Routine ShuffleDeck();
    // One of those that fly about; they take turns.
    Slot_ThanSizeCard& GetACard(bool back);

    // ---- the game
    Routine PlayRounds();
    Routine DealCards();
    Routine DealCard(SceneObject& place);
    Routine OpponentPlayCards();
    Routine PlayerPlayCards();
    // From a hand to the table.
    Routine PlayCard(SceneObject& hand, const DuelCard& card, bool faceUp, Slot_ThanSizeTableSide& side);
    Routine CompareSides(const DuelCard& opponent, const DuelCard& player);
    Routine ShowMark(UIImage& mark, const Audio& sound, std::shared_ptr<Sprite> sprite, bool turned);
    Routine SetRoundResult(RoundResult result);
    void SetScoreBoard();
    void ClearTable();
    Task<bool> TellScore();
    Task<> EndsGame();

    void OnHandCardClicked(size_t slot);
    void SetPlayButton(int captionId, bool interactable);
    Task<> OnPlayButtonClicked();
    void OnCloseButtonClicked();
    void Leave();

    Ref<SceneObject> gameTitleObject, scoreboardGroup, fillCardStartPoint, tablePoint, gameResultTieObject,
        dummyDeckCardsRoot;
    Ref<UIImage> maskImage, compareResultArmsImage, compareResultRarityImage;
    Ref<UIText> scoreboardText, currentRoundText, playCardsButtonText;
    Ref<Slot_HeadIcon> playerHeadIcon;
    std::shared_ptr<Sprite> topWinSprite, noContactSprite, equalsSprite;  // the first points to the loser
    Ref<Slot_ThanSizeTableSide> opponentTableSide, playerTableSide;
    std::vector<Ref<Slot_ThanSizeCard>> opponentHandCards, unUsedCards;
    std::vector<Ref<Slot_ThanSizeHandCard>> playerHandCards;
    Ref<UIButton> playCardsButton;
    std::vector<Ref<UIImage>> dummyDeckCardImages;  // from the bottom
    Audio fillDeckSfx, shuffleDeckSfx, dealCardSfx, revealCardSfx, deckRemoveSfx, cardPlaySfx, armsResultSfx,
        rarityResultSfx, roundResultSfx, scoreboardFadeInSfx, scoreboardChangedSfx, scoreboardFadeOutSfx,
        cardPlayButtonSfx, cardSelectSfx;

    MainActivityDataModel activityData;
    CardDeck cardDeck;
    OpponentHandCards _opponentCards;
    std::vector<DuelCard> _playerCards;  // as they were dealt, slot by slot
    std::optional<DuelCard> _played;     // by the player, in this round
    std::optional<DuelCard> _theirs;     // and by the opponent
    UnUsedCardPool poolHandle;
    int opponentScore = 0, playerScore = 0;
    Task<bool> _told;  // whether the server has taken the score; none before the game is decided
    std::string completionKey;
    bool hasPrepared = false, hasStarted = false, isPreparing = false;
    bool _choosing = false;  // the player's turn
};
