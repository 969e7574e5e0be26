// What the server gives for battles, and to whom it refuses it.
#include "battle/BattleKind.h"
#include "battle/flow/UntoldBattle.h"
#include "data/UnLockLv.h"
#include "data/tables/Modes.h"
#include "data/tables/Stages.h"
#include "economy/ItemSystem.h"
#include "modes/altar/AltarSystem.h"
#include "modes/arena/ArenaSystem.h"
#include "modes/crusade/CursadeSystem.h"
#include "modes/daily/DailyChallengeSystem.h"
#include "modes/tower/TowerSystem.h"
#include "net/packets/ActionMenuPacket.h"
#include "net/packets/StagePacket.h"
#include "net/records/Account.h"
#include "net/wire/Frame.h"
#include "server/Guilds.h"
#include "shell/GameSetting.h"
#include "social/guild/GuildSystem.h"
#include "tests/app/ServicesFixture.h"

namespace {

constexpr int kGold = 101, kGem = 201, kCoin = 103;
// kRefused answers a battle out of turn or one already paid for, kClosed a mode the player hasn't
// reached.
constexpr int kRefused = 10033, kClosed = 10039;

// Each test fills the tables it needs, then begins, then reports battles. What was paid is read
// from the client's item count, mostly after another login, so that the server's own records are
// what is compared.
class BattleRewardsTest : public ServicesTest {
protected:
    // Wednesday, shortly before noon.
    BattleRewardsTest() {
        // Twenty minutes more lead past noon, which two of the tests use to end a battle in
        // another half-day than the one it began in.
        Clock::TakeOver(DateTime(2026, 12, 23, 11, 50).Ticks());
        Fill("item", {"ItemId", "ItemType"}, {{kGold, 1}, {kGem, 1}, {kCoin, 1}});
    }
    ~BattleRewardsTest() override { Clock::GiveBack(); }

    // All parts of the game are open.
    void BeginFarOn() {
        Begin();
        OnServer([](Player& player) { player.Part<ZVRR_AccountAUTH>()._GameStage = AltarUnLockLv + 1; });
    }
    // What the server keeps, after another login.
    void LogInAgain() {
        // The account stored on the device is used to log in. The item list is a separate request,
        // and without it Owned wouldn't show what the server has kept.
        auto account = AccountSystem::StoredAccount(1).value();
        Await(System<AccountSystem>().SendLoginPacket(account.UserId, account.Password, 1, {}));
        Await(System<ItemSystem>().SendGetItemListPacket({}, false));
    }
    int Owned(int item) { return System<ItemSystem>().GetOwnItemCount(item); }

    // An error of -1 means that the callback was never called; no test expects it.
    struct Result {
        int error = -1, bonus = 0;
    };
    // The team's power is compared with the 100 passed after it. That ratio decides about the
    // bonus for weak teams.
    Result Finish(int type, int stage, bool won, int power = 100) {
        Result result;
        Await(StagePacket().SendGetStageReward(type, stage, won, power, 100, 1,
                                               [&](int error, const auto& answer) {
                                                   // A refusal can come without an answer, and then it
                                                   // counts as no bonus.
                                                   result = {error, answer ? answer->_BounsReward : 0};
                                               }));
        return result;
    }
};

}  // namespace

