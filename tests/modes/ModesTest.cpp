// The modes' services against the local server, as the home scene loads them.
#include "data/tables/Modes.h"
#include "modes/altar/AltarSystem.h"
#include "modes/arena/ArenaSystem.h"
#include "modes/crusade/CursadeSystem.h"
#include "modes/daily/DailyChallengeSystem.h"
#include "modes/events/NewActivitySystem.h"
#include "modes/material/ActionSystem.h"
#include "modes/tower/TowerSystem.h"
#include "shell/RedDotSystem.h"
#include "social/friends/SocialSystem.h"
#include "tests/app/ServicesFixture.h"

namespace {

using Team = UserDataModel::Team;
using TimeUpdate = GameApplication::TimeUpdateType;

// The constructor runs before a test calls Begin(), so the session starts with the clock at 10:00
// on 23 December 2026. Mind which side a helper changes: Own() and direct writes to User() touch
// the client alone, while the packets and OnServer() change what the server holds.
class ModesTest : public ServicesTest {
protected:
    // Wednesday morning, two hours before noon.
    ModesTest() { Clock::TakeOver(DateTime(2026, 12, 23, 10).Ticks()); }
    // Runs even when a test stops early, so the next test doesn't inherit a clock that was set or
    // advanced here.
    ~ModesTest() override { Clock::GiveBack(); }

    // Puts default-made monsters straight into the client's data without asking the server.
    // Loading a team then has models to set its battle flags on, and a monster that was not named
    // here counts as unknown to the client.
    void Own(std::initializer_list<int> monsters) {
        for (int id : monsters) User().UserMonsters.Set(id, std::make_shared<UserMonsterDataModel>());
    }
    const UserMonsterDataModel& Monster(int id) { return *User().UserMonsters.At(id); }

    void FillMaterialStages(const std::vector<ValueList>& rows) {
        Fill("materialactive",
             {"ActiveId", "PageType", "WednesdayOpen", "StarDay", "EndDay", "DoubleScale", "DailyDoubleStart",
              "DailyDoubleEnd"},
             rows);
        // Stages get three tries a day, and their doubling period equals their opening period.
        // Whether rewards are doubled on an open stage therefore depends on DoubleScale and the
        // daily hours alone.
        sql.ExecuteReader(
            "UPDATE materialactive SET DailyLimit = 3, DoubleStart = StarDay, DoubleEnd = EndDay", {});
    }
    // Keeps the order in which the service lists the stages, so comparing with a vector checks the
    // order too.
    std::vector<int> OpenStages(Enum_ActionPageType page) {
        std::vector<int> ids;
        for (auto& stage : System<ActionSystem>().GetCurPageDataList(page)) ids.push_back(stage->ActionID);
        return ids;
    }
};

}  // namespace

