/*
 * Plays a card duel from the shuffle to the handover to the result page. GamePrepare sets the
 * table and shuffles, StartGame fetches the key from the server, and PlayRounds then deals, lets
 * the opponent and the player put down a card in turn, compares them and counts. The cards that
 * count are data in cardDeck, _opponentCards, _playerCards, _theirs and _played; the flying cards
 * and the deck images only illustrate them. Clicks reach the running round through _choosing and
 * _played, while hasPrepared, hasStarted and isPreparing decide what the buttons may do. The score
 * is sent before the last comparison is shown, and EndsGame waits for the reply.
 */
#include "modes/events/card_duel/ThanSizeGamePage.h"

#include "battle/flow/BattleReport.h"
#include "engine/core/Random.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"
#include "modes/events/NewActivitySystem.h"
#include "modes/events/card_duel/ThanSizeGameResultPage.h"

static constexpr float kDealCardTime = 0.25f, kFlipCardTime = 0.25f;
static constexpr int kStart = 40211_text, kPlay = 40212_text;

void Audio::Play() const {
    // Without clips the sound is silent, and no index is drawn for an empty list.
    if (!clips.empty())
        AudioManager::PlaySoundEffect(clips[size_t(Random::Shared().Range(0, int(clips.size())))]);
}

void ThanSizeGamePage::Initialize() {
    // The button remembers its slot number, which is also the index of its card in _playerCards.
    for (size_t i = 0; i < playerHandCards.size(); ++i)
        playerHandCards[i]->CardButton()->onClick.Add([this, i] { OnHandCardClicked(i); });
    poolHandle.cards.assign(unUsedCards.begin(), unUsedCards.end());
    playerHeadIcon->SetSlotAsync(User());
}

void ThanSizeGamePage::SetPlayButton(int captionId, bool interactable) {
    playCardsButtonText->SetText(Text(captionId));
    playCardsButton->SetInteractable(interactable);
}

// Cards are reused, and an earlier flight may have left one turned or scaled, so both are reset
// here. The position is not: callers set it with the start of their MoveTo.
Slot_ThanSizeCard& ThanSizeGamePage::GetACard(bool back) {
    Slot_ThanSizeCard& card = poolHandle.GetACard();
    card.SetActive(true);
    card.SetCardBackEnabled(back);
    card.Holder().rotation = {};
    card.Holder().scale = {1, 1, 1};
    return card;
}

// ---------------------------------------------------------------- before the game

void ThanSizeGamePage::PrepareGame() {
    // A prepared table is kept. Otherwise running routines are stopped first, so that two
    // preparations can't move the same cards.
    if (hasPrepared) return;
    StopAllRoutines();
    StartRoutine(GamePrepare());
}

// Clears what an earlier game left and builds a new deck, so the event must have been set before.
// hasPrepared turns true at the very end; until then StartGame does nothing and the button stays
// disabled.
Routine ThanSizeGamePage::GamePrepare() {
    hasStarted = false, isPreparing = true;
    SetPlayButton(kStart, false);
    gameTitleObject->SetActive(true);
    scoreboardGroup->SetActive(false);
    currentRoundText->SetActive(false);
    for (const auto& card : unUsedCards) card->SetActive(false);
    for (const auto& card : opponentHandCards) card->SetActive(false);
    for (const auto& card : playerHandCards) card->SetActive(false), card->SetSelected(false);
    ClearTable();
    SetScore(0, 0);
    cardDeck = CardDeck(SelectThanSizeDeckCard(activityData.ThanSizeActivityId));
    // This is the shuffle that decides the cards. The three passes of ShuffleDeck below are a show
    // and change neither the order nor the chances.
    cardDeck.Shuffle();
    co_await FillDeck();
    for (int pass = 0; pass < 3; ++pass) co_await ShuffleDeck();
    co_await WaitSeconds(0.5f);
    hasPrepared = true, isPreparing = false;
    SetPlayButton(kStart, true);
}

Routine ThanSizeGamePage::FillDeck() {
    // DealCards slides the emptied deck away and hides it, so it has to be brought back for the
    // next game.
    dummyDeckCardsRoot->SetWorldPosition(tablePoint->WorldPosition());
    dummyDeckCardsRoot->SetActive(true);
    for (const auto& image : dummyDeckCardImages) image->SetActive(false);
    co_await NextFrame();
    fillDeckSfx.Play();
    for (const auto& image : dummyDeckCardImages) {
        Slot_ThanSizeCard& card = GetACard(true);
        // The next card leaves every 0.05 seconds although a flight is given 0.1: halfway through
        // its time the flying card is hidden and the still image takes its place. A deck of 20
        // images is filled in about a second.
        card.MoveTo(fillCardStartPoint->WorldPosition(), image->Holder().WorldPosition(), 0.1f,
                    Ease::OutCubic);
        co_await WaitSeconds(0.05f);
        card.SetActive(false);
        image->SetActive(true);
    }
}

