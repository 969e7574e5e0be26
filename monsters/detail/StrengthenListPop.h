// All of a monster's strengthening steps, ten to a tab. It opens on the tab of the next one.
#pragma once

#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "monsters/MonsterSystem.h"
#include "shell/MessagePops.h"

// What a step brings, with its number as the player reads it.
std::string DescribeStep(const StrengthenDataModel& step);

class ScrollCell_Strengthen : public ScrollCellBase {
    PANEL(ScrollCell_Strengthen, ScrollCellBase, field(_textIndex), field(_imageItemIcon),
          field(_textQuantity), field(_isStrengthen), field(_groupPrice), field(_imageMesk), field(_textMesk),
          field(_buttonMagnifier), action(OpenMagnifierPop))

public:
    // `index` counts from 0.
    void SetScrollCell(const StrengthenStep& step, int star, int index);

private:
    void OpenMagnifierPop();

    Ref<UIText> _textIndex, _textQuantity, _textMesk;
    Ref<UIImage> _imageItemIcon;
    Ref<SceneObject> _isStrengthen, _groupPrice, _imageMesk, _buttonMagnifier;
    StrengthenDataModel _step;
};

class StrengthenListPop : public MessagePopBase {
    PANEL(StrengthenListPop, MessagePopBase, field(_toggleStrengthen), field(_loopScroll), action(Close))

public:
    static Task<> Open(MonsterSystem::Monster monster);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    static constexpr int kATab = 10;
    void ShowTab(int tab);

    Ref<ZVToggle> _toggleStrengthen;  // the first tab, of which the others are copies
    Ref<RecycleVerticalScrollRect> _loopScroll;
    MonsterSystem::Monster _monsterData;
    std::vector<StrengthenStep> _steps;
    int _index = 0;  // of the tab
};