TEST_F(BattleRewardsTest, StagesAreWonOnceAndInTheirOrder) {
    enum { kMainLine = 1, kHell };
    // The main line ends after stage 2. 9999 is the fight behind it, and 100001 is the first of
    // the hard stages.
    Fill("clientrparameter", {"Key", "Value"}, {{"MainLineMaxStage", "2"}});
    Fill("stageinfo", {"StageId"}, {{1}, {2}, {9999}, {100001}, {100002}});
    Fill("stagereward", {"StageId", "ItemId", "Quantity"},
         {{1, kGold, 10}, {2, kGold, 20}, {9999, kGold, 500}, {100001, kGold, 1000}});
    // The bonus goes to teams of at most 1.1 times the power required: with 100 required, 110
    // still gets the gems and 111 doesn't.
    Fill("stagebonus", {"StageId", "StageType", "BonusType", "BonusValue", "ItemId1", "Quantity1"},
         {{1, kMainLine, 1, 1.1f, kGem, 3}, {2, kMainLine, 1, 1.1f, kGem, 3}});
    Fill("hellstage", {"StageId", "RewardItemId1", "RewardQuantity1"}, {{1, kGold, 7000}});
    Begin();
    LogInAgain();
    int gold = Owned(kGold), gems = Owned(kGem);
    // The order matters, since each step builds on the stage reached before it. A lost battle
    // doesn't open stage 2, and the hard stage opens once the main line is won. The fight behind
    // the last stage can be repeated, but then pays a thirtieth, rounded down: 500 / 30 gives 16.
    struct {
        const char* name;
        int type, stage;
        bool won;
        int power, error, gold, gems;
    } steps[] = {
        {"lost", kMainLine, 1, false, 100, 0, 0, 0},
        {"too far", kMainLine, 2, true, 100, kRefused, 0, 0},
        {"the hard one is closed", kMainLine, 100001, true, 100, kRefused, 0, 0},
        {"won by a weak team", kMainLine, 1, true, 110, 0, 10, 3},
        {"won twice", kMainLine, 1, true, 110, kRefused, 0, 0},
        {"won by a strong team", kMainLine, 2, true, 111, 0, 20, 0},
        {"after the last", kMainLine, 9999, true, 100, 0, 500, 0},
        {"after the last again", kMainLine, 9999, true, 100, 0, 16, 0},
        {"hard", kMainLine, 100001, true, 100, 0, 1000, 0},
        {"hard again", kMainLine, 100001, true, 100, kRefused, 0, 0},
        {"hell is closed", kHell, 1, true, 100, kClosed, 0, 0},
    };
    for (auto& step : steps) {
        Result result = Finish(step.type, step.stage, step.won, step.power);
        EXPECT_EQ(result.error, step.error) << step.name;
        EXPECT_EQ(result.bonus, step.gems > 0) << step.name;
        LogInAgain();
        // The expected totals grow along with the steps, so a refused step must leave them exactly
        // where they were.
        EXPECT_EQ(Owned(kGold), gold += step.gold) << step.name;
        EXPECT_EQ(Owned(kGem), gems += step.gems) << step.name;
    }
    // Winning stage 2 led to 3, and the two wins at 9999 didn't move it any further.
    EXPECT_EQ(User().GameStage(), 3) << "the tables have nothing behind the last";

    // Hell opens through progress on the main line, which is set on the server directly here. Its
    // own stages are counted apart, from 1 to 2.
    OnServer([](Player& player) { player.Part<ZVRR_AccountAUTH>()._GameStage = HellUnLockLv + 1; });
    EXPECT_EQ(Finish(kHell, 1, true).error, 0);
    LogInAgain();
    EXPECT_EQ(Owned(kGold), gold + 7000);
    EXPECT_EQ(User().HellGameStage, 2);
}

