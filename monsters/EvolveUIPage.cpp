/*
 * Lets the player pick a monster to raise and a helper of its kind, shows the next star's values
 * and the price, and hands both monsters to EvolvePop. A tap changes SelectDatas, where place 0 is
 * the one raised and place 1 its helper; ResetDataInPage then rebuilds monsterData from it and
 * ends in UpdatePage, which redraws title, preview and price. Cells and taps find their monster by
 * index in monsterData, so that list and MonsterList's count must change together. While Unlock is
 * on, taps unlock favourites instead of choosing.
 */
#include "monsters/EvolveUIPage.h"

#include "data/tables/Growth.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "monsters/MonsterSystem.h"
#include "monsters/detail/EvolvePop.h"
#include "shell/KivoExtension.h"
#include "shell/Notice.h"
#include "shell/Services.h"

static MonsterSystem& Monsters() { return *System<MonsterSystem>(); }

void EvolveUIPage::Initialize() {
    MonsterList->DataSetEvent.Add(this, &EvolveUIPage::FillCell);
    MonsterList->Clicked.Add(this, &EvolveUIPage::OnClicked);
    Unlock->onValueChanged.Add([this](bool) { ResetDataInPage(); });
}

// Once a helper has left for a star, nobody is chosen.
void EvolveUIPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    GameApplication::Instance()->SetPageTopBar({{kSoulGold, false}, {kDiamondBalls, true}});
    // SelectDatas still holds a monster after it has left UserMonsters, so the check goes by
    // SequenceId.
    if (std::ranges::any_of(SelectDatas, [](const Monster& monster) {
            return !User().UserMonsters.Find(monster->SequenceId);
        }))
        SelectDatas.clear();
    ResetDataInPage();
}

bool EvolveUIPage::MayHelp(const UserMonsterDataModel& other) const {
    const UserMonsterDataModel& raised = *SelectDatas[0];
    return other.MonsterId == raised.MonsterId && other.RarityId == raised.RarityId && other.Star == 0 &&
           !other.MyFavourite;
}

void EvolveUIPage::ResetDataInPage() {
    monsterData.clear();
    // Three lists share this loop: favourites while unlocking, those below the top star while
    // nobody is chosen, and otherwise the raised one with its possible helpers.
    for (const auto& [id, monster] : User().UserMonsters)
        if (Unlock->IsOn()        ? monster->MyFavourite
            : SelectDatas.empty() ? monster->Star < MonsterSystem::MaxMonsterStar
                                  : monster == SelectDatas[0] || MayHelp(*monster))
            monsterData.push_back(monster);
    SortMonster(monsterData, GameSetting::Sort::IsBattle, GameSetting::SortType::Decline,
                GameSetting::PriorityInBattleSort::Yes);
    Unlock->SetInteractable(SelectDatas.empty());
    _noMonsters->SetActive(monsterData.size() == (SelectDatas.empty() ? 0 : 1));  // or it is there alone
    // A helper is chosen from the list that is shown.
    bool same = std::exchange(MonsterList->totalCount, int(monsterData.size())) == int(monsterData.size());
    // With 12 entries before and after, the cells are just refreshed; 12 shrinking to 3 refills
    // the list.
    same ? MonsterList->RefreshCells() : MonsterList->RefillCells();
    UpdatePage();
}

void EvolveUIPage::UpdatePage() {
    constexpr int kChooseWhom = 2001, kTapToUnlock = 2011, kChooseHelper = 2010, kReady = 2003,
                  kOpensBehind = 2490;
    bool isOpen = User().GameStage() > EvolvePop::OpenEvolveLimit;
    MiddleTitle->SetText(Text(Unlock->IsOn()           ? kTapToUnlock
                              : SelectDatas.empty()    ? kChooseWhom
                              : SelectDatas.size() < 2 ? kChooseHelper
                                                       : kReady));
    // While evolving is closed, this replaces whatever title was chosen above, except in unlock
    // mode, which works at any stage.
    if (!isOpen && !Unlock->IsOn())
        MiddleTitle->SetText(Format(Text(kOpensBehind), EvolvePop::OpenEvolveLimit));
    for (size_t i = 0; i < SelMonsters.size(); ++i) {
        SelMonsters[i]->SetActive(i < SelectDatas.size());
        if (i < SelectDatas.size()) SelMonsters[i]->SetScrollCell(*SelectDatas[i], false);
    }
    auto next = SelectDatas.empty() ? nullptr : MonsterSystem::WithNextStar(*SelectDatas[0]);
    _preview->SetActive(bool(next));
    ShowPrice(isOpen);
    if (!next) return;
    StarSet->SetStar(next->Star);
    ValueView->SetMonsterDiffSet(*SelectDatas[0], *next);
}

