// The keeper's pass: what it is good for, until when the player has it, and the way to buy it.
#pragma once

#include "engine/core/DateTime.h"
#include "shell/MessagePops.h"

class PremiumAccountInfoPop : public MessagePopBase {
    PANEL(PremiumAccountInfoPop, MessagePopBase, field(_openBuyUiButton), field(_expirationDateInfoText),
          action(OnOpenBuyUiButtonClicked), action(Close))

public:
    static constexpr int CommodityId = 15501, ItemId = 9001;

    // When the player's pass ends; none without one that is still good.
    static std::optional<DateTime> HasPremiumAccountAvailabled();
    // Called once when the pass was bought from here.
    void SetOnSuccessfulPurchaseAction(Action0 action) { _onSuccessfulPurchaseCallback = std::move(action); }
    void OnUIFocus(bool isFocus) override {
        if (isFocus) CheckPremiumAccountAvailabled();
    }

private:
    void CheckPremiumAccountAvailabled();
    void OnOpenBuyUiButtonClicked();
    Task<> AfterPurchase();

    Ref<UIButton> _openBuyUiButton;
    Ref<UIText> _expirationDateInfoText;
    Action0 _onSuccessfulPurchaseCallback;
};