// What the client promises before the fight has to match what the server pays after it. Both must
// therefore agree on whether today's full reward has been taken.
TEST_F(BattleRewardsTest, TheFightBehindTheLastStagePaysInFullOnceADay) {
    // BeginFarOn puts the player beyond stage 200, so the next main line stage is the fight behind
    // the last.
    Fill("clientrparameter", {"Key", "Value"}, {{"MainLineMaxStage", "200"}});
    Fill("stageinfo", {"StageId"}, {{kAfterTheLast}});
    Fill("stagereward", {"StageId", "ItemId", "Quantity"}, {{kAfterTheLast, kGold, 600}});
    Fill("stagebonus", {"StageId", "StageType", "BonusType", "BonusValue", "ItemId1", "Quantity1"},
         {{kAfterTheLast, 1, 1, 1.1f, kGem, 3}});
    BeginFarOn();
    const BattleKind& kind = BattleKind::Of(BattleSetting::Main_Line);
    // The record of hard stages isn't part of LogInAgain and has to be fetched and stored in the
    // user separately.
    auto logIn = [&] {
        LogInAgain();
        Await(StagePacket().SendGetStageHardRecord([](int, const auto& answer) {
            User().GameStage_Hard = ColumnOf(answer->_DataList, &ZVStageList::_StageId);
        }));
    };
    logIn();
    auto fight = [&](int gold, int gems) {
        BattleSetting::StageId = MainLineStage(User().GameStage());
        BattleSetting::StageType = BattleSetting::Main_Line;
        int goldBefore = Owned(kGold), gemsBefore = Owned(kGem);
        // Prizes and bonus are read before the report, because the report itself changes what the
        // next fight is worth.
        ASSERT_EQ(kind.prizes().size(), 1u);
        EXPECT_EQ(kind.prizes()[0].item.ItemQuantity, gold);
        EXPECT_EQ(kind.bonus() != nullptr, gems > 0);
        // The exception comes when the result is to be shown, after the server has answered. The
        // reward is booked by then, as the first look below confirms.
        EXPECT_THROW(Await(kind.report({BattleResultStatus::Victory, 100, 100})), NullReferenceException)
            << "there is no page that could show it";
        // The first look sees what the client booked from the answer, the second what the server
        // tells after a new login.
        for (int look = 0; look < 2; ++look, logIn()) {
            EXPECT_EQ(Owned(kGold), goldBefore + gold);
            EXPECT_EQ(Owned(kGem), gemsBefore + gems);
        }
    };
    fight(600, 3);
    // A thirtieth of 600 is 20, and the gems are left out.
    fight(20, 0);
    fight(20, 0);
    // Moving the clock isn't enough: the client's timer for the change of day has to run too,
    // before the full reward is offered again.
    Clock::Advance(24 * 3600);
    application->CrossDayTimer();
    fight(600, 3);
    fight(20, 0);
    // The battle settings are shared by the whole program and would otherwise reach into the next
    // test.
    BattleSetting::Forget();
}

TEST_F(BattleRewardsTest, StagesBehindWhichSomethingOpensSaySo) {
    // The last entry is the counter-check: one stage before the altar opens there is no news to
    // tell.
    const std::pair<int, bool> stages[] = {
        {activityUnLockLv, true}, {DispatchUnLockLv, true}, {GuildUnLockLv, true},
        {cursadeUnLockLv, true},  {arenaUnLockLv, true},    {dailyChallengeUnLockLv, true},
        {TowerUnLockLv, true},    {AltarUnLockLv, true},    {AltarUnLockLv - 1, false}};
    // The main line has to be long enough to hold the stages listed above.
    Fill("clientrparameter", {"Key", "Value"}, {{"MainLineMaxStage", "300"}});
    for (auto [stage, opens] : stages) Fill("stageinfo", {"StageId"}, {{stage}});
    Begin();
    for (auto [stage, opens] : stages) {
        // The player is put right at the stage, since a win out of turn would be refused and bring
        // no news.
        OnServer([stage = stage](Player& player) { player.Part<ZVRR_AccountAUTH>()._GameStage = stage; });
        // This tells an answer without news from no answer at all. The final check on -1 makes
        // sure that the stage which opens nothing was answered as well.
        int news = -1;
        Await(StagePacket().SendGetStageReward(1, stage, true, 100, 100, 1, [&](int, const auto& answer) {
            if (answer) news = answer->_NoticeId1;
        }));
        EXPECT_EQ(news > 0, opens) << stage;
        EXPECT_NE(news, -1) << stage;
    }
}

