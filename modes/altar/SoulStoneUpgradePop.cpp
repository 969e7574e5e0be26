/*
 * Shows how far a soul stone has been strengthened, lets the player try the next step, and lets
 * clovers be added to the odds. Opening hands the stone's type to ReceiveMessage, and Fill then
 * builds the whole popup from the stone's level and its growth rows. ChooseClovers opens the
 * second popup, whose callback brings the chosen amount back into SetClovers. Confirm locks the
 * buttons, sends the request and starts an animation. The new level appears when that animation's
 * state is left, because OnPlayed then calls Fill, which also unlocks the buttons.
 */
#include "modes/altar/SoulStoneUpgradePop.h"

#include "data/tables/Growth.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"
#include "framework/ui/UIManager.h"
#include "monsters/detail/MonsterWidgets.h"

static AltarSystem& Altars() { return *System<AltarSystem>(); }
static int Owned(int item) { return System<ItemSystem>()->GetOwnItemCount(item); }
// Both parts are fractions, and the sum is held between 0 and 1: a start of 0.9 with a bonus of
// 0.2 gives 1, not 1.1.
static float OddsWith(float startOdds, int clovers) {
    return std::clamp(startOdds + AltarSystem::GetCloverOddsBonus(clovers), 0.0f, 1.0f);
}
// The text itself is the pattern into which the number goes. Odds of 0.255 are put in as 25.5, and
// 0.5 as 50 without a decimal.
static std::string OddsText(float odds) {
    constexpr int kChance = 2592;
    return Format(Text(kChance), Format("{0:#0.#}", odds * 100));
}
static std::string Highlighted(const std::string& text) { return "<color=#FFDC60>" + text + "</color>"; }

// ---------------------------------------------------------------- what a step changes

void Slot_StoneEffect::Show(const std::string& title, const std::string& current,
                            const std::optional<std::string>& next) {
    _titleText->SetText(title);
    _currentText->SetText(current);
    _arrowObject->SetActive(next.has_value());
    _nextText->SetActive(next.has_value());
    // A next value that equals the current one stays uncoloured, so green marks a real change.
    if (next) _nextText->SetText(*next == current ? current : "<color=#28692E>" + *next + "</color>");
}

void Slot_StoneEffect::Sparkle() { PlayGainOn(*_currentText); }

// ---------------------------------------------------------------- the popup

Task<> SoulStoneUpgradePop::Open(AltarSystem::AltarType type) {
    co_await OpenWith<SoulStoneUpgradePop>({type});
}

void SoulStoneUpgradePop::Initialize() {
    // The behaviour passes on the name of the state that is left. Without it nothing would refill
    // and unlock the popup after a successful request.
    _soulStoneAnimator->Holder().Add<UpgradeSoulStoneStateMachineBehaviour>().onStateExit =
        [this](const std::string& state) { OnPlayed(state); };
}

void SoulStoneUpgradePop::ReceiveMessage(const ValueList& parameters) {
    _currentType = parameters.at(0).As<AltarSystem::AltarType>();
    Fill();
}

// Runs on opening, after a failed request and after the animation, so it must set everything that
// a step can change.
void SoulStoneUpgradePop::Fill() {
    constexpr int kTakes = 2570, kMax = 1294, kLevel = 60705, kHighest = 2565, kStrengthen = 2572;
    const auto& stone = AltarSystem::GetSoulStoneData(_currentType);
    int level = Altars().StoneLevel(_currentType), next = level + 1;
    // At one level below the highest, `last` is true and `atMax` false: the step exists and its
    // target reads as the maximum. At the highest level both are true.
    bool atMax = level >= AltarSystem::MaxSoulStoneLevel, last = next >= AltarSystem::MaxSoulStoneLevel;
    ShowItemIcon(_stoneSymbolIconImage, stone.StoneItemId);
    ShowItemIcon(_soulStoneIconImage, stone.StoneItemId);
    _descriptionText->SetText(Text(kTakes) + DataText("ITEM_NAME_", stone.StoneItemId));
    _featureDescriptionText->SetText(Text(stone.FeatureEffectsId));
    _levels->Show(Text(kLevel), atMax ? Text(kMax) : std::to_string(level),
                  atMax ? std::nullopt : std::optional(last ? Text(kMax) : std::to_string(next)));
    auto now = SelectSoulStone(_currentType, level);
    // At the highest level there is no next row to look up, so the current one stands in for it.
    auto then = atMax ? now : SelectSoulStone(_currentType, next);
    // Without both rows the costs and odds stay as they were, but the close button must still work
    // again after Confirm has locked it.
    if (!now || !then) return SetButtons(true);
    ShowEffects(*now, *then, atMax);
    // Must come before SetClovers, which works out the shown odds from it.
    _startOdds = now->ShowChance;
    int owned = Owned(stone.StoneItemId);
    bool enough = owned >= now->UpgradeQuantity;
    // The need comes first, then the stock: needing 10 and owning 7 shows 10/7 in red.
    _soulStoneConsumeText->SetText(
        Format(enough ? "{0}/{1}" : "<color=#EB476F>{0}/{1}</color>", now->UpgradeQuantity, owned));
    // Must be set before SetButtons, which reads it.
    _isUpgradeEnabled = !atMax && enough;
    _confirmButtonText->SetText(Text(last ? kHighest : kStrengthen));
    // Drops an earlier choice, so each attempt starts without clovers.
    SetClovers(0);
    SetButtons(true);
}

