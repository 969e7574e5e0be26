// What waits for players who come back: the day's crystal, the chest that fills meanwhile, and a free gift.
// It stands beside the button that leads there, lights that button's dots and alone opens the popups.
#pragma once

#include <optional>

#include "engine/core/DateTime.h"
#include "framework/Names.h"
#include "framework/ServiceHost.h"

class OfflineProfitPopCoordinator : public ZVBehaviour {
    PANEL(OfflineProfitPopCoordinator, ZVBehaviour)

public:
    static constexpr int MaxTreasureChestStackMinutes = 720;
    enum class RewardType { DailyCrystal, TreasureChest, FreeGift };

    // Until it can be taken; not above zero: now. Nothing while the server hasn't told.
    std::optional<TimeSpan> ReceiveCountdownTime(RewardType type) const;
    bool IsAvailable(RewardType type) const;
    // How long the chest has been filling, up to the most that it holds.
    static int TreasureChestMinutes();
    // What that makes of an amount for the full chest.
    static int TreasureChestAmount(int quantity) {
        return int(int64_t(quantity) * TreasureChestMinutes() / MaxTreasureChestStackMinutes);
    }
    // The player has emptied it, and is reminded when it is full again.
    static void TreasureChestReceived();

    Task<> UpdateDailyCrystalTime();

    void Open();
    void OpenTreasureChest();

protected:
    void OnEnable() override;

private:
    static void SetScheduleNotification();
    void UpdateRedDots();

    std::optional<DateTime> _nextDailyCrystalAvailable;
};
