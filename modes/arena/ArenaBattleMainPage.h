// The page of battles in the arena. Everybody may look at the opponent's monsters; where `_status` begins at
// the front, it takes a spyglass.
#pragma once

#include "battle/screens/BattleMainPageBase.h"

class ArenaBattleMainPage : public BattleMainPageBase {
    PANEL(ArenaBattleMainPage, BattleMainPageBase, field(_buttonDetect), field(_buttonEnemyDetailed),
          action(OnBeginDetect), action(OpenBeginEnemyDetailed))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void SetTextBattlePower(int64_t playerAP, int64_t enemyAP) override;

private:
    enum class PageStatus { DetectFront, DetectBack };

    void ShowStatus();
    void OnBeginDetect();
    Task<> Detect();
    void OpenBeginEnemyDetailed() { OpenOverField("Page_EnemyInfo", "IsEnemyNear"); }

    Ref<UIButton> _buttonDetect, _buttonEnemyDetailed;
    PageStatus _status = PageStatus::DetectBack;
};