// Monster 1 stands in both an arena team and an altar team. Loading one mode must neither move it
// out of the other nor set flags of modes it doesn't fight in.
TEST_F(ModesTest, EveryModeKeepsATeamOfItsOwn) {
    Fill("clientrparameter", {"Key", "Value"},
         {{"Monster.Defender.EnemyATK", "100"}, {"Monster.Defender.DEFOffset", "100"}});
    Fill("monsterbase", {"Id"}, {{12001}});
    Fill("occupationbase", {"Id", "RarityId", "Star", "SizeScale", "HP"}, {{120001, 1, 0, 1.0f, 500}});
    Begin();
    Own({1, 2, 3, 4});
    ArenaPacket arena;
    AltarPacket altar;
    TowerPacket tower;
    // The client knows nothing of the fifth.
    Await(arena.SendArenaTeamSetAsync(1, {{1, 1}, {2, 5}}, {}));
    Await(arena.SendArenaTeamSetAsync(2, {{1, 2}}, {}));
    Await(tower.SendTowerSetTeamAsync({{3, 3}}, {}));
    Await(altar.SetAltarTeam(2, {{1, 4}, {5, 1}}, {}, false));
    // A leftover at place 7 that the server never got. The load has to replace the whole team, not
    // merge into it, or this entry would survive beside {1, 1}.
    User().UserArenaAtkMonsterTeam = {{7, 4}};

    // Type 1 is the attacking team and type 2 the defending one, as the two expectations on the
    // arena teams show.
    for (int type : {1, 2}) Await(System<ArenaSystem>().SendArenaTeamGetAsync(type, {}, false));
    Await(System<TowerSystem>().SendTowerGetTeamAsync({}, false));
    using enum BattleSetting::AltarType;
    // All five doors are loaded, though a team was saved for one. The others must come back empty
    // and not fail.
    for (auto type : {Sun_Door, Cloud_Door, Wind_Door, Thunder_Door, Rain_Door})
        Await(System<AltarSystem>().SendGetAltarBattleTeamAsync(type, {}, false));

    EXPECT_EQ(User().UserArenaAtkMonsterTeam, (Team{{1, 1}}));
    EXPECT_EQ(User().UserArenaDefMonsterTeam, (Team{{1, 2}}));
    EXPECT_EQ(User().UserMagicTowerMonsterTeam, (Team{{3, 3}}));
    for (int door : {0, 2, 3, 4}) EXPECT_TRUE(User().UserAltarMonsterTeams[door].Empty()) << door;
    // The team was saved under altar type 2 and is found at index 1: types count from one, the
    // list from zero.
    EXPECT_EQ(User().UserAltarMonsterTeams[1], (Team{{1, 4}, {5, 1}}));
    EXPECT_TRUE(Monster(1).IsArenaAtkBattle && Monster(1).IsAltarCloudDoorBattle);
    EXPECT_FALSE(Monster(1).IsArenaDefBattle || Monster(1).IsMagicTowerBattle ||
                 Monster(1).IsAltarSunDoorBattle);
    EXPECT_TRUE(Monster(2).IsArenaDefBattle && Monster(3).IsMagicTowerBattle);
    // The five doors end at type 5, so 6 must be refused before it can be used as an index into
    // the teams.
    EXPECT_THROW(System<AltarSystem>().ReplaceUserAltarBattleTeam(AltarSystem::AltarType(6), 1, 1, true),
                 ArgumentException);
}

TEST_F(ModesTest, AFailedLoadChangesNothingAndStillEnds) {
    Begin();
    Own({11});
    // Set before the failing load, so that clearing the team ahead of the answer would show.
    User().UserMagicTowerMonsterTeam = {{1, 11}};
    server.SetFault({.errorCode = kServerFailed});
    int told = 0;
    // The callback has to run on failure as well, since a caller may be waiting for it. It gets
    // the server's own error code.
    Await(System<TowerSystem>().SendTowerGetTeamAsync([&](int code) { told = code; }, false));
    EXPECT_EQ(told, kServerFailed);
    EXPECT_EQ(User().UserMagicTowerMonsterTeam, (Team{{1, 11}}));
}

TEST_F(ModesTest, MaterialStagesAreOpenOnTheirDays) {
    const char *past = "2026/12/01 00:00:00 000", *future = "2026/12/31 00:00:00 000",
               *thisEvening = "2026/12/23 20:00:00 000", *thisMorning = "2026/12/23 08:00:00 000";
    // At 10:00 stage 1 has just entered its doubled hours, so the start of the window counts as
    // inside. Stage 2 has the same hours, but a scale of 1 doubles nothing.
    FillMaterialStages({
        {1, 1, 1, past, future, 2, "10:00:00 000", "12:00:00 000"},
        {2, 1, 1, past, future, 1, "10:00:00 000", "12:00:00 000"},
        {3, 1, 0, past, future, 1, "", ""},         // not on Wednesdays
        {4, 1, 1, thisEvening, future, 1, "", ""},  // not yet
        {5, 1, 1, past, thisMorning, 1, "", ""},    // no longer
        {6, 2, 1, past, future, 2, "10:30:00 000", "12:00:00 000"},
    });
    Begin();
    Await(System<ActionSystem>().SendAllMaterialRecordGet({}, false));
    EXPECT_EQ(OpenStages(Enum_ActionPageType::DailyPage), (std::vector{1, 2}));
    EXPECT_EQ(OpenStages(Enum_ActionPageType::ChallegePage), (std::vector{6}));
    auto& dots = System<RedDotSystem>();
    EXPECT_TRUE(dots.GetRedDot(Enum_RedDotType::Active_PgDaily))
        << "rewards are doubled from this very moment on";
    // Stage 6 is open and has a scale of 2, but its doubled hours begin at 10:30, half an hour
    // from now.
    EXPECT_FALSE(dots.GetRedDot(Enum_RedDotType::Active_PgChallege));
}

