// How hard the main line is: real fights against its enemies, with the team that a new player has by then.
#include "battle/BattleKind.h"
#include "battle/BattleSetting.h"
#include "battle/flow/Opponents.h"
#include "data/MonsterKeys.h"
#include "data/UnLockLv.h"
#include "data/state/UserData.h"
#include "data/tables/Modes.h"
#include "data/tables/Neighbours.h"
#include "data/tables/Shop.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "tests/battle/BattleFixture.h"

// Try, TryLesson and WinsInArena each lay a floor, place the player's side and hand over to
// FightAgainst. That one adds the enemies, runs the fight to its end and clears the field, so one
// test can hold many fights in a row.
class BalanceTest : public BattleTest {
protected:
    // Team 0 gets a fighter of the player's side, and any other number an enemy. The model has to
    // exist before Register, which takes it together with the monster and what it wears.
    void Place(int team, Vec3 position, const std::shared_ptr<UserMonsterDataModel>& monster,
               const MonsterEquipment& equipment = {}) {
        SceneObject& model = Model(ModelKey(monster->MonsterId, monster->OccupationId));
        model.SetWorldPosition(position);
        auto fighter =
            team == 0 ? KivoCommon::CreateRoleObject(*monster) : KivoCommon::CreateArenaEnemyObject(*monster);
        KivoCommon::Register(std::move(fighter), {model, monster, equipment}, "fighter", 0, 1);
    }
    struct Fight {
        bool won;
        float seconds;
    };
    // The three partners and the two wild ones that everybody begins with, or only the first, all of that
    // level.
    Fight Try(int stage, int level, size_t members = 5) {
        // FightAgainst clears the scene when it ends, so each fight needs its floor anew.
        Model("10101_Floor_Prefab");
        const MonsterKey team[] = {{1, 11101, 2, 111101},
                                   {2, 11102, 2, 111102},
                                   {3, 11103, 2, 111103},
                                   {4, 12001, 1, 120001},
                                   {5, 12002, 1, 120001}};
        // The step is added before x is used: five members stand at about -0.6, -0.2, 0.2, 0.6 and
        // 1.0.
        float x = -1;
        // The span is cut without a check, so members must not exceed the five keys above.
        for (const MonsterKey& key : std::span(team).first(members))
            Place(0, {x += 0.4f, 0, -1}, UserMonsterDataModel::Create(key, level, 0, 1));
        return FightAgainst(stage);
    }
    // The lessons lend a team of their own.
    Fight TryLesson(int stage) {
        Model("10101_Floor_Prefab");
        // This has to come before LentTeam, which is not told the stage as an argument.
        BattleSetting::StageId = stage;
        float x = -1;
        for (const auto& [point, monster, equipment] : LentTeam())
            Place(0, {x += 0.4f, 0, -1}, monster, equipment);
        return FightAgainst(stage);
    }
    // Who has come that far has what neighbours there have.
    bool WinsInArena(int stage, int tier) {
        // Stands where FightAgainst passes its stage to CreateEnemy, and is one more than the last
        // lesson there.
        constexpr int kNotAmongTheFirst = 6;
        Model("10101_Floor_Prefab");
        float x = -1;
        for (auto member : SelectNeighbourTeam(stage)) {
            // The loop works on copies, so these changes stay out of the table's rows. A member
            // without a monster gets one by its place: SetPoint 3 becomes 12003.
            if (member.MonsterId == 0) member.MonsterId = 12000 + member.SetPoint;
            member.Strength = 1;
            MonsterEquipment worn(member);
            Place(0, {x += 0.4f, 0, -1}, MonsterBattlePower::CreateEnemy(member, worn, kNotAmongTheFirst),
                  worn);
        }
        // The tier only leads to a stage, which then supplies both the enemies and the time limit.
        return FightAgainst(SelectArenaEnemyinfo(tier)->StageId).won;
    }
    bool Wins(int stage, int level) { return Try(stage, level).won; }

private:
    // Those who have been placed.
    Fight FightAgainst(int stage) {
        constexpr int kLastLesson = 5, kTheirs = 1;
        float x = -1;
        // Enemies line up at z = 1, opposite the player's side at z = -1, with the same spacing.
        auto place = [&](const IEnemyData& enemy) {
            MonsterEquipment worn(enemy);
            Place(1, {x += 0.4f, 0, 1}, MonsterBattlePower::CreateEnemy(enemy, worn, stage), worn);
        };
        // Stages 1 to 5 take their enemies from the lessons' table, later ones from that of the
        // main line.
        if (stage <= kLastLesson)
            std::ranges::for_each(SelectGameTrain(stage, kTheirs), place);
        else
            std::ranges::for_each(SelectGameStage(stage), place);
        // Nobody is there to press a button, and Battlefield has switched this off, so skills have
        // to start by themselves.
        KivoCommon::_SkillAuto = true;
        float seconds = 0;
        // Ends when a side has nobody left or the stage's time is up. Seconds are those of the
        // battle, one kStepTime per step, and not the time that the test takes.
        while (seconds < float(SelectStageInfo(stage)->TimeLimit) && KivoCommon::PalyerQuantity() > 0 &&
               KivoCommon::EnemyQuantity() > 0) {
            Steps(1);
            seconds += KivoCommon::kStepTime;
        }
        // Has to be read before the field is cleared. Running out of time is a defeat, as enemies
        // are left; if both sides fall in the same step, it counts as won.
        bool won = KivoCommon::EnemyQuantity() == 0;
        KivoCommon::StartSet();
        Loop::ClearScene();
        return {won, seconds};
    }
};