// Ten cards are lifted from anywhere in the deck and come down on top.
Routine ThanSizeGamePage::ShuffleDeck() {
    constexpr float kMove = 0.075f, kWait = 0.08f;
    constexpr Vec3 kUp{0, 1.7f, 0};
    // Thirty images give first = 20, so places 20 to 29 are the top ones. With six images first is
    // 0 and all places count as top.
    size_t count = dummyDeckCardImages.size(), first = count - std::min<size_t>(10, count);
    std::vector<Ref<Slot_ThanSizeCard>> lifted;
    for (size_t i = first; i < count; ++i) {
        // The same image may be drawn twice; then two cards rise from one spot, and the number of
        // lifted cards still matches the number of top places.
        UIImage& image = *dummyDeckCardImages[size_t(Random::Shared().Range(0, int(count)))];
        Vec3 from = image.Holder().WorldPosition();
        lifted.push_back(&GetACard(true));
        lifted.back()->MoveTo(from, from + kUp, kMove, Ease::Linear);
        image.SetEnabled(false);
    }
    shuffleDeckSfx.Play();
    co_await WaitSeconds(0.1f);
    // The images hidden above return, while those of the top places are switched off, so the gap
    // in the deck is now where the lifted cards will land.
    for (size_t i = 0; i < count; ++i) {
        dummyDeckCardImages[i]->SetEnabled(true);
        dummyDeckCardImages[i]->SetActive(i < first);
    }
    // Two legs: across to a point above the top places, then straight down. Each wait is slightly
    // longer than the move, 0.08 against 0.075 seconds, because the second leg starts from where
    // the cards are then.
    for (Vec3 height : {kUp, Vec3()}) {
        for (size_t i = 0; i < lifted.size(); ++i)
            lifted[i]->MoveTo(lifted[i]->Holder().WorldPosition(),
                              dummyDeckCardImages[first + i]->Holder().WorldPosition() + height, kMove,
                              Ease::Linear);
        co_await WaitSeconds(kWait);
    }
    for (const auto& card : lifted) card->SetActive(false);
    for (const auto& image : dummyDeckCardImages) image->SetActive(true);
    co_await WaitSeconds(kWait);
}

Task<> ThanSizeGamePage::StartGame() {
    // Preparing takes several waits, so this call ends on the next line and a later one has to
    // begin the game.
    if (!hasPrepared && !isPreparing) PrepareGame();
    // hasStarted is set before the request goes out, so a second call during the wait ends here
    // instead of starting another battle. An error sets it back to false, and the prepared game
    // can be tried again.
    if (!hasPrepared || std::exchange(hasStarted, true)) co_return;
    Answer<ZVRR_ThanSizeBattleStart> answer;
    co_await System<NewActivitySystem>()->SendStartThanSizeBattleAsync(answer.Taken());
    if (!Alive()) co_return;
    hasStarted = answer.error == 0;
    if (!hasStarted) co_return;
    // Must be in place before the rounds begin, since TellScore sends it back with the score.
    SetCompletionKey(answer.data->_CompletionKey);
    StartRoutine(PlayRounds());
}

// ---------------------------------------------------------------- the game

Routine ThanSizeGamePage::PlayRounds() {
    constexpr int kRound = 40214;
    SetPlayButton(kPlay, false);
    gameTitleObject->SetActive(false);
    scoreboardGroup->SetActive(true);
    SetScoreBoard();
    currentRoundText->SetActive(true);
    currentRoundText->SetText(Format(Text(kRound), 1));
    co_await DealCards();
    for (int round = 1; round <= kDuelRounds; ++round) {
        if (round > 1) {
            currentRoundText->SetText(Format(Text(kRound), round));
            StartRoutine(Pulse(currentRoundText->Holder(), 1.3f, 0.25f));
        }
        // DealCards may have dealt fewer pairs than there are rounds: six cards make three pairs,
        // and the rounds after them are skipped.
        if (!_opponentCards.GetSlotWithCard()) continue;  // a deck of fewer than ten cards
        co_await OpponentPlayCards();
        co_await PlayerPlayCards();
        // An empty opponent's hand means both last cards are down. The score has to be sent before
        // CompareSides, which raises the counters: TellScore adds this round itself and would
        // otherwise count it twice.
        if (!_opponentCards.GetSlotWithCard()) _told = TellScore();
        co_await CompareSides(*_theirs, *_played);
        co_await WaitSeconds(1);
        ClearTable();
    }
    EndsGame();
}