TEST_F(ModesTest, MaterialStagesKnowWhatIsLeftUntilMidnight) {
    const char *past = "2026/12/01 00:00:00 000", *future = "2026/12/31 00:00:00 000";
    FillMaterialStages({{1, 1, 1, past, future, 1, "", ""}, {2, 1, 1, past, future, 1, "", ""}});
    Begin();
    // Stage 1 was used twice today, which leaves 3 - 2 = 1. The record of stage 2 is from
    // yesterday, so its three uses no longer count. Stage 77 is not in the table, and the client
    // must get past it without failing.
    OnServer([](Player& player) {
        player.Part<ZVRR_StageGetMaterialRecordList>()._DataList = {
            {1, 2, 0, 1, "2026/12/23"}, {2, 3, 0, 0, "2026/12/22"}, {77, 1, 0, 0, "2026/12/23"}};
        player.Part<ZVRR_StageGetMaterialWinList>()._DataList = {1};
    });
    auto& stages = System<ActionSystem>();
    Await(stages.SendAllMaterialRecordGet({}, false));
    Await(stages.SendStageGetMaterialWinListAsync({}, false));
    EXPECT_EQ(stages.GetActivityData(1)->CanChallegeTimes, 1);
    EXPECT_EQ(stages.GetActivityData(1)->CBuseTimes, 1);
    EXPECT_EQ(stages.GetActivityData(2)->CanChallegeTimes, 3);
    EXPECT_TRUE(stages.GetActivityData(1)->CanClearance);
    EXPECT_FALSE(stages.GetActivityData(2)->CanClearance);

    // The clock stays at 10:00 and nothing is loaded again: the event alone makes the client reset
    // its counts. Noon leaves them as they are, midnight restores the full three, and a stage once
    // won stays cleared.
    application->OnTimeUpdate(TimeUpdate::Hour_12);
    EXPECT_EQ(stages.GetActivityData(1)->CanChallegeTimes, 1);
    application->OnTimeUpdate(TimeUpdate::Hour_24);
    EXPECT_EQ(stages.GetActivityData(1)->CanChallegeTimes, 3);
    EXPECT_TRUE(stages.GetActivityData(1)->CanClearance);

    // Another player logs in.
    OnServer([](Player& player) { player.Part<ZVRR_StageGetMaterialWinList>()._DataList = {2}; });
    // The answer replaces the earlier list of wins. If it were added instead, stage 1 would still
    // look won to the new player.
    Await(stages.SendStageGetMaterialWinListAsync({}, false));
    EXPECT_FALSE(stages.GetActivityData(1)->CanClearance);
}

TEST_F(ModesTest, TheCrusadeDealsFiveStagesOfAKindEachHalfDay) {
    std::vector<ValueList> rows;
    // Gives 20 stages of either type. OrderId falls as StageId rises, so a list sorted by id would
    // fail the check on the order.
    for (int n = 0; n < 40; ++n) rows.push_back({100 + n, n % 2 + 1, 40 - n, 501, 0, 502, 10'000, 4'000});
    Fill("darereward",
         {"StageId", "DareType", "OrderId", "ItemId1", "ItemId2", "ItemId3", "Chance1", "Chance3"}, rows);
    sql.ExecuteReader("UPDATE darereward SET Quantity1 = 3, Quantity3 = 7", {});
    Begin();
    auto& crusade = System<CursadeSystem>();
    // Fetches the lists and returns the ids of the single stages followed by those of the friend
    // stages, ten in all when both checks hold.
    auto deal = [&] {
        Await(crusade.GetCursadeStageList(false));
        std::vector<int> ids;
        for (auto* list : {&crusade.DailyCursadeList_Single, &crusade.DailyCursadeList_Friend}) {
            EXPECT_EQ(list->size(), 5u);
            EXPECT_TRUE(std::ranges::is_sorted(*list, {}, &CursadeMenuDeta::Order));
            for (auto& stage : *list) ids.push_back(stage.Stage_ID);
        }
        return ids;
    };
    auto morning = deal();
    // Asking again within the same half day must bring the same stages in the same order.
    EXPECT_EQ(deal(), morning);
    // Refers into the list that the next deal() fills again, so it is read before that.
    auto& stage = crusade.DailyCursadeList_Friend[0];
    EXPECT_EQ(stage.Type, Enum_CursadeType::Friend);
    // ItemId2 is 0 and gets skipped. The three reward lists stay parallel: index 1 means the third
    // item with its quantity 7 and its chance.
    EXPECT_EQ(stage.Cursade_Reward_ItemID, (std::vector{501, 502}));
    EXPECT_EQ(stage.Cursade_Reward_Item_Count, (std::vector{3, 7}));
    EXPECT_EQ(stage.Cursade_Reward_Chance, (std::vector{false, true})) << "of the same two rewards";

    // Moves the clock from 10:00 to noon before the event is sent. The event only marks the list
    // as stale; the fetch in deal() brings the new stages and clears the mark.
    Clock::Advance(2 * 3600);
    application->OnTimeUpdate(TimeUpdate::Hour_12);
    EXPECT_TRUE(crusade.bReGetStageList);
    EXPECT_NE(deal(), morning);
    EXPECT_FALSE(crusade.bReGetStageList);
}

