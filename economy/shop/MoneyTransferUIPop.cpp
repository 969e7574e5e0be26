/*
 * Lets the player choose a number of gems and exchanges them for gold. TransferInfoSet loads the
 * rate and the balance and clears the choice; buttons and slider then change SelDiamond, and
 * ShowChoice derives the gold and the buttons' states from it. TransferRequest sends the choice,
 * books the answer and starts over.
 */
#include "economy/shop/MoneyTransferUIPop.h"

#include "data/tables/Stages.h"
#include "economy/ItemSystem.h"
#include "economy/shop/CommodityDetailPop.h"
#include "engine/core/Number.h"
#include "framework/ZVDebugMsg.h"
#include "shell/Notice.h"

void MoneyTransferUIPop::OnStart() {
    MessagePopBase::OnStart();
    TransferInfoSet();
}

void MoneyTransferUIPop::TransferInfoSet() {
    constexpr int kRate = 60406;
    int cleared = User().GameStage() - 1;
    // At stage 1 nothing is cleared yet, so `cleared` is 0 and the rate is taken from row 1.
    // Without a row the rate is 0.
    auto row = SelectOffLineReward(std::max(cleared, 1));
    curRate = row ? row->TransferScale : 0;
    TransferRate->SetText(Format(Text(kRate), int(curRate)));
    ShowBonus(cleared);
    _owned = User().OwnDiamond;
    SelDiamond = 0;
    TransferBar->SetValueWithoutNotify(0);
    ShowChoice();
}

// It is part of the table's rate, and grows with every isle that is won.
void MoneyTransferUIPop::ShowBonus(int cleared) {
    constexpr int kBehind = 1322, kAll = 61550, kStagesOfAnIsle = 50, kPercent = 5;
    // With 120 cleared, `now` is 2 and `next` is 3, which reads 10% → 15% with 150 as the goal. If
    // the last main stage lies below 150, only the 10% is shown.
    int now = cleared / kStagesOfAnIsle, next = now + 1;
    bool grows = next * kStagesOfAnIsle <= Tables().MainLineMaxStage();
    BonudsTitle->SetText(grows ? Format(Text(kBehind), next * kStagesOfAnIsle) : Text(kAll));
    Bonuds->SetText(grows ? Format("{0}% → <color=#96540A>{1}%</color>", now * kPercent, next * kPercent)
                          : Format("{0}%", now * kPercent));
}

void MoneyTransferUIPop::ShowChoice() {
    constexpr int kMostGold = std::numeric_limits<int>::max();  // nobody can own more
    // A product too large for an int gives no value and becomes the maximum: 1,000,000 gems at a
    // rate of 3,000 would be 3,000,000,000, above 2,147,483,647.
    SelSoulGold = TryConvert<int>(double(SelDiamond) * double(curRate)).value_or(kMostGold);
    DiamondBallNum->SetText(std::to_string(SelDiamond));
    SoulGoldNum->SetText(std::to_string(SelSoulGold));
    btnTransfer->SetInteractable(SelDiamond > 0);
    fewer->SetInteractable(SelDiamond > 0);
    more->SetInteractable(SelDiamond < _owned);
}

void MoneyTransferUIPop::Step(int diamonds) {
    int chosen = SelDiamond + diamonds;
    // Also keeps the division below from meeting zero: with nothing owned, a step either way ends
    // here.
    if (chosen < 0 || chosen > _owned) return;
    SelDiamond = chosen;
    // Without notifying, so ScrollbarCallback doesn't compute the choice back from a rounded
    // float. 7 of 10 is stored as slightly less than 0.7 and would be cut to 6.
    TransferBar->SetValueWithoutNotify(float(SelDiamond) / float(_owned));
    ShowChoice();
}

void MoneyTransferUIPop::ScrollbarCallback(float value) {
    if (value < 0) return;
    // Fractions are cut off: 0.37 of 10 gems is 3, and a full bar gives all of them.
    SelDiamond = int(double(_owned) * double(value));
    ShowChoice();
}

Task<> MoneyTransferUIPop::TransferRequest() {
    constexpr int kBought = 1308, kOther = 60407, kNote = 862;
    btnTransfer->SetInteractable(false);
    // What was sent and promised is kept apart from the members, which the slider can change
    // during the wait.
    int paid = SelDiamond, expected = SelSoulGold, error = 0, gold = 0;
    co_await m_shopPacket.SendDtoGTransfer(paid, [&](int errorCode, const auto& answer) {
        error = errorCode;
        if (errorCode == 0 && answer) gold = answer->_TransferQuantity;
    });
    if (error != 0) {
        ZVDebugMsg::CustomDebugLog(Format("晶球轉換錯誤 錯誤碼:{0}", error), "red");
        if (Alive()) Close();
        co_return;
    }
    // The items are booked whether or not the popup is still open, with the gold from the answer
    // and not the amount expected.
    auto items = System<ItemSystem>();
    items->ModifyUserItem(kDiamondBalls, paid, QuantityChange::Less);
    items->ModifyUserItem(kSoulGold, gold, QuantityChange::Add);
    if (gold != expected) co_await ShowNotice(kNote, Format(Text(kOther), gold, expected));
    if (Alive()) TransferInfoSet();
    co_await SuccessBuyUIPop::Open(Text(kBought), DataText("ITEM_NAME_", kSoulGold), {{kSoulGold, gold}});
}

COMPONENTS(MoneyTransferUIPop)
