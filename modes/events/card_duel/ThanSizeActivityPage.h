// The card duel's festival: how many duels are left today, and what the victories have earned so far.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "framework/ui/UIBase.h"
#include "modes/events/EventScenery.h"
#include "modes/events/NewActivitySystem.h"

// A reward for so many victories.
class Slot_ThanSizeProgressReward : public Component {
    PANEL(Slot_ThanSizeProgressReward, Component, field(itemImage), field(winCountText), field(receiveButton),
          field(reflectEffectObject), field(_claimed), field(grayedOutColor))

public:
    enum State { Far, Claimable, Claimed };
    void SetSlot(const std::string& picture, int winCount, State state);
    void SetReceiveButton(std::function<void()> onClicked);

private:
    void SetReflectEffectStarted(bool started);
    Routine ReflectEffect();

    Ref<UIImage> itemImage;
    Ref<UIText> winCountText;
    Ref<UIButton> receiveButton;
    Ref<SceneObject> reflectEffectObject, _claimed;
    Color grayedOutColor{1, 1, 1, 0.5f};
};

class ThanSizeActivityPage : public UIPageBase {
    PANEL(ThanSizeActivityPage, UIPageBase, field(startGameButtonFightChancesText), field(startGameButton),
          field(accumVictoryCountText), field(rewardSlots), field(rewardProgressImage), field(_currencies),
          field(_scenery), action(OnStartGameButtonClicked), action(OnReturnToMainPageButtonClicked),
          action(CrossDayUpdate), action(Close))

public:
    static Task<> Open(const MainActivityDataModel& event);
    // Asks the server how far the player is.
    Task<> SetPage(MainActivityDataModel event);
    // Also after a reward: it has been shown above this page.
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;

private:
    using Reward = ThanSizeRewardDataModel;
    RowsOf<Reward> AccumulatedRewards() const;  // fewest victories first
    void ShowData(const ZVRR_ThanSizeGetData& data);
    void SetRewardSlot(size_t index, const Reward& reward, const ZVRR_ThanSizeGetData& data);
    void OnCheckRewardButtonClicked(const Reward& reward);
    Task<> OnReceiveButtonClicked(Reward reward);
    Task<> CrossDayUpdate() { return SetPage(activityData); }
    void OnStartGameButtonClicked();
    void OnReturnToMainPageButtonClicked();
    void Close();

    Ref<EventScenery> _scenery;
    Ref<UIText> startGameButtonFightChancesText, accumVictoryCountText;
    Ref<UIButton> startGameButton;
    std::vector<Ref<Slot_ThanSizeProgressReward>> rewardSlots;  // the last shows a chest
    Ref<UIImage> rewardProgressImage;
    std::vector<Ref<Slot_Currency>> _currencies;
    MainActivityDataModel activityData;
};
