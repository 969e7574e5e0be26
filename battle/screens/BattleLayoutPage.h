// Where the player forms the team for the coming battle: from the list below the field, by dragging monsters
// on the field (FormationField), or by itself. Each change is one of the stored team at once; the server
// keeps it when the page is closed.
#pragma once

#include "battle/screens/BattleWidgets.h"
#include "battle/screens/FormationField.h"
#include "data/tables/StageRows.h"
#include "framework/ui/RecycleScrollRect.h"
#include "framework/ui/UIBase.h"
#include "monsters/MonsterLists.h"

class BattleLayoutPage : public UIPageBase {
    PANEL(BattleLayoutPage, UIPageBase, field(_colorPlayerFull), field(_colorPlayerNotFull),
          field(_colorBattlePowerReach), field(_colorBattlePowerNotReach), field(_colorBattleTextPowerReach),
          field(_colorBattleTextPowerNotReach), field(_spriteTeamImage), field(_groupLockInfo),
          field(_groupTeam), field(_groupNoMonsterAfterSort), field(_objectSortButtonHighlighted),
          field(_groupTargetPower), field(_buttonGoAwayAllBattle), field(_button_AutoSetBattle),
          field(_toggleGeneralOccupation), field(_toggleSpecialOccupation),
          field(_toggleMainBattleOccupation), field(_loopScrollRectMonster), field(_imageURQuantity),
          field(_imageBattlePowerFrame), field(_imageNowTeam), field(_imageLiftTeam), field(_imageRightTeam),
          field(_textLockInfo), field(_texGeneralOccupationInfo), field(_textLabelMonster),
          field(_textGeneralQuantity), field(_textSpecialQuantity), field(_textMainBattleQuantity),
          field(_textPlayerAP), field(_textTargetPower), field(_groupPointLock),
          field(_player_OccupationCount), field(_enemy_OccupationCount), action(OnClose), action(OpenSortPop),
          action(BeginAutoSetonBattle), action(BeginAutoSetoffBattle), action(OnBeginLiftTeam),
          action(OnBeginRightTeam))

public:
    // ["Sort"] orders what is listed anew.
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void ZVEnable() override { UpdateUIPage(); }
    void OnStart() override;
    bool OnQuit() override;

private:
    // ---- the team
    void UpdateUIPage();  // it has changed
    void SetTextURQuantity();
    void SetMonsterInBattleStatTexts();
    void SetData_Button();
    void SetData_BattleStatus();
    void SetStageBonus();
    void InitializeToggle();
    void SetTextLanguage();
    void SetMonsterTeam();
    Task<> OnBeginLiftTeam() { return SwitchTeam(-1); }
    Task<> OnBeginRightTeam() { return SwitchTeam(1); }
    Task<> SwitchTeam(int step);
    Task<> BeginAutoSetonBattle();
    Task<> BeginAutoSetoffBattle();
    // The number of the one in use, and all that can be changed here.
    using Teams = std::pair<int, std::vector<UserDataModel::Team>>;
    static Teams StoredTeams();
    Task<bool> SaveTeams();  // false: the server has refused them, and the player knows
    Task<> OnClose();
    Task<> SaveAndQuit();

    // ---- the list
    enum class PageType { GeneralOccupation = 1, SpecialOccupation, MainBattleOccupation };
    Task<> Choose(PageType type);
    void UpdateData_ScrollRect();
    void SortAndRefillRecycleScroll();
    void SortRecycleScroll();
    Task<> OpenSortPop();
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    Task<> OnClicked(ScrollCellBase& cell, MyButtonEventArgs e);
    Task<> OnLongPress(ScrollCellBase& cell, MyButtonEventArgs e);

    Color _colorPlayerFull, _colorPlayerNotFull;
    Color _colorBattlePowerReach, _colorBattlePowerNotReach;  // of the frame
    Color _colorBattleTextPowerReach, _colorBattleTextPowerNotReach;
    std::vector<std::shared_ptr<Sprite>> _spriteTeamImage;
    Ref<SceneObject> _groupLockInfo, _groupTeam, _groupTargetPower;
    Ref<UIText> _groupNoMonsterAfterSort;
    Ref<SceneObject> _objectSortButtonHighlighted;  // filters hide some
    Ref<UIButton> _buttonGoAwayAllBattle, _button_AutoSetBattle;
    Ref<ZVToggle> _toggleGeneralOccupation, _toggleSpecialOccupation, _toggleMainBattleOccupation;
    Ref<KivoRecycleVerticalScrollRect> _loopScrollRectMonster;
    std::vector<Ref<UIImage>> _imageURQuantity;  // one for each that may join
    Ref<UIImage> _imageBattlePowerFrame, _imageNowTeam, _imageLiftTeam, _imageRightTeam;
    Ref<UIText> _textLockInfo, _texGeneralOccupationInfo, _textLabelMonster;
    Ref<UIText> _textGeneralQuantity, _textSpecialQuantity, _textMainBattleQuantity;
    Ref<UIText> _textPlayerAP, _textTargetPower;
    Ref<FormationField> _groupPointLock;
    Ref<Slot_OccupationCount> _player_OccupationCount, _enemy_OccupationCount;

    // One change of the team at a time, models and answers included.
    Gate _semaphore;
    Teams _savedTeams;  // as the server has them
    Teams _quitWith;    // with which the window was to close
    PageType _battleLayoutPageType = PageType::GeneralOccupation;
    MonsterList _originalMonsterDatas, _filteredMonsterDatas;  // before the player's filters, and after
    std::shared_ptr<IStageBonus> _stagebonus;                  // none: the battle has no bonus
};
