// Strengthens a soul stone. That may fail; clovers make it likelier to work.
#pragma once

#include "data/tables/Growth.h"
#include "engine/world/Animator.h"
#include "framework/ui/ZVButton.h"
#include "modes/altar/AltarSystem.h"
#include "shell/MessagePops.h"

// What a step changes: now, and then.
class Slot_StoneEffect : public Component {
    PANEL(Slot_StoneEffect, Component, field(_titleText), field(_currentText), field(_arrowObject),
          field(_nextText))

public:
    // Without a next value there is no further step.
    void Show(const std::string& title, const std::string& current, const std::optional<std::string>& next);
    // Plays the effect on the current value, so Show must have set the new one first.
    void Sparkle();

private:
    Ref<UIText> _titleText, _currentText, _nextText;
    // Shown and hidden together with `_nextText`.
    Ref<SceneObject> _arrowObject;
};

// Hears when the popup's animation has played.
class UpgradeSoulStoneStateMachineBehaviour : public StateBehaviour {
    COMPONENT(UpgradeSoulStoneStateMachineBehaviour, StateBehaviour)

public:
    // May be empty; then leaving a state does nothing.
    std::function<void(const std::string& state)> onStateExit;
    // Passes on every state that is left, so the receiver has to pick out the names it cares
    // about.
    void OnStateExit(Animator&, const Animator::State& state) override {
        if (onStateExit) onStateExit(state.name);
    }
};

// Holds no level of its own: Fill asks AltarSystem each time. What it does keep is the choice of
// clovers and whether a step is possible, and both are renewed by Fill once the growth rows are
// found.
class SoulStoneUpgradePop : public MessagePopBase {
    PANEL(SoulStoneUpgradePop, MessagePopBase, field(_descriptionText), field(_stoneSymbolIconImage),
          field(_soulStoneAnimator), field(_levels), field(_featureDescriptionText), field(_amplitude),
          field(_duration), field(_castRateDescriptionText), field(_oddsText), field(_oddsUpgradeButton),
          field(_oddsUpgradeButtonSelectFrame), field(_oddsUpgradeButtonText), field(_confirmButton),
          field(_confirmButtonText), field(_soulStoneConsumeText), field(_soulStoneIconImage),
          field(_closeButton), action(ChooseClovers), action(Confirm), action(Close))

public:
    static Task<> Open(AltarSystem::AltarType type);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    void Fill();
    // `now` and `then` are the same row when `atMax` is set.
    void ShowEffects(const SoulStoneDataModel& now, const SoulStoneDataModel& then, bool atMax);
    void ChooseClovers();
    // The one place that changes `_cloverAmount`, so that the odds, the button's text and its
    // frame always agree with it.
    void SetClovers(int amount);
    Task<> Confirm();
    // `on` alone frees the close button; the other two also need `_isUpgradeEnabled`.
    void SetButtons(bool on);
    // Takes the name of the animator state that has ended, and acts on the two that show a result.
    void OnPlayed(const std::string& state);

    Ref<UIText> _descriptionText, _featureDescriptionText, _castRateDescriptionText, _oddsText,
        _oddsUpgradeButtonText, _confirmButtonText, _soulStoneConsumeText;
    Ref<UIImage> _stoneSymbolIconImage, _soulStoneIconImage;
    Ref<Animator> _soulStoneAnimator;
    // Three rows of the same kind: the level, the strength of the effect and its duration. The
    // duration is hidden for the rain stone.
    Ref<Slot_StoneEffect> _levels, _amplitude, _duration;
    Ref<UIButton> _oddsUpgradeButton, _confirmButton, _closeButton;
    Ref<SceneObject> _oddsUpgradeButtonSelectFrame;

    // Replaced by ReceiveMessage before the first Fill; the value here is just a start.
    AltarSystem::AltarType _currentType = BattleSetting::Sun_Door;
    // Sent along with the request; 0 means that none are used.
    int _cloverAmount = 0;
    float _startOdds = 0;  // without clovers, 0 to 1
    // True while the stone is below its highest level and enough stones are owned. It starts as
    // false, so nothing can be confirmed before Fill has found the rows.
    bool _isUpgradeEnabled = false;
};

// How many clovers.
class OddsBonusPop : public MessagePopBase {
    PANEL(OddsBonusPop, MessagePopBase, field(_currentOddsText), field(_cloverImage),
          field(_cloverUsageAmountText), field(_increaseButton), field(_decreaseButton),
          field(_currentCloverStockText), field(_nextCloverStockText), action(Confirm), action(Close))

public:
    // In this class just Confirm calls `confirmed`, with a number from 0 to the most allowed.
    static Task<> Open(float startOdds, std::function<void(int amount)> confirmed);
    // [chance without clovers, what takes the number that was chosen]
    void ReceiveMessage(const ValueList& parameters) override;
    // As many as make it certain, or as there are.
    static int MostClovers(float startOdds, int stock);

protected:
    void Initialize() override;

private:
    // Adds `change` unless the result would leave the allowed range, in which case nothing
    // happens.
    void HandleCloverAmountModify(int change);
    void UpdateAmountText();
    void Confirm();

    Ref<UIText> _currentOddsText, _cloverUsageAmountText, _currentCloverStockText, _nextCloverStockText;
    Ref<UIImage> _cloverImage;
    Ref<KivoZVButton> _increaseButton, _decreaseButton;
    // Kept from ReceiveMessage until Confirm hands a copy to the closing step.
    std::function<void(int)> _onConfirmCallback;
    float _startOdds = 0;
    // The chosen amount lies between 0 and the maximum, and the maximum never exceeds the stock,
    // so the rest that is shown can't fall below zero.
    int _cloverStock = 0, _maxCloverUsageAmount = 0, _currentCloverUsageAmount = 0;
};
