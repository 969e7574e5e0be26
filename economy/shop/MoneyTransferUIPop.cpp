#include "economy/shop/MoneyTransferUIPop.h"

#include "data/tables/Stages.h"
#include "economy/ItemSystem.h"
#include "economy/shop/CommodityDetailPop.h"
#include "framework/ZVDebugMsg.h"
#include "shell/Notice.h"

void MoneyTransferUIPop::OnStart() {
    MessagePopBase::OnStart();
    TransferInfoSet();
}

void MoneyTransferUIPop::TransferInfoSet() {
    constexpr int kRate = 60406, kBonus = 1322, kStagesOfARegion = 50, kRegions = 20, kPercent = 5;
    int cleared = User().GameStage() - 1;
    int region = std::min(cleared / kStagesOfARegion + 1, kRegions);
    auto row = SelectOffLineReward(std::max(cleared, 1));
    curRate = row ? row->TransferScale : 0;
    TransferRate->SetText(Format(Text(kRate), int(curRate)));
    BonudsTitle->SetText(Format(Text(kBonus), region * kStagesOfARegion));
    Bonuds->SetText(Format("{0}% → <color=#C98A12>{1}%</color>", (region - 1) * kPercent, region * kPercent));
    _owned = User().OwnDiamond;
    SelDiamond = 0;
    TransferBar->SetValueWithoutNotify(0);
    ShowChoice();
}

void MoneyTransferUIPop::ShowChoice() {
    SelSoulGold = int(std::nearbyint(double(SelDiamond) * double(curRate)));  // halves to the even neighbour
    DiamondBallNum->SetText(std::to_string(SelDiamond));
    SoulGoldNum->SetText(std::to_string(SelSoulGold));
    btnTransfer->SetInteractable(SelDiamond > 0);
}

void MoneyTransferUIPop::Step(int diamonds) {
    int chosen = SelDiamond + diamonds;
    if (chosen < 0 || chosen > _owned) return;
    SelDiamond = chosen;
    TransferBar->SetValueWithoutNotify(float(SelDiamond) / float(_owned));
    ShowChoice();
}

void MoneyTransferUIPop::ScrollbarCallback(float value) {
    if (value < 0) return;
    SelDiamond = int(double(_owned) * double(value));
    ShowChoice();
}

Task<> MoneyTransferUIPop::TransferRequest() {
    constexpr int kBought = 1308, kOther = 60407, kNote = 862, kConfirm = 9903;
    btnTransfer->SetInteractable(false);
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
    auto items = GameApplication::Instance()->GetSystem<ItemSystem>();
    items->ModifyUserItem(kDiamondBalls, paid, QuantityChange::Less);
    items->ModifyUserItem(kSoulGold, gold, QuantityChange::Add);
    if (gold != expected)
        co_await GameApplication::Instance()->OpenMessageText1Pop(Format(Text(kOther), gold, expected),
                                                                  Text(kNote), Text(kConfirm));
    if (Alive()) TransferInfoSet();
    co_await SuccessBuyUIPop::Open(Text(kBought), DataText("ITEM_NAME_", kSoulGold), {{kSoulGold, gold}});
}

COMPONENTS(MoneyTransferUIPop)
