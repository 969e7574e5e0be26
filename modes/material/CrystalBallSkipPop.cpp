/*
 * Opens a pop-up for one stage, shows price and rewards, and on confirmation hands the clearing to
 * ActionSystem. Open packs the stage and the callback into a list that ReceiveMessage unpacks by
 * position, after which the two Set methods draw it. The pop-up closes without waiting for the
 * answer.
 */
#include "modes/material/CrystalBallSkipPop.h"

#include "economy/items/ItemWidgets.h"
#include "framework/ui/UIManager.h"

Task<> CrystalBallSkipPop::Open(ActionSystem::Stage stage, Action0 cleared) {
    co_await OpenWith<CrystalBallSkipPop>({stage, cleared});
}

void CrystalBallSkipPop::ReceiveMessage(const ValueList& parameters) {
    _actionMenuData = parameters.at(0).As<ActionSystem::Stage>();
    _cleared = parameters.at(1).As<Action0>();
    SetCrystalQuantity();
    SetRewardItem();
}

void CrystalBallSkipPop::SetCrystalQuantity() {
    constexpr int kQuestion = 9005;
    int owned = User().OwnDiamond, price = _actionMenuData->CrystalQuantity.value_or(owned);
    bool affordable = owned > price;
    _textContent->SetText(Format(Text(kQuestion), price));
    _textNowQuantity->SetText(std::to_string(owned));
    _textAfterQuantity->SetText(std::to_string(owned - price));
    _groupQuantity->SetActive(affordable);
    _textNotEnough->SetActive(!affordable);
    _buttonConfirm->SetInteractable(affordable);
}

void CrystalBallSkipPop::SetRewardItem() {
    int battles = _actionMenuData->CanChallegeTimes;
    for (size_t i = 0; i < _groupItem.size(); ++i) {
        // A slot with quantity 0 is hidden. The shown amount covers the battles left: 20 with 3
        // battles gives 60, in the second colour from 2 battles on. Doubling is shown beside it,
        // not counted in.
        int quantity = _actionMenuData->ActionRewardCounts.at(i);
        _groupItem[i]->SetActive(quantity > 0);
        if (quantity <= 0) continue;
        ShowItemIcon(_imageItemIcon.at(i), _actionMenuData->ActionRewardItems[i]);
        _textItemQuantity.at(i)->SetText(std::to_string(quantity * battles));
        _textItemQuantity[i]->SetColor(Color::Hex(battles < 2 ? 0xF4F4F6FF : 0xFFDC60FF));
        _groupDouble.at(i)->SetActive(_actionMenuData->DoubleWorkTip());
        _textDouble.at(i)->SetText(Format("x{0}", _actionMenuData->DoubleScale));
    }
}

void CrystalBallSkipPop::ClearanceReward() {
    // The callback is copied into the lambda, as the rewards are shown after this pop-up has been
    // told to close.
    System<ActionSystem>()->ClearanceReward(_actionMenuData->PageType, _actionMenuData->ActionID,
                                            [cleared = _cleared](int) { cleared(); });
    Close();
}

COMPONENTS(CrystalBallSkipPop)