std::optional<int> EvolveUIPage::EvolveCost() const {
    if (SelectDatas.size() < 2) return {};
    const UserMonsterDataModel& raised = *SelectDatas[0];
    // The table's row is keyed by the present star and CostList's by the star to gain: going from
    // 1 to 2 reads star 1 here and star 2 there.
    auto price = SelectStarupGrade(raised.OccupationId, raised.RarityId, raised.Star);
    auto own = CostList ? CostList->GetCost(raised.RarityId, raised.Star + 1) : std::nullopt;
    // Without a table row there is no price, even when CostList has one.
    return price ? own.value_or(price->MoneyQuantity) : std::optional<int>();
}

void EvolveUIPage::ShowPrice(bool isOpen) {
    std::optional<int> price = EvolveCost();
    // A price of 0 counts as paid with no money at all; no price keeps the button off.
    bool isPaid = price && User().OwnMoney >= *price;
    CostSet->SetActive(price.has_value());
    btnUpStar->SetInteractable(isOpen && isPaid);
    if (!price) return;
    MoneyCost->SetText(KivoExtension::CountFormat(*price));
    MoneyCost->SetColor(Color::Hex(isPaid ? 0x54351FFF : 0xBF3732FF));
}

void EvolveUIPage::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const Monster& monster = monsterData.at(size_t(e.index));
    bool isChosen = std::ranges::count(SelectDatas, monster) > 0;
    bool isHelper = !SelectDatas.empty() && !isChosen && !Unlock->IsOn(), isSought = SelectDatas.size() == 1;
    auto& shown = dynamic_cast<ScrollCell_Monster&>(cell);
    shown.SetScrollCell(*monster, isHelper && isSought && IsNeeded(*monster), isHelper, false, false);
    shown.ImageSelected().SetActive(isChosen);
}

void EvolveUIPage::OnClicked(ScrollCellBase& cell, MyButtonEventArgs e) {
    constexpr int kNote = 21515, kTeamStays = 2005;
    Monster monster = monsterData.at(size_t(e.index));
    if (Unlock->IsOn()) return UnlockMonster(monster);
    if (SelectDatas.size() == 2 && std::ranges::count(SelectDatas, monster) == 0 && monster->InBattleTeam() &&
        std::ranges::any_of(SelectDatas, &UserMonsterDataModel::InBattleTeam))
        return void(ShowNotice(kNote, kTeamStays));
    // The cell as it is shown decides: an active ImageCanSelect bars the choice.
    bool canChoose = !dynamic_cast<ScrollCell_Monster&>(cell).ImageCanSelect().ActiveSelf();
    // The first tap fills place 0, the next place 1. Tapping the helper erases it, and as erase
    // then returns 1 it isn't added again; tapping the raised one drops both.
    if (!SelectDatas.empty() && monster == SelectDatas[0])
        SelectDatas.clear();  // nobody needs help then
    else if (std::erase(SelectDatas, monster) == 0 && SelectDatas.size() < 2 && canChoose)
        SelectDatas.push_back(monster);
    ResetDataInPage();
}

void EvolveUIPage::UnlockMonster(const Monster& monster) {
    // An unlocked monster stays listed until the next reset, so a second tap on it must send
    // nothing.
    if (!monster->MyFavourite) return;
    Monsters().SendMonsterMyFavouritePacket(monster->SequenceId, 0,
                                            [monster, self = Ref<EvolveUIPage>(this)](int errorCode) {
                                                if (errorCode == 0) monster->MyFavourite = false;
                                                // The page may be gone before the answer comes,
                                                // hence the check of self.
                                                if (self) self->MonsterList->RefreshCells();
                                            });
}

// With fewer than two chosen, at would throw; btnUpStar is off then, because EvolveCost gives no
// price.
void EvolveUIPage::EvolveMonsterEvent() { OpenWith<EvolvePop>({SelectDatas.at(0), SelectDatas.at(1)}); }

void EvolveUIPage::ClosePage() { UIManager::Instance()->CloseUI(*this, true); }

COMPONENTS(EvolveUIPage)
