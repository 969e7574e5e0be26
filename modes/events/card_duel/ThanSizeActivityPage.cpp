/*
 * Shows a card duel event: the duels left today, the victories so far and a row of rewards for
 * reaching certain numbers of them. SetPage keeps the event in activityData and asks the server
 * for the player's state; ShowData then fills the page from that answer and the reward tables, and
 * gives each reward slot its state and click handler. Gaining focus and the change of day run
 * SetPage again, so the slots are filled many times over and must drop what they held before. A
 * request can outlast the page, which is why it is checked for being alive before its members are
 * touched.
 */
#include "modes/events/card_duel/ThanSizeActivityPage.h"

#include "battle/flow/BattleReport.h"
#include "economy/items/MessageGetItemPop.h"
#include "engine/scene/Tween.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "modes/events/LimitedTimeEventUIPage.h"

// ---------------------------------------------------------------- a reward

void Slot_ThanSizeProgressReward::SetSlot(const std::string& picture, int winCount, State state) {
    ShowPicture(itemImage, picture);
    winCountText->SetText(std::to_string(winCount));
    // Far and Claimed rewards look equally gray; the claimed mark below is what tells them apart.
    for (UIGraphic* shown :
         {static_cast<UIGraphic*>(itemImage.Get()), static_cast<UIGraphic*>(winCountText.Get())})
        shown->SetColor(state == Claimable ? Color() : grayedOutColor);
    _claimed->SetActive(state == Claimed);
    SetReflectEffectStarted(state == Claimable);
}

void Slot_ThanSizeProgressReward::SetReceiveButton(std::function<void()> onClicked) {
    // Slots are filled again with each answer, so without clearing, one click would also run the
    // handlers of earlier fillings, with their outdated rewards and states.
    receiveButton->onClick.Clear();
    receiveButton->onClick.Add(std::move(onClicked));
}

// A shine sweeps over what can be claimed.
void Slot_ThanSizeProgressReward::SetReflectEffectStarted(bool started) {
    // A slot that stays claimable through a refill would otherwise have two loops moving the same
    // shine.
    StopAllRoutines();
    reflectEffectObject->SetActive(started);
    if (started) StartRoutine(ReflectEffect());
}

// Has no end of its own and runs until SetReflectEffectStarted stops it. A sweep takes 0.75 of the
// 1.5 seconds, so the shine rests for as long as it moves.
Routine Slot_ThanSizeProgressReward::ReflectEffect() {
    constexpr Vec3 kBelow{0, -180, 0}, kAbove{0, 180, 0};
    while (true) {
        reflectEffectObject->position = kBelow;
        Tween::MoveLocal(*reflectEffectObject, kAbove, 0.75f, {.ease = Ease::OutExpo});
        co_await WaitSeconds(1.5f);
    }
}

// ---------------------------------------------------------------- the page

Task<> ThanSizeActivityPage::Open(const MainActivityDataModel& event) {
    // The lambda holds its own copy of the event, so it doesn't depend on the caller's object
    // while the page loads.
    co_await UIManager::Instance()->OpenPageAsync<ThanSizeActivityPage>(
        [event](ThanSizeActivityPage& page) { page.SetPage(event); });
}

void ThanSizeActivityPage::Initialize() {
    // Stays hidden until ShowData knows how many duels are left.
    startGameButton->SetActive(false);
    for (const auto& slot : rewardSlots) slot->SetActive(false);
}

void ThanSizeActivityPage::OnUIFocus(bool isFocus) {
    constexpr int kTokens = 710;
    if (!isFocus) return;
    // The page needs at least two currency slots set up, since at() throws for a missing one.
    _currencies.at(0)->SetCurrencySlot(kTokens, false);
    _currencies.at(1)->SetCurrencySlot(kDiamondBalls, true);
    SetPage(activityData);
}

// Reads the tables by way of the current event. An event without a duel row gives an empty list,
// which ShowData accepts.
RowsOf<ThanSizeRewardDataModel> ThanSizeActivityPage::AccumulatedRewards() const {
    auto duel = SelectThanSizeActivity(activityData.ThanSizeActivityId);
    auto rewards = duel ? SelectThanSizeReward(duel->ThanSizeRewardId) : RowsOf<Reward>();
    std::erase_if(rewards,
                  [](const auto& row) { return row.RewardType != int(ThanSizeRewardType::AccumReward); });
    // The order matters to ShowData: the index picks the slot, and the last row is taken as the
    // end of the progress bar.
    std::ranges::stable_sort(rewards, {}, &Reward::WinQuantity);
    return rewards;
}

// Takes the event by value, since the coroutine goes on after its caller has returned and is also
// called with activityData itself.
Task<> ThanSizeActivityPage::SetPage(MainActivityDataModel event) {
    activityData = event;
    if (!SelectThanSizeActivity(event.ThanSizeActivityId)) co_return;  // nor before the page has its event
    _scenery->Show(Format("{0}_Activity_MainVisual", event.ThanSizeActivityId));
    Answer<ZVRR_ThanSizeGetData> answer;
    co_await System<NewActivitySystem>()->SendGetThanSizeDataAsync(answer.Taken());
    // The player may have closed the page during the request. An error closes it, as there would
    // be nothing to show.
    if (!Alive()) co_return;
    answer.error ? Close() : ShowData(*answer.data);
}

