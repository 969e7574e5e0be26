/*
 * Drives one errand's row: the player's stage and what SendSystem holds for the row's SendId give
 * a state, and that state picks the texts, the buttons shown and what a press does. The slot
 * stores no state. Now() works it out afresh for each drawing and each press, so a press follows
 * the present state even when the drawing is older. Presses that change an errand go through
 * SendSystem, and the owning popup is then told to update its page. Initialize has to run first,
 * because the rest reads the row it stores.
 */
#include "modes/dispatch/Slot_MonsterSend.h"

#include "data/MonsterKeys.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemPops.h"
#include "modes/dispatch/DispatchMonsterSetPop.h"
#include "modes/dispatch/MonsterSendUIPop.h"
#include "monsters/MonsterSystem.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "social/friends/SocialSystem.h"

using State = Slot_MonsterSend::State;

static constexpr int kDispatch = 21538, kShort = 853, kTooLittle = 1329;

static std::string Coloured(int price) { return "<color=#96540A>" + std::to_string(price) + "</color>"; }

void Slot_MonsterSend::Initialize(const SendProbabilityDataModel& row, MonsterSendUIPop& owner) {
    constexpr int kOpens = 62080;
    // Row and owner are stored before anything is drawn: Now and the Show methods below read the
    // row, and Refresh copies the owner.
    SendprobabilityData = row;
    _sendUiPop = Ref<MonsterSendUIPop>(owner);
    _textTitle->SetText(GameApplication::StageNumToIslandName(row.GameStage));
    ShowPicture(_imageSendIslands, Format("{0}_DispatchBanner", DispatchDataModel::LandOf(row.GameStage)));
    _groupLock->SetActive(Now() == State::Locked);
    _textLockText->SetText(Format(Text(kOpens), row.GameStage));
    ShowRewards();
    ShowCompany();
    ShowStatus();
}

// The stage is checked first, so a row above the player's stage is Locked even if an errand is
// held for it. Whatever is neither Preparing nor Dispatching counts as Finished.
State Slot_MonsterSend::Now() const {
    if (User().GameStage() < SendprobabilityData.GameStage) return State::Locked;
    auto errand = System<SendSystem>()->Find(SendprobabilityData.SendId);
    if (!errand) return State::Unassigned;
    switch (errand->CurrentState()) {
        case DispatchDataModel::State::Preparing:
            return State::Assigned;
        case DispatchDataModel::State::Dispatching:
            return State::Dispatching;
        default:
            return State::Finished;
    }
}

// ---------------------------------------------------------------- what it shows

void Slot_MonsterSend::ShowStatus() {
    struct Look {
        int button, side;  // their texts
    };
    // Text ids for each state. A side of 0 means no second button, so Locked and Finished hide it.
    // looks.at throws for a state that is not listed, so a new State needs its entry here.
    static const std::map<State, Look> looks = {{State::Locked, {21529, 0}},
                                                {State::Unassigned, {21529, 21552}},
                                                {State::Dispatching, {21540, 9904}},
                                                {State::Finished, {10004, 0}},
                                                {State::Assigned, {21529, 21552}}};
    constexpr int kLeft = 21533, kTakes = 21534;
    State state = Now();
    auto [button, side] = looks.at(state);
    _textSendEvent->SetText(Text(button));
    // With nobody assigned there is nothing to start; the way on is the second button, which opens
    // the choosing.
    _buttonSendEvent->SetInteractable(state != State::Locked && state != State::Unassigned);
    _buttonSendCancel->SetActive(side != 0);
    if (side) _textSendCancel->SetText(Text(side));
    _imageSendEvent->SetActive(state == State::Dispatching);
    VFX->SetActive(state == State::Finished);
    auto errand = System<SendSystem>()->Find(SendprobabilityData.SendId);
    if (state == State::Dispatching) {
        // Now() gives Dispatching only when an errand is held, so errand is not null here. Days
        // are folded into the hours: 1 day, 2 hours and 5 minutes left read 26:05:00.
        TimeSpan left = errand->FinishTime - GameSetting::CurrentTime();
        int hours = left.Days() * 24 + left.Hours();
        _textSendStatus->SetText(
            Format(Text(kLeft), Format("{0:00}:{1:00}:{2:00}", hours, left.Minutes(), left.Seconds())));
    } else if (state == State::Finished) {
        _textSendStatus->SetText("");
    } else {
        // Not under way yet, so the whole duration is shown instead of a countdown: 90 minutes
        // become 01, 30 and 00.
        int minutes = errand ? errand->Minutes() : SendMinutes(SendprobabilityData, {});
        _textSendStatus->SetText(
            Format(Text(kTakes), Format("{0:00}", minutes / 60), Format("{0:00}", minutes % 60), "00"));
    }
}

