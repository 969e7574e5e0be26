// Raises a monster's level for gold and experience: one level with each click, or one after the other while
// the button is held; those are sent together when it is let go. Its message is ["MonsterData", the monster].
#pragma once

#include "framework/ui/ZVButton.h"
#include "monsters/detail/GrowthPopBase.h"
#include "shell/QuitAfter.h"

class MonsterLevelUpPop : public GrowthPopBase {
    PANEL(MonsterLevelUpPop, GrowthPopBase, field(_textLevelLow), field(_textLevelNew),
          field(_monsterDataDiffSet), field(_textConsumeItem_101), field(_textConsumeItem_401),
          field(_growth), field(_buttonLevelUp), action(PlayAnimationLevelUp), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    int GrowCaption() const override { return 713; }
    bool CanGrow() const override { return _now.Next().has_value(); }
    void OnStrongEnough() override { MonsterLevelUp(); }
    void Close() override;
    bool OnQuit() override { return QuitAfter(MonsterLevelUp()); }

private:
    struct State {
        UserMonsterDataModel monster;
        int soulGold = 0, experience = 0;  // what the player has left

        std::optional<State> Next() const;  // a level higher and paid; none when that can't be
    };
    void ShowState();
    void PlayAnimationLevelUp();  // clips may too

    void OnButtonLevelUpClick();
    void OnButtonLevelUpLongPress();
    Task<> MonsterLevelUp();
    Task<> Send(State wanted);
    void ShowHighestLevel();

    Ref<UIText> _textLevelLow, _textLevelNew, _textConsumeItem_101, _textConsumeItem_401;
    Ref<MonsterDataDiffSet> _monsterDataDiffSet;
    std::vector<Ref<SceneObject>> _growth;  // shown while there is a next level
    Ref<KivoZVButton> _buttonLevelUp;

    State _now, _confirmed;   // what is shown, and what the server has agreed to
    bool _isLevelUp = false;  // levels wait to be sent
    bool _isSending = false;
    int64_t _increasePower = 0;  // by the next level
};
