/*
 * Takes the sort popup through five rounds of scripted taps and checks which settings are stored
 * after each. The rounds build on one another: a later one starts from what an earlier one
 * confirmed, so they can't be reordered or run alone.
 */
#include "monsters/SortUIPop.h"
#include "tests/app/PanelsFixture.h"

using S = GameSetting;

TEST_F(PanelsTest, SortingIsStoredOnlyWhenItIsConfirmed) {
    auto choose = [&](const std::string& taps) {
        bool told = false;
        // The callback writes to a local, so the wait until the popup is gone has to come before
        // `told` is read and goes out of scope.
        Open<SortUIPop>()->InitFromUiPages([&] { told = true; });
        Do(taps + "\n wait gone Pop_Sort");
        return told;
    };
    constexpr const char *kTime = "tap \"515\"\n", *kUR = "tap \"UR\"\n", *kConfirm = "tap \"9903\"";
    EXPECT_TRUE(choose(kConfirm));
    EXPECT_EQ(S::MonsterSort, S::Sort::IsBattle) << "none of the ways on offer, and none was chosen";

    EXPECT_FALSE(choose(std::string(kTime) + kUR + "tap Pop_Sort/frame/close"));
    EXPECT_EQ(S::MonsterSort, S::Sort::IsBattle);
    EXPECT_EQ(S::MonsterRarityFilters, S::AllRarities);

    EXPECT_TRUE(choose(std::string(kTime) + kUR + "tap priorityInBattleSortToggle\n" + kConfirm));
    EXPECT_EQ(S::MonsterSort, S::Sort::StartTime);
    EXPECT_EQ(S::MonsterSortType, S::SortType::Rise) << "as is usual for it";
    EXPECT_EQ(S::SortPriorityInBattle, S::PriorityInBattleSort::No);
    EXPECT_EQ(S::MonsterRarityFilters, S::RarityUR);

    EXPECT_TRUE(choose(std::string("tap \"529\"\n") + kTime + kConfirm));
    EXPECT_EQ(S::MonsterSort, S::Sort::StartTime);
    EXPECT_EQ(S::MonsterSortType, S::SortType::Decline) << "the way that held before keeps the direction";

    // Neither the rarity nor the toggle is tapped here, yet both settings are expected back at All
    // and Yes.
    EXPECT_TRUE(choose(std::string("tap \"529\"\n") + kConfirm));
    EXPECT_EQ(S::MonsterSort, S::Sort::Level);
    EXPECT_EQ(S::MonsterSortType, S::SortType::Decline);
    EXPECT_EQ(S::SortPriorityInBattle, S::PriorityInBattleSort::Yes);
    EXPECT_EQ(S::MonsterRarityFilters, S::AllRarities);
}