Routine ThanSizeGamePage::DealCards() {
    _opponentCards.cards.clear(), _playerCards.clear();
    for (size_t i = 0; i < std::min(opponentHandCards.size(), playerHandCards.size()); ++i) {
        // Cards are dealt in pairs, the opponent's first. From seven cards come three pairs; the
        // seventh is drawn but, without a partner, goes into neither hand.
        auto theirs = cardDeck.GetOneCard(), mine = cardDeck.GetOneCard();
        if (!theirs || !mine) break;
        co_await DealCard(opponentHandCards[i]->Holder());
        opponentHandCards[i]->SetCardData(*theirs);
        opponentHandCards[i]->SetCardBackEnabled(true);
        _opponentCards.cards.push_back(theirs);
        co_await DealCard(playerHandCards[i]->Holder());
        playerHandCards[i]->SetCardData(*mine);
        playerHandCards[i]->SetFaceUp(false);
        _playerCards.push_back(*mine);
    }
    for (size_t i = 0; i < _playerCards.size(); ++i) {
        Slot_ThanSizeHandCard& card = *playerHandCards[i];
        // The flips are started without waiting for them, 0.1 seconds apart, so they overlap and
        // run through the hand like a wave. The half second afterwards lets the last one finish.
        StartRoutine(card.CardSlot().Flip(kFlipCardTime, [&card] { card.SetFaceUp(true); }));
        revealCardSfx.Play();
        co_await WaitSeconds(0.1f);
    }
    co_await WaitSeconds(0.5f);
    Tween::Move(*dummyDeckCardsRoot, fillCardStartPoint->WorldPosition(), 0.25f);
    deckRemoveSfx.Play();
    co_await WaitSeconds(0.5f);
    dummyDeckCardsRoot->SetActive(false);
}

// The top card of the deck goes to a place in a hand.
Routine ThanSizeGamePage::DealCard(SceneObject& place) {
    Ref<SceneObject> slot(&place);
    // Images are stored from the bottom, so searching backwards finds the topmost one still
    // visible. If none is left, the card is dealt all the same.
    auto top = std::find_if(dummyDeckCardImages.rbegin(), dummyDeckCardImages.rend(),
                            [](const auto& image) { return image->Holder().ActiveSelf(); });
    if (top != dummyDeckCardImages.rend()) (*top)->SetActive(false);
    auto card = poolHandle.MoveACard(tablePoint->WorldPosition(), slot->WorldPosition(), kDealCardTime);
    card->Holder().scale = {1, 1, 1};
    card->Scale(slot->scale, kDealCardTime);
    dealCardSfx.Play();
    co_await WaitSeconds(kDealCardTime);
    // The card in the hand appears when the flying one has arrived, not before.
    slot->SetActive(true);
}

Routine ThanSizeGamePage::OpponentPlayCards() {
    // PlayRounds has checked that a card is left; value() would throw without one.
    size_t slot = _opponentCards.GetSlotWithCard().value();
    // The slot is emptied but not removed, so the other cards keep the index they share with
    // opponentHandCards.
    _theirs = std::exchange(_opponentCards.cards[slot], {});
    co_await PlayCard(opponentHandCards[slot]->Holder(), *_theirs, false, *opponentTableSide);
    co_await WaitSeconds(0.5f);
}

// Opens the player's turn and sleeps until OnPlayButtonClicked has filled _played. The old choice
// is dropped first, or the wait would end at once with the last round's card.
Routine ThanSizeGamePage::PlayerPlayCards() {
    _played.reset();
    _choosing = true;
    for (const auto& card : playerHandCards) card->CardButton()->SetInteractable(true);
    co_await WaitUntil([this] { return _played.has_value(); });
    for (const auto& card : playerHandCards) card->CardButton()->SetInteractable(false);
    playCardsButton->SetInteractable(false);
    // The chosen card is still selected here: _played is filled from the selected slot, and
    // _choosing is false by then, so clicks can't change the selection. It is deselected now so
    // that the next turn starts with none.
    auto chosen = std::ranges::find_if(playerHandCards, [](const auto& card) { return card->IsSelected(); });
    (*chosen)->SetSelected(false);
    co_await PlayCard((*chosen)->Holder(), *_played, true, *playerTableSide);
}

