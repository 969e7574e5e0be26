// Orders and thins lists of monsters, for every screen that shows some. The player's choices for it are kept
// in GameSetting.
//
//     SortMonster(monsters, GameSetting::MonsterSort, GameSetting::MonsterSortType,
//                 GameSetting::SortPriorityInBattle);
//     FilterMonsters(monsters, GameSetting::MonsterInBattleFilters, GameSetting::MonsterRarityFilters,
//                    GameSetting::MonsterClassFilters);
#pragma once

#include "data/state/UserMonster.h"
#include "shell/GameSetting.h"

using MonsterList = std::vector<std::shared_ptr<UserMonsterDataModel>>;
struct BattleTeam {
    int id;
    bool hell;
};

// With `Yes` the members of that team stand first; without one, the members of any team, then the arena's
// defenders. Monsters that are equal in the chosen way follow by rarity, stars, level, steps and occupation.
void SortMonster(MonsterList& monsters, GameSetting::Sort sort, GameSetting::SortType sortType,
                 GameSetting::PriorityInBattleSort priority, std::optional<BattleTeam> team = {});
// The best first, for teams that are put together automatically.
inline void SortByBattleLayout(MonsterList& monsters) {
    SortMonster(monsters, GameSetting::Sort::RarityId, GameSetting::SortType::Decline,
                GameSetting::PriorityInBattleSort::No);
}

// By attack alone; equal ones by rarity and occupation.
void SortByAttack(MonsterList& monsters, GameSetting::SortType sortType);

// What remains has one of the flags of each filter.
void FilterMonsters(MonsterList& monsters, int inBattle, int rarities, int classes);
// Whether the player's own filters may hide any.
bool MonstersAreFiltered();

// With all flags set everything passes, also what has no flag of its own.
template <class T>
void FilterByFlags(std::vector<T>& list, int flags, int all, int (*flagOf)(const T&)) {
    if ((flags & all) != all) std::erase_if(list, [=](const T& item) { return (flags & flagOf(item)) == 0; });
}
// The flag of a weapon class; 0: it has none.
int ClassFlag(int arms);
