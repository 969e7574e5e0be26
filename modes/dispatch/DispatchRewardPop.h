// What missions have brought, or, for speeding one up, the question whether to pay. Opened through
// GameApplication::DispatchRewardPop.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "shell/MessagePops.h"

// The message is [title, content, item ids, quantities, type, price, what the player owns to pay with,
// callback]; the callback only hears of a payment.
class DispatchRewardPop : public MessagePopBase, public UIMessage {
    PANEL(DispatchRewardPop, MessagePopBase, field(_buttonClose), field(_textTitle), field(_textContent),
          field(_reward), field(_itemDatas), field(_costbg), field(_haveNum), field(_costNum), action(Close),
          action(Confirm))

public:
    enum Type { Reward, Payment };
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void Confirm() { CloseThen(callback); }
    void ShowRewards(const std::vector<int>& itemIds, const std::vector<int>& quantitys);
    void ShowPayment(int price, int owned);

    Ref<UIButton> _buttonClose;
    Ref<UIText> _textTitle, _textContent, _haveNum, _costNum;
    Ref<SceneObject> _reward, _costbg;  // the parts that only one of the two uses shows
    std::vector<Ref<Slot_Item>> _itemDatas;
    Action0 callback;
};
