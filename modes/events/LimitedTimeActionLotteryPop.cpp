/*
 * Runs a festival's lottery: a press asks, a yes sends the draw to the server, and a light then
 * runs to the cell the answer names. bPlay is set from the request until SetPop redraws the popup;
 * meanwhile Ask, Draw and Close do nothing.
 */
#include "modes/events/LimitedTimeActionLotteryPop.h"

#include "battle/flow/BattleReport.h"
#include "economy/items/MessageGetItemPop.h"
#include "engine/core/Random.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"

static Ref<ItemSystem> Items() { return System<ItemSystem>(); }

Task<> LimitedTimeActionLotteryPop::Open(const MainActivityDataModel& event) {
    co_await OpenWith<LimitedTimeActionLotteryPop>({std::make_shared<MainActivityDataModel>(event)});
}

void LimitedTimeActionLotteryPop::ReceiveMessage(const ValueList& parameters) {
    auto* event = parameters.at(0).Try<std::shared_ptr<MainActivityDataModel>>();
    if (!event || !*event) return ZVDebugMsg::CustomDebugLog("無活動", "white");
    m_ActivityData = *event;
    SetPop();
}

void LimitedTimeActionLotteryPop::SetPop() {
    int currency = m_ActivityData->ActivityItemId, owned = Items()->GetOwnItemCount(currency);
    Title->SetText(Text(m_ActivityData->DrawButtonTextId));
    for (const auto& coupon : LotteryCoupon) ShowItemIcon(coupon, currency);
    ShowPicture(BigImg, m_ActivityData->ActivityDrawImageId);
    UseCost->SetCurrencySlot(currency, false);
    auto offer = [&](DrawType type, UIText& count, UIButton& button, SceneObject& mask) {
        count.SetText(std::to_string(PriceOf(type)));
        // Button and mask are opposites: with 50 owned, the single draw at 10 is open and the
        // multiple draw at 100 is masked.
        button.SetInteractable(owned >= PriceOf(type));
        mask.SetActive(owned < PriceOf(type));
    };
    offer(DrawType::OneDraw, *OneCount, *OneBtn, *OneMask);
    offer(DrawType::MultiDraw, *MultiCount, *MultiBtn, *MultiMask);
    auto rows = SelectActivityDraw(m_ActivityData->ActivityDrawId);
    for (size_t i = 0; i < RewardItems.size(); ++i) {
        RewardItems[i]->SetActive(i < rows.size());
        if (i < rows.size()) RewardItems[i]->SetRouletteItem(rows[i].RewardItemId1, rows[i].RewardQuantity1);
    }
    bPlay = false;
}

void LimitedTimeActionLotteryPop::Close() {
    if (!bPlay) CloseThen({});
}

// ---------------------------------------------------------------- a draw

void LimitedTimeActionLotteryPop::Ask(DrawType type) {
    constexpr int kOnce = 40206_text, kTenTimes = 40207_text, kNo = 9904, kYes = 9903;
    if (bPlay) return;
    GameApplication::Instance()->OpenMessageText2Pop(
        Text(type == DrawType::OneDraw ? kOnce : kTenTimes), Text(m_ActivityData->DrawButtonTextId),
        Text(kNo), Text(kYes), false, {}, [self = Ref<LimitedTimeActionLotteryPop>(this), type] {
            if (self) self->Draw(type);
        });
}

Task<> LimitedTimeActionLotteryPop::Draw(DrawType type) {
    // Sets the flag before the wait, so of two confirmed questions only the first draws.
    if (std::exchange(bPlay, true)) co_return;
    Answer<ZVRR_ActivityDrawGetReward> drawn;
    co_await System<NewActivitySystem>()->GetActivityDrawReward(m_ActivityData->Id, type, drawn.Taken());
    // Comes before the Alive check, so the local count follows a successful draw even if the popup
    // went away during the wait.
    if (!drawn.error)
        Items()->ModifyUserItem(m_ActivityData->ActivityItemId, PriceOf(type), QuantityChange::Less);
    if (!Alive()) co_return;
    if (drawn.error) {
        bPlay = false;
        co_return;
    }
    // Of several draws the light shows the first.
    int end = drawn.data->_ListId.empty() ? 0 : drawn.data->_ListId.front();
    StartRoutine(LotteryPlay(end, drawn.data->_ItemList));
}

Routine LimitedTimeActionLotteryPop::LotteryPlay(int end, std::vector<ZVItemList> won) {
    constexpr int kRun = 22;  // steps at least: nearly two rounds
    int cells = int(RewardItems.size());
    auto cell = [&](int number) -> Slot_LotteryItem& { return *RewardItems[size_t((number - 1) % cells)]; };
    if (end >= 1 && end <= cells) {
        cell(curStartIndex).GetMask->SetActive(false);
        // Adds to kRun what is missing to stop on end; the extra + cells turns C++'s negative
        // remainder positive. With 12 cells, from 1 to 5: -18 % 12 is -6, which becomes 6, so 28
        // steps lead to number 29, which wraps to cell 5.
        int steps = kRun + ((end - curStartIndex - kRun) % cells + cells) % cells;
        int slow = Random::Shared().Range(4, 6);
        for (int step = 1; step <= steps; ++step) {
            cell(curStartIndex + step - 1).LightFrame->SetActive(false);
            cell(curStartIndex + step).LightFrame->SetActive(true);
            AudioManager::PlaySoundEffect(_tick);
            // The last few steps take 0.7 seconds each, so the light seems to run out.
            co_await WaitSeconds(step <= steps - slow ? 0.05f : 0.7f);
        }
        cell(end).GetMask->SetActive(true);
        curStartIndex = end;
        AudioManager::PlaySoundEffect(_stop);
        co_await WaitSeconds(1.5f);
    }
    if (!won.empty()) co_await ShowReceived(won, Text(kYouGot));
    // Redraws the prices against what is left and clears bPlay, which allows the next draw and
    // closing.
    SetPop();
}

COMPONENTS(Slot_LotteryItem, LimitedTimeActionLotteryPop)
