/*
 * Sells one step of monster room for gold or diamonds. ReceiveMessage stores the caller's callback
 * and fills the popup through DataSet; the toggles then report to Select, which keeps the chosen
 * place in _currency and enables the button, and OnDetermine sends that choice. Place 0 is gold
 * and place 1 diamonds in _owned, _price and the widget lists alike.
 */
#include "monsters/ExpansionBackpackPop.h"

#include "framework/ui/UIManager.h"
#include "monsters/MonsterSystem.h"
#include "shell/KivoExtension.h"
#include "shell/Notice.h"
#include "shell/Services.h"

Task<> ExpansionBackpackPop::Open(Action0 expanded) {
    co_await OpenWith<ExpansionBackpackPop>({std::move(expanded)});
}

void ExpansionBackpackPop::Initialize() {
    for (int currency : {0, 1})
        _toggles.at(size_t(currency))->onValueChanged.Add([=, this](bool isOn) { Select(currency, isOn); });
}

void ExpansionBackpackPop::ReceiveMessage(const ValueList& parameters) {
    _expanded = CallbackIn(parameters, 0);
    DataSet();
}

void ExpansionBackpackPop::DataSet() {
    constexpr int kNeither = 745, kOnlyGold = 743, kOnlyDiamonds = 744, kBoth = 742, kHighest = 60250;
    const UserDataModel& user = User();
    // Rows are found by the size after the purchase: with 50 places and a step of 5, the row for
    // 55 holds the price. No row means the room can't grow, so both toggles stay off.
    auto row = SelectMonsterBackpackExpansion(user.MonsterBagSize + MonsterSystem::kRoomStep);
    _textBackpackSize->SetText(std::to_string(user.MonsterBagSize));
    _textBackpackSizeAdd->SetText(
        std::to_string(user.MonsterBagSize + (row ? int(MonsterSystem::kRoomStep) : 0)));
    _owned = {user.OwnMoney, user.OwnDiamond};
    if (row) _price = {row->Quantity1, row->Quantity2};
    std::array<bool, 2> enough{};
    for (size_t i = 0; i < _price.size(); ++i) {
        enough[i] = row && _owned[i] >= _price[i];
        _toggles.at(i)->SetInteractable(enough[i]);
        _prices.at(i)->SetText(row ? KivoExtension::CountFormat(_price[i]) : "-");
        if (row && !enough[i]) _prices[i]->SetColor(Color::Hex(0xFF0000FF));
        _icons.at(i)->SetAlpha(enough[i] ? 1 : 0.4f);
    }
    _textMessage->SetText(Text(!row                     ? kHighest
                               : enough[0] && enough[1] ? kBoth
                               : enough[0]              ? kOnlyGold
                               : enough[1]              ? kOnlyDiamonds
                                                        : kNeither));
    // Starts with nothing chosen: the summary is hidden and the button is off.
    Select(0, false);
}

void ExpansionBackpackPop::Select(int currency, bool isOn) {
    auto place = size_t(currency);
    // Going from gold to diamonds may report diamonds on before gold off; that late off must not
    // clear the new choice.
    if (!isOn && _currency != currency && _currency >= 0) return;  // the other one has been chosen
    _currency = isOn ? currency : -1;
    _summary->SetActive(isOn);
    _buttonDetermine->SetInteractable(isOn);
    if (!isOn) return;
    constexpr int kNames[] = {1333, 1332};
    _textCurrency->SetText(Text(kNames[place]));
    _textNow->SetText(KivoExtension::CountFormat(_owned[place]));
    _textNew->SetText(KivoExtension::CountFormat(_owned[place] - _price[place]));
}

Task<> ExpansionBackpackPop::OnDetermine() {
    constexpr int kTitle = 723, kMoreRoom = 724;
    _buttonDetermine->SetInteractable(false);
    int error = 0;
    // The packet's types count from 1, so gold's place 0 is sent as 1 and diamonds as 2.
    co_await System<MonsterSystem>()->SendMonsterBagAdd(_currency + 1,
                                                        [&error](int errorCode) { error = errorCode; });
    // The popup may have gone while the answer was awaited; its members mustn't be touched then.
    if (!Alive()) co_return;
    if (error != 0) co_return _buttonDetermine->SetInteractable(true);
    if (_expanded) _expanded();
    bool isHighest = User().MonsterBagSize >= SelectMonsterBackpackExpansionQuantityMax();
    ShowNotice(kTitle, isHighest ? "MAX" : Text(kMoreRoom));
    Close();
}

COMPONENTS(ExpansionBackpackPop)
