/*
 * Sorts lists of monsters and drops those that the filters exclude. SortMonster turns each monster
 * into a Place, a row of numbers compared from the left, so that every wish about order becomes a
 * matter of sign and position. The filters give each monster one flag per question and keep it if
 * that flag is among those asked for.
 */
#include "monsters/MonsterLists.h"

#include "data/WeaponClass.h"

using Sort = GameSetting::Sort;

// Compared one after the other; the lower comes first.
using Place = std::array<int, 9>;

// What follows the chosen way, in this order, and the sign that brings the usual end first.
struct Criterion {
    Sort sort;
    // As lower comes first, -1 puts high values in front: rarity 3 becomes -3 and stands before
    // rarity 1 with -1.
    int usual;
    int (*value)(const UserMonsterDataModel&);
};
// Each entry takes a slot of Place behind the first two, for the team and the chosen way. Seven
// entries make nine, so a new one needs a larger Place.
static constexpr Criterion kCriteria[] = {
    {Sort::RarityId, -1, [](const UserMonsterDataModel& m) { return m.RarityId; }},
    {Sort::Stars, -1, [](const UserMonsterDataModel& m) { return m.Star; }},
    {Sort::Level, -1, [](const UserMonsterDataModel& m) { return m.Level; }},
    {Sort::Strengthen, -1, [](const UserMonsterDataModel& m) { return m.Strengthens().StrengthenCount(); }},
    {Sort::OccupationId, -1, [](const UserMonsterDataModel& m) { return m.OccupationId; }},
    {Sort::MonsterId, 1, [](const UserMonsterDataModel& m) { return m.MonsterId; }},
    {Sort::StartTime, 1, [](const UserMonsterDataModel& m) { return m.SequenceId; }},
};

static int TeamPlace(const UserMonsterDataModel& monster, const std::optional<BattleTeam>& team) {
    // Team and arena give 0, team alone 1, arena alone 2, neither 3.
    if (!team) return (monster.InBattleTeam() ? 0 : 2) + (monster.IsArenaDefBattle ? 0 : 1);
    return !(team->hell ? monster.CheakHellMonsterBattle(team->id) : monster.CheakMonsterBattle(team->id));
}

void SortMonster(MonsterList& monsters, Sort sort, GameSetting::SortType sortType,
                 GameSetting::PriorityInBattleSort priority, std::optional<BattleTeam> team) {
    bool rise = sortType == GameSetting::SortType::Rise;
    bool teamFirst = priority == GameSetting::PriorityInBattleSort::Yes;
    auto placeOf = [&](const UserMonsterDataModel& monster) {
        Place place{};
        if (teamFirst) place[0] = TeamPlace(monster, team);
        // No criterion stands for IsBattle, so membership goes into the first slot and place[1]
        // stays 0; the usual order decides the rest.
        if (!teamFirst && sort == Sort::IsBattle) place[0] = !monster.InBattleTeam();
        size_t next = 2;
        for (const Criterion& by : kCriteria) {
            int value = by.value(monster);
            // Behind the team the direction turns the usual order of everything, otherwise only that of the
            // chosen values, from high to low.
            place[next++] = teamFirst && rise ? -by.usual * value : by.usual * value;
            // The chosen value moves ahead of the others. The two modes differ for MonsterId,
            // whose usual order is low first: declining, id 12 counts as 12 behind the team but as
            // -12 otherwise.
            if (by.sort == sort) place[1] = teamFirst ? place[next - 1] : rise ? value : -value;
        }
        return place;
    };
    std::vector<std::pair<Place, MonsterList::value_type>> placed;
    // Places are worked out once per monster, not at each comparison. The pointers move out
    // meanwhile, so `monsters` holds empty ones until the transform below puts them back in order.
    for (auto& monster : monsters) placed.emplace_back(placeOf(*monster), std::move(monster));
    std::ranges::stable_sort(placed, {}, &decltype(placed)::value_type::first);
    std::ranges::transform(placed, monsters.begin(), [](auto& entry) { return std::move(entry.second); });
}

void SortByAttack(MonsterList& monsters, GameSetting::SortType sortType) {
    int sign = sortType == GameSetting::SortType::Rise ? 1 : -1;
    std::ranges::sort(monsters, {}, [=](const auto& m) {
        // The sign turns attack alone; among equals high rarity leads in both directions.
        // SequenceId comes last to settle what is left, as this sort isn't stable.
        return std::tuple(sign * m->BasicATK(), -m->RarityId, -m->OccupationId, m->MonsterId, m->SequenceId);
    });
}

// ---------------------------------------------------------------- filters

int ClassFlag(int arms) {
    switch (arms) {
        case WeaponClass::Sword:
            return GameSetting::Sword;
        case WeaponClass::Archer:
            return GameSetting::Archer;
        case WeaponClass::Mage:
            return GameSetting::Mage;
        case WeaponClass::Rogue:
            return GameSetting::Rogue;
        case WeaponClass::Spear:
            return GameSetting::Spear;
        default:
            // 0 matches no flag, so such a monster disappears as soon as the class filter is
            // narrowed.
            return 0;
    }
}

void FilterMonsters(MonsterList& monsters, int inBattle, int rarities, int classes) {
    using Monster = MonsterList::value_type;
    // The type is spelled out because it can't be deduced from a lambda; once it is fixed, the
    // lambda converts to the function pointer. A monster has to pass all three filters.
    FilterByFlags<Monster>(monsters, inBattle, GameSetting::AllInBattle, [](const Monster& m) {
        return int(m->InBattleTeam() ? GameSetting::InBattle : GameSetting::NotInBattle);
    });
    FilterByFlags<Monster>(monsters, rarities, GameSetting::AllRarities, [](const Monster& m) {
        // Each rarity lies four bits above the one before: rarity 1 isn't shifted, rarity 3 by 8.
        // The range check also keeps the shift from going negative.
        return m->RarityId >= 1 && m->RarityId <= 3 ? GameSetting::RarityN << 4 * (m->RarityId - 1) : 0;
    });
    FilterByFlags<Monster>(monsters, classes, GameSetting::AllClasses,
                           [](const Monster& m) { return ClassFlag(m->Arms()); });
}

bool MonstersAreFiltered() {
    return GameSetting::MonsterInBattleFilters != GameSetting::AllInBattle ||
           GameSetting::MonsterRarityFilters != GameSetting::AllRarities ||
           GameSetting::MonsterClassFilters != GameSetting::AllClasses;
}
