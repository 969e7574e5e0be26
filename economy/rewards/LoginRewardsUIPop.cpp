/*
 * Draws the daily login rewards into a set of slots and claims the day's reward as soon as it
 * starts. The slots are first drawn with nothing taken, and drawn again with the day that the
 * server's answer names. Until that answer, good or bad, a tap does not close the popup. IsDue is
 * independent of any open popup and works from the user's record alone.
 */
#include "economy/rewards/LoginRewardsUIPop.h"

#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"
#include "engine/core/Format.h"
#include "framework/audio/AudioManager.h"
#include "shell/GameSetting.h"

// Days up to AlreadyGetIndex count as taken: with 3, days 1 to 3 are marked and only day 3 gets
// the stamp.
void Slot_LoginReward::SetRewardInfo(const DailyRewardDataModel& data, int AlreadyGetIndex) {
    bool isToday = data.DailyId == AlreadyGetIndex;
    ShowItemIcon(RewardIcon, data.ItemId);
    RewardCount->SetText(Format("x{0}", data.Quantity));
    DateValue->SetText(std::to_string(data.DailyId));
    today->SetActive(isToday);
    AlreadyGet->SetActive(data.DailyId <= AlreadyGetIndex);
    if (isToday) AlreadyGet->SetTrigger("stamp");
}

// The longest months have a day more than there are rewards.
bool LoginRewardsUIPop::IsDue() {
    constexpr int kDays = 31;
    const UserDataModel& user = User();
    if (user.CheckIsGetDailyReward(GameSetting::CurrentTime().Day())) return false;
    int taken = 0;
    for (int day = 1; day <= kDays; ++day) taken += user.CheckIsGetDailyReward(day);
    // With 30 rewards and 30 days taken, the 31st gives 30 < 30 and nothing is due.
    return taken < std::ssize(SelectDailyReward());
}

void LoginRewardsUIPop::OnStart() {
    SetDailyRewardInfo(0);
    System<ItemSystem>()->SendGetDailyLoginRewardRequest(
        [self = Ref<LoginRewardsUIPop>(this)](int errorCode, const auto& answer) {
            if (!self) return;
            if (errorCode == 0) {
                self->SetDailyRewardInfo(answer->_DailyId);
                AudioManager::PlaySoundEffect("Sound_Reward");
            }
            self->hint->SetActive(true);
            self->bCanExit = true;
        });
}

void LoginRewardsUIPop::SetDailyRewardInfo(int curGetIndex) {
    auto curDailyRewards = SelectDailyReward();
    // An empty table is only logged; the loop then hides every slot.
    if (curDailyRewards.empty()) ZVDebugMsg::CustomDebugLog("資料庫取得錯誤", "red");
    for (size_t i = 0; i < RewardSlots.size(); ++i) {
        RewardSlots[i]->SetActive(i < curDailyRewards.size());
        if (i < curDailyRewards.size()) RewardSlots[i]->SetRewardInfo(curDailyRewards[i], curGetIndex);
    }
}

void LoginRewardsUIPop::ScreenClick() {
    // Reading the flag also clears it, so a second tap cannot close the popup twice.
    if (std::exchange(bCanExit, false)) Close();
}

COMPONENTS(Slot_LoginReward, LoginRewardsUIPop)
