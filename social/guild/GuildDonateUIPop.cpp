/*
 * Runs the donation window: it shows the day's four sets, keeps the chosen one and how many times
 * it is given, and sends the donation. Begin sets everything up anew when the window opens, when a
 * donation has been shown and when the day changes. A choice runs from SetDonateItem through
 * SetDonateScale to OnPropertyChanged, which settles what can be pressed. The donating flag is set
 * once a donation has gone through and cleared by Begin, and the choices stay locked in between.
 */
#include "social/guild/GuildDonateUIPop.h"

#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"
#include "engine/core/Number.h"
#include "engine/scene/Tween.h"
#include "shell/GameSetting.h"

static GuildSystem& Guilds() { return *System<GuildSystem>(); }

void Slot_GuildDonateItem::SetSlot(const GuildDailyExpItemDataModel::DonateItemSet& data) {
    ShowItemIcon(itemImage, data.itemId);
    quantityText->SetText(std::to_string(data.quantity));
    expText->SetText(Format("EXP +{0}", data.exp));
}

// ---------------------------------------------------------------- what is there to give

void GuildDonateUIPop::Initialize() {
    for (size_t i = 0; i < donateToggles.size(); ++i)
        donateToggles[i]->onValueChanged.Add([this, index = int(i)](const bool& isOn) {
            // The toggle that goes off reports as well; only the one that goes on is a choice.
            if (isOn) SetDonateItem(index);
        });
}

void GuildDonateUIPop::OnEnable() {
    MessagePopBase::OnEnable();
    Begin();
}

void GuildDonateUIPop::Begin() {
    donating = false;
    barAnimator->SetActive(false);
    activeText->SetActive(false);
    weekly = GameSetting::CurrentTime().DayOfWeek();
    auto today = SelectGuildDailyExpItem(weekly);
    // A day without a row gets four blank sets rather than those of the day before.
    donateItemSets = today ? today->GetDonateItemSets() : std::array<DonateItemSet, 4>{};
    for (size_t i = 0; i < donateItemSlots.size(); ++i) donateItemSlots[i]->SetSlot(donateItemSets.at(i));
    if (auto guild = Guilds().TryGetSelfGuildData()) ShowGuild(*guild);
    // Keeps the chosen slot but puts the count back to 1. It ends in OnPropertyChanged, which
    // unlocks the controls because donating is false by now.
    SetDonateItem(selectedIndex);
}

void GuildDonateUIPop::ShowGuild(const GuildDataModel& guild) {
    headIconSlot->SetSlot(guild, true);
    expBar->SetExp(guild);
    donateButton->SetActive(guild.CanDonate());
}

// The next day's sets are others.
void GuildDonateUIPop::CrossDayUpdate() {
    // A donation being shown ends in Begin anyway, which then reads the new day.
    if (!donating) Begin();
}

// ---------------------------------------------------------------- the choice

int GuildDonateUIPop::Owned() const { return System<ItemSystem>()->GetOwnItemCount(Set().itemId); }

void GuildDonateUIPop::SetDonateItem(int index) {
    selectedIndex = index;
    // Without notifying, as the toggle's event would call this method again.
    donateToggles.at(size_t(index))->SetIsOnWithoutNotify(true);
    ShowItemIcon(boxImage, Set().itemId);
    SetDonateScale(1);
}

// What goes beyond the next level still counts as the player's activity.
void GuildDonateUIPop::SetDonateScale(int value) {
    constexpr int kMostAtOnce = 9999;
    // A set that costs nothing counts as affordable once, which also avoids dividing by zero.
    int affordable = Set().quantity > 0 ? Owned() / Set().quantity : 1;
    // The inner clamp keeps the upper bound at 1 or more, as std::clamp needs its bounds in order.
    // With 25 owned at 10 a set, 5 becomes 2. With 4 owned the count is still 1, and
    // OnPropertyChanged disables the donate button.
    donateScale = std::clamp(value, 1, std::clamp(affordable, 1, kMostAtOnce));
    scaleInput->SetTextWithoutNotify(std::to_string(donateScale));
    OnPropertyChanged();
}

void GuildDonateUIPop::TypeDonateScale() {
    if (auto value = TryParse<int32_t>(scaleInput->Text())) SetDonateScale(*value);
}

void GuildDonateUIPop::OnPropertyChanged() {
    int owned = Owned(), cost = donateScale * Set().quantity;
    auto guild = Guilds().TryGetSelfGuildData();
    for (auto& toggle : donateToggles) toggle->SetInteractable(!donating);
    scaleInput->SetInteractable(!donating);
    // One more set must be affordable on top of the cost: at 10 a set and a cost of 20, it takes
    // 30.
    increaseButton->SetInteractable(!donating && owned >= cost + Set().quantity);
    decreaseButton->SetInteractable(!donating && donateScale > 1);
    costPreviewSlot->SetSlot(Set().itemId, donating ? owned + cost : owned, cost);  // has been paid by then
    donateButton->SetInteractable(!donating && owned >= cost && guild && guild->CanDonate());
}

// ---------------------------------------------------------------- giving

Task<> GuildDonateUIPop::DonateGuild() {
    // Copies, as the day may change during the wait and Begin would then replace the sets and the
    // count.
    DonateItemSet given = Set();
    int scale = donateScale;
    bool taken = co_await Guilds().DonateGuildAsync(weekly, given, scale);
    if (!Alive()) co_return;
    if (!taken) co_return CloseThen({});
    donating = true;
    OnPropertyChanged();
    StartRoutine(ShowDonation(given.activeValue * scale));
}

// The gift goes into the box, and then the bar grows.
Routine GuildDonateUIPop::ShowDonation(int activeValue) {
    constexpr float kIntoTheBox = 0.5f, kUntilItGrows = 0.3f, kShown = 0.6f;
    boxAnimator->SetTrigger("100108");
    co_await WaitSeconds(kIntoTheBox);
    barAnimator->SetActive(true);
    barAnimator->SetTrigger("100113");
    RaiseActivity(activeValue);
    co_await WaitSeconds(kUntilItGrows);
    if (auto guild = Guilds().TryGetSelfGuildData()) ShowGuild(*guild);
    co_await WaitSeconds(kShown);
    Begin();
}

void GuildDonateUIPop::RaiseActivity(int activeValue) {
    constexpr int kActivity = 1815;
    constexpr float kSeconds = 0.7f, kRise = 70;
    activeText->SetText(Format("{0}+{1}", Text(kActivity), activeValue));
    activeText->SetActive(true);
    Vec2 place = UIRect::Ensure(activeText->Holder()).AnchoredPosition();
    // The part runs from 0 to 1; at 0.5 the text is 35 higher and half faded.
    auto show = [text = activeText, place](float part) {
        UIRect::Ensure(text->Holder()).SetAnchoredPosition(place + Vec2{0, kRise * part});
        text->SetAlpha(1 - part);
    };
    Tween::Value(activeText->Holder(), 0, 1, kSeconds, show, {.done = [text = activeText, show] {
                     text->SetActive(false);
                     // Puts the text back where it started. The next call reads its place from
                     // there, so left at the top it would begin 70 higher after each donation.
                     show(0);
                 }});
}

COMPONENTS(Slot_GuildDonateItem, GuildDonateUIPop)
