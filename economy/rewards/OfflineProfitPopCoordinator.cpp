/*
 * Turns the times of the three rewards into countdowns, availability, red dots and a reminder for
 * the full chest. The crystal's time is kept here and has to be fetched from the server, while
 * those of the chest and the gift follow from the user's data. Enabling it plans the reminder,
 * requests the crystal's time and starts a check of the dots every second. Emptying the chest must
 * go through TreasureChestReceived, which restarts its clock and replaces the reminder.
 */
#include "economy/rewards/OfflineProfitPopCoordinator.h"

#include "economy/ItemSystem.h"
#include "economy/rewards/OffLineRewardUIPop.h"
#include "economy/rewards/OfflineProfitPop.h"
#include "shell/GameSetting.h"
#include "shell/NotificationSystem.h"
#include "shell/RedDotSystem.h"
#include "shell/Services.h"

using enum OfflineProfitPopCoordinator::RewardType;

// ---------------------------------------------------------------- times

std::optional<TimeSpan> OfflineProfitPopCoordinator::ReceiveCountdownTime(RewardType type) const {
    DateTime now = GameSetting::CurrentTime();
    switch (type) {
        case DailyCrystal:
            // No value means not known yet, which IsAvailable treats as not available.
            if (!_nextDailyCrystalAvailable) return {};
            return *_nextDailyCrystalAvailable - now;
        case TreasureChest:
            // The chest can be opened once a minute has gathered: 20 seconds after it was emptied,
            // 40 are left.
            return User().OfflineRewardTime() - now + TimeSpan::FromMinutes(1);
        case FreeGift:
            // The gift returns an hour after the last one: taken 45 minutes ago, it has 15 minutes
            // to go.
            return DateTime(User().LastCrystalADTime) - now + TimeSpan::FromHours(1);
    }
    return {};
}

bool OfflineProfitPopCoordinator::IsAvailable(RewardType type) const {
    auto left = ReceiveCountdownTime(type);
    // An overdue reward has a negative countdown, which counts as available just as zero does.
    return left && *left <= TimeSpan();
}

int OfflineProfitPopCoordinator::TreasureChestMinutes() {
    double minutes = (GameSetting::CurrentTime() - User().OfflineRewardTime()).TotalMinutes();
    // A start time ahead of the clock gives 0 instead of a negative number. The cast drops the
    // minute that has only begun, so 90.9 becomes 90.
    return int(std::clamp<double>(minutes, 0, MaxTreasureChestStackMinutes));
}

Task<> OfflineProfitPopCoordinator::UpdateDailyCrystalTime() {
    co_await System<ItemSystem>()->SendGetDailyCrystalTimeAsync(
        [self = Ref<OfflineProfitPopCoordinator>(this)](int errorCode, const auto& answer) {
            if (!self) return;
            // The old time is dropped first, so a refused request leaves it unknown and Open asks
            // again.
            self->_nextDailyCrystalAvailable.reset();
            if (errorCode == 0) self->_nextDailyCrystalAvailable = DateTime(answer->_Ticks);
            self->UpdateRedDots();
        });
}

void OfflineProfitPopCoordinator::OnEnable() {
    ZVBehaviour::OnEnable();
    SetScheduleNotification();
    UpdateDailyCrystalTime();
    Repeat(this, &OfflineProfitPopCoordinator::UpdateRedDots, 0, 1);
}

// The chest's shines once it is full.
void OfflineProfitPopCoordinator::UpdateRedDots() {
    using enum Enum_RedDotType;
    // IsAvailable would light the chest's dot after a single minute, so its minutes are compared
    // with the maximum instead.
    std::pair<Enum_RedDotType, bool> dots[] = {
        {OfflineProfit_DailyCrystal, IsAvailable(DailyCrystal)},
        {OfflineProfit_TreasureChest, TreasureChestMinutes() == MaxTreasureChestStackMinutes},
        {OfflineProfit_FreeGift, IsAvailable(FreeGift)}};
    auto system = System<RedDotSystem>();
    // This runs every second, so a dot is written only when its state has changed.
    for (auto [dot, shines] : dots)
        if (system->GetRedDot(dot) != shines) system->SetRedDot(dot, shines);
}

// ---------------------------------------------------------------- the chest

void OfflineProfitPopCoordinator::SetScheduleNotification() {
    constexpr int kFullTitle = 2356, kFullText = 2357;
    // With 700 of 720 minutes gathered, the reminder is due in 20 minutes. A chest that is already
    // full gets none.
    int left = MaxTreasureChestStackMinutes - TreasureChestMinutes();
    if (left == 0) return;
    System<NotificationSystem>()->PushNotification(Text(kFullTitle), Text(kFullText),
                                                   DateTime::Now() + TimeSpan::FromMinutes(left),
                                                   Enum_PushTriggerType::OfflineReward_Notification, false);
}

void OfflineProfitPopCoordinator::TreasureChestReceived() {
    // The clock has to be restarted before the reminder is planned, or a chest that was full would
    // have 0 minutes left and get no new one. The old reminder is removed before the new one is
    // pushed because both have the same type.
    User().SetOfflineRewardTime(GameSetting::CurrentTime(), GameSetting::CurrentTime());
    System<NotificationSystem>()->RemoveNotification(Enum_PushTriggerType::OfflineReward_Notification);
    SetScheduleNotification();
}

// ---------------------------------------------------------------- popups

void OfflineProfitPopCoordinator::Open() {
    // The popup does not wait for this answer; its crystal slot shows the ellipsis until the time
    // is known.
    if (!_nextDailyCrystalAvailable) UpdateDailyCrystalTime();
    OfflineProfitPop::Open(this);
}

void OfflineProfitPopCoordinator::OpenTreasureChest() {
    OffLineRewardUIPop::Open(IsAvailable(TreasureChest));
}

COMPONENTS(OfflineProfitPopCoordinator)