void SoulStoneUpgradePop::ShowEffects(const SoulStoneDataModel& now, const SoulStoneDataModel& then,
                                      bool atMax) {
    constexpr int kEffect = 2590, kRecovery = 2602, kSeconds = 2591, kEvery = 2596;
    // The strength of an effect lies in different columns: a ratio for wind and thunder, a fixed
    // amount for the rest. Rain adds up its cycles, so 200 in each of 5 cycles shows as 1000. The
    // cast comes before the multiplication so that the product is worked out in 64 bits.
    auto amplitude = [this](const SoulStoneDataModel& row) {
        switch (_currentType) {
            case BattleSetting::Wind_Door:
            case BattleSetting::Thunder_Door:
                return Format("{0:#0.#%}", row.HarmRatio);
            case BattleSetting::Rain_Door:
                return std::to_string(int64_t(row.HarmFix) * row.CycleCount);
            default:
                return std::to_string(row.HarmFix);
        }
    };
    // At the highest level this gives no value, which makes Show hide the arrow and the second
    // number.
    auto next = [atMax](const std::string& value) { return atMax ? std::nullopt : std::optional(value); };
    auto seconds = [](float value) { return Format("{0:#0.#}", value); };
    bool heals = _currentType == BattleSetting::Rain_Door;
    _amplitude->Show(Text(heals ? kRecovery : kEffect), amplitude(now), next(amplitude(then)));
    _duration->SetActive(!heals);
    _duration->Show(Text(kSeconds), seconds(now.LifeCycle), next(seconds(then.LifeCycle)));
    _castRateDescriptionText->SetText(Format(Text(kEvery), seconds(then.CycleValue)));
}

// ---------------------------------------------------------------- clovers

void SoulStoneUpgradePop::SetClovers(int amount) {
    constexpr int kAdd = 2593, kTakeBack = 60702;
    _cloverAmount = amount;
    _oddsText->SetText(OddsText(OddsWith(_startOdds, amount)));
    _oddsUpgradeButtonText->SetText(amount > 0 ? Text(kTakeBack) : Text(kAdd));
    _oddsUpgradeButtonSelectFrame->SetActive(amount > 0);
}

// The button works as a switch: with clovers chosen, a press takes all of them back; without, it
// asks how many.
void SoulStoneUpgradePop::ChooseClovers() {
    if (_cloverAmount > 0) return SetClovers(0);
    // The answer comes later, when this popup may be gone, so the callback holds a Ref and tests
    // it.
    OddsBonusPop::Open(_startOdds, [self = Ref<SoulStoneUpgradePop>(this)](int amount) {
        if (self) self->SetClovers(amount);
    });
}

// ---------------------------------------------------------------- strengthening

void SoulStoneUpgradePop::SetButtons(bool on) {
    _oddsUpgradeButton->SetInteractable(on && _isUpgradeEnabled);
    _confirmButton->SetInteractable(on && _isUpgradeEnabled);
    _closeButton->SetInteractable(on);
}

