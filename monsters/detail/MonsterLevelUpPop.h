// Raises a monster's level for gold and experience: one level with each click, or one after the other while the
// button is held; those are sent together when it is let go. Its message is ["MonsterData", the monster].
#pragma once

#include "app/MessagePops.h"
#include "framework/ui/ZVButton.h"
#include "monsters/MonsterSystem.h"
#include "monsters/detail/MonsterWidgets.h"

class MonsterLevelUpPop : public MessagePopBase {
    PANEL(MonsterLevelUpPop, MessagePopBase, field(_colorAdequate), field(_colorInsufficient),
          field(_textLevelLow), field(_textLevelNew), field(_textBattlePower), field(_textBattlePowerNew),
          field(_textHP), field(_textHPNew), field(_textATK), field(_textATKNew), field(_textDEF),
          field(_textDEFNew), field(_textConsumeItem_101), field(_textConsumeItem_401), field(_textLevelUp),
          field(_growth), field(_buttonLevelUp), field(_togglePowerCtrl), field(_textPowerCtrl),
          field(_slotBattlePowerInfo), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    void OnStart() override;
    void Close() override;

private:
    struct State {
        UserMonsterDataModel monster;
        int soulGold = 0, experience = 0;  // what the player has left

        std::optional<State> Next() const;  // a level higher and paid; none when that can't be
    };
    void ShowState();
    void ShowNextLevel();
    void ShowPrice(UIText& text, int price, int owned);
    void ShowTeam(bool afterStep);
    void PowerCtrl();
    void PlayAnimationLevelUp();

    void OnButtonLevelUpClick();
    void OnButtonLevelUpLongPress();
    void MonsterLevelUp();
    Task<> Send(State wanted);
    void ShowHighestLevel();
    void OnPowerValueChanged(bool isOn);

    Color _colorAdequate, _colorInsufficient;  // of prices
    Ref<UIText> _textLevelLow, _textLevelNew, _textBattlePower, _textBattlePowerNew, _textHP, _textHPNew,
        _textATK, _textATKNew, _textDEF, _textDEFNew, _textConsumeItem_101, _textConsumeItem_401, _textLevelUp,
        _textPowerCtrl;
    std::vector<Ref<SceneObject>> _growth;  // shown while there is a next level
    Ref<KivoZVButton> _buttonLevelUp;
    Ref<ZVToggle> _togglePowerCtrl;  // whether levelling stops when the team is as strong as its stage asks for
    Ref<Slot_BattlePowerInfo> _slotBattlePowerInfo;

    State _now, _confirmed;  // what is shown, and what the server has agreed to
    bool _isLevelUp = false;  // levels wait to be sent
    bool _isSending = false;
    int64_t _increasePower = 0;
    int _levelNum = 0;  // for which the team's power was shown last
};
