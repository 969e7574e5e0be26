/*
 * Edits a working copy of the sorting choices: Initialize sets the toggles from GameSetting, and
 * OnDetermine writes sort, direction and priority back. The three filter groups follow the same
 * path through Begin, Reset and Store. The callback runs after all of this is stored, because its
 * receiver reads the settings again.
 */
#include "monsters/SortUIPop.h"

using Sort = GameSetting::Sort;
using SortType = GameSetting::SortType;
using Priority = GameSetting::PriorityInBattleSort;

// In the order of the toggles, with the direction that is usual for each.
struct Way {
    Sort sort;
    SortType usual;
};
// A toggle's index is its row here, so both must be extended together. The first row is also what
// a reset returns to.
static constexpr Way kWays[] = {{Sort::Level, SortType::Decline},
                                {Sort::Stars, SortType::Decline},
                                {Sort::Strengthen, SortType::Decline},
                                {Sort::StartTime, SortType::Rise}};

void SortUIPop::Initialize() {
    _sort = _lastSort = GameSetting::MonsterSort;
    for (size_t i = 0; i < std::size(kWays); ++i) {
        sortToggles.at(i)->SetIsOnWithoutNotify(kWays[i].sort == _sort);
        sortToggles[i]->onValueChanged.Add([this, i](bool isOn) {
            if (isOn) OnToggleSort(i);
        });
    }
    // Only lists that were never sorted in one of these ways have none of them on.
    sortToggles.front()->Group()->allowSwitchOff =
        std::ranges::find(kWays, _sort, &Way::sort) == std::end(kWays);
    sortOrderToggle->SetIsOnWithoutNotify(GameSetting::MonsterSortType == SortType::Rise);
    priorityInBattleSortToggle->SetIsOnWithoutNotify(GameSetting::SortPriorityInBattle == Priority::Yes);
    inBattleToggleGroup->Begin(GameSetting::MonsterInBattleFilters);
    rarityToggleGroup->Begin(GameSetting::MonsterRarityFilters);
    classToggleGroup->Begin(GameSetting::MonsterClassFilters);
}

void SortUIPop::OnToggleSort(size_t toggle) {
    sortToggles.front()->Group()->allowSwitchOff = false;
    _sort = kWays[toggle].sort;
    // exchange returns the sort that the direction was chosen for. If that is the same one, the
    // direction stays as the player left it; otherwise, going from Level to StartTime for example,
    // it switches to Rise.
    if (std::exchange(_lastSort, _sort) == _sort) return;
    sortOrderToggle->SetIsOnWithoutNotify(kWays[toggle].usual == SortType::Rise);
}

void SortUIPop::OnResetButtonClicked() {
    _sort = kWays[0].sort;
    // Without notification OnToggleSort doesn't run, so the lines below set the group's rule and
    // the direction themselves. Off means Decline, which has to agree with the first row's usual
    // direction.
    sortToggles.front()->SetIsOnWithoutNotify(true);
    sortToggles.front()->Group()->allowSwitchOff = false;
    sortOrderToggle->SetIsOnWithoutNotify(false);
    priorityInBattleSortToggle->SetIsOnWithoutNotify(true);
    for (const auto& filter : {inBattleToggleGroup, rarityToggleGroup, classToggleGroup}) filter->Reset();
}

void SortUIPop::OnDetermine() {
    GameSetting::MonsterSort = _sort;
    GameSetting::MonsterSortType = sortOrderToggle->IsOn() ? SortType::Rise : SortType::Decline;
    GameSetting::SortPriorityInBattle = priorityInBattleSortToggle->IsOn() ? Priority::Yes : Priority::No;
    for (const auto& filter : {inBattleToggleGroup, rarityToggleGroup, classToggleGroup}) filter->Store();
    if (_callback) _callback();
    Close();
}

COMPONENTS(SortUIPop)