// Somebody who has just begun watches for a while, and wins, whether they have found out how to grow or not.
TEST_F(BalanceTest, TheFirstFightsAreWorthWatching) {
    for (int luck = 1; luck <= 8; ++luck)
        for (int stage = 1; stage <= 5; ++stage) {
            SCOPED_TRACE(Format("stage {0}, luck {1}", stage, luck));
            // One seed serves both fights of a round: the braces below are evaluated from left to
            // right, so the lesson draws from it first and the other fight goes on from there.
            Random::Shared().Seed(uint64_t(luck));
            for (auto [won, seconds] : {TryLesson(stage), Try(stage, 1, 3)}) {
                EXPECT_TRUE(won);
                EXPECT_GT(seconds, 14);
                EXPECT_LT(seconds, 32);
            }
        }
}

TEST_F(BalanceTest, PagesNameThePowerOfThoseWhoWillStandThere) {
    BattleSetting::StageType = BattleSetting::Main_Line;
    for (int stage : {1, 2, 3, 4, 5, 6, 20, 77, MainLineMaxStage()}) {
        BattleSetting::StageId = stage;
        int64_t power = 0;
        // Adds up those whom the battle would really place, so a change to the enemies that the
        // pages don't follow shows here, for lessons and later stages alike.
        for (const auto& enemy : BattleKind::Now().enemies())
            power += MonsterBattlePower::MonsterFullAP(*enemy.monster, enemy.equipment);
        EXPECT_EQ(MonsterBattlePower::GetStageBattlePower(stage), power) << "stage " << stage;
    }
}

TEST_F(BalanceTest, NewPlayersWinTheFirstStagesAsTheyGrow) {
    // The levels that the rewards have paid for.
    for (auto [stage, level] : {std::pair(6, 3), {9, 4}, {10, 6}, {15, 8}, {19, 10}, {20, 11}})
        EXPECT_TRUE(Wins(stage, level)) << "stage " << stage;
    // Level 11 wins this stage above. Without this counterpart, enemies that are far too weak
    // would pass as well.
    EXPECT_FALSE(Wins(20, 3)) << "the boss asks for nothing";
}

TEST_F(BalanceTest, NoStageIsAWall) {
    int64_t strongest = MonsterBattlePower::GetStageBattlePower(6), lastBoss = 0;
    for (int stage = 7; stage <= MainLineMaxStage(); ++stage) {
        int64_t power = MonsterBattlePower::GetStageBattlePower(stage);
        // Compared with the strongest stage so far and not with the one before, so an easy stage
        // in between doesn't lower the bound. If the strongest has 1000, the next must stay below
        // 1700.
        EXPECT_LT(double(power), 1.7 * double(strongest)) << "stage " << stage;
        strongest = std::max(strongest, power);
        // Every tenth stage has a boss, and each has to be stronger than the boss before; that of
        // stage 10 is compared with 0.
        if (stage % 10 != 0) continue;
        EXPECT_GT(power, lastBoss) << "stage " << stage;
        lastBoss = power;
    }
    EXPECT_GT(MonsterBattlePower::GetStageBattlePower(kAfterTheLast), strongest);
}

