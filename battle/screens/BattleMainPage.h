// The page of most battles: besides what all have, the rewards, and the bonus for a team that isn't stronger
// than it must be.
#pragma once

#include "battle/BattleKind.h"
#include "battle/screens/BattleMainPageBase.h"
#include "data/tables/StageRows.h"
#include "economy/items/ItemWidgets.h"

class BattleMainPage : public BattleMainPageBase {
    PANEL(BattleMainPage, BattleMainPageBase, field(_colorBattlePowerReach), field(_colorBattlePowerNotReach),
          field(_slotItems), field(_slotBonusItems), field(_objReward), field(_groupPowerTip),
          field(_textStageBonus), field(_imageBattlePowerFrame), field(_imageBonusReached),
          field(_buttonStartBattle_BonusNotReached), action(ShowReward))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void OnStart() override;
    void OpenBeginBattleLayoutPage() override;
    void ShowTowerAuto(bool isAuto) override;

private:
    static std::string HasGuidebookNeedRead();  // its key, or empty
    Routine FollowTheHour();
    void ShowWhatItBrings();
    void SetDataItem(bool isBonus);
    void SetStageBonus();
    void SetBonusReachedButton();
    int64_t PowerLimit() const;
    bool BonusReached() const;
    std::string BonusText() const;
    void ShowReward();

    Color _colorBattlePowerReach, _colorBattlePowerNotReach;
    std::vector<Ref<Slot_Item>> _slotItems, _slotBonusItems;
    Ref<UIButton> _objReward, _buttonStartBattle_BonusNotReached;
    Ref<SceneObject> _groupPowerTip, _imageBonusReached;
    Ref<UIText> _textStageBonus;
    Ref<UIImage> _imageBattlePowerFrame;
    std::shared_ptr<IStageBonus> _stagebonus;  // none: the stage has no bonus
    BattlePrizes _prizes;
    RewardItems showitems;
};
