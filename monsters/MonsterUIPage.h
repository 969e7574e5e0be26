// The monster bag: all of the player's monsters, in the order and with the filters that the player has
// chosen. Here they are also picked to leave for good, or to leave the main line's teams.
#pragma once

#include "framework/Names.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "framework/ui/UIBase.h"
#include "monsters/MonsterLists.h"

class MonsterUIPage : public UIPageBase {
    PANEL(MonsterUIPage, UIPageBase, field(_loopScrollMonster), field(_toggles), field(_textBagQuantity),
          field(_buttonBagQuantityAdd), field(_noMonsterAfterSortGroupObject),
          field(_sortButtonHighlightObject), field(_controls), field(_textSelectMonsterCount),
          field(_buttonSelectAllN), field(_buttonConfirmConvert), field(_buttonConfirmDown),
          action(OpenExpansionBackpackPop), action(OpenSortPop), action(OnBeginConvert), action(OnBeginDown),
          action(OnCancel), action(OnSelectAllN), action(OnConfirmConvert), action(OnConfirmDown),
          action(Close))

public:
    // From the popup of a monster that closes: "UpdatePageMonster" or "Refresh".
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void ZVEnable() override { SetState(PageState::General); }
    void OnStart() override;

private:
    using Monster = MonsterList::value_type;
    enum class PageState { General, MonsterConvert, MonsterDown };

    void UpdatePage();
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OnCellClicked(ScrollCellBase& cell, MyButtonEventArgs e);
    void OpenMonster(const Monster& monster);
    void OpenSortPop();
    void OpenExpansionBackpackPop();

    // ---- picking
    void SetState(PageState state);
    void OnBeginConvert() { SetState(PageState::MonsterConvert); }
    void OnBeginDown() { SetState(PageState::MonsterDown); }
    void OnCancel() { SetState(PageState::General); }
    bool IsPicked(const Monster& monster) const { return std::ranges::count(_picked, monster) > 0; }
    void Pick(const Monster& monster);
    void OnSelectAllN();
    void UpdatePicked();
    std::string SelectedCountsText() const;
    void OnConfirmConvert();
    Task<> OnConfirmDown();
    void Close();

    Ref<KivoRecycleVerticalScrollRect> _loopScrollMonster;
    std::vector<Ref<AudioToggle>> _toggles;  // all, those with special occupations, partners
    Ref<UIText> _textBagQuantity, _textSelectMonsterCount;
    Ref<SceneObject> _noMonsterAfterSortGroupObject;
    Ref<SceneObject> _sortButtonHighlightObject;  // filters hide some
    std::vector<Ref<SceneObject>> _controls;      // by state
    Ref<UIButton> _buttonBagQuantityAdd, _buttonSelectAllN, _buttonConfirmConvert, _buttonConfirmDown;
    MonsterList _filteredMonsterData;
    MonsterList _picked;  // in the order in which they were picked, whether they are listed or not
    PageState _state = PageState::General;
    int _occupationType = 0;  // the tab's; 0: any
    int _sequenceId = 0;      // whose popup was opened last
};