// A flying card stands in for the one in the hand, which vanishes as the flight begins, and gives
// way to the card on the table at the end. The opponent's flies face down and is turned after
// landing; the player's is open from the start.
Routine ThanSizeGamePage::PlayCard(SceneObject& hand, const DuelCard& played, bool faceUp,
                                   Slot_ThanSizeTableSide& side) {
    constexpr float kFlight = 0.5f;
    Ref<SceneObject> slot(&hand);
    Slot_ThanSizeCard& card = GetACard(!faceUp);
    card.SetCardData(played);
    slot->SetActive(false);
    card.Holder().scale = slot->scale;
    card.MoveTo(slot->WorldPosition(), side.Holder().WorldPosition(), kFlight, Ease::OutQuart);
    card.Scale({1, 1, 1}, kFlight);
    cardPlaySfx.Play();
    co_await WaitSeconds(kFlight);
    if (!faceUp) {
        revealCardSfx.Play();
        co_await card.Flip(kFlipCardTime, [&card] { card.SetCardBackEnabled(false); });
        co_await WaitSeconds(0.25f);
    }
    card.SetActive(false);
    side.Play(played);
}

// ---------------------------------------------------------------- who wins the round

Routine ThanSizeGamePage::CompareSides(const DuelCard& opponent, const DuelCard& player) {
    // This result alone decides the round. The two comparisons below just choose the marks that
    // explain it.
    RoundResult result = CompareTable::Compare(opponent, player);
    auto arms = CompareTable::CompareArms(opponent.ArmsId, player.ArmsId);
    auto rarity = CompareTable::CompareRarity(opponent.RarityId, player.RarityId);
    co_await WaitSeconds(0.5f);
    // Rarity is shown when the arms settle nothing. If the arms have no contact and the player
    // loses on rarity, the no-contact mark comes first, then the win mark turned by 180 degrees.
    bool undecided = arms == ArmsCompareResult::Equals || arms == ArmsCompareResult::NoContact;
    co_await ShowMark(*compareResultArmsImage, armsResultSfx,
                      arms == ArmsCompareResult::Equals      ? equalsSprite
                      : arms == ArmsCompareResult::NoContact ? noContactSprite
                                                             : topWinSprite,
                      arms == ArmsCompareResult::PlayerLose);
    if (undecided)
        co_await ShowMark(*compareResultRarityImage, rarityResultSfx,
                          rarity == RarityCompareResult::Equals ? equalsSprite : topWinSprite,
                          rarity == RarityCompareResult::PlayerLose);
    co_await SetRoundResult(result);
}

Routine ThanSizeGamePage::ShowMark(UIImage& mark, const Audio& sound, std::shared_ptr<Sprite> sprite,
                                   bool turned) {
    mark.SetSprite(std::move(sprite));
    mark.Holder().rotation = Quat::Euler({0, 0, turned ? 180.0f : 0});
    mark.SetActive(true);
    sound.Play();
    co_await Pulse(mark.Holder(), 1.5f, 0.15f);
    co_await WaitSeconds(0.25f);
}

// The scoreboard comes to the middle, counts, and goes back.
Routine ThanSizeGamePage::SetRoundResult(RoundResult result) {
    constexpr float kMove = 0.3f;
    roundResultSfx.Play();
    // A tie leaves both scores alone, so the scoreboard doesn't move either.
    if (result == RoundResult::Tie) {
        SetCompareResultTieObject(true);
        co_await Pulse(*gameResultTieObject, 1.5f, 0.25f);
        co_return;
    }
    bool won = result == RoundResult::PlayerWin;
    won ? playerTableSide->SetWin() : playerTableSide->SetLose();
    won ? opponentTableSide->SetLose() : opponentTableSide->SetWin();
    // The counter rises now, but the board shows the old score until it has reached the middle, so
    // that the player sees it change.
    ++(won ? playerScore : opponentScore);
    co_await WaitSeconds(0.5f);
    auto move = [&](const Audio& sound, Vec3 place, float size, float from, float to) {
        sound.Play();
        Tween::MoveLocal(*scoreboardGroup, place, kMove);
        Tween::Scale(*scoreboardGroup, Vec3{1, 1, 1} * size, kMove);
        Tween::Value(maskImage->Holder(), from, to, kMove,
                     [this](float darkness) { OnColorUpdated(darkness); });
    };
    // In its frame, which stays at home when the window changes its shape.
    SceneObject& frame = *scoreboardGroup->Parent();
    // Read before the first move, as the way back needs the place the board started from.
    Vec3 home = scoreboardGroup->position;
    // MoveLocal takes a position within the parent, so the page's own world position is converted
    // into the frame's space first.
    move(scoreboardFadeInSfx, frame.WorldMatrix().Inverse().Point(Holder().WorldPosition()), 1.25f, 0, 0.5f);
    co_await WaitSeconds(kMove + 0.5f);
    SetScoreBoard();
    scoreboardChangedSfx.Play();
    co_await WaitSeconds(0.5f);
    move(scoreboardFadeOutSfx, home, 1, 0.5f, 0);
    co_await WaitSeconds(won ? 0.3f : 0.5f);
}

