/*
 * Runs a wheel whose result the server has chosen before it starts to turn. SpinEvent sets the
 * spinning flag and sends the request, the answer starts the animation, and the end of the
 * animation shows the reward. The flag stays set along that whole path and blocks both another
 * turn and closing. A refused request clears it immediately.
 */
#include "economy/rewards/RoulettePop.h"

#include "data/tables/Events.h"
#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioManager.h"
#include "shell/KivoExtension.h"

static Ref<ItemSystem> Items() { return System<ItemSystem>(); }

void Slot_RouletteItem::SetRouletteItem(int ItemID, int Count) {
    ShowItemIcon(ItemIcon, ItemID);
    ItemCount->SetText(KivoExtension::CountFormat(Count));
}

void RoulettePop::OnStart() {
    auto rewards = SelectRouletteReward();
    // Only as many places are filled as both lists have; the rest keep what they show.
    for (size_t i = 0; i < std::min(PreRoulette.size(), rewards.size()); ++i)
        PreRoulette[i]->SetRouletteItem(rewards[i].ItemId, rewards[i].Quantity);
    SetRouletteData();
}

void RoulettePop::SetRouletteData() {
    int tickets = Items()->GetOwnItemCount(kRouletteTicket);
    SpinValue->SetText(tickets > 0 ? Format("1 / {0}", tickets) : "0");
    SpinBtn->SetInteractable(tickets > 0);
    SpinGrayMask->SetActive(tickets == 0);
}

void RoulettePop::Close() {
    if (!spinning) CloseThen({});
}

// ---------------------------------------------------------------- a turn

// Any of them may come.
static bool HasRoomForAny() {
    // Each reward is checked on its own and a single one without room prevents the turn.
    auto rewards = SelectRouletteReward();
    return std::ranges::all_of(rewards, [](const auto& reward) {
        return Items()->HasRoomFor({{reward.ItemId, reward.Quantity}});
    });
}

void RoulettePop::SpinEvent() {
    if (spinning || !HasRoomForAny()) return;
    spinning = true;
    Items()->SendGetRouletteRewardPacket([self = Ref<RoulettePop>(this)](int errorCode, const auto& answer) {
        if (!self) return;
        self->spinning = errorCode == 0;
        // The server counts the places from 1, the wheel from 0.
        if (errorCode == 0) self->SpinTheWheel(answer->_ListId - 1, answer->_ItemList);
    });
}

void RoulettePop::SpinTheWheel(int itemNumber, const std::vector<ZVItemList>& itemArray) {
    SetRouletteData();
    // With 8 places and a WheelTime of 5, a place takes 45 degrees, so place 2 ends at 90 + 1800 =
    // 1890.
    float end = AnglePerItem() * float(itemNumber) + WheelTime * 360;
    Tween::Value(Holder(), _angle, end, WheelTime, [this](float angle) { Turn(angle); },
                 {.ease = Ease::OutCubic, .done = [this, end, itemArray] {
                      // 1890 becomes 90, the same position. Left as it was, the next turn would
                      // start near or beyond its own end and hardly move, or run backwards.
                      _angle = std::fmod(end, 360.0f);
                      PopReward(itemArray);
                  }});
}

void RoulettePop::Turn(float angle) {
    // Adding a half puts the border midway between two places: with 45 degrees the sound comes at
    // 22.5, 67.5 and so on. The exchange stores the new angle and hands back the old one for the
    // comparison, so one step makes one sound at most.
    auto passed = [this](float at) { return std::floor(at / AnglePerItem() + 0.5f); };
    if (passed(angle) != passed(std::exchange(_angle, angle))) AudioManager::PlaySoundEffect(_tick);
    MainBoard->rotation = Quat::Euler({0, 0, angle});
}

Task<> RoulettePop::PopReward(std::vector<ZVItemList> itemArray) {
    if (!itemArray.empty()) co_await ShowReceived(itemArray);
    // The popup may be gone once the reward has been dismissed. Only now can it be closed or the
    // wheel turned again.
    if (Alive()) spinning = false;
}

COMPONENTS(Slot_RouletteItem, RoulettePop)
