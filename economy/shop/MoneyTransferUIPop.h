// Turns dew gems into gold, at the rate of the player's stage.
#pragma once

#include "engine/ui/UISlider.h"
#include "net/packets/ShopPacket.h"
#include "shell/MessagePops.h"

class MoneyTransferUIPop : public MessagePopBase {
    PANEL(MoneyTransferUIPop, MessagePopBase, field(TransferRate), field(BonudsTitle), field(Bonuds),
          field(DiamondBallNum), field(SoulGoldNum), field(btnTransfer), field(TransferBar), field(fewer),
          field(more), action(Add), action(Minus), action(ScrollbarCallback), action(TransferRequest),
          action(ExitPop))

protected:
    void OnStart() override;

private:
    void TransferInfoSet();
    void Add() { Step(1); }
    void Minus() { Step(-1); }
    void Step(int diamonds);
    void ScrollbarCallback(float value);
    void ShowBonus(int cleared);
    void ShowChoice();
    Task<> TransferRequest();
    void ExitPop() { Close(); }

    Ref<UIText> TransferRate, BonudsTitle, Bonuds, DiamondBallNum, SoulGoldNum;
    Ref<UIButton> btnTransfer, fewer, more;
    Ref<UISlider> TransferBar;  // the share of the player's gems, from 0 to 1
    ShopPacket m_shopPacket;
    int _owned = 0, SelDiamond = 0, SelSoulGold = 0;
    float curRate = 0;  // gold for a gem
};