// The buttons stay locked from here until Fill runs again, so a second press can't send another
// request while the first is under way or its animation plays.
Task<> SoulStoneUpgradePop::Confirm() {
    SetButtons(false);
    // Counts as a failure unless the callback reports 0.
    int error = -1;
    bool works = false;
    co_await Altars().SendUpgradeSoulStoneAsync(_currentType, _cloverAmount, [&](int code, bool success) {
        error = code;
        works = success;
    });
    // The popup may have been closed during the wait; its members must not be touched then.
    if (!Alive()) co_return;
    if (error != 0) co_return Fill();
    // A request without an error may still end in a failed attempt, so `works` chooses the
    // animation, not the error code.
    _soulStoneAnimator->SetTrigger(works ? "100078_success" : "100078_failed");
}

// Other states of the animator end here too and are passed over. Fill comes before Sparkle so that
// the effect plays on the new level.
void SoulStoneUpgradePop::OnPlayed(const std::string& state) {
    bool works = state == "100078_success";
    if (!works && state != "100078_failed") return;
    Fill();
    if (works) _levels->Sparkle();
}

// ---------------------------------------------------------------- how many clovers

Task<> OddsBonusPop::Open(float startOdds, std::function<void(int amount)> confirmed) {
    co_await OpenWith<OddsBonusPop>({startOdds, confirmed});
}

// Takes every clover to add as much as the first. With 0.05 each, a start of 0.88 lacks 0.12,
// which is 2.4 clovers, so 3 are allowed, or 1 if the stock is 1. The first check also prevents a
// division by zero. The small allowance keeps a quotient just above 2 from being rounded up to 3.
int OddsBonusPop::MostClovers(float startOdds, int stock) {
    float each = AltarSystem::GetCloverOddsBonus(1);
    constexpr float kRounding = 0.001f;  // 0.9 and twice 0.05 are certain
    if (each <= 0 || startOdds >= 1) return 0;
    return std::min(int(std::ceil((1 - startOdds) / each - kRounding)), stock);
}

void OddsBonusPop::Initialize() {
    // A click and a long press lead to the same step of one, up or down.
    for (auto [button, change] : {std::pair(_increaseButton, 1), {_decreaseButton, -1}})
        for (Event<>* press : {&button->onClick, &button->onLongPress})
            press->Add([this, change = change] { HandleCloverAmountModify(change); });
}

void OddsBonusPop::ReceiveMessage(const ValueList& parameters) {
    _startOdds = parameters.at(0).As<float>();
    _onConfirmCallback = parameters.at(1).As<std::function<void(int)>>();
    _cloverStock = Owned(AltarSystem::CloverItemId);
    // Needs the start odds and the stock, so both are set above it.
    _maxCloverUsageAmount = MostClovers(_startOdds, _cloverStock);
    ShowItemIcon(_cloverImage, AltarSystem::CloverItemId);
    UpdateAmountText();
}

void OddsBonusPop::HandleCloverAmountModify(int change) {
    int amount = _currentCloverUsageAmount + change;
    // Keeps the amount between 0 and the most that is useful, whichever event asked for the step.
    if (amount < 0 || amount > _maxCloverUsageAmount) return;
    _currentCloverUsageAmount = amount;
    UpdateAmountText();
}

void OddsBonusPop::UpdateAmountText() {
    int amount = _currentCloverUsageAmount;
    // What would be left: 3 of 8 clovers show 8 as the stock and 5, highlighted, as the rest.
    std::string rest = std::to_string(_cloverStock - amount);
    _currentOddsText->SetText(OddsText(OddsWith(_startOdds, amount)));
    _cloverUsageAmountText->SetText(std::to_string(amount));
    _currentCloverStockText->SetText(std::to_string(_cloverStock));
    _nextCloverStockText->SetText(amount ? Highlighted(rest) : rest);
    _decreaseButton->SetInteractable(amount > 0);
    _increaseButton->SetInteractable(amount < _maxCloverUsageAmount);
}

void OddsBonusPop::Confirm() {
    // The callback and the amount are copied, so the closure needs nothing from this popup when it
    // runs. An amount of 0 is passed on as well and means no clovers.
    CloseThen([chosen = _onConfirmCallback, amount = _currentCloverUsageAmount] { chosen(amount); });
}

COMPONENTS(Slot_StoneEffect, UpgradeSoulStoneStateMachineBehaviour, SoulStoneUpgradePop, OddsBonusPop)
