/*
 * Checks the sorting and filtering of monster lists on one fixed roster of five. A monster's
 * position in the roster becomes its SequenceId, so an expected result is simply a list of numbers
 * from 1 to 5. The functions under test change the list in place, which is why each case of a
 * table starts from a new Roster.
 */
#include <gtest/gtest.h>

#include "monsters/MonsterLists.h"

namespace {

using Sort = GameSetting::Sort;
constexpr auto kRise = GameSetting::SortType::Rise, kDecline = GameSetting::SortType::Decline;
constexpr auto kTeamFirst = GameSetting::PriorityInBattleSort::Yes,
               kPlain = GameSetting::PriorityInBattleSort::No;

// Five monsters by number: 3 fights in the second team, 4 in the third hell team, 5 defends the arena.
MonsterList Roster() {
    struct {
        int monster, rarity, level, arms;
    } rows[] = {{12001, 1, 30, 2}, {12003, 3, 10, 3}, {12002, 2, 20, 5}, {12004, 2, 20, 7}, {12005, 1, 5, 6}};
    MonsterList monsters;
    for (auto& row : rows) {
        auto m = std::make_shared<UserMonsterDataModel>();
        m->SequenceId = int(monsters.size()) + 1, m->MonsterId = row.monster, m->RarityId = row.rarity;
        m->Level = row.level, m->MonsterData.Arms = row.arms;
        monsters.push_back(m);
    }
    // Indices are one below the numbers, so monsters[2] is number 3.
    monsters[2]->AddMonsterBattle(2);
    monsters[3]->AddHellMonsterBattle(3);
    monsters[4]->IsArenaDefBattle = true;
    return monsters;
}
std::vector<int> Numbers(const MonsterList& monsters) {
    std::vector<int> numbers;
    for (const auto& monster : monsters) numbers.push_back(monster->SequenceId);
    return numbers;
}

}  // namespace

TEST(MonsterLists, AreOrderedByWhatIsChosenAndThenByWorth) {
    // By falling level, 1 leads with 30. Then 3 and 4 tie at 20 with equal rarity, so the lower
    // monster decides, 12002 before 12004, and 2 and 5 follow with 10 and 5. In the first case 3
    // leads through its team and 5 follows through the arena, but a hell team gives 4 no lead: 2,
    // 4 and 1 go by falling rarity.
    struct {
        const char* name;
        Sort sort;
        GameSetting::SortType type;
        GameSetting::PriorityInBattleSort priority;
        std::optional<BattleTeam> team;
        std::vector<int> order;
    } cases[] = {
        {"as players find it at first", Sort::IsBattle, kDecline, kTeamFirst, {}, {3, 5, 2, 4, 1}},
        {"levels, then rarity and the lower monster", Sort::Level, kDecline, kPlain, {}, {1, 3, 4, 2, 5}},
        {"rising, equals stay in their order", Sort::Level, kRise, kPlain, {}, {5, 2, 3, 4, 1}},
        {"behind the team a rise turns equals too",
         Sort::Level,
         kRise,
         kTeamFirst,
         BattleTeam{9, false},
         {5, 2, 4, 3, 1}},
        {"the newest", Sort::StartTime, kDecline, kPlain, {}, {5, 4, 3, 2, 1}},
        {"the newest behind the team", Sort::StartTime, kRise, kTeamFirst, {}, {3, 5, 4, 2, 1}},
        {"a hell team", Sort::Level, kDecline, kTeamFirst, BattleTeam{3, true}, {4, 1, 3, 2, 5}},
        {"rarity", Sort::RarityId, kDecline, kPlain, {}, {2, 3, 4, 1, 5}},
    };
    for (auto& c : cases) {
        MonsterList monsters = Roster();
        SortMonster(monsters, c.sort, c.type, c.priority, c.team);
        EXPECT_EQ(Numbers(monsters), c.order) << c.name;
    }
}

TEST(MonsterLists, CanFollowAttackAlone) {
    MonsterList monsters = Roster();
    // Each round writes to the front and moves it to the back. After five rounds the list is in
    // its old order, and monsters 1 to 5 have attacks 5, 9, 5, 1 and 1.
    for (int attack : {5, 9, 5, 1, 1}) {
        monsters.front()->MonsterData.RoleATK = attack;
        std::ranges::rotate(monsters, monsters.begin() + 1);
    }
    SortByAttack(monsters, kDecline);
    EXPECT_EQ(Numbers(monsters), (std::vector<int>{2, 3, 1, 4, 5}));
    // Works on the result of the sort before, where the ties stand as 3, 1 and 4, 5. They keep
    // that order while the attacks turn round.
    SortByAttack(monsters, kRise);
    EXPECT_EQ(Numbers(monsters), (std::vector<int>{4, 5, 3, 1, 2}));
}

TEST(MonsterLists, KeepWhatHasAFlagOfEachFilter) {
    using S = GameSetting;
    // A monster stays only if it passes all three filters. InBattle leaves 3 alone, so neither the
    // hell team of 4 nor the arena defence of 5 counts there. A filter of 0 lets nobody through.
    struct {
        const char* name;
        int inBattle, rarities, classes;
        std::vector<int> left;
    } cases[] = {
        {"everything", S::AllInBattle, S::AllRarities, S::AllClasses, {1, 2, 3, 4, 5}},
        {"more than everything", 0x111, 0x1111, 0x111111, {1, 2, 3, 4, 5}},
        {"nothing", 0, S::AllRarities, S::AllClasses, {}},
        {"in a team", S::InBattle, S::AllRarities, S::AllClasses, {3}},
        {"two rarities", S::AllInBattle, S::RarityN | S::RarityUR, S::AllClasses, {1, 2, 5}},
        {"classes; one monster has none", S::AllInBattle, S::AllRarities, S::Sword | S::Rogue, {1, 3}},
        {"all together", S::NotInBattle, S::RarityR, S::Spear, {4}},
    };
    for (auto& c : cases) {
        MonsterList monsters = Roster();
        FilterMonsters(monsters, c.inBattle, c.rarities, c.classes);
        EXPECT_EQ(Numbers(monsters), c.left) << c.name;
    }
}
