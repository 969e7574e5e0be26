// The page of every battle: before the fight who will meet whom, with the ways to arrange the team, to start
// and to leave; then what BattleDisplay shows. The pages of the modes derive from it and may replace its
// steps.
#pragma once

#include "battle/screens/BattleDisplay.h"
#include "battle/screens/LineUpView.h"
#include "framework/ui/UIBase.h"

class Animator;

class BattleMainPageBase : public UIPageBase {
    PANEL(BattleMainPageBase, UIPageBase, field(_panelBattleLayout), field(_panelBattle), field(_lineUpView),
          field(_buttonClose), field(_buttonLayout), field(_buttonStartBattle), field(_buttonOccCounterPage),
          field(_buttonTowerPause), field(_towerAutoStartVFX), field(_textStartButton), field(_groupTitle),
          field(_groupHellTitle), field(_textTitle), field(_textHellTitle), field(_player_OccupationCount),
          field(_enemy_OccupationCount), field(_textPlayerAP), field(_textEnemyAP), field(_groupFriendDebut),
          field(_textFriendDebut), action(OnClose), action(OpenBeginBattleLayoutPage),
          action(OpenBeginOccCounterPage), action(OnBeginStartBattle), action(OnStopBattle),
          action(DevelopHideOrShowV1), action(DevelopHideOrShowV2))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void OnStart() override;
    void OnUpdate() override;

    virtual void InitializeMainPage();
    virtual void SetDataTextLanguage();
    virtual void SetDetaBattleInfo();
    virtual void SetTextBattlePower(int64_t playerAP, int64_t enemyAP);
    virtual void OpenBeginBattleLayoutPage();
    virtual void OnBeginStartBattle();  // unless something speaks against it
    virtual void BeginStartBattle();
    virtual void OnStopBattle();  // the tower's battles no longer start by themselves
    virtual void ShowTowerAuto(bool isAuto);
    // For lessons: what follows half a second of the battle's time later.
    static Routine OnBeginnerTrainEnable(std::function<void()> callback);
    // Opens a page over the field; the camera goes where that flag of its clip sends it.
    void OpenOverField(const std::string& page, const std::string& cameraFlag);

    Ref<UIButton> _buttonStartBattle;
    Ref<UIText> _textStartButton, _textPlayerAP, _textEnemyAP;
    Ref<Slot_OccupationCount> _player_OccupationCount, _enemy_OccupationCount;

private:
    static Animator& SceneCamera();
    // Developers' buttons name them; players' pages have nothing to hide.
    void DevelopHideOrShowV1() {}
    void DevelopHideOrShowV2() {}
    void OnClose();
    void OpenBeginOccCounterPage();
    Task<> OnSkipBeginnerTrain();
    Task<> StartIfAdmitted();
    void ShowFriends(bool shown);
    Routine CheckState();
    Routine AutoStartWait(Task<> ready);

    Ref<SceneObject> _panelBattleLayout, _towerAutoStartVFX, _groupTitle, _groupHellTitle;
    Ref<BattleDisplay> _panelBattle;
    Ref<LineUpView> _lineUpView;
    Ref<UIButton> _buttonClose, _buttonLayout, _buttonOccCounterPage, _buttonTowerPause;
    Ref<UIText> _textTitle, _textHellTitle;
    std::vector<Ref<SceneObject>> _groupFriendDebut;  // left and right
    std::vector<Ref<UIText>> _textFriendDebut;
    bool _focusBattleInfoUpdate = false;  // the team may have changed meanwhile
};