TEST_F(BattleRewardsTest, MaterialStagesGiveOneRewardForAKey) {
    // One battle a day on Wednesday and Thursday, for 50 gold, doubled between eleven and twelve.
    Fill(
        "materialactive",
        {"ActiveId", "WednesdayOpen", "ThursdayOpen", "DailyLimit", "RewardItem1", "Quantity1", "DoubleScale",
         "DoubleStart", "DoubleEnd", "DailyDoubleStart", "DailyDoubleEnd", "StarDay", "EndDay"},
        {{5, 1, 1, 1, kGold, 50, 2, "2000/01/01 00:00:00 000", "2099/01/01 00:00:00 000", "11:00:00 000",
          "12:00:00 000", "2000/01/01 00:00:00 000", "2099/01/01 00:00:00 000"}});
    BeginFarOn();
    LogInAgain();
    ActionMenuPacket packet;
    int gold = Owned(kGold);
    std::string key;
    std::vector<int> errors;
    auto begin = [&] {
        Await(packet.GetMaterialGameKey(
            5,
            [&](int error, const auto& answer) {
                errors.push_back(error);
                // A refused beginning brings no new key, so the old one stays in place.
                if (answer) key = answer->_StageGUID;
            },
            false));
    };
    auto claim = [&] {
        Await(packet.GetMaterialReward(
            5, key, [&](int error, const auto&) { errors.push_back(error); }, false));
    };
    // Begun at 11:50 and claimed at 12:10. The time of the beginning counts, so the reward is 2 *
    // 50 = 100 although the double hour is over.
    begin();
    Clock::Advance(20 * 60);
    // The key pays once, so the second claim is refused. The new beginning fails for another
    // reason: the day's single battle is spent.
    claim(), claim(), begin();
    constexpr int kNoneLeft = 10031;
    EXPECT_THAT(errors, testing::ElementsAre(0, 0, kRefused, kNoneLeft));
    LogInAgain();
    EXPECT_EQ(Owned(kGold), gold + 100) << "it began in the hour of plenty";
    Clock::Advance(24 * 3600);
    begin();
    EXPECT_EQ(errors.back(), 0) << "the next day has battles of its own";
}

TEST_F(BattleRewardsTest, ChallengeCountsForTheHalfDayInWhichItBegan) {
    // Row 3 is Wednesday's, with stage 1 before noon and stage 2 after it.
    Fill("dailychallenge", {"WeekId", "StageAMId", "StagePMId"}, {{3, 1, 2}});
    // The third reward is the bonus for weak teams. With a factor of 1.0, a power of 100 against
    // 100 gets the gems and 101 doesn't.
    Fill("dailychallengestage",
         {"StageId", "BonusType", "BonusValue", "RewardItemId1", "RewardQuantity1", "RewardItemId3",
          "RewardQuantity3"},
         {{1, 1, 1.0f, kGold, 10, kGem, 5}, {2, 1, 1.0f, kGold, 20, kGem, 5}});
    BeginFarOn();
    LogInAgain();
    int gold = Owned(kGold), gems = Owned(kGem);
    auto& challenge = System<DailyChallengeSystem>();
    // Kept from 11:50 and sent with the report later, as the server judges the stage by when the
    // battle began.
    DateTime morning = GameSetting::CurrentTime();
    std::vector<int> errors;
    auto win = [&](int stage, DateTime time, int power) {
        Await(challenge.SendArenaGetRewardAsync(stage, time, power, 100,
                                                [&](int error, const auto&) { errors.push_back(error); }));
    };
    Await(challenge.SendArenaGetDataAsync({}));
    Clock::Advance(20 * 60);  // past noon
    // From here on the client's status is about the afternoon's stage.
    challenge.ReLoadDailyChallengeData();
    win(1, morning, 100);
    // The morning's win is paid at 12:10 but must not mark the afternoon's stage as done.
    EXPECT_EQ(challenge.DailyChallengeStageStatus(), DailyChallengeSystem::StageStatus::Not_Clearance);
    win(1, morning, 100);
    win(2, GameSetting::CurrentTime(), 101);
    EXPECT_EQ(challenge.DailyChallengeStageStatus(), DailyChallengeSystem::StageStatus::Clearance);
    EXPECT_THAT(errors, testing::ElementsAre(0, kRefused, 0));
    // The first round checks what the client booked, the second what the server kept. Both stages
    // together give 10 + 20 gold.
    for (int login = 0; login < 2; ++login) {
        EXPECT_EQ(Owned(kGold), gold + 30);
        EXPECT_EQ(Owned(kGem), gems + 5) << "only the first team was weak enough";
        LogInAgain();
    }
}

