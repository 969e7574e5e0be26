/*
 * Shows the three returning rewards and refreshes them every second from the coordinator's
 * countdowns. Open passes the coordinator through ReceiveMessage, which also starts the refresh;
 * without a coordinator a refresh does nothing. Each refresh reads the user's data and the
 * coordinator anew, so a claim only has to change those for the display to follow. The crystal is
 * claimed here, while the chest and the free gift are taken through popups of their own.
 */
#include "economy/rewards/OfflineProfitPop.h"

#include "data/tables/Items.h"
#include "data/tables/Stages.h"
#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "economy/shop/ADGetItemPop.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "shell/GameSetting.h"

using enum OfflineProfitPopCoordinator::RewardType;

// ---------------------------------------------------------------- one that comes again

void Slot_OfflineProfit::SetSlot(int itemId, int quantity, const std::string& countdown) {
    // The quantity doubles as the state. Above 0 the icon and the button appear and the text shows
    // the number; at 0 they are hidden and the same text shows the countdown.
    bool waits = quantity > 0;
    ShowItemIcon(_rewardImage, itemId);
    _rewardImage->SetActive(waits);
    _timerText->SetText(waits ? std::to_string(quantity) : countdown);
    _receiveButton->SetActive(waits);
    _animator->SetBool("open", waits);
}

// ---------------------------------------------------------------- the popup

void OfflineProfitPop::Open(Ref<OfflineProfitPopCoordinator> handler) {
    OpenWith<OfflineProfitPop>({handler});
}

void OfflineProfitPop::ReceiveMessage(const ValueList& parameters) {
    _handler = parameters.at(0).As<Ref<OfflineProfitPopCoordinator>>();
    // Its timers stood still while the machine slept.
    User().InitializeTreasureChest(GameSetting::CurrentTime());
    // This comes after the chest has been brought up to date, so that the refresh reads its
    // corrected state.
    Repeat(this, &OfflineProfitPop::UpdateReceiveStatus, 0, 1);
}

// A popup over it may have brought something.
void OfflineProfitPop::OnUIFocus(bool isFocus) {
    if (isFocus) UpdateReceiveStatus();
}

void OfflineProfitPop::UpdateReceiveStatus() {
    if (!_handler) return;  // not told yet, or the home page is leaving
    UpdateTreasureChest();
    UpdateDailyCrystal();
    UpdateFreeGift();
}

void OfflineProfitPop::UpdateTreasureChest() {
    constexpr int kMinutes = 206;
    using Coordinator = OfflineProfitPopCoordinator;
    int minutes = Coordinator::TreasureChestMinutes();
    // Without a row for the stage the two items keep what they last showed, while the time, the
    // fill and the button are still updated.
    if (auto row = SelectOffLineReward(User().GameStage())) {
        _treasureChestRewards.at(0)->SetItem(row->RewardItem1,
                                             Coordinator::TreasureChestAmount(row->Quantity1));
        _treasureChestRewards.at(1)->SetItem(row->RewardItem2,
                                             Coordinator::TreasureChestAmount(row->Quantity2));
    }
    _treasureChestLastRecieveTimeText->SetText(Format(Text(kMinutes), minutes));
    // The cast keeps the fraction: 360 of 720 minutes fills 0.5, where whole numbers would give 0
    // until the chest is full.
    _treasureChestFill->SetFillAmount(float(minutes) / Coordinator::MaxTreasureChestStackMinutes);
    // This turns true after the first minute, long before the chest is full.
    bool waits = _handler->IsAvailable(TreasureChest);
    _treasureChestReceiveButton->SetActive(waits);
    _treasureChestWaitText->SetActive(!waits);
    _treasureChestAnimator->SetInteger("chest", int(User().TreasureChest.Get()));
}

void OfflineProfitPop::UpdateDailyCrystal() {
    // This amount is only for display; what the player receives is listed in the server's answer.
    constexpr int DailyCrystalRewardAmount = 50;
    auto left = _handler->ReceiveCountdownTime(DailyCrystal);
    // The hours are the total and do not wrap at a day, so 25 hours read 25:00:00. The ellipsis
    // stands in while the server's time is unknown.
    std::string countdown =
        left ? Format("{0:00}:{1:00}:{2:00}", int(left->TotalHours()), left->Minutes(), left->Seconds())
             : "…";
    _dailyCrystal->SetSlot(kDiamondBalls, _handler->IsAvailable(DailyCrystal) ? DailyCrystalRewardAmount : 0,
                           countdown);
}

void OfflineProfitPop::UpdateFreeGift() {
    // CrystalADPoint selects the gift that comes next; ADGetItemPop moves it on after a claim.
    auto reward = SelectADReward(User().CrystalADPoint);
    if (!reward) return;
    // The countdown for this type is computed from the user's data and always has a value, so it
    // is dereferenced without a test. Right after a claim it reads 60:00, as the minutes are the
    // total too.
    TimeSpan left = *_handler->ReceiveCountdownTime(FreeGift);
    _freeGift->SetSlot(reward->ItemId, _handler->IsAvailable(FreeGift) ? reward->Quantity : 0,
                       Format("{0:00}:{1:00}", int(left.TotalMinutes()), left.Seconds()));
}

// ---------------------------------------------------------------- taking them

void OfflineProfitPop::ReceiveDailyCrystal() {
    constexpr int kTitle = 1295, kContent = 1296;
    // The coordinator is captured instead of the popup, so the next time is fetched and the reward
    // shown even if the popup has closed meanwhile.
    System<ItemSystem>()->SendGetDailyCrystalAsync([handler = _handler](int errorCode, const auto& answer) {
        if (errorCode != 0) return;
        if (handler) handler->UpdateDailyCrystalTime();
        ShowReceived(answer->_ItemList, Text(kContent), kTitle);
    });
}

void OfflineProfitPop::ReceiveFreeGift() {
    // The popup is opened only to make the claim; SendGetReward hides its window at once.
    UIManager::Instance()->OpenPopAsync<ADGetItemPop>([](ADGetItemPop& pop) { pop.SendGetReward(); });
}

COMPONENTS(Slot_OfflineProfit, OfflineProfitPop)
