// The page of "005_BattleLayout": the team that defends the player in the arena.
#pragma once

#include "battle/screens/BattleWidgets.h"
#include "framework/ui/UIBase.h"

class BattleLayoutMainPage : public UIPageBase {
    PANEL(BattleLayoutMainPage, UIPageBase, field(_panelBattleLayout), field(_buttonStartBattle),
          field(_textStart), field(_imageBeforeMainBattle), field(_player_OccupationCount),
          field(_textPlayerAP), field(_textMainbattle), action(OpenBeginLayoutPage),
          action(OpenBeginOccCounterPop), action(OnBeginConfirm), action(Leave))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void OnStart() override;

private:
    void ShowPartner();
    Task<> OpenBeginLayoutPage();
    void OpenBeginOccCounterPop();
    void OnBeginConfirm();
    void Leave();

    Ref<SceneObject> _panelBattleLayout;  // all of it
    Ref<UIButton> _buttonStartBattle;
    Ref<UIText> _textStart, _textPlayerAP;
    Ref<UIImage> _imageBeforeMainBattle;  // the partner of the team
    Ref<UIText> _textMainbattle;          // says that it is one
    Ref<Slot_OccupationCount> _player_OccupationCount;
};
