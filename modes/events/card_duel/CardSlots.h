// The cards of the card duel, as its page moves them about.
#pragma once

#include <deque>

#include "engine/scene/Tween.h"
#include "engine/ui/UISelectable.h"
#include "modes/events/card_duel/DuelRules.h"

// A card that can lie on its face.
class Slot_ThanSizeCard : public Component {
    PANEL(Slot_ThanSizeCard, Component, field(cardBack), field(cardFrontImage))

public:
    void SetCardData(const DuelCard& card);
    void SetCardBackEnabled(bool shown) { cardBack->SetActive(shown); }
    // Places are those in the world, angles in degrees. `done` runs once it has come there.
    void MoveTo(Vec3 from, Vec3 to, float seconds, Ease ease, std::function<void()> done = {});
    void Rotate(Vec3 degrees, float seconds, std::function<void()> done = {}, Ease ease = Ease::Linear);
    void Scale(Vec3 scale, float seconds, std::function<void()> done = {}, Ease ease = Ease::Linear,
               float delay = 0);
    // Each half takes so long. Between them, when the card stands on its edge, it may change its side.
    Routine Flip(float seconds, std::function<void()> half);

private:
    Ref<SceneObject> cardBack;
    Ref<UIImage> cardFrontImage;
};

// The cards that fly about. They take turns, so none is made during a game.
struct UnUsedCardPool {
    std::deque<Ref<Slot_ThanSizeCard>> cards;
    Slot_ThanSizeCard& GetACard();
    // One of them, with its back up, which is gone when it has come there. None is left to fly: none.
    Ref<Slot_ThanSizeCard> MoveACard(Vec3 from, Vec3 to, float seconds);
};

// A card with the signs of its class and its rarity.
class DuelCardSlot : public Component {
    PANEL(DuelCardSlot, Component, field(cardSlot), field(armsImage), field(rarityImage))

public:
    void SetCardData(const DuelCard& card);
    void SetFaceUp(bool faceUp);
    Slot_ThanSizeCard& CardSlot() const { return *cardSlot; }

private:
    Ref<Slot_ThanSizeCard> cardSlot;
    Ref<UIImage> armsImage, rarityImage;
};

// One in the player's hand.
class Slot_ThanSizeHandCard : public DuelCardSlot {
    PANEL(Slot_ThanSizeHandCard, DuelCardSlot, field(selectedObject), field(cardButton))

public:
    bool IsSelected() const { return isSelected; }
    void SetSelected(bool selected);
    Ref<UIButton> CardButton() const { return cardButton; }

private:
    Ref<SceneObject> selectedObject;
    Ref<UIButton> cardButton;
    bool isSelected = false;
};

// One side of the table, with the card that was played there in this round.
class Slot_ThanSizeTableSide : public Component {
    PANEL(Slot_ThanSizeTableSide, Component, field(card), field(winGroup), field(loseGroup))

public:
    void Clear();
    void Play(const DuelCard& played);
    void SetWin() { ShowMark(*winGroup, *loseGroup); }
    void SetLose() { ShowMark(*loseGroup, *winGroup); }

private:
    void ShowMark(SceneObject& shown, SceneObject& hidden);

    Ref<DuelCardSlot> card;
    Ref<SceneObject> winGroup, loseGroup;
};

// Grows to so much and back, each within so many seconds.
Routine Pulse(SceneObject& object, float size, float seconds);
