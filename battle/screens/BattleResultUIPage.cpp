/*
 * Shows a battle's end from a message whose first value is a word and whose other values follow in
 * an order that this word fixes. Open waits for the fight, then has the page opened and the
 * message delivered; ReceiveMessage unpacks the values and hands them to the steps for title,
 * buttons, items and points. Items gather in two parallel lists, so that several calls fill one
 * row of slots and ShowReward can still list them all.
 */
#include "battle/screens/BattleResultUIPage.h"

#include "battle/BattleSetting.h"
#include "battle/flow/KivoMainCamera.h"
#include "battle/flow/UntoldBattle.h"
#include "battle/screens/BattleDisplay.h"
#include "data/tables/Stages.h"
#include "economy/items/ItemPops.h"
#include "economy/shop/ShopSystem.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/ui/UIManager.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"

// Zero counts as won and reads "+0". The sign is written apart from the capped amount, so -120
// becomes "-99" in the colour for a loss.
void VFX_100067::SetNumber(int points) {
    constexpr int kMost = 99;
    bool won = points >= 0;
    _number->SetText(Format("{0}{1}", won ? "+" : "-", std::min(std::abs(points), kMost)));
    _number->SetColor(won ? _won : _lost);
}

// ---------------------------------------------------------------- what it is told

// The server has answered while the winners still cheer.
Task<> BattleResultUIPage::Open(ValueList message) {
    UntoldBattle::Forget();
    auto battle = BattleManager::Instance();
    // Without a manager or a fight there is nothing to wait for and the page opens at once. The
    // message is taken by value because it must outlive this wait.
    if (battle && battle->Fight()) co_await battle->Fight()->Finished();
    co_await UIManager::Instance()->OpenPageAsync<BattleResultUIPage>(
        [message](BattleResultUIPage& page) { page.ReceiveMessage(message); });
}

// Two columns in the same order, ids and then quantities, as the "Victory" branch of
// ReceiveMessage reads them.
Task<> BattleResultUIPage::OpenVictory(const std::vector<ZVItemList>& items) {
    return Open({"Victory", ColumnOf(items, &ZVItemList::_ItemId), ColumnOf(items, &ZVItemList::_Quantity)});
}

// What follows the word, by type.
template <class... T>
static std::tuple<T...> Values(const ValueList& message) {
    // Braces evaluate their elements from left to right, so the first type gets at(1), the second
    // at(2) and so on; at(0) is the word itself. With parentheses the order would not be fixed and
    // values could land under the wrong type.
    size_t next = 0;
    return std::tuple<T...>{message.at(++next).As<T>()...};
}

void BattleResultUIPage::ReceiveMessage(const ValueList& parameters) {
    // A message that is empty or doesn't begin with a string changes nothing, and neither does an
    // unknown word.
    auto* kind = parameters.empty() ? nullptr : parameters.front().Try<std::string>();
    if (!kind) return;
    if (*kind == "MainLineVictory") {
        // The names here must keep the order and number of the sent values. The last one, bonus,
        // decides the title although it comes after the items.
        auto [ids, counts, bonusIds, bonusCounts, notice1, notice2, notice3, bonus] =
            Values<Ints, Ints, Ints, Ints, int, int, int, int>(parameters);
        SetDataVictory(bonus == 1 ? "Perfect" : "Victory");
        SetDataNotice({notice1, notice2, notice3});
        SetDataButton(true);
        SetDataItem(ids, counts);
        // Bonus items follow the ordinary ones and so take the slots after them; the flag reaches
        // only the slots that this call fills.
        SetDataItem(bonusIds, bonusCounts, true);
        CheckBurstReward();
    } else if (*kind == "HellMainLineVictory") {
        auto [ids, counts, bonusIds, bonusCounts, bonus] = Values<Ints, Ints, Ints, Ints, int>(parameters);
        SetDataVictory(bonus == 1 ? "Perfect" : "Victory");
        SetDataButton(true);
        SetDataItem(ids, counts);
        SetDataItem(bonusIds, bonusCounts, true);
    } else if (*kind == "DailyChallengeVictory") {
        auto [ids, counts, bonus] = Values<Ints, Ints, int>(parameters);
        SetDataVictory(bonus == 1 ? "Perfect" : "Victory");
        SetDataButton(true);
        SetDataItem(ids, counts);
    } else if (*kind == "Victory") {
        auto [ids, counts] = Values<Ints, Ints>(parameters);
        SetDataVictory("Victory");
        SetDataButton(true);
        SetDataItem(ids, counts);
    } else if (*kind == "ArenaVictory") {
        auto [ids, counts, points] = Values<Ints, Ints, int>(parameters);
        SetDataVictory("Victory");
        SetArena(points);
        SetDataButton(true);
        SetDataItem(ids, counts);
    } else if (*kind == "GuildVictory" || *kind == "GuildFailed") {
        auto [rank, remainHp, damage, active] = Values<int, int, int, int>(parameters);
        // A guild battle that isn't won still uses the victory title, in its state "EndOfTurn",
        // and not the page of a defeat. Only the buttons and the guild panel learn that it wasn't
        // won.
        bool won = *kind == "GuildVictory";
        SetDataVictory(won ? "Finish" : "EndOfTurn");
        SetDataButton(won);
        _guildSetting->InitializeSetting(won, remainHp, rank, damage, active);
    } else if (*kind == "GuildError") {
        SetDataVictory("EndOfTurn");
        SetDataButton(false);
    } else if (*kind == "ArenaFailed") {
        auto [points] = Values<int>(parameters);
        SetDataFailed();
        // Comes after SetDataFailed, which shows the report whose tip is hidden here.
        m_FailedReportUIRoot->HideTip();
        SetArena(points);
        SetDataButton(false);
    } else if (*kind == "Failed") {
        SetDataFailed();
        SetDataButton(false);
    }
}