TEST_F(BattleRewardsTest, TowerIsClimbedFloorByFloor) {
    Fill("towerschedule", {"TowerId", "RewardId", "StartTime", "EndTime"},
         {{1, 1, "2026/01/01 00:00:00 000", "2026/12/31 00:00:00 000"}});
    // The row with 5000 coins belongs to another set of rewards. Had it been paid by mistake, the
    // sum of 11 at the end would be far off.
    Fill("towerreward", {"LayerId", "RewardId", "RewardItemId1", "RewardQuantity1"},
         {{1, 1, kCoin, 5}, {2, 1, kCoin, 6}, {1, 2, kCoin, 5000}});
    BeginFarOn();
    LogInAgain();
    std::vector<int> errors;
    constexpr int kOtherSeason = 20700;
    // In turn: a floor too high, the right floor with another season's rewards, the right floor,
    // the same floor again, and the next one. The two wins that count give 5 + 6 coins.
    for (auto [layer, rewards] : {std::pair(2, 1), {1, 2}, {1, 1}, {1, 1}, {2, 1}})
        Await(System<TowerSystem>().SendTowerGetRewardAsync(
            layer, 1, rewards, [&](int error, const auto&) { errors.push_back(error); }));
    EXPECT_THAT(errors, testing::ElementsAre(kRefused, kOtherSeason, 0, kRefused, 0));
    // The number is the floor to climb next, and it has to be the same before and after the login.
    EXPECT_EQ(User().LayerId, 3);
    LogInAgain();
    EXPECT_EQ(User().LayerId, 3);
    EXPECT_EQ(Owned(kCoin), 11);
}

TEST_F(BattleRewardsTest, LostAltarEndsItsDayAndAWonOneGetsHarder) {
    std::vector<ValueList> rows;
    // An altar's id is its door times 1000 plus the grade: 1001 is the first grade of the
    // Sun_Door, 4001 the first of the Wind_Door.
    for (int thousand = 1; thousand <= 5; ++thousand)
        for (int grade = 1; grade <= 30; ++grade) rows.push_back({1000 * thousand + grade, kGold, grade});
    Fill("altarreward", {"AltarId", "RewardItemId1", "RewardQuantity1"}, rows);
    BeginFarOn();
    auto& altars = System<AltarSystem>();
    // The report carries the active day that the client holds for this altar, so the stage data
    // must have been loaded first.
    auto fight = [&](int altar, bool won) {
        int result = -1;
        Await(altars.SendGetAltarStageRewardAsync(
            altar, won, altars.GetAltarStageData(altar)->_ActiveDay,
            [&](int error, const auto&) { result = error; }, false));
        return result;
    };
    // 0 means that the door has nothing more to offer today.
    auto next = [&](AltarSystem::AltarType door) {
        auto stage = Await(altars.GetNextAvailableAltarStageAsync(door));
        return stage ? stage->_AltarId : 0;
    };
    EXPECT_EQ(next(BattleSetting::Sun_Door), 1001);
    EXPECT_EQ(next(BattleSetting::Wind_Door), 4001);
    EXPECT_EQ(fight(1002, true), kRefused) << "the first stage comes first";
    // Five wins use up the day at one door, while a single defeat is enough to end it at the
    // other. The defeat itself is a valid report and gives no error.
    for (int stage = 1001; stage <= 1005; ++stage) EXPECT_EQ(fight(stage, true), 0);
    EXPECT_EQ(fight(4001, false), 0);
    EXPECT_EQ(next(BattleSetting::Sun_Door), 0);
    EXPECT_EQ(next(BattleSetting::Wind_Door), 0);
    EXPECT_EQ(fight(4002, true), kRefused);
    EXPECT_FALSE(altars.CheckDateSpan());

    Clock::Advance(24 * 3600);
    EXPECT_TRUE(altars.CheckDateSpan());
    // The door that was won goes on with the sixth grade; the one that was lost starts again where
    // it was.
    EXPECT_EQ(next(BattleSetting::Sun_Door), 1006);
    EXPECT_EQ(next(BattleSetting::Wind_Door), 4001);
}