TEST_F(ModesTest, FriendsCanHelpInTheCrusadeFromTheStart) {
    FillNeighbours(2);
    Begin();
    Await(System<CursadeSystem>().GetCanHelpFriendList(false));
    // A copy, so the later update of the friend list can't change it.
    auto helpers = System<CursadeSystem>().CanHelpFriendIDList;
    // Without this, two empty lists would match below and prove nothing.
    EXPECT_FALSE(helpers.empty());
    Await(System<SocialSystem>().UpdateMyFriendList(false));
    std::vector<int64_t> friends;
    for (const auto& other : System<SocialSystem>().MyFriendList) friends.push_back(other->UserId);
    EXPECT_THAT(helpers, testing::UnorderedElementsAreArray(friends));
}

TEST_F(ModesTest, TheDailyChallengeTurnsAtNoon) {
    // WeekId 3 is Wednesday and 7 is Sunday. The other days have no row and so no challenge.
    Fill("dailychallenge", {"WeekId", "StageAMId", "StagePMId"}, {{3, 31, 32}, {7, 71, 72}});
    Begin();
    auto& challenge = System<DailyChallengeSystem>();
    EXPECT_FALSE(challenge.Ready());
    Await(challenge.SendArenaGetDataAsync({}));
    EXPECT_TRUE(challenge.Ready());
    EXPECT_EQ(challenge.DailyChallengeStageId(), 31);

    // Noon itself already belongs to the afternoon. The 24th is a Thursday without a row, and the
    // 27th a Sunday, still in its morning at 11:59.
    struct {
        DateTime now;
        int stage;  // 0: none
    } cases[] = {
        {{2026, 12, 23, 12}, 32},
        {{2026, 12, 24, 0}, 0},
        {{2026, 12, 27, 11, 59}, 71},
    };
    // No data is fetched again. The stage follows from the clock and the table once the event
    // arrives, even where the new time is midnight.
    for (auto& c : cases) {
        Clock::SetCalendar(c.now.Ticks());
        application->OnTimeUpdate(TimeUpdate::Hour_12);
        EXPECT_EQ(challenge.Ready(), c.stage != 0) << c.now.ToString();
        if (c.stage) EXPECT_EQ(challenge.DailyChallengeStageId(), c.stage) << c.now.ToString();
    }
}

TEST_F(ModesTest, EachDayBringsNewRollsOnTheDiceBoard) {
    Begin();
    // Updates through the service first, then reads the server's record with a packet of its own.
    // A result of -1 would mean that the callback never ran.
    auto rolls = [&] {
        Await(System<NewActivitySystem>().UpdateRichMan(false));
        int rolls = -1;
        Await(RichManPacket().GetAllRecordDatas(
            [&](int, auto& answer) { rolls = answer->_RichManDailyQuantity; }, false));
        return rolls;
    };
    EXPECT_EQ(rolls(), 5);
    OnServer([](Player& player) { player.Part<ZVRR_RichManGetData>()._RichManDailyQuantity = 1; });
    // A second update on the same day must not refill what the player has used.
    EXPECT_EQ(rolls(), 1);
    Clock::Advance(24 * 3600);
    EXPECT_EQ(rolls(), 5);
}
