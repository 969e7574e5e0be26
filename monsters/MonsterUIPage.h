// The monster bag: all of the player's monsters, in the order and with the filters that the player has
// chosen.
#pragma once

#include "framework/Names.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "framework/ui/UIBase.h"
#include "monsters/MonsterLists.h"

class MonsterUIPage : public UIPageBase {
    PANEL(MonsterUIPage, UIPageBase, field(_loopScrollMonster), field(_toggles), field(_textBagQuantity),
          field(_noMonsterAfterSortGroupObject), field(_sortButtonHighlightObject), action(OpenSortPop),
          action(ShowLocked), action(Close))

public:
    // From the popup of a monster that closes: "UpdatePageMonster" or "Refresh".
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void ZVEnable() override { UpdatePage(); }
    void OnStart() override;

private:
    void UpdatePage();
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OpenMonster(ScrollCellBase& cell, MyButtonEventArgs e);
    void OpenSortPop();
    void ShowLocked();
    void Close();

    Ref<KivoRecycleVerticalScrollRect> _loopScrollMonster;
    std::vector<Ref<AudioToggle>> _toggles;  // all, those with special occupations, partners
    Ref<UIText> _textBagQuantity;
    Ref<SceneObject> _noMonsterAfterSortGroupObject;
    Ref<SceneObject> _sortButtonHighlightObject;  // filters hide some
    MonsterList _filteredMonsterData;
    int _occupationType = 0;  // the tab's; 0: any
    int _sequenceId = 0;      // whose popup was opened last
};
