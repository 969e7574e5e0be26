// The material stages that are open today, on three tabs: a tap begins a battle, buttons bring the day's
// battles back or clear a stage without one, and those with the pass clear a whole tab at once.
#pragma once

#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "framework/ui/UIBase.h"
#include "modes/material/ActionSystem.h"
#include "story/help/HelperAsset.h"

// One row of the list. SetAction must have run before a button is pressed, since the handlers read
// ActionData without a test.
class ScrollCell_Action : public ScrollCellBase {
    PANEL(ScrollCell_Action, ScrollCellBase, field(ActionBG), field(challegeTime), field(ActionName),
          field(_resumeButton), field(_resumeImage), field(_resumeText), field(_resumeOutText), field(Mask),
          field(CondtionText), field(ObjMask), field(_buttonUseSkipTicket), field(_imageUseSkipTicketMask),
          action(ResumeQuest), action(OpenCrystalBallSkipPop))

public:
    void SetAction(ActionSystem::Stage data);

private:
    static bool IsSkipTicketExpired();
    void ResumeQuest();
    Task<> Resume();
    // Asks the server for the price first, then opens the pop-up with the stage that holds it.
    Task<> OpenCrystalBallSkipPop();

    // Shared with ActionSystem, so counts that change there can be read here without a copy, until
    // a reload replaces the object.
    ActionSystem::Stage ActionData;
    Ref<UIImage> ActionBG, _resumeImage;
    Ref<UIText> challegeTime, ActionName, _resumeText, _resumeOutText, CondtionText;
    Ref<UIButton> _resumeButton, _buttonUseSkipTicket;
    Ref<SceneObject> Mask, ObjMask, _imageUseSkipTicketMask;
};

// Tab changes, focus, a new day and finished requests end in UpdatePage, which reads the stages
// again and redraws both the list and the pass.
class ActionMenuUIPage : public UIPageBase {
    PANEL(ActionMenuUIPage, UIPageBase, field(_DailyPage), field(_ChallegePage), field(_SpecialPage),
          field(ActionList), field(RemainTime), field(_nothing), field(_activeTips), field(_pass),
          field(_buttonSkipTicket), field(_imageSkipTicket), field(_textSkipTicket),
          field(_textSkipTicketDateLine), field(_imageSkipTicketMask), field(ThisHelperPage),
          action(SwitchDailyPage), action(SwitchChallegePage), action(SwitchSpcialPage),
          action(ClearanceRewardPage), action(OpenNoticePage), action(LinkHelper), action(CrossDayUpdate),
          action(ClosePage))

public:
    void OnUIFocus(bool isFocus) override;
    void UpdatePage();
    // Sets the pass button from MenuDataList, so that list has to be current; UpdatePage calls it
    // last.
    void CheckSkipTicket();

protected:
    void Initialize() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;

private:
    using Page = Enum_ActionPageType;
    void SetToggle(Page page);
    void Switch(bool on, Page page);
    // One handler for each tab, told true on entering and false on leaving; Switch ignores the
    // latter.
    void SwitchDailyPage(bool bl) { Switch(bl, Page::DailyPage); }
    void SwitchChallegePage(bool bl) { Switch(bl, Page::ChallegePage); }
    void SwitchSpcialPage(bool bl) { Switch(bl, Page::SpecialPage); }
    Task<> Load();
    void Fight(int index);
    void ClearanceRewardPage();
    void OpenNoticePage();
    void LinkHelper();
    // Redraws from what ActionSystem holds, which it rebuilds itself at the 24-hour tick.
    void CrossDayUpdate() { UpdatePage(); }
    void ShowDots();
    void ClosePage();
    Routine CountDown();

    static inline Page curPageType = Page::DailyPage;  // the next visit begins there
    // The stages of the current tab as sorted by UpdatePage; positions in it are the row indices
    // of ActionList.
    std::vector<ActionSystem::Stage> MenuDataList;
    Ref<ZVToggle> _DailyPage, _ChallegePage, _SpecialPage;
    Ref<RecycleVerticalScrollRect> ActionList;
    Ref<UIText> RemainTime, _nothing, _textSkipTicket, _textSkipTicketDateLine;
    Ref<UIButton> _buttonSkipTicket;
    std::vector<Ref<SceneObject>> _activeTips;  // of the three tabs
    Ref<SceneObject> _pass, _imageSkipTicket, _imageSkipTicketMask;
    std::shared_ptr<HelperAsset> ThisHelperPage;
};