TEST_F(BalanceTest, ArenaStandInsSuitWhoMeetsThem) {
    // Where others with the points of that tier have come to; nobody enters the arena before stage 60.
    for (auto [tier, stage] : {std::pair(1, 60), {5, 60}, {10, 120}, {13, 160}, {16, 200}, {20, 260}}) {
        EXPECT_TRUE(WinsInArena(stage, tier)) << "tier " << tier;
        // The team of half the way must lose: for tier 10 that is the one of stage 60 instead of
        // 120.
        EXPECT_FALSE(WinsInArena(stage / 2, tier)) << "tier " << tier << " asks for nothing";
    }
}

// Of gold, by which all can be compared, and of sunbread.
static int Count(int item, const RewardItems& rewards) {
    // An item may be listed several times, and its quantities add up; an item that is missing
    // counts as 0.
    int count = 0;
    for (const auto& reward : rewards) count += reward.ItemId == item ? reward.ItemQuantity : 0;
    return count;
}
static RewardItems RewardsByDay(int stage) {
    constexpr int kMainLine = 1;
    RewardItems rewards = MainLineRewards(stage, false);
    for (auto [item, quantity] : SelectStageBonus(stage, kMainLine)->GetBonusItemDataEnumerable())
        rewards.push_back({item, quantity});
    return rewards;
}

TEST_F(BalanceTest, NightsPayMoreThanWeakerEnemiesByDay) {
    constexpr int kMainLine = 1, kNights = 2;
    for (int night = 1; night <= HellMainLineMaxStage(); ++night) {
        int64_t power = 0;
        for (const auto& [point, monster, equipment] : OpponentsOf(SelectHellStageEnemy(night)))
            power += MonsterBattlePower::MonsterFullAP(*monster, equipment);
        int gold = Count(kSoulGold, SelectHellStage(night)->GetItemDataEnumerable());
        int bread =
            Count(kMonsterExperience, SelectStageBonus(night, kNights)->GetBonusItemDataEnumerable());
        for (int stage = 1; stage <= MainLineMaxStage(); ++stage) {
            // Stages by day that are stronger than this night may pay more, so they are left out.
            if (MonsterBattlePower::GetStageBattlePower(stage) > power) continue;
            auto bonus = SelectStageBonus(stage, kMainLine)->GetBonusItemDataEnumerable();
            // Gold is compared without the bonus of the day and must be more, while sunbread comes
            // from the bonuses of both and may be equal.
            EXPECT_GT(gold, Count(kSoulGold, MainLineRewards(stage, false))) << night << ", " << stage;
            EXPECT_GE(bread, Count(kMonsterExperience, bonus)) << night << ", " << stage;
        }
    }
}

TEST_F(BalanceTest, PresentsAfterADefeatAreWorthMoreThanTheStage) {
    std::set<int> offered;
    for (const auto& present : SelectCommodityAll()) {
        if (present.ServerId != 1 || EnumCommodityType(present.CommodityType) != EnumCommodityType::BigGift)
            continue;
        const RewardItems goods = REWARDS_5(present.ItemId, present.Quantity);
        // The stages of offers are those that the player has won last.
        int last = std::min(present.StageClose, MainLineMaxStage());
        // StageOpen itself is excluded and StageClose included: an offer with 4 and 10 is measured
        // against the stages 5 to 10.
        for (int stage = present.StageOpen + 1; stage <= last; ++stage) {
            offered.insert(stage);
            EXPECT_GT(Count(kSoulGold, goods), Count(kSoulGold, RewardsByDay(stage))) << stage;
            EXPECT_GT(Count(kMonsterExperience, goods), Count(kMonsterExperience, RewardsByDay(stage)))
                << stage;
        }
        // Only offers that reach beyond the stage where nights open are measured against nights,
        // and then against all of them.
        for (int night = 1; present.StageClose > HellUnLockLv && night <= HellMainLineMaxStage(); ++night)
            EXPECT_GT(Count(kSoulGold, goods),
                      Count(kSoulGold, SelectHellStage(night)->GetItemDataEnumerable()))
                << "night " << night;
    }
    // A set, so a stage with several offers counts once. Of 20 stages, 16 would have to be
    // covered.
    EXPECT_EQ(int(offered.size()), MainLineMaxStage() - 4) << "from the fifth stage on";
}
