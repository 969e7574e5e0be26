// Asks whether a material stage shall be cleared without a battle: what that costs and what it gives.
#pragma once

#include "modes/material/ActionSystem.h"
#include "shell/MessagePops.h"

class CrystalBallSkipPop : public MessagePopBase {
    PANEL(CrystalBallSkipPop, MessagePopBase, field(_textContent), field(_groupItem), field(_imageItemIcon),
          field(_textItemQuantity), field(_groupDouble), field(_textDouble), field(_groupQuantity),
          field(_textNowQuantity), field(_textAfterQuantity), field(_textNotEnough), field(_buttonConfirm),
          action(ClearanceReward), action(CrossDayUpdate), action(Close))

public:
    // The stage knows its price already. `cleared` is called when the player has seen the rewards.
    static Task<> Open(ActionSystem::Stage stage, Action0 cleared);
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void SetCrystalQuantity();
    void SetRewardItem();
    void ClearanceReward();
    void CrossDayUpdate() { Close(); }  // the price was for what was left of yesterday

    Ref<UIText> _textContent, _textNowQuantity, _textAfterQuantity;
    std::vector<Ref<SceneObject>> _groupItem, _groupDouble;
    std::vector<Ref<UIImage>> _imageItemIcon;
    std::vector<Ref<UIText>> _textItemQuantity, _textDouble;
    Ref<SceneObject> _groupQuantity, _textNotEnough;
    Ref<UIButton> _buttonConfirm;
    ActionSystem::Stage _actionMenuData;
    Action0 _cleared;
};
