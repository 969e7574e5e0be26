/*
 * Adds to the common battle page what a fight would bring: the rewards, the bonus for a team under
 * the power limit, and the guidebooks of the training stages. ShowWhatItBrings is the centre: it
 * fetches the bonus, then sets the text, the slots and the start buttons from it. It runs when the
 * page gains focus and whenever FollowTheHour, looking once a second, finds other prizes than
 * those in _prizes. SetDataItem fills both that member and showitems, from which ShowReward opens
 * the full list.
 */
#include "battle/screens/BattleMainPage.h"

#include "battle/BattleKind.h"
#include "data/tables/StageBonus.h"
#include "economy/items/ItemPops.h"
#include "engine/core/Format.h"
#include "shell/Services.h"
#include "story/guide/GuideSystem.h"

static Ref<GuideSystem> Guide() { return System<GuideSystem>(); }

// ---------------------------------------------------------------- the lessons of the first stages

std::string BattleMainPage::HasGuidebookNeedRead() {
    static const std::set<int> kTraining = {1, 2, 3, 4, 5, 11}, kLater = {11, 31, 41, 150};
    int stage = User().GameStage();
    // The set depends on whether the beginner's training is still on. Stage 11 is in both and
    // gives "Guidebook_stage11" either way, while stage 31 gives a key only after that training.
    bool due =
        BattleKind::Now().isTraining && (Guide()->IsBeginnerTrain ? kTraining : kLater).contains(stage);
    return due ? Format("Guidebook_stage{0}", stage) : "";
}

void BattleMainPage::OnStart() {
    if (std::string key = HasGuidebookNeedRead(); !key.empty()) Guide()->OpenGuidebook(key);
    BattleMainPageBase::OnStart();
    StartRoutine(FollowTheHour());
}

// The first stages are fought with the team that the training has put together.
void BattleMainPage::OpenBeginBattleLayoutPage() {
    if (BattleKind::IsTraining() && Guide()->IsBeginnerTrain) return;
    BattleMainPageBase::OpenBeginBattleLayoutPage();
}

void BattleMainPage::ShowTowerAuto(bool isAuto) {
    BattleMainPageBase::ShowTowerAuto(isAuto);
    // While battles start by themselves, the rewards can't be opened over the countdown.
    _objReward->SetInteractable(!isAuto);
}

// Whatever lay over the page may have changed the team.
void BattleMainPage::OnUIFocus(bool isFocus) {
    BattleMainPageBase::OnUIFocus(isFocus);
    if (isFocus) ShowWhatItBrings();
}

void BattleMainPage::ShowWhatItBrings() {
    // Fetched first, as both calls below read it.
    _stagebonus = BattleKind::Now().Bonus();
    SetStageBonus();
    SetBonusReachedButton();
}

// ---------------------------------------------------------------- the bonus

int64_t BattleMainPage::PowerLimit() const {
    // Needs a bonus, since the pointer is followed unchecked. BonusReached tests it first, and
    // BonusText is called only where there is one.
    return PowerCeiling(*_stagebonus, BattleManager::Instance()->EnemyPower()).value_or(0);
}

bool BattleMainPage::BonusReached() const {
    return _stagebonus && BattleManager::Instance()->PlayerPower() <= PowerLimit();
}

std::string BattleMainPage::BonusText() const {
    std::string id = BattleKind::Now().bonusText;
    // Bonus type 1 has separate texts for a team within the limit and one above it. The id gets
    // the matching ending before the type is added.
    if (_stagebonus->BonusType == 1) id += BonusReached() ? "REACH_" : "NOT_REACH_";
    return Format(DataText(id, _stagebonus->BonusType), PowerLimit(),
                  DataText("ITEM_NAME_", int64_t(_stagebonus->BonusItemId())),
                  _stagebonus->BonusItemQuantity());
}

void BattleMainPage::SetStageBonus() {
    bool reached = BonusReached();
    // Without a bonus the mode's own note takes the place, and if that is empty too the whole
    // group is hidden.
    std::string tip = _stagebonus ? BonusText() : BattleKind::Now().note();
    _groupPowerTip->SetActive(!tip.empty());
    _textStageBonus->SetText(tip);
    if (_stagebonus)
        _imageBattlePowerFrame->SetColor(reached ? _colorBattlePowerReach : _colorBattlePowerNotReach);
    SetDataItem(reached);
}

void BattleMainPage::SetBonusReachedButton() {
    constexpr int kFight = 501, kChooseMonsters = 537;
    bool anybody = !BattleManager::Instance()->Players().empty(), reached = BonusReached();
    // With a bonus, one of two buttons is shown: a limit of 1000 and a power of 900 gives the
    // usual one, 1100 the other. Without one, the usual button keeps the visibility it had.
    if (_stagebonus) _buttonStartBattle->SetActive(reached);
    _buttonStartBattle_BonusNotReached->SetActive(_stagebonus && !reached);
    // An empty team may lie under the limit as well, but there is nothing to praise yet.
    _imageBonusReached->SetActive(reached && anybody);
    _textStartButton->SetText(Text(anybody ? kFight : kChooseMonsters));
    _buttonStartBattle->SetInteractable(anybody);
}

// ---------------------------------------------------------------- the rewards

// Some stages give more at some hours, or once a day. The page promises what a fight brings that begins now.
Routine BattleMainPage::FollowTheHour() {
    for (;;) {
        co_await WaitRealSeconds(1);
        auto battle = BattleManager::Instance();
        // Once the fight has begun, or the manager is gone, the promise no longer matters and the
        // routine ends.
        if (!battle || battle->Fight()) co_return;
        if (BattleKind::Now().prizes() != _prizes) ShowWhatItBrings();
    }
}

void BattleMainPage::SetDataItem(bool isBonus) {
    constexpr float kNotReached = 0.5f;
    showitems.clear();
    for (const auto* slots : {&_slotItems, &_slotBonusItems})
        for (const auto& slot : *slots) slot->SetActive(false);
    auto show = [this](const std::vector<Ref<Slot_Item>>& slots, const BattlePrizes& prizes, bool bonus,
                       float alpha) {
        size_t next = 0;
        for (const auto& [item, certain] : prizes) {
            // Entries without an item or a quantity take up no slot and don't reach showitems.
            if (item.ItemId <= 0 || item.ItemQuantity <= 0) continue;
            showitems.push_back(item);
            // The list takes what the slots can't: of five prizes with three slots, three are
            // shown and all five are in showitems.
            if (next == slots.size()) continue;
            slots[next]->SetActive(true);
            slots[next++]->SetItem(item.ItemId, item.ItemQuantity, !certain, bonus, alpha);
        }
    };
    // Kept for FollowTheHour, which compares the current prizes with these.
    _prizes = BattleKind::Now().prizes();
    show(_slotItems, _prizes, false, 1);
    // The bonus items are shown even when the team is too strong, but at half opacity.
    if (_stagebonus)
        show(_slotBonusItems, PrizesOf(_stagebonus->GetBonusItemDataEnumerable()), true,
             isBonus ? 1 : kNotReached);
}

void BattleMainPage::ShowReward() {
    // Both columns come from the same list in the same order, so each id meets its own quantity.
    ItemBackpackUIPop::Open(ColumnOf(showitems, &RewardItem::ItemId),
                            ColumnOf(showitems, &RewardItem::ItemQuantity));
}

COMPONENTS(BattleMainPage)
