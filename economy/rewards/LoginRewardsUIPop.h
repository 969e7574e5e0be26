// The rewards for logging in, a day each. It takes the day's by itself; a tap anywhere closes it.
#pragma once

#include "data/tables/Items.h"
#include "engine/world/Animator.h"
#include "shell/MessagePops.h"

class Slot_LoginReward : public Component {
    PANEL(Slot_LoginReward, Component, field(RewardIcon), field(RewardCount), field(DateValue),
          field(AlreadyGet), field(today))

public:
    // The last one that was taken is today's.
    void SetRewardInfo(const DailyRewardDataModel& data, int AlreadyGetIndex);

private:
    Ref<UIImage> RewardIcon;
    Ref<UIText> RewardCount, DateValue;
    Ref<Animator> AlreadyGet;
    Ref<SceneObject> today;
};

class LoginRewardsUIPop : public MessagePopBase {
    PANEL(LoginRewardsUIPop, MessagePopBase, field(RewardSlots), field(hint), action(ScreenClick))

public:
    // Whether today's is still there to be taken.
    static bool IsDue();

protected:
    void OnStart() override;

private:
    void SetDailyRewardInfo(int curGetIndex);
    void ScreenClick();

    std::vector<Ref<Slot_LoginReward>> RewardSlots;
    Ref<SceneObject> hint;
    bool bCanExit = false;  // the server has answered
};