// ---------------------------------------------------------------- what it shows

void BattleResultUIPage::Initialize() {
    // Whatever time scale was set before ends here, so that the page runs at normal speed.
    Clock::SetTimeScale(1);
    // The field shows through; the fight's clock, bars and buttons would only disturb.
    auto battle = UIManager::Instance()->MainPage();
    auto display = battle ? battle->Holder().GetInChildren<BattleDisplay>() : nullptr;
    // Transparency hides the display without switching its objects off. A main page that has no
    // BattleDisplay is left as it is.
    if (display) display->Holder().Add<UICanvasGroup>().alpha = 0;
}

// The word is also the trigger's name in the animator, so it must match one there exactly.
void BattleResultUIPage::SetDataVictory(const std::string& how) {
    constexpr int kGiantStands = 50206;
    constexpr const char* kSkillQueued = "100606";
    GameApplication::Instance()->SwitchMainMusic("10004_Victory", true);
    MonoObjectPool::ClearAddressableParticle(kSkillQueued);
    _animVictory->SetActive(true);
    _animVictory->SetTrigger(how);
    _perfect->SetActive(how == "Perfect");
    // This state gets its own title text and leaves before the triumph effect; music and title
    // animation have already started as for a victory.
    if (how == "EndOfTurn") return _textVictory->SetText(Text(kGiantStands));
    constexpr int kMilliseconds = 4000;
    GameApplication::Instance()->VFXset("Fx_Triumph", UIRect::Ensure(_animVictory->Holder()), kMilliseconds);
}

void BattleResultUIPage::SetDataFailed() {
    GameApplication::Instance()->SwitchMainMusic("10006_Failed", true);
    _animFailed->SetActive(true);
    _animFailed->SetTrigger("Failed");
    m_FailedReportUIRoot->Show();
    // The server may have something to cheer the player up.
    auto shop = System<ShopSystem>();
    if (shop->BigGiftCommodityIdCount() > 0) shop->OpenBigGiftPop();
}

// As many lines as the last text that there is.
void BattleResultUIPage::SetDataNotice(const std::vector<int>& textIds) {
    // Only zeros at the end are dropped: {5, 0, 0} gives one line and "Message1", while {5, 0, 7}
    // keeps all three and gives "Message3".
    size_t count = textIds.size();
    while (count > 0 && textIds[count - 1] == 0) --count;
    if (count == 0) return;
    for (size_t i = 0; i < count; ++i) _textMessage.at(i)->SetText(Text(textIds[i]));
    _animResultText->SetActive(true);
    _animResultText->SetTrigger("Message" + std::to_string(count));
}

// Each appears with a burst of confetti. Those without a place are in the list that a tap opens.
void BattleResultUIPage::SetDataItem(const Ints& ids, const Ints& quantities, bool bonus) {
    constexpr const char* BattleResultItemVFX = "100617";
    constexpr int kMilliseconds = 1500;
    // Calls add to what earlier ones brought, so only the new items are placed. With four items
    // present, three new ones and six slots, first is 4 and shown is 6: slots 4 and 5 are filled
    // and the seventh item stays in the list alone.
    size_t first = showitems.size();
    // The shorter list sets the number, which keeps ids and quantities paired.
    for (size_t i = 0; i < std::min(ids.size(), quantities.size()); ++i) {
        showitems.push_back(ids[i]);
        showitemQuantitys.push_back(quantities[i]);
    }
    _rewards->SetActive(!showitems.empty());
    size_t shown = std::min(showitems.size(), _slotItems.size());
    for (size_t i = first; i < shown; ++i) {
        _slotItems[i]->SetActive(true);
        _slotItems[i]->SetItem(showitems[i], showitemQuantitys[i], false, bonus);
    }
    // Slots just switched on move the row, so it is laid out before the bursts are attached. That
    // is why the effects have a loop of their own.
    UILayout::ForceRebuild(*_rewards);
    for (size_t i = first; i < shown; ++i)
        GameApplication::Instance()->VFXset(BattleResultItemVFX, UIRect::Ensure(_slotItems[i]->Holder()),
                                            kMilliseconds);
}

void BattleResultUIPage::SetArena(int points) {
    _vfx100067->SetActive(true);
    _vfx100067->SetNumber(points);
}

// A present for having come that far: a monster brings it at once, or at home.
void BattleResultUIPage::CheckBurstReward() {
    enum { kNow = 1, kAtHome };
    auto present = SelectBurstReward(BattleSetting::StageId);
    if (!present) return;
    // The item joins the row whichever scene is to present it. TriggerScene then either keeps the
    // record for later or opens the pop here; another value does neither.
    SetDataItem({present->RewardItemId1}, {present->RewardQuantity1});
    if (present->TriggerScene == kAtHome) GameSetting::BattleResultRecord = present;
    if (present->TriggerScene == kNow)
        UIManager::Instance()->OpenPanelAsync("Pop_BurstReward",
                                              [present](UIBase& pop) { pop.ReceiveMessage({present}); });
}

void BattleResultUIPage::ShowReward() { ItemBackpackUIPop::Open(showitems, showitemQuantitys); }

COMPONENTS(VFX_100067, BattleResultUIPage)
