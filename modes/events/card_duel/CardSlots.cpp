/*
 * Moves, turns and marks the cards of the duel by starting tweens on their scene objects. A tween
 * runs on after the call that started it, so a follow-up step hangs either on its done function
 * or, in the routines, on a wait of the same length. The pool lends out flying cards in turn, and
 * the table's sides combine a card with a mark for winning or losing.
 */
#include "modes/events/card_duel/CardSlots.h"

#include "data/MonsterKeys.h"
#include "shell/Pictures.h"

// Takes twice the given seconds: with 0.15 it grows for 0.15 and shrinks for 0.15. It ends at
// scale 1, whatever the scale was before.
Routine Pulse(SceneObject& object, float size, float seconds) {
    Ref<SceneObject> mark(&object);
    Tween::Scale(*mark, Vec3{1, 1, 1} * size, seconds, {.ease = Ease::OutBack});
    co_await WaitSeconds(seconds);
    Tween::Scale(*mark, {1, 1, 1}, seconds);
    co_await WaitSeconds(seconds);
}

// ---------------------------------------------------------------- a card

void Slot_ThanSizeCard::SetCardData(const DuelCard& card) {
    ShowPicture(cardFrontImage, card.MonsterImageId);
}

void Slot_ThanSizeCard::MoveTo(Vec3 from, Vec3 to, float seconds, Ease ease, std::function<void()> done) {
    // An earlier tween must stop before the card is put at its start, or it could go on pulling
    // the card towards its old goal.
    Tween::Cancel(Holder());
    Holder().SetWorldPosition(from);
    Tween::Move(Holder(), to, seconds, {.ease = ease, .done = std::move(done)});
}

void Slot_ThanSizeCard::Rotate(Vec3 degrees, float seconds, std::function<void()> done, Ease ease) {
    Tween::Turn(Holder(), Quat::Euler(degrees), seconds, {.ease = ease, .done = std::move(done)});
}

void Slot_ThanSizeCard::Scale(Vec3 scale, float seconds, std::function<void()> done, Ease ease, float delay) {
    Tween::Scale(Holder(), scale, seconds, {.delay = delay, .ease = ease, .done = std::move(done)});
}

Routine Slot_ThanSizeCard::Flip(float seconds, std::function<void()> half) {
    Tween::Turn(Holder(), Quat::Euler({0, 90, 0}), seconds);
    co_await WaitSeconds(seconds);
    // Edge on, the card can't be seen, so the jump from 90 to -90 degrees goes unnoticed and the
    // second half turns on in the same direction. half is called without a check and must not be
    // empty.
    Holder().rotation = Quat::Euler({0, -90, 0});
    half();
    Tween::Turn(Holder(), {}, seconds);
    co_await WaitSeconds(seconds);
}

// The front card goes to the back and is handed out: A, B, C becomes B, C, A and gives A. An empty
// pool makes at throw, which is why MoveACard checks first.
Slot_ThanSizeCard& UnUsedCardPool::GetACard() {
    cards.push_back(cards.at(0));
    cards.pop_front();
    return *cards.back();
}

Ref<Slot_ThanSizeCard> UnUsedCardPool::MoveACard(Vec3 from, Vec3 to, float seconds) {
    if (cards.empty()) return {};
    Ref<Slot_ThanSizeCard> card = GetACard();
    card->SetActive(true);
    card->SetCardBackEnabled(true);
    // The function holds its own reference to the card, since it runs after this method has
    // returned.
    card->MoveTo(from, to, seconds, Ease::OutCubic, [card] { card->SetActive(false); });
    return card;
}

void DuelCardSlot::SetCardData(const DuelCard& card) {
    cardSlot->SetCardData(card);
    ShowPicture(armsImage, ClassIconKey(card.ArmsId));
    ShowPicture(rarityImage, RarityIconKey(card.RarityId));
}

void DuelCardSlot::SetFaceUp(bool faceUp) {
    // The signs of class and rarity are hidden along with the front, as they would give the card
    // away.
    cardSlot->SetCardBackEnabled(!faceUp);
    armsImage->SetActive(faceUp);
    rarityImage->SetActive(faceUp);
}

void Slot_ThanSizeHandCard::SetSelected(bool selected) {
    isSelected = selected;
    selectedObject->SetActive(selected);
}

// ---------------------------------------------------------------- the table

void Slot_ThanSizeTableSide::Clear() {
    for (SceneObject* object : {&card->Holder(), winGroup.Get(), loseGroup.Get()}) object->SetActive(false);
}

void Slot_ThanSizeTableSide::Play(const DuelCard& played) {
    card->SetCardData(played);
    card->SetFaceUp(true);
    card->SetActive(true);
}

void Slot_ThanSizeTableSide::ShowMark(SceneObject& shown, SceneObject& hidden) {
    // The other mark goes first, so a side doesn't show both.
    hidden.SetActive(false);
    shown.SetActive(true);
    StartRoutine(Pulse(shown, 1.5f, 0.15f));
}

COMPONENTS(Slot_ThanSizeCard, DuelCardSlot, Slot_ThanSizeHandCard, Slot_ThanSizeTableSide)
