// Five more places for monsters, for gold or for diamonds.
#pragma once

#include "framework/ui/AudioControls.h"
#include "shell/MessagePops.h"

class ExpansionBackpackPop : public MessagePopBase {
    PANEL(ExpansionBackpackPop, MessagePopBase, field(_textMessage), field(_textBackpackSize),
          field(_textBackpackSizeAdd), field(_toggles), field(_icons), field(_prices), field(_summary),
          field(_textCurrency), field(_textNow), field(_textNew), field(_buttonDetermine),
          action(OnDetermine), action(Close))

public:
    static Task<> Open(Action0 expanded);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    void DataSet();
    void Select(int currency, bool isOn);
    Task<> OnDetermine();

    // The lists hold what belongs to gold, then what belongs to diamonds.
    std::vector<Ref<ZVToggle>> _toggles;
    std::vector<Ref<UIImage>> _icons;
    std::vector<Ref<UIText>> _prices;
    Ref<UIText> _textMessage, _textBackpackSize, _textBackpackSizeAdd;
    Ref<SceneObject> _summary;  // what the player has of the chosen currency, and what will be left
    Ref<UIText> _textCurrency, _textNow, _textNew;
    Ref<UIButton> _buttonDetermine;
    std::array<int, 2> _owned{}, _price{};
    int _currency = -1;  // the chosen one's place in the lists
    Action0 _expanded;
};
