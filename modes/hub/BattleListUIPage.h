// The challenge hub: the ways into the battles beside the main line, which of them still wait for the player
// to come further, and which are done for now. The daily challenge begins right here; the others have pages
// of their own.
#pragma once

#include "engine/ui/UIText.h"
#include "framework/ui/UIBase.h"
#include "shell/GameApplication.h"

// What lies over a mode until it is open.
class UnLockAnimDataModel : public Component {
    PANEL(UnLockAnimDataModel, Component, field(LockObj), field(TextTitle), field(StageNumber))

public:
    void Initialize(int stage, int unlockStage);

private:
    Ref<SceneObject> LockObj;
    Ref<UIText> TextTitle, StageNumber;
};

class BattleListUIPage : public UIPageBase {
    PANEL(BattleListUIPage, UIPageBase, field(BannerNames), field(DailyChallengeTip), field(CaveTip),
          field(ActiveTip), field(_activeDoubled), field(CursadeTip), field(_activityLockData),
          field(_cursadeLockData), field(_dailyChallengeLockData), field(_altarLockData),
          field(_towerLockData), action(OnDailyChallengeClick), action(EnterMaterialGen),
          action(EnterCursade), action(EnterTower), action(EnterAltar), action(ExitPage))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

private:
    void OnTimeUpdate(GameApplication::TimeUpdateType type);

    // ---- what is open, and what is done
    void SetString();
    void SetDailyChallengeBannerText();
    void InitializetLockStatus();
    void SetDailyChallenge();
    void CheckCursadeTip();
    Task<> CheckAltarTip();
    void CheckActiveTip();
    Routine UpdateTime();

    // ---- the ways
    Task<> OnDailyChallengeClick();
    void EnterMaterialGen();
    void EnterCursade();
    void EnterTower();
    void EnterAltar();
    void ExitPage();

    std::vector<Ref<UIText>> BannerNames;  // daily challenge, altars, materials, crusade, tower
    // Until when the player has to wait, or that all is done for today.
    Ref<UIText> DailyChallengeTip, CaveTip, ActiveTip, CursadeTip;
    Ref<UnLockAnimDataModel> _activityLockData, _cursadeLockData, _dailyChallengeLockData, _altarLockData,
        _towerLockData;
    bool _altarsRefused = false;  // reading why gives the focus back, which must not ask again
    Ref<SceneObject> _activeDoubled;  // material stages give more right now
};