TEST_F(BattleRewardsTest, ArenaPointsDecideTheTier) {
    for (int tier : {1, 2}) Fill("arenaenemy", {"Id", "RankId", "Score"}, {{1, tier, 730}});
    BeginFarOn();
    auto& arena = System<ArenaSystem>();
    Await(arena.SendArenaGetDataAsync());
    // A reference, so that after each fight it shows the newest change.
    const ArenaSystem::RankChange& change = arena.LastChange;
    auto fight = [&](int result) {
        // Six hours between fights make four a day, below the five chances.
        Clock::Advance(24 * 3600 / 4);  // there are enough chances for that
        while (arena.ArenaEnemys.empty()) Await(arena.SendArenaGetEnemyAsync(ArenaSystem::SameOpponents));
        Await(arena.SendArenaGetGameKeyAsync());
        auto enemy = arena.ArenaEnemys[0];
        Await(arena.SendArenaSendAnsAsync(enemy, result, 100, 100, {}));
        // The opponents are renewed after the battle, so the next fight doesn't work with the list
        // of this one.
        Await(arena.SendArenaGetEnemyAsync(ArenaSystem::AfterBattle));
    };
    enum { kWon, kLost };
    fight(kLost);
    EXPECT_LT(change.points, 0);
    // The limit of 100 keeps the test from running forever if the points never reach the next
    // tier.
    for (int wins = 0; change.after == ArenaRank::Bronze_1 && wins < 100; ++wins) fight(kWon);
    EXPECT_EQ(change.before, ArenaRank::Bronze_1);
    EXPECT_EQ(change.after, ArenaRank::Bronze_2);
    EXPECT_GE(arena.UserArenaRankData->m_Fraction, 751);
    EXPECT_EQ(arena.UserArenaRankData->m_Ranking, 1);
    // The loop stopped right after crossing the border, so a single defeat is enough to fall back.
    fight(kLost);
    EXPECT_LT(change.points, 0);
    EXPECT_EQ(change.after, ArenaRank::Bronze_1);
}

TEST_F(BattleRewardsTest, GuildWearsItsGiantsDown) {
    Fill("clientrparameter", {"Key", "Value"},
         {{"Monster.Defender.EnemyATK", "100"}, {"Monster.Defender.DEFOffset", "100"}});
    Fill("monsterbase", {"Id"}, {{12001}});
    // The giant's 500 hit points come from here; the factors of 1.0 in guildstage leave them as
    // they are.
    Fill("occupationbase", {"Id", "RarityId", "Star", "SizeScale", "HP"}, {{120001, 1, 0, 1.0f, 500}});
    Fill("guildstage",
         {"GuildStageId", "MonsterId", "RarityId", "OccupationId", "Level", "SizeScale", "Strength", "Life"},
         {{1, 12001, 1, 120001, 1, 1.0f, 1.0f, 1.0f}, {2, 12001, 1, 120001, 1, 1.0f, 1.0f, 1.0f}});
    BeginFarOn();
    auto& guilds = System<GuildSystem>();
    ZVRR_GuildSendAns giant;
    std::vector<int> errors;
    enum { kBegins, kEnds };
    auto tell = [&](int status, int damage) {
        Await(guilds.GuildSendAnsAsync(1, 3, 1, damage, status, [&](int error, const auto& answer) {
            errors.push_back(error);
            // A refusal leaves the giant as it was last told.
            if (answer) giant = *answer;
        }));
    };
    // Without a guild even the beginning is refused.
    tell(kBegins, 0);
    Meanwhile([](World& world) { Guilds(world).Found(User().Id, "Crumbs", {}); });
    // The 999 is deliberately out of date. Admission has to replace it with the server's 500, and
    // it also begins the fight, which is why the end can be reported right after it.
    BattleSetting::GuildBattle = {{1}, 0, 999};
    EXPECT_TRUE(Await(BattleKind::Of(BattleSetting::Guild).admit()));
    EXPECT_EQ(BattleSetting::GuildBattle.RemainHp, 500) << "as it is when the fight begins";
    tell(kEnds, 10);
    EXPECT_EQ(giant._GuildStageHP, 490);
    // The damage was counted, 500 - 10 = 490, and the week's fight is over, so a second beginning
    // is refused.
    tell(kBegins, 0);
    EXPECT_THAT(errors, testing::ElementsAre(kNoGuild, 0, kNotAllowed)) << "one fight a week";
    BattleSetting::Forget();
}