void Slot_MonsterSend::ShowRewards() {
    auto finds = SelectSendItem(SendprobabilityData.SearchId3);
    if (!finds) return;
    // What counts is when they are collected: at the earliest when they are back.
    DateTime back = GameSetting::CurrentTime();
    // Not yet set out means back after the full duration from now: at 10:00 with 90 minutes, the
    // double time is tested for 11:30. Under way means FinishTime, and if that has passed, max
    // makes it the present.
    auto errand = System<SendSystem>()->Find(SendprobabilityData.SendId);
    if (!errand || errand->CurrentState() == DispatchDataModel::State::Preparing)
        back += TimeSpan::FromMinutes(errand ? errand->Minutes() : SendMinutes(SendprobabilityData, {}));
    else
        back = std::max(back, errand->FinishTime);
    bool twice =
        IsOn(back, finds->DoubleStart, finds->DoubleEnd, finds->DailyDoubleStart, finds->DailyDoubleEnd);
    DoubleIcon->SetActive(twice);
    Double_Text->SetText(Format("X{0}", finds->DoubleScale));
    RewardItems items = finds->GetItemIdAndQuantitys();
    for (size_t i = 0; i < RewardGroup.size(); ++i) {
        // Places without an item, or with an item id of 0, are hidden; items beyond the number of
        // places are not drawn here.
        bool shown = i < items.size() && items[i].ItemId > 0;
        RewardGroup[i]->SetActive(shown);
        if (shown) RewardGroup[i]->SetItem(items[i].ItemId, items[i].ItemQuantity, i > 0);
    }
}

void Slot_MonsterSend::ShowCompany() {
    // The second class shows only once the row's DifficultStage is in the player's GameStage_Hard
    // list; until then the hard stage icon stands there, so exactly one of the two is visible.
    bool second = std::ranges::count(User().GameStage_Hard, SendprobabilityData.DifficultStage) > 0;
    ShowPicture(monsterarm1, ClassIconKey(SendprobabilityData.Arms1));
    ShowPicture(monsterarm2, ClassIconKey(SendprobabilityData.Arms2));
    monsterarm2->SetActive(second);
    hardstageicon->SetActive(!second);
    auto errand = System<SendSystem>()->Find(SendprobabilityData.SendId);
    ::ShowCompany(sMonsterList, *friendAvatarSlot, errand ? errand->SequenceIds() : std::array<int, 2>{},
                  errand ? errand->FriendId : 0);
}

// ---------------------------------------------------------------- buttons

Action0 Slot_MonsterSend::Refresh() const {
    // The lambda holds the owner and not this slot, so it can still run after a server answer when
    // the slot is gone, and it does nothing if the popup is gone too.
    return [owner = _sendUiPop] {
        if (owner) owner->UpdatePage();
    };
}

void Slot_MonsterSend::OnClickEvent() {
    // Read once, so one press leads to one handler at most, even if that handler changes the
    // state. Locked and Unassigned do nothing.
    State state = Now();
    if (state == State::Assigned) OnClickStart();
    if (state == State::Dispatching) OnClickQuick();
    if (state == State::Finished) OnClickGet();
}

void Slot_MonsterSend::OnClickSide() {
    State state = Now();
    if (state == State::Dispatching) OnClickCancel();
    if (state == State::Unassigned || state == State::Assigned) OnClickSet();
}

void Slot_MonsterSend::OnClickSet() {
    constexpr int kFull = 60501;
    auto errand = System<SendSystem>()->Find(SendprobabilityData.SendId);
    // The limit stops only a new errand. One that is already held can be changed while the limit
    // is reached.
    if (!errand && System<SendSystem>()->MonstersOut() >= User().MaxSendRoleNum)
        return void(ShowNotice(kDispatch, kFull));
    if (!errand) errand = std::make_shared<DispatchDataModel>(ZVSendList{SendprobabilityData.SendId});
    DispatchMonsterSetPop::Open(errand, Refresh());
}