void ThanSizeGamePage::SetScoreBoard() {
    scoreboardText->SetText(Format("{0}:{1}", playerScore, opponentScore));
}

void ThanSizeGamePage::ClearTable() {
    opponentTableSide->Clear();
    playerTableSide->Clear();
    SetCompareResultTieObject(false);
    compareResultArmsImage->SetActive(false);
    compareResultRarityImage->SetActive(false);
}

// With the last cards the game is decided, and nobody loses it by leaving while they are compared.
Task<bool> ThanSizeGamePage::TellScore() {
    RoundResult last = CompareTable::Compare(*_theirs, *_played);
    co_return co_await System<NewActivitySystem>()->SendGetThanSizeBattleAnswer(
        completionKey, playerScore + (last == RoundResult::PlayerWin),
        opponentScore + (last == RoundResult::PlayerLose), {});
}

Task<> ThanSizeGamePage::EndsGame() {
    // From here on the close button leaves without a question, and StartGame would prepare a new
    // game.
    hasPrepared = hasStarted = isPreparing = false;
    auto events = System<NewActivitySystem>();
    auto [rewards, bonus] = RewardsOfDuel(activityData.ThanSizeActivityId, playerScore, opponentScore);
    // Result, score and rewards are collected before the wait, so that what follows a successful
    // reply no longer needs this page, which the player may have left meanwhile.
    ThanSizeGameResultPage::PageConfig config{activityData, ResultOfDuel(playerScore, opponentScore),
                                              Format("{0}:{1}", playerScore, opponentScore), rewards, bonus};
    // Without any round played there is no reply to wait for, and a refused score has no result to
    // show; both just leave. The exchange also empties _told, which would otherwise still count as
    // a sent score in the next game.
    if (!_told || !co_await std::exchange(_told, {})) {
        if (Alive()) Leave();
        co_return;
    }
    config.fightChances = events->GetThanSizeDailyBattleRemain();
    config.fightAgainButtonEnabled = config.fightChances > 0;
    co_await ThanSizeGameResultPage::Open(config);
}

// ---------------------------------------------------------------- what the player does

void ThanSizeGamePage::OnHandCardClicked(size_t slot) {
    if (!_choosing) return;
    bool selects = !playerHandCards[slot]->IsSelected();
    // At most one card is selected. With card 2 selected, a click on 4 moves the selection there;
    // another click on 4 clears it and disables the play button.
    for (size_t i = 0; i < playerHandCards.size(); ++i) playerHandCards[i]->SetSelected(selects && i == slot);
    cardSelectSfx.Play();
    playCardsButton->SetInteractable(selects);
}

// One button with two tasks: before the game it asks for the start, during the game it plays the
// selected card. In a game it is enabled just while a card is selected, which PlayerPlayCards
// relies on.
Task<> ThanSizeGamePage::OnPlayButtonClicked() {
    cardPlayButtonSfx.Play();
    if (!hasStarted)
        co_return co_await System<NewActivitySystem>()->StartThanSizeGame(activityData.ThanSizeActivityId);
    // Closes the turn at the first press, so a second one can't replace the card.
    if (!std::exchange(_choosing, false)) co_return;
    for (size_t i = 0; i < _playerCards.size(); ++i)
        if (playerHandCards[i]->IsSelected()) _played = _playerCards[i];
}

void ThanSizeGamePage::OnCloseButtonClicked() {
    constexpr int kLeave = 152, kLoses = 40210, kConfirm = 9903;
    // The warning is for a running game whose score hasn't been sent. Once TellScore has begun,
    // leaving no longer costs the game.
    if (!hasStarted || _told) return Leave();
    GameApplication::Instance()->OpenOKCancelPop(Text(kLoses), Text(kLeave), Text(kConfirm),
                                                 [self = Ref<ThanSizeGamePage>(this)] {
                                                     if (self) self->Leave();
                                                 });
}

void ThanSizeGamePage::Leave() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(ThanSizeGamePage)
