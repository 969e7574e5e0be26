// The three rewards for coming back, each with the time until it can be taken. Only the coordinator opens it,
// and tells those times.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "economy/rewards/OfflineProfitPopCoordinator.h"
#include "engine/world/Animator.h"
#include "shell/MessagePops.h"

// One that comes again and again.
class Slot_OfflineProfit : public Component {
    PANEL(Slot_OfflineProfit, Component, field(_rewardImage), field(_timerText), field(_receiveButton),
          field(_animator))

public:
    // What waits, or without a quantity when it will.
    void SetSlot(int itemId, int quantity, const std::string& countdown);

private:
    Ref<UIImage> _rewardImage;
    Ref<UIText> _timerText;
    Ref<UIButton> _receiveButton;
    Ref<Animator> _animator;
};

class OfflineProfitPop : public MessagePopBase {
    PANEL(OfflineProfitPop, MessagePopBase, field(_treasureChestAnimator), field(_treasureChestRewards),
          field(_treasureChestLastRecieveTimeText), field(_treasureChestFill),
          field(_treasureChestReceiveButton), field(_treasureChestWaitText), field(_dailyCrystal),
          field(_freeGift), action(ReceiveDailyCrystal), action(ReceiveTreasureChest),
          action(ReceiveFreeGift), action(Close))

public:
    static void Open(Ref<OfflineProfitPopCoordinator> handler);
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

private:
    void UpdateReceiveStatus();  // every second
    void UpdateTreasureChest();
    void UpdateDailyCrystal();
    void UpdateFreeGift();

    void ReceiveDailyCrystal();
    void ReceiveTreasureChest() { _handler->OpenTreasureChest(); }
    void ReceiveFreeGift();

    Ref<OfflineProfitPopCoordinator> _handler;
    Ref<Animator> _treasureChestAnimator;
    std::vector<Ref<Slot_Item>> _treasureChestRewards;  // both
    Ref<UIText> _treasureChestLastRecieveTimeText, _treasureChestWaitText;
    Ref<UIImage> _treasureChestFill;
    Ref<UIButton> _treasureChestReceiveButton;
    Ref<Slot_OfflineProfit> _dailyCrystal, _freeGift;
};
