/*
 * Shows what the chest has gathered and claims it, plain or doubled. Open sends a word that picks
 * which of the two groups is visible, and amounts are filled in only when there is an income. Both
 * ways of taking it end in Claim, with 0 for plain and 1 for doubled. Once the server agrees, the
 * chest's clock is restarted, the gain is shown and the popup closes.
 */
#include "economy/rewards/OffLineRewardUIPop.h"

#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "economy/rewards/OfflineProfitPopCoordinator.h"
#include "economy/shop/AdsSystem.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"

using Coordinator = OfflineProfitPopCoordinator;

void OffLineRewardUIPop::Open(bool hasIncome) {
    OpenWith<OffLineRewardUIPop>({hasIncome ? "GetIncome" : "Waitforminutes"});
}

void OffLineRewardUIPop::ReceiveMessage(const ValueList& parameters) {
    bool hasIncome = parameters.at(0).As<std::string>() == "GetIncome";
    _group_1->SetActive(hasIncome);
    _group_2->SetActive(!hasIncome);
    if (hasIncome) SetData_OfflineRewardItem();
}

// ---------------------------------------------------------------- what it holds

void OffLineRewardUIPop::ShowRates(const std::vector<Ref<UIText>>& texts, const OfflineRewardDataModel& row) {
    constexpr int kInTwelveHours = 60356;
    // These are the amounts of a full chest, not scaled by time as those in _rewards are. There
    // must be at least as many quantities as texts, since at() throws past the end.
    auto quantities = row.GetItemQuantitys();
    for (size_t i = 0; i < texts.size(); ++i)
        texts[i]->SetText(Format(Text(kInTwelveHours), Format("{0:#,##0}", quantities.at(i))));
}

void OffLineRewardUIPop::SetData_OfflineRewardItem() {
    constexpr int kMinutes = 206, kBehindStage = 213;
    int stage = User().GameStage();  // the one to win next
    _time_Text->SetText(Format(Text(kMinutes), Coordinator::TreasureChestMinutes()));
    ADIcon->SetSprite(System<AdsSystem>()->AdsRemoved() ? NonAD : WatchAD);
    auto row = SelectOffLineReward(stage), next = SelectOffLineReward(stage + 1);
    // Only quantities are compared, so a next stage with equal amounts is not previewed.
    bool more = row && next && next->GetItemQuantitys() != row->GetItemQuantitys();
    _next->SetActive(more);  // the last stage brings no more
    if (!row) return ZVDebugMsg::CustomDebugLog(Format("搜尋不到關卡ID:{0}", stage), "yellow");
    // The row's amounts are for a full chest and are cut to the time gathered: 100 after 360 of
    // 720 minutes shows as 50.
    for (size_t i = 0; i < _rewards.size(); ++i)
        _rewards[i]->SetData_ScrollCell(row->GetItemIds().at(i),
                                        Coordinator::TreasureChestAmount(row->GetItemQuantitys().at(i)));
    ShowRates(_itemHQText, *row);
    // A true `more` guarantees that next exists, which the lines below need to dereference it.
    if (!more) return;
    _stage_Text->SetText(Format(Text(kBehindStage), stage));
    ShowRates(_itemHQText_Next, *next);
}

// ---------------------------------------------------------------- taking it

void OffLineRewardUIPop::AdsDoubleGet() {
    // The button itself claims nothing; the request goes out only when PlayAD calls back.
    System<AdsSystem>()->PlayAD(this, [this] { SendDoubleGet(); });
}

void OffLineRewardUIPop::Claim(int rewardType) {
    System<ItemSystem>()->SendGetOffLineRewardPacket(
        [self = Ref<OffLineRewardUIPop>(this)](int errorCode, const auto& answer) {
            constexpr int kTitle = 21515, kThanks = 751;
            // On a refusal the popup stays open and the chest's clock is left alone.
            if (errorCode != 0) return;
            // The clock and the reward message do not depend on the popup, so they are handled
            // even if it has gone before the answer arrives.
            Coordinator::TreasureChestReceived();
            ShowReceived(answer->_DataList, Text(kThanks), kTitle);
            if (self) self->Close();
        },
        rewardType);
}

COMPONENTS(OffLineRewardUIPop)
