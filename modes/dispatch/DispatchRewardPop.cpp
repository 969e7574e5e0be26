/*
 * Shows either a list of rewards or the cost of a payment in one popup. The GameApplication method
 * packs its arguments into a list, and ReceiveMessage takes them out by position, so the two must
 * keep the same order. The type decides which part is visible and which of the two Show methods
 * fills it.
 */
#include "modes/dispatch/DispatchRewardPop.h"

#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "shell/GameApplication.h"
#include "shell/Strings.h"

Task<> GameApplication::DispatchRewardPop(std::string title, std::string content, std::vector<int> itemIds,
                                          std::vector<int> quantitys, int type, int all, int cost,
                                          Action0 callback) {
    // The word class is needed because inside this method the bare name means the method itself.
    co_await OpenWith<class DispatchRewardPop>(
        {title, content, itemIds, quantitys, type, all, cost, callback});
}

void DispatchRewardPop::ReceiveMessage(const ValueList& parameters) {
    _textTitle->SetText(parameters.at(0).As<std::string>());
    _textContent->SetText(parameters.at(1).As<std::string>());
    // Each type other than Reward counts as a payment.
    bool payment = parameters.at(4).As<int>() != Reward;
    _reward->SetActive(!payment);
    _costbg->SetActive(payment);
    _buttonClose->SetActive(payment);
    callback = payment ? CallbackIn(parameters, 7) : Action0();
    if (payment)
        ShowPayment(parameters.at(5).As<int>(), parameters.at(6).As<int>());
    else
        ShowRewards(parameters.at(2).As<std::vector<int>>(), parameters.at(3).As<std::vector<int>>());
}

void DispatchRewardPop::ShowRewards(const std::vector<int>& itemIds, const std::vector<int>& quantitys) {
    for (size_t i = 0; i < _itemDatas.size(); ++i) {
        // Slots beyond the items are hidden, and items beyond the slots aren't shown. There must
        // be a quantity for each item shown, or at() throws.
        bool used = i < itemIds.size();
        _itemDatas[i]->SetActive(used);
        if (used) _itemDatas[i]->SetSlot({itemIds[i], quantitys.at(i)});
    }
}

// What would remain is red when nothing does.
void DispatchRewardPop::ShowPayment(int price, int owned) {
    constexpr int kOwned = 21011;
    // _costNum shows the remainder, not the price: owning 30 at a price of 20 gives 10 in yellow,
    // owning 5 gives -15 in red.
    int rest = owned - price;
    _haveNum->SetText(Text(kOwned) + std::to_string(owned));
    _costNum->SetText(Format(rest < 1 ? "<color=#FF0000>{0}</color>" : "<color=#FFDC60>{0}</color>", rest));
}

COMPONENTS(DispatchRewardPop)
