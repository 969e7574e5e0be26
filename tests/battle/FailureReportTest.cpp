/*
 * Checks the two calculations behind the report of a lost battle: a part as a whole percentage,
 * and the choice of a tip from what is known of the fight. Both run over tables of cases without
 * any scene. The random pick among equal tips is passed in as a function, so each case has one
 * fixed answer.
 */
#include <gtest/gtest.h>

#include "battle/screens/FailureReport.h"

// Halves go to the even neighbour: 12.5 gives 12 but 37.5 gives 38. An empty whole and a negative
// part both give 0 instead of a division by zero or a negative bar. The last case needs 64 bits,
// since its part times 100 is far beyond 32.
TEST(FailureReport, SharesAreWholePercents) {
    struct {
        int64_t part, whole;
        int percent;
    } cases[] = {{1, 8, 12},
                 {3, 8, 38},
                 {100, 8000, 1},
                 {5, 0, 0},
                 {0, 5, 0},
                 {-5, 10, 0},
                 {2'000'000'000, 6'000'000'000, 33}};
    for (auto& c : cases) EXPECT_EQ(GetPercentage(c.part, c.whole), c.percent) << c.part << "/" << c.whole;
}

TEST(FailureReport, GivesTheMostUrgentTipThatFits) {
    using Data = FailedTipFuncData;
    // The ratio becomes infinite when the player's side has no power to divide by, and must still
    // count as "much stronger".
    constexpr double kNobody = std::numeric_limits<double>::infinity();
    struct {
        const char* name;
        Data data;
        int choices, tip;  // the last of so many that fit equally
    } cases[] = {
        {"a close fight", {}, 2, 157},
        {"a little stronger", {.EnemyApToPlayerApPercentage = 20}, 1, 159},
        {"much stronger", {.EnemyApToPlayerApPercentage = 20.1}, 1, 158},
        {"nobody fought", {.EnemyApToPlayerApPercentage = kNobody}, 1, 158},
        {"places are free",
         {.EnemyApToPlayerApPercentage = 50,
          .PlayerGeneralOccupationQuantity = 4,
          .PlayerGeneralOccupationMaxQuantity = 6,
          .SomebodyMayJoin = true,
          .CanWearMore = true,
          .CanLevelUR = true},
         1,
         165},
        {"nobody is left for the free places",
         {.PlayerGeneralOccupationMaxQuantity = 6, .CanWearMore = true, .CanLevelUR = true},
         1,
         61675},
        {"the rarest can grow", {.EnemyApToPlayerApPercentage = 50, .CanLevelUR = true}, 1, 155},
        {"and so can what all wear",
         {.EnemyApToPlayerApPercentage = 50, .LacksEquipment = true, .CanLevelUR = true},
         2,
         61676},
        {"the powers promised a victory",
         {.EnemyApToPlayerApPercentage = -10, .LacksEquipment = true, .CanLevelUR = true},
         1,
         61677},
        {"which one class has prevented",
         {.EnemyApToPlayerApPercentage = -10, .CanLevelUR = true, .ArcherHpLastPercentage = 50},
         1,
         162},
        {"one class stands", {.SwordHpLastPercentage = 40, .MageHpLastPercentage = 39}, 1, 160},
        {"two classes stand", {.SwordHpLastPercentage = 40, .SpearHpLastPercentage = 90}, 1, 156},
    };
    for (auto& c : cases) {
        int choices = 0;
        // FailedTip asks for an index below the count it passes, so count - 1 takes the last
        // candidate, and the captured count shows how many tips tied.
        int tip = FailedTip(c.data, [&](int count) { return (choices = count) - 1; });
        EXPECT_EQ(tip, c.tip) << c.name;
        EXPECT_EQ(choices, c.choices) << c.name;
    }
}
