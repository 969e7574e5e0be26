/*
 * Shows how a duel ended and what it earned, then leads on to another duel or back to the event.
 * The result, score text and rewards arrive finished in a PageConfig; SetPage displays them and
 * keeps the config for the buttons. The buttons that leave close this page and the duel's page
 * first, so they take what they need from the config beforehand.
 */
#include "modes/events/card_duel/ThanSizeGameResultPage.h"

#include "economy/items/ItemPops.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "modes/events/LimitedTimeEventUIPage.h"
#include "modes/events/card_duel/ThanSizeActivityPage.h"
#include "modes/events/card_duel/ThanSizeGamePage.h"

Task<> ThanSizeGameResultPage::Open(PageConfig config) {
    co_await UIManager::Instance()->OpenPageAsync<ThanSizeGameResultPage>(
        [config](ThanSizeGameResultPage& page) { page.SetPage(config); });
}

void ThanSizeGameResultPage::SetPage(const PageConfig& config) {
    constexpr int kLeft = 232;
    _config = config;
    SetResult(config.result);
    userHeadSlot->SetSlotAsync(User());
    scoreboardText->SetText(config.scoreText);
    SetReward(itemSlots, config.rewardData, false);
    SetReward(bonusItemSlots, config.bonusRewardData, true);
    // With neither rewards nor a bonus, the heading for gains is hidden and the preview can't be
    // opened, so it never gets an empty list.
    bool any = !config.rewardData.empty() || !config.bonusRewardData.empty();
    gainText->SetActive(any);
    previewRewardsButton->SetInteractable(any);
    fightAgainButton->SetActive(config.fightAgainButtonEnabled);
    fightChancesText->SetText(
        Text(kLeft) + Format("{0}/{1}", config.fightChances, NewActivitySystem::MaxThanSizeGameFightPerDay));
}

// Both kinds of victory share the animator and the sound. A tie counts as not won: it shows the
// failed object together with the tie object and plays the failed sound.
void ThanSizeGameResultPage::SetResult(Result result) {
    bool perfect = result == Result::PerfectVictory, won = perfect || result == Result::Victory;
    victoryAnimator->SetActive(won);
    if (won) victoryAnimator->SetTrigger(perfect ? "Perfect" : "Victory");
    _perfect->SetActive(perfect);
    failedObject->SetActive(!won);
    tieObject->SetActive(result == Result::Tie);
    AudioManager::PlaySoundEffect(won ? victoryAudioClip : failedAudioClip);
}

void ThanSizeGameResultPage::SetReward(const Slots& slots, const RewardItems& items, bool isBonus) {
    // Items beyond the number of slots are left out here; the preview still lists them all.
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->SetActive(i < items.size());
        if (i >= items.size()) continue;
        slots[i]->SetItem(items[i].ItemId, items[i].ItemQuantity, false, isBonus);
        StartRoutine(PlayVfxLater(slots[i]->Holder().Get<UIRect>()));
    }
}

// Once it has its place.
Routine ThanSizeGameResultPage::PlayVfxLater(Ref<UIRect> slot) {
    co_await NextFrame();
    GameApplication::Instance()->VFXset("100617", slot, 1500);
}

// ---------------------------------------------------------------- ways on

template <class TPanel>
static void CloseIfOpen() {
    // A page that isn't open is skipped, so callers needn't know which ones are left.
    if (auto page = UIManager::Instance()->GetSceneUI<TPanel>()) UIManager::Instance()->CloseUI(*page, true);
}

void ThanSizeGameResultPage::CloseGame() {
    CloseIfOpen<ThanSizeGameResultPage>();
    CloseIfOpen<ThanSizeGamePage>();
}

void ThanSizeGameResultPage::OnPreviewRewardsButtonClicked() {
    auto items = _config.rewardData;
    // Joined in a copy, rewards before bonus, so that _config stays as it was. Both columns come
    // from the same list, which keeps an id and its quantity at the same index.
    items.insert(items.end(), _config.bonusRewardData.begin(), _config.bonusRewardData.end());
    ItemBackpackUIPop::Open(ColumnOf(items, &RewardItem::ItemId), ColumnOf(items, &RewardItem::ItemQuantity));
}

// To the page that the duel was begun from; when its event is over, to the festivals.
void ThanSizeGameResultPage::OnReturnButtonClicked() {
    // Asked before CloseGame, because _config belongs to the page being closed.
    bool running = NewActivitySystem::IsRunning(_config.activityData);
    auto& ui = *UIManager::Instance();
    CloseGame();
    // If the event's page is still open below, closing the duel is enough to return to it. Failing
    // that, the event is selected on the festivals' page, and if that is missing too, the main
    // page is opened and told to show it.
    if (ui.GetSceneUI<ThanSizeActivityPage>()) {
        if (!running) CloseIfOpen<ThanSizeActivityPage>();
    } else if (auto hub = ui.GetSceneUI<LimitedTimeEventUIPage>()) {
        hub->SelectActivityTypeSlot(kCardDuelEvent, true);
    } else {
        ui.OpenMainPageAsync<MainMainPage>(
            [](MainMainPage& home) { home.OpenLimitedTimeEventPage(kCardDuelEvent, true); });
    }
}

void ThanSizeGameResultPage::OnFightAgainButtonClicked() {
    // Copied out before this page closes. The old duel's page goes too, so the new game doesn't
    // start on top of it.
    int game = _config.activityData.ThanSizeActivityId;
    CloseGame();
    System<NewActivitySystem>()->StartThanSizeGame(game);
}

COMPONENTS(ThanSizeGameResultPage)