// A report may name a key, a friend or a half-day that what follows the battle is tempted to forget.
TEST_F(BattleRewardsTest, EveryKindOfBattleIsToldAgainAsItWasFirst) {
    constexpr int kStage = 1, kMaterials = 5, kAltar = 1001, kFriend = 77;
    Fill("clientrparameter", {"Key", "Value"},
         {{"Monster.Defender.EnemyATK", "100"}, {"Monster.Defender.DEFOffset", "100"}});
    Fill("materialactive", {"ActiveId", "WednesdayOpen", "DailyLimit", "StarDay", "EndDay"},
         {{kMaterials, 1, 3, "2000/01/01 00:00:00 000", "2099/01/01 00:00:00 000"}});
    Fill("monsterbase", {"Id"}, {{12001}});
    Fill("occupationbase", {"Id", "RarityId", "Star", "SizeScale", "HP"}, {{120001, 1, 0, 1.0f, 500}});
    Fill("guildstage",
         {"GuildStageId", "MonsterId", "RarityId", "OccupationId", "Level", "SizeScale", "Strength", "Life"},
         {{kStage, 12001, 1, 120001, 1, 1.0f, 1.0f, 1.0f}});
    Fill("darereward", {"StageId", "DareType"}, {{kStage, 1}});
    BeginFarOn();
    Meanwhile([](World& world) { Guilds(world).Found(User().Id, "Crumbs", {}); });
    Await(System<ArenaSystem>().SendArenaGetDataAsync());
    Await(System<AltarSystem>().GetNextAvailableAltarStageAsync(BattleSetting::Sun_Door));
    // The settings of the different kinds are filled in together, so that each kind finds its own
    // when its turn comes in the loop.
    BattleSetting::StageId = kStage;
    BattleSetting::ActionId = kMaterials;
    BattleSetting::FriendUserId1 = kFriend;
    BattleSetting::EnemyArenaRank = std::make_shared<ArenaBattleEnemyDataModel>();
    BattleSetting::MagicTowerLayerId = 4;
    BattleSetting::MagicTowerRewardId = 2;
    BattleSetting::AltarId = kAltar;
    BattleSetting::GuildBattle = {{kStage}, 0, 999};
    BattleSetting::RichManActivity = {kStage, 3};
    BattleSetting::DailyChallenge = {kStage, GameSetting::CurrentTime()};

    std::vector<RequestInfo> told;
    int purpose = 0;
    // Listens to what the client sends and keeps the requests of the kind under test. The address
    // of told serves as the name under which the listener is removed again.
    KivoClientSocketController::Current()->Sending.Add(
        [&](RequestInfo request) {
            if (request._Type3 == purpose) told.push_back(std::move(request));
        },
        &told);
    for (int type = BattleSetting::Main_Line; type <= BattleSetting::Activity_RichMan; ++type) {
        SCOPED_TRACE(type);
        BattleSetting::StageType = BattleSetting::BattleType(type);
        const BattleKind& kind = BattleKind::Now();
        if (!kind.report.request) continue;  // the player's own defence
        // Admission comes before purpose and fault are set, so its own requests are neither
        // counted nor made to fail.
        if (kind.admit) EXPECT_TRUE(Await(kind.admit()));
        purpose = kind.report.request;
        told.clear();
        // Three failures for three reports: two in the loop below and one after the login.
        server.SetFault({.purpose = purpose, .errorCode = kServerFailed, .times = 3});
        {
            // Lives through both tries. The report is still untold when this scope ends, and Tell
            // sends it once more after the login.
            UntoldBattle untold(kind.report);
            for (int tries = 0; tries < 2; ++tries)
                EXPECT_EQ(Await(kind.report({BattleResultStatus::Victory, 120, 100})), kServerFailed);
        }
        LogInAgain();
        Await(UntoldBattle::Tell());
        // The third report failed as well, so it has to be dropped here or it would be told again
        // during the next kind.
        UntoldBattle::Forget();
        ASSERT_EQ(told.size(), 3u) << "at once, by the player's wish, and after the login";
        // The complete frames are compared, so a key, a friend or a time that got lost between the
        // tries shows up whichever field it was in.
        for (const RequestInfo& again : told)
            EXPECT_TRUE(MakeFrame(again._RequestObject) == MakeFrame(told[0]._RequestObject))
                << again._RequestObject.ToText();
        // The content is the old one, but the last report has to travel with the session of the
        // new login.
        EXPECT_EQ(told[2]._SessionKey, User().SessionKey);
    }
    // The listener refers to local variables and must be gone before they are.
    KivoClientSocketController::Current()->Sending.Remove(&told);
    BattleSetting::Forget();
}
