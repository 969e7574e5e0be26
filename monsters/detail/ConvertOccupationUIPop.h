// What a monster becomes next: the player chooses, which costs a ribbon, or leaves it to luck.
#pragma once

#include "framework/ui/AudioControls.h"
#include "monsters/MonsterSystem.h"
#include "shell/MessagePops.h"

class ConvertOccupationUIPop : public MessagePopBase {
    PANEL(ConvertOccupationUIPop, MessagePopBase, field(_toggles), field(_icons), field(_names),
          field(_portrait), field(_textOccupationInfo), field(_groupItem), field(_imageItem),
          field(_textItemQuantity), field(_textAdequate), field(_buttonConfirm), field(_textConfirm),
          action(OnConfirm), action(OnCounter), action(Close))

public:
    static Task<> Open(MonsterSystem::Monster monster, Action0 converted);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    void Pick(int place);
    void OnConfirm();
    void OnCounter();
    Task<> Transfer();

    // Luck first, then the occupations.
    std::vector<Ref<ZVToggle>> _toggles;
    std::vector<Ref<UIImage>> _icons;
    std::vector<Ref<UIText>> _names;
    Ref<UIText> _textOccupationInfo, _textItemQuantity, _textAdequate, _textConfirm;
    Ref<SceneObject> _groupItem;
    Ref<UIImage> _portrait, _imageItem;
    Ref<UIButton> _buttonConfirm;
    MonsterSystem::Monster _monster;
    std::vector<OccupationBaseDataModel> _occupationDatas;
    int _nextOccupationId = 0, _itemId = 0;  // 0: luck, for nothing
    Action0 _converted;
};

// Which class has the better of which.
class OccupationCounterUIPop : public MessagePopBase {
    PANEL(OccupationCounterUIPop, MessagePopBase, action(Close))
};

// Says a moment after a monster has changed that it has: ["Transfer"].
class MonsterTransferPop : public MessagePopBase {
    PANEL(MonsterTransferPop, MessagePopBase)

public:
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Task<> Tell();
};
