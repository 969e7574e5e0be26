// The tower: its floors with who waits there and what they give, the way into the next one, and the rewards
// for those who come high, which take a pass.
#pragma once

#include "data/state/SimpleMonsterData.h"
#include "data/tables/Modes.h"
#include "economy/items/ItemWidgets.h"
#include "framework/ui/RecycleScrollRect.h"
#include "framework/ui/UIBase.h"
#include "monsters/MonsterCells.h"
#include "shell/AutoSwitchTextService.h"
#include "shell/MessagePops.h"
#include "story/help/HelperAsset.h"

class ScrollCell_Tower : public ScrollCellBase {
    PANEL(ScrollCell_Tower, ScrollCellBase, field(_textIndex), field(_slotItem),
          field(_scrollcellSimpleMonster), field(_stemp), field(_groupLock), action(ShowReward))

public:
    void SetScrollCell(const TowerRewardDataModel& towerReward,
                       const std::vector<SimpleMonsterData>& towerMonster);

private:
    void ShowReward();

    Ref<UIText> _textIndex;
    std::vector<Ref<Slot_Item>> _slotItem;
    std::vector<Ref<ScrollCell_SimpleMonster>> _scrollcellSimpleMonster;
    Ref<SceneObject> _stemp, _groupLock;  // won already, and not yet open
    RewardItems _rewards;
};

// The box that waits at a floor.
class Slot_TowerProgressReward : public Component {
    PANEL(Slot_TowerProgressReward, Component, field(_image_Box), field(_image_Mask), field(_image_Open),
          field(_image_Close), field(_text_ReachCount), field(_button_GetReward), field(_objEffect),
          action(OnButtonClicked))

public:
    // It shines once the player has been there and can take it.
    void SetSlot(bool openState, int winCount, int userLayer);
    void SetEffect(bool isOn) { _objEffect->SetActive(isOn); }
    void SetMask(bool type) { _image_Mask->SetActive(type); }
    void SetReceiveButton(bool interactable, Action0 onClicked);

private:
    void OnButtonClicked() {
        if (onReceiveButtonClicked) onReceiveButtonClicked();
    }

    Ref<UIImage> _image_Box, _image_Mask;
    std::shared_ptr<Sprite> _image_Open, _image_Close;
    Ref<UIText> _text_ReachCount;
    Ref<UIButton> _button_GetReward;
    Ref<SceneObject> _objEffect;
    Action0 onReceiveButtonClicked;
};

class TowerUIPage : public UIPageBase {
    PANEL(TowerUIPage, UIPageBase, field(_textTime), field(_buttonStartFight), field(_buttonSkipTicket),
          field(_buttonTowerReachBuy), field(_buttonTowerReach), field(_lockImage), field(_imageRewardBar),
          field(_imageFrame), field(_textTowerMax), field(_textTowerMaxLayer), field(_textTicket),
          field(_textAutoPass), field(_imageSkipTicket), field(_scrollcellTowerStage), field(_helperAsset),
          action(OnStartBattle), action(OpenPremiumAccountInfo), action(OpenBuyTowerReachItem),
          action(LinkHelper), action(CrossDayUpdate), action(Close))

public:
    // ["General"]
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;

private:
    void SetTowerData();
    void InitializeRecycleScroll();
    void CheckTicket();
    void OnStartBattle();

    // ---- rewards for reaching a floor
    Task<> checkTowerReach();
    void ShowTowerReach();
    void SetProgressBarImageFill(float fillAmount) { _imageRewardBar->SetFillAmount(fillAmount); }
    static void OnCheckRewardButtonClicked(const TowerReachRewardDataModel& row);
    Task<> OnReceiveButtonClicked(TowerReachRewardDataModel row);
    void OpenBuyTowerReachItem();
    Task<> AfterPurchase();

    void OpenPremiumAccountInfo();
    void LinkHelper();
    void CrossDayUpdate() { CloseTowerRelatedUI(); }
    void CloseTowerRelatedUI();
    void Close();

    Ref<AutoSwitchTextService> _textTime;
    Ref<UIText> _textTowerMax, _textTowerMaxLayer, _textTicket, _textAutoPass;
    Ref<UIButton> _buttonStartFight, _buttonSkipTicket, _buttonTowerReachBuy;
    std::vector<Ref<Slot_TowerProgressReward>> _buttonTowerReach;
    Ref<SceneObject> _lockImage, _imageFrame, _imageSkipTicket;
    Ref<UIImage> _imageRewardBar;
    Ref<RecycleVerticalScrollRect> _scrollcellTowerStage;
    std::shared_ptr<HelperAsset> _helperAsset;

    std::shared_ptr<TowerScheduleDataModel> _towerSchedule;  // none between two seasons
    RowsOf<TowerRewardDataModel> _towerReward;               // of the floors, from the top
    bool _refused = false;  // reading why gives the focus back, which must not ask again
};
