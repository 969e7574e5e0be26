// Monsters leave for good. The player sees what they leave behind, and may pay so that it is more.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "framework/ui/AudioControls.h"
#include "monsters/MonsterLists.h"
#include "monsters/MonsterSystem.h"
#include "shell/MessagePops.h"

class MonsterConvertUIPop : public MessagePopBase {
    PANEL(MonsterConvertUIPop, MessagePopBase, field(_toggleFreeConvert), field(_toggleDiamondBallConvert),
          field(_slotItemDatas), field(_objConsume), field(_textConsumeQuantity), field(_textNowQuantity),
          field(_buttonConfirm), action(OnDescription), action(OnConfirm), action(Close))

public:
    static Task<> Open(MonsterList monsters, Action0 converted);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    Farewell FarewellFor(MonsterSystem::Enum_ConvertPayType payType) const;
    void ShowFarewell(MonsterSystem::Enum_ConvertPayType payType);
    void OnDescription();
    Task<> OnConfirm();

    Ref<ZVToggle> _toggleFreeConvert, _toggleDiamondBallConvert;
    std::vector<Ref<Slot_Item>> _slotItemDatas;
    Ref<SceneObject> _objConsume;
    Ref<UIText> _textConsumeQuantity, _textNowQuantity;
    Ref<UIButton> _buttonConfirm;
    MonsterList _monsters;
    MonsterSystem::Enum_ConvertPayType _curPayType = MonsterSystem::Free;
    Farewell _farewell{MonsterSystem::Free};
    Action0 _converted;
};

// The parts of a screen that shows what the player has before and after a farewell, for whoever fills it.
class MonsterConvertPopView : public Component {
    PANEL(MonsterConvertPopView, Component, field(GroupItems), field(ImageBefore), field(TextBefore),
          field(ImageAfter), field(TextAfter), field(TextTitle), field(TextContent), field(TextConfirm),
          field(TextPayTypes), field(ButtonConfirm), field(ButtonClose))

public:
    std::vector<Ref<SceneObject>> GroupItems;  // before, after
    std::vector<Ref<UIImage>> ImageBefore, ImageAfter;
    std::vector<Ref<UIText>> TextBefore, TextAfter, TextPayTypes;  // free, paid
    Ref<UIText> TextTitle, TextContent, TextConfirm;
    Ref<UIButton> ButtonConfirm, ButtonClose;
};