// The question shows the price as it stands when asked. On confirming, the price is worked out and
// tested again, since the player's items may have changed meanwhile. The callback runs only when
// the server reports no error.
void AskAndStart(std::vector<int> sendIds, Action0 then) {
    constexpr int kProvisions = 21546, kEarnSome = 60502;
    auto price = System<SendSystem>()->StartPrice(sendIds);
    auto start = [sendIds, then] {
        if (!System<SendSystem>()->StartPrice(sendIds).Affordable())
            return void(ShowNotice(kShort, kEarnSome));
        System<SendSystem>()->SendStarAsync(sendIds, [then](int errorCode) {
            if (errorCode == 0) then();
        });
    };
    AskToConfirm(kDispatch, Format(Text(kProvisions), Coloured(price.Total())), start);
}

void Slot_MonsterSend::OnClickStart() { AskAndStart({SendprobabilityData.SendId}, Refresh()); }

void Slot_MonsterSend::OnClickQuick() {
    constexpr int kAtOnce = 21530, kPay = 21511;
    int id = SendprobabilityData.SendId;
    auto errand = System<SendSystem>()->Find(id);
    auto cost = SelectSendSpeedUpCost(id);
    if (!errand || !cost) return;
    // Price and owned count are taken once, as the question opens, and pay works with these
    // copies. Owning exactly the price is enough.
    int price = SpeedUpPrice(*cost, GameSetting::CurrentTime(), errand->FinishTime);
    int owned = System<ItemSystem>()->GetOwnItemCount(cost->ItemId);
    auto pay = [=, refresh = Refresh()] {
        if (owned < price) return void(ShowNotice(kShort, kTooLittle));
        System<SendSystem>()->SendSpeedFinishAsync(*cost, id, [refresh](int errorCode) {
            if (errorCode == 0) refresh();
        });
    };
    GameApplication::Instance()->DispatchRewardPop(Text(kAtOnce), Format(Text(kPay), Coloured(price), price),
                                                   {}, {}, 1, price, owned, pay);
}

void Slot_MonsterSend::OnClickCancel() {
    constexpr int kCallBack = 21545;
    auto giveUp = [id = SendprobabilityData.SendId, refresh = Refresh()] {
        // The errand is looked up again by id, because it may have come back while the question
        // was open. Then nothing is given up and the page is only updated.
        auto errand = System<SendSystem>()->Find(id);
        if (!errand || errand->CurrentState() == DispatchDataModel::State::Finished) return refresh();
        System<SendSystem>()->SendGiveUpAsync(id, [refresh](int errorCode) {
            if (errorCode == 0) refresh();
        });
    };
    AskToConfirm(kDispatch, Text(kCallBack), giveUp);
}

std::string HowMuchWasFound(size_t kinds) {
    constexpr int kLittle = 21504, kMuch = 21505, kVeryMuch = 21506;
    // Counts entries, not quantities: 2 kinds give kLittle, 3 or 4 kMuch, 5 and more kVeryMuch.
    return Text(kinds >= 5 ? kVeryMuch : kinds >= 3 ? kMuch : kLittle);
}

Task<> Slot_MonsterSend::OnClickGet() {
    constexpr int kBack = 21010;
    // Switched off for the length of the request, so that a second press cannot claim the same
    // errand again.
    _buttonSendEvent->SetInteractable(false);
    std::vector<ZVItemList> found;
    // Taken before the wait; after it the code uses only locals, so it does not matter whether the
    // slot is still there. The page is updated after a failed claim as well, but no reward popup
    // opens when nothing was found.
    auto refresh = Refresh();
    co_await System<SendSystem>()->SendGetRewardAsync({SendprobabilityData.SendId},
                                                      [&](int, const auto& answer) {
                                                          if (answer) found = answer->_ItemList;
                                                      });
    refresh();
    if (found.empty()) co_return;
    co_await GameApplication::Instance()->DispatchRewardPop(
        Text(kBack), HowMuchWasFound(found.size()), ColumnOf(found, &ZVItemList::_ItemId),
        ColumnOf(found, &ZVItemList::_Quantity), 0, 0, 0, {});
}

void Slot_MonsterSend::OnClickLockedPlace() { TellWhatOpensSecondPlace(SendprobabilityData.SendId); }

void Slot_MonsterSend::ShowReward() {
    auto finds = SelectSendItem(SendprobabilityData.SearchId3);
    if (!finds) return;
    RewardItems items = finds->GetItemIdAndQuantitys();
    ItemBackpackUIPop::Open(ColumnOf(items, &RewardItem::ItemId), ColumnOf(items, &RewardItem::ItemQuantity));
}

COMPONENTS(Slot_MonsterSend)