void ThanSizeActivityPage::ShowData(const ZVRR_ThanSizeGetData& data) {
    constexpr int kLeft = 232;
    int remain = System<NewActivitySystem>()->GetThanSizeDailyBattleRemain();
    startGameButton->SetActive(true);
    startGameButton->SetInteractable(remain > 0);
    startGameButtonFightChancesText->SetText(
        Format("{0}{1}/{2}", Text(kLeft), remain, NewActivitySystem::MaxThanSizeGameFightPerDay));
    accumVictoryCountText->SetText(std::to_string(data._Score));
    auto rewards = AccumulatedRewards();
    // The bar runs to the largest requirement: 5 victories with a last reward at 20 fill 0.25 of
    // it. Without rewards it stays at 0, because back() needs a row.
    rewardProgressImage->SetFillAmount(
        rewards.empty() ? 0 : float(data._Score) / float(rewards.back().WinQuantity));
    // Slots without a reward are hidden, and rewards beyond the number of slots are not shown.
    for (size_t i = 0; i < rewardSlots.size(); ++i) {
        rewardSlots[i]->SetActive(i < rewards.size());
        if (i < rewards.size()) SetRewardSlot(i, rewards[i], data);
    }
}

void ThanSizeActivityPage::SetRewardSlot(size_t index, const Reward& reward,
                                         const ZVRR_ThanSizeGetData& data) {
    // The history lists claimed rewards by their number of victories, so that number identifies a
    // reward within the event. With a score of 5 and a history of 3, the reward for 3 is claimed,
    // the one for 5 claimable and the one for 10 still far.
    const auto& history = data._ScoreRewardHistory;
    bool claimed = std::ranges::find(history, reward.WinQuantity) != history.end(),
         claimable = !claimed && data._Score >= reward.WinQuantity;
    Slot_ThanSizeProgressReward& slot = *rewardSlots[index];
    // The chest belongs to the last slot of the page, not to the last reward: with fewer rewards
    // than slots, none appears.
    slot.SetSlot(index + 1 < rewardSlots.size() ? ItemIconKey(reward.RewardItemId1)
                 : claimed                      ? "Pic_ChestOpen"
                                                : "Pic_ChestClose",
                 reward.WinQuantity,
                 claimed     ? Slot_ThanSizeProgressReward::Claimed
                 : claimable ? Slot_ThanSizeProgressReward::Claimable
                             : Slot_ThanSizeProgressReward::Far);
    // The reward is copied into the handler because the list it comes from ends with ShowData.
    // Whether it can be claimed is also fixed here, until the next answer fills the slot again.
    slot.SetReceiveButton([this, reward, claimable] {
        if (claimable)
            OnReceiveButtonClicked(reward);
        else
            OnCheckRewardButtonClicked(reward);
    });
}

static std::vector<ZVItemList> ItemsOf(const ThanSizeRewardDataModel& reward) {
    std::vector<ZVItemList> items;
    for (const auto& item : Filled(reward.GetItemDataEnumerable()))
        items.push_back({item.ItemId, item.ItemQuantity});
    return items;
}

// A preview for rewards that are too far away or already claimed; it sends nothing to the server.
void ThanSizeActivityPage::OnCheckRewardButtonClicked(const Reward& reward) {
    constexpr int kForVictories = 40215, kItems = 1906_text;
    auto items = ItemsOf(reward);
    if (!items.empty()) ShowReceived(items, Format(Text(kForVictories), reward.WinQuantity), kItems);
}

// The reward is passed by value because a refill clears the button's handler, and the handler's
// copy with it, possibly while this still waits for the server. After an error nothing is shown
// and the slot stays as it was.
Task<> ThanSizeActivityPage::OnReceiveButtonClicked(Reward reward) {
    constexpr int kYouGotThese = 10008, kRewards = 10009_text;
    Answer<ZVRR_ThanSizeGetReward> answer;
    co_await System<NewActivitySystem>()->SendGetThanSizeReward(reward.WinQuantity, answer.Taken());
    if (answer.error) co_return;
    // Monsters and equipment may come without an item of theirs.
    const auto& items = answer.data->_ItemList;
    // When the server lists no items, those from the reward's table row are shown in their place.
    co_await ShowReceived(items.empty() ? ItemsOf(reward) : items, Text(kYouGotThese), kRewards);
}

// ---------------------------------------------------------------- ways on

void ThanSizeActivityPage::OnStartGameButtonClicked() {
    System<NewActivitySystem>()->StartThanSizeGame(activityData.ThanSizeActivityId);
}

// The festivals' page lies below, with its music.
void ThanSizeActivityPage::OnReturnToMainPageButtonClicked() {
    Close();
    if (auto hub = UIManager::Instance()->GetSceneUI<LimitedTimeEventUIPage>()) hub->Close();
    UIManager::Instance()->OpenMainPageAsync<MainMainPage>();
}

void ThanSizeActivityPage::Close() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(Slot_ThanSizeProgressReward, ThanSizeActivityPage)
