// The formation page over the battle's own scene, with the monsters that everybody begins with: three
// partners, who are in the team, and two others.
#include "battle/BattleKind.h"
#include "battle/flow/BattleManager.h"
#include "battle/flow/LineupRules.h"
#include "battle/screens/BattleLayoutMainPage.h"
#include "battle/screens/BattleLayoutPage.h"
#include "battle/screens/BattleSceneLauncher.h"
#include "data/tables/Stages.h"
#include "economy/ItemSystem.h"
#include "engine/content/Scenes.h"
#include "engine/ui/UIPointer.h"
#include "engine/ui/UIScreen.h"
#include "engine/world/Animator.h"
#include "modes/altar/AltarSystem.h"
#include "modes/arena/ArenaBattleMainPage.h"
#include "modes/arena/ArenaData.h"
#include "modes/arena/ArenaSystem.h"
#include "modes/arena/EnemyInfoPage.h"
#include "monsters/MonsterSystem.h"
#include "monsters/MonsterTeamSystem.h"
#include "server/Belongings.h"
#include "story/guide/GuideSystem.h"
#include "tests/app/PanelsFixture.h"

namespace {

using Team = std::map<int, int>;

// Runs the real battle scene, its pages and the server in one process. Input goes through the
// pointer or through scripts of page commands, and the outcome is read from the field and from the
// stored teams, which have to agree.
class Formation : public PanelsTest {
protected:
    // Gives the small tables of the fixture what the scene needs: a lesson that lends one monster,
    // growth for all levels, and classes for the two altars.
    void FillMore() override {
        Fill("clientrparameter", {"Key", "Value"}, {{"MainLineMaxStage", "20"}});
        Fill("item", {"ItemId", "ItemType"}, {{601, 1}, {3002, 1}});
        Fill("gametrain",
             {"StageId", "SetPoint", "TeamType", "MonsterId", "OccupationId", "RarityId", "Level",
              "SizeScale", "Strength"},
             {{1, 1, 0, 12001, 120001, 1, 1, 1, 1}});
        // Occupations below 120000 count as type 3 and the others as type 1, so a transfer to
        // 112101 moves a monster from one type to the other.
        sql.ExecuteReader("UPDATE occupationbase SET Type = CASE WHEN Id < 120000 THEN 3 ELSE 1 END", {});
        sql.ExecuteReader("UPDATE occupationbase SET Arms = 3 WHERE Id = 112101", {});
        // The arms of 112101 are 3, which the second door admits and the first doesn't. A transfer
        // to it therefore has to end one altar's team and leave the other's.
        Fill("altardefine", {"AltarType", "ArmsDefine1", "ArmsDefine2", "ArmsDefine3"},
             {{BattleSetting::Sun_Door, 1, 2, 4}, {BattleSetting::Cloud_Door, 2, 3, 4}});
        FillGrowth();
    }
    // May be called again within a test to enter another kind of battle. That loads a new scene
    // with a new manager, so models held from the earlier one are gone.
    void Begin(BattleSetting::BattleType type, int stage = 6) {
        // Loading a scene destroys what isn't kept, and the application and its panels have to
        // outlive it.
        application->Holder().KeepAcrossScenes();
        Panels().Holder().KeepAcrossScenes();
        // Monsters come before the teams, which name them only by their ids.
        Await(System<MonsterSystem>().SendGetMonsterListPacket({}, false));
        Await(System<MonsterTeamSystem>().SendMonsterTeamListPacket({}, false));
        // The scene reads the kind and the stage while it starts, so both have to be set before it
        // is loaded.
        BattleSetting::StageType = type;
        BattleSetting::StageId = stage;
        Await(LoadScene(type == BattleSetting::Arena_BattleLayout ? "005_BattleLayout" : "003_Battle"));
        Step([] { return SceneLauncher::Instance() && SceneLauncher::Instance()->IsEnd(); });
        battle = BattleManager::Instance();
    }
    void OpenPage() {
        Await(Panels().OpenPageAsync<BattleLayoutPage>());
        // Dragging needs points on the screen, which depend on where the camera is. It is sent
        // near, and the wait lets it arrive.
        Camera::Main()->Holder().Get<Animator>()->SetBool("IsNear", true);
        Do("wait 0.8");
    }
    static void Step(const std::function<bool()>& done) {
        // The limit of a minute is real time, while each frame moves the game by 0.02 seconds. The
        // short sleep leaves time for work on other threads.
        for (int64_t end = Clock::Milliseconds() + 60000; Clock::Milliseconds() < end;) {
            Loop::Step(0.02);
            if (done()) return;
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        // Ends only this function, so the test goes on after it and may report more.
        FAIL() << "nothing came of it";
    }
    // Who stands where, and that the stored team says the same.
    Team Placed() const {
        Team placed, stored;
        for (const auto& [point, monster] : battle->Players()) placed[point] = monster.Data->SequenceId;
        for (const auto& [point, id] : *battle->GetUserMonsterTeam(User().NowTeamId)) stored[point] = id;
        // Compared on each call, so every look at the field also checks that no change has reached
        // only one of the two.
        EXPECT_EQ(placed, stored);
        return placed;
    }
    // Copies an existing monster and changes what the rules for filling a team look at. The copy
    // is known to the client alone, so it can't be used where the server has to find it.
    static std::shared_ptr<UserMonsterDataModel> Add(const UserMonsterDataModel& original, int id,
                                                     int monsterId, int rarity, int type, int level) {
        auto monster = std::make_shared<UserMonsterDataModel>(original);
        monster->SequenceId = id;
        monster->MonsterId = monsterId;
        monster->RarityId = rarity;
        monster->Level = level;
        monster->MonsterData.OccupationType = type;
        User().UserMonsters.Set(id, monster);
        return monster;
    }
    // The height is added in the world before projecting, so a point on a body is found and not
    // the floor under it.
    Vec2 OnScreen(int point, float height) const {
        Vec3 screen =
            battle->SceneMainCamera()->WorldToScreen(battle->GetPlayerPos(point) + Vec3{0, height, 0});
        return {screen.x, screen.y};
    }
    static void Pointer(InputKind kind, Vec2 position) {
        UIPointer::Feed({.kind = kind, .position = position});
        // One frame for each event, because a press and a release within one frame wouldn't be
        // seen as a drag.
        Loop::Step(0.02);
    }
    // By its body, to the same height over the other place.
    void Drag(int from, Vec2 to) {
        // The pointer comes to rest on the body before it is pressed, and the target is passed
        // before the release, as with a real hand. The frame after it lets the drop take effect.
        Pointer(InputKind::PointerMove, OnScreen(from, 0.3f));
        Pointer(InputKind::PointerDown, OnScreen(from, 0.3f));
        Pointer(InputKind::PointerMove, to);
        Pointer(InputKind::PointerUp, to);
        Step([] { return true; });
    }

    Ref<BattleManager> battle;
};

}  // namespace

TEST_F(Formation, DraggedMonstersMoveSwapAndGoHome) {
    Begin(BattleSetting::Main_Line);
    OpenPage();
    Team team = Placed();
    ASSERT_EQ(team.size(), 3u);
    int first = team[1], second = team[2], third = team[3];

    // An empty place simply takes the monster, and the other two stay.
    Drag(1, OnScreen(5, 0.3f));
    EXPECT_EQ(Placed(), (Team{{2, second}, {3, third}, {5, first}}));
    // On a taken place the two change places, so nobody is lost.
    Drag(5, OnScreen(2, 0.3f));
    EXPECT_EQ(Placed(), (Team{{2, first}, {3, third}, {5, second}}));
    EXPECT_EQ(battle->Players().at(5).Object->WorldPosition().x, battle->GetPlayerPos(5).x);

    Ref<SceneObject> model = battle->Players().at(3).Object;
    // One beyond the last open point. The monster leaves the team, and its model goes with it.
    Drag(3, OnScreen(battle->OpenPoint() + 1, 0.3f));
    EXPECT_EQ(Placed(), (Team{{2, first}, {5, second}})) << "the place is closed";
    EXPECT_FALSE(model);
    Drag(2, {540, 100});
    EXPECT_EQ(Placed(), (Team{{5, second}})) << "dropped on the list";
    // Place 1 has been empty since the first drag, so the press catches nobody and must not start
    // a drag.
    Drag(1, OnScreen(4, 0.3f));
    EXPECT_EQ(Placed(), (Team{{5, second}})) << "nobody stood there";
}

TEST_F(Formation, SlimScreensShowTheWholeField) {
    Begin(BattleSetting::Main_Line);
    // The second screen is narrower at the same height, so the camera has to show more to each
    // side to keep the outer places in view.
    for (Vec2 screen : {Vec2{540, 960}, {432, 960}}) {
        UIScreen::Set(screen);
        for (int point = 1; point <= battle->MaxPoint(); ++point) {
            EXPECT_GT(OnScreen(point, 0).x, 0) << point;
            EXPECT_LT(OnScreen(point, 0).x, screen.x) << point;
        }
    }
}

TEST_F(Formation, TheServerKeepsTheTeamWhenThePageCloses) {
    Begin(BattleSetting::Main_Line);
    OpenPage();
    Do("tap _buttonGoAwayAllBattle\n wait 0.1");
    EXPECT_EQ(Placed(), Team());
    Do("tap _button_AutoSetBattle\n wait 0.5");
    Team team = Placed();
    // Two of the five monsters aren't partners, and filling by itself takes just those.
    EXPECT_EQ(team.size(), 2u) << "partners join only when they are chosen";
    Do("tap ScrollCell_0\n wait 0.5\n tap ScrollCell_4\n wait 0.5");
    team = Placed();
    EXPECT_EQ(team.size(), 2u) << "one went, one came";

    Do("tap determine\n wait gone Page_BattleLayout");
    // Emptied on the client only, so the team compared below can have come from nowhere but the
    // server.
    User().UserMosterTeams[0].Clear();
    Await(System<MonsterTeamSystem>().SendMonsterTeamListPacket({}, false));
    EXPECT_EQ(Placed(), team);

    // Whoever has left an emptied team is free.
    OpenPage();
    Do("tap _buttonGoAwayAllBattle\n tap determine\n wait gone Page_BattleLayout");
    // Starts with a value that isn't success, so that an answer that never comes fails too.
    int error = -1;
    // The server refuses to let go of a monster that is in a team. Success shows that the empty
    // team has arrived there as well.
    Await(System<MonsterSystem>().SendMonsterSalePacket({team.begin()->second}, Farewell(MonsterSystem::Free),
                                                        MonsterSystem::Free,
                                                        [&](int code, const auto&) { error = code; }));
    EXPECT_EQ(error, 0);
}

TEST_F(Formation, TheServerKeepsTheTeamWhenTheWindowCloses) {
    Begin(BattleSetting::Main_Line);
    OpenPage();
    Do("tap ScrollCell_0\n wait 0.2");
    Team team = Placed();
    ASSERT_EQ(team.size(), 2u);
    // The request is held back while the changed team is being sent, and is granted once the
    // answer is there. The page itself is never closed here.
    UIScreen::RequestClose();
    EXPECT_FALSE(UIScreen::CloseRequested()) << "not before the server has them";
    Step([] { return UIScreen::CloseRequested(); });
    Await(System<MonsterTeamSystem>().SendMonsterTeamListPacket({}, false));
    EXPECT_EQ(Placed(), team);

    // Refused teams can be changed, and are then sent like others.
    auto closes = [] {
        UIScreen::RequestClose();
        return UIScreen::CloseRequested();
    };
    // Only the next change of a team is refused. The one after it goes through without the fault
    // being taken back.
    server.SetFault(
        {.purpose = int(MonsterTeamPacket::NetSysEvt::MONSTER_TEAM_MODIFY), .errorCode = kServerFailed});
    Do("tap _buttonGoAwayAllBattle");
    EXPECT_FALSE(closes());
    // The refusal has to arrive before the team is changed again, or both changes could be sent as
    // one.
    Step([this] { return !application->Errors.empty(); });
    Do("tap _button_AutoSetBattle\n wait 0.5");
    team = Placed();
    // A refusal mustn't mark the page as done with sending. The new team differs from the refused
    // one, so closing waits for it again.
    EXPECT_FALSE(closes()) << "these are others than the server has refused";
    Step([] { return UIScreen::CloseRequested(); });
    Await(System<MonsterTeamSystem>().SendMonsterTeamListPacket({}, false));
    EXPECT_EQ(Placed(), team);
}

TEST_F(Formation, TeamsAreSwitchedInACircle) {
    Begin(BattleSetting::Main_Line);
    OpenPage();
    size_t first = Placed().size();
    // From the first team the left button leads round to the fifth, which is empty, and the right
    // one back to the first with everybody in it.
    for (auto [button, team, size] :
         {std::tuple("_imageLiftTeam", 5, size_t(0)), {"_imageRightTeam", 1, first}}) {
        Do(std::string("tap ") + button + "\n wait 0.5");
        EXPECT_EQ(User().NowTeamId, team);
        EXPECT_EQ(Placed().size(), size);
    }
}

// Monsters change, and are used up for others, while the page is open.
TEST_F(Formation, TheFieldShowsWhatHasBecomeOfTheTeam) {
    Begin(BattleSetting::Main_Line);
    std::vector<int> partners, wild;
    // Partners have a higher rarity than 1, which is how the two groups are told apart.
    for (const auto& [id, monster] : User().UserMonsters)
        (monster->RarityId == 1 ? wild : partners).push_back(id);
    // Set before the second start, since the tower's field is filled from this team when its scene
    // loads.
    User().UserMagicTowerMonsterTeam = {{1, partners[0]}, {2, wild[0]}, {3, wild[1]}};
    Begin(BattleSetting::MagicTower);
    Ref<SceneObject> changed = battle->Players().at(1).Object, same = battle->Players().at(2).Object,
                     gone = battle->Players().at(3).Object;

    // Three changes before one update: the partner rises in level and gets another class, and the
    // third monster is used up to give the second a star.
    Await(System<MonsterSystem>().SendMonsterLevelUpPacket(partners[0], 3, 0, 0, {}));
    Await(System<MonsterSystem>().SendMonsterTransferPacket(partners[0], 112101, {}));
    Await(System<MonsterSystem>().SendMonsterUpStar(wild[0], {}, {wild[1]}, {}));
    battle->UpdatePlayers();
    EXPECT_EQ(Placed(), (Team{{1, partners[0]}, {2, wild[0]}}));
    // Old models go in a later frame, so they are waited for. The partner needs a new body for its
    // new class, and the third has none any more.
    Step([&] { return !changed && !gone; });
    EXPECT_TRUE(battle->Players().at(1).Object) << "in its new shape";
    // A star changes no shape, so the model stays the same object and isn't loaded again.
    EXPECT_EQ(battle->Players().at(2).Object, same);
}

// Its page doesn't list them any more, so nobody could take them off.
TEST_F(Formation, WhoeverChangesClassLeavesTheAltarsThatDoNotAdmitIt) {
    Begin(BattleSetting::Main_Line);
    int partner = User().UserMonsters.begin()->first;
    const std::array doors = {BattleSetting::Sun_Door, BattleSetting::Cloud_Door};
    auto& altars = System<AltarSystem>();
    for (auto door : doors) {
        // The partner is put into both altars and each team is sent, so that the server has
        // something to clear too.
        altars.ReplaceUserAltarBattleTeam(door, 1, partner, true);
        Await(altars.SendAltarBattleTeamSetAsync(door, {}, false));
    }
    BattleSetting::StageAltarType = BattleSetting::Sun_Door;
    Begin(BattleSetting::Altar);
    ASSERT_EQ(battle->Players().size(), 1u);

    Await(System<MonsterSystem>().SendMonsterLevelUpPacket(partner, 3, 0, 0, {}));
    Await(System<MonsterSystem>().SendMonsterTransferPacket(partner, 112101, {}));
    battle->UpdatePlayers();
    EXPECT_TRUE(battle->Players().empty());
    // The first pass looks at what the answer to the transfer has left on the client, and then
    // loads both teams. The second pass looks at what the server has kept.
    for (const char* when : {"as answered", "as loaded"}) {
        EXPECT_TRUE(User().UserAltarMonsterTeams[0].Empty()) << when;
        EXPECT_EQ(User().UserAltarMonsterTeams[1], (UserDataModel::Team{{1, partner}})) << when;
        for (auto door : doors) Await(altars.SendGetAltarBattleTeamAsync(door, {}, false));
    }
}

// On errands monsters keep their places, but only until somebody else joins.
TEST_F(Formation, WhoeverJoinsTakesThePlaceOfWhoeverIsAway) {
    Begin(BattleSetting::Main_Line);
    std::vector<int> ids;
    for (const auto& [id, monster] : User().UserMonsters) ids.push_back(id);
    User().UserMagicTowerMonsterTeam = {{5, ids[0]}, {6, ids[1]}};
    Begin(BattleSetting::MagicTower);
    auto monster = [&](int i) { return *User().UserMonsters.Find(ids[size_t(i)]); };
    // Set by hand, as the team was written directly and not through the page that marks its
    // monsters.
    monster(0)->IsMagicTowerBattle = monster(1)->IsMagicTowerBattle = true;
    monster(0)->SendType = UserMonsterDataModel::IsSend;
    Await(battle->SwitchMainLineTeam(1));
    // The one who is away keeps the place in the stored team but isn't shown on the field.
    ASSERT_EQ(battle->Players().size(), 1u);

    Await(battle->GoToBattleLayoutAsync(monster(2)));
    // Place 5 looks free and is taken, which throws out the one who was away. The other keeps
    // place 6.
    EXPECT_EQ(Placed(), (Team{{5, ids[2]}, {6, ids[1]}}));
    // Without clearing the mark, it would count as being in a team that no longer has it.
    EXPECT_FALSE(monster(0)->IsMagicTowerBattle);

    monster(1)->SendType = UserMonsterDataModel::IsSend;
    Await(battle->SwitchMainLineTeam(1));
    battle->GoAwayAllBattleLayout();
    // Clearing the field has to reach those who aren't shown on it as well.
    EXPECT_FALSE(monster(1)->IsMagicTowerBattle);
}

TEST_F(Formation, AKindThatThePlayerLacksHasAnEmptyList) {
    Begin(BattleSetting::Main_Line);
    OpenPage();
    // Without special ones the first cell has to vanish, not stay from the list before. Going back
    // has to fill the list again.
    Do("wait ScrollCell_4\n tap _toggleSpecialOccupation\n wait gone ScrollCell_0\n"
       "tap _toggleGeneralOccupation\n wait ScrollCell_4");
}

TEST_F(Formation, WhoeverHasLookedAtSomethingFindsTheListWhereTheyLeftIt) {
    // Given on the server before the monsters are loaded. With the five of the start this makes
    // 65, so the last cell is number 64.
    OnServer([](Player& player) {
        for (int i = 0; i < 60; ++i) GiveMonster(player, 12001, 1, 120001);
    });
    Begin(BattleSetting::Main_Line);
    OpenPage();
    Do("wheel _loopScrollRectMonster -99\n wait ScrollCell_64\n wait 0.5");
    application->OpenOKCancelPop("content", "title", "yes", {});
    // Closing a window that lay over the page brings the page back to the front, which mustn't
    // rebuild the list from its top.
    Do("tap Pop_OKCancelMsg/yes\n wait gone Pop_OKCancelMsg\n wait 0.5\n wait ScrollCell_64");
}

// Lessons lend a team, which no stored team knows.
TEST_F(Formation, WhoeverSkipsTheLessonsFightsWithTheirOwn) {
    System<GuideSystem>().IsBeginnerTrain = true;
    Begin(BattleSetting::Main_Line, 1);
    // The lent monster comes from the single row for stage 1, not from the player's three.
    ASSERT_EQ(battle->Players().size(), 1u);
    Await(Panels().CreateMainPageAsync(BattleKind::Now().page));
    System<GuideSystem>().SetSkipBeginnerTrain(true);
    Step([&] { return battle->Players().size() == 3; });
    // Called for its comparison alone: the field and the stored team have to agree again.
    Placed();
    Do("wait _buttonLayout");
}

// The tower's battles that start by themselves lock what the page offers, and no others do.
TEST_F(Formation, OnlyTheTowerStartsByItself) {
    BattleSetting::SetTowerAuto(true);
    for (auto [type, locked] :
         {std::pair(BattleSetting::Main_Line, false), {BattleSetting::MagicTower, true}}) {
        Begin(type);
        // The tower has a team of its own, which is empty at first, and nothing would start with
        // nobody in it.
        User().UserMagicTowerMonsterTeam = User().UserMosterTeams[0];
        auto page = Await(Panels().CreateMainPageAsync(BattleKind::Now().page));
        Loop::Step(0.02);
        auto reward = page->Holder().FindNamed("_objReward")->Get<UIButton>();
        EXPECT_EQ(reward->Interactable(), !locked);
        // Pausing unlocks the page and ends the automatic mode, which the check after the loop
        // relies on.
        if (locked) Do("tap _buttonTowerPause");
        EXPECT_TRUE(reward->Interactable());
    }
    EXPECT_FALSE(BattleSetting::TowerAuto());

    BattleSetting::SetTowerAuto(true);
    User().UserMagicTowerMonsterTeam.Clear();
    Begin(BattleSetting::MagicTower);
    Await(Panels().CreateMainPageAsync(BattleKind::Now().page));
    Do("wait _buttonLayout");  // nobody is there to climb
}

// Rules that no single battle shows together.
TEST_F(Formation, TheBestJoinWhileThereIsRoom) {
    Begin(BattleSetting::Main_Line);
    battle->GoAwayAllBattleLayout();
    // The first monster is copied into the function before the list is emptied, as it would be
    // gone afterwards. The values are id, kind, rarity, type and level.
    auto add = [original = *User().UserMonsters.begin()->second](auto... values) {
        return Add(original, values...);
    };
    User().UserMonsters.Clear();
    // Monsters 3 and 4 are of one kind and the highest rarity, so only 4 with the higher level
    // joins. Of the common ones 1 and 2 may both join, though they are of one kind too.
    add(1, 11101, 1, 1, 50), add(2, 11101, 1, 1, 40), add(3, 11101, 3, 1, 1), add(4, 11101, 3, 1, 2);
    add(5, 11102, 3, 1, 9)->SendType = UserMonsterDataModel::IsSend;
    // Monster 5 would have been the best of all by level, but it is away. Of types 3 and 4 only 8
    // is chosen, because the others are common.
    add(6, 11102, 1, 2, 1), add(7, 11103, 1, 3, 1), add(8, 11103, 3, 3, 1), add(9, 11103, 1, 4, 1);
    Await(FillLineup());
    EXPECT_EQ(Placed(), (Team{{1, 4}, {2, 8}, {3, 1}, {4, 2}, {5, 6}}))
        << "one of a kind of the highest rarity, nobody who is away, and no common partner";
    // One each: monster 4 counts among the first two types, monster 8 for type 3.
    EXPECT_EQ(battle->PlayerGeneralAndSpecialURQuantity(), 1);
    EXPECT_EQ(battle->PlayerMainBattleURQuantity(), 1);
    EXPECT_EQ(battle->EnemyMidPoint()->WorldPosition().x, battle->GetEnemyPos(11).x);

    battle->GoAwayAllBattleLayout();
    User().UserMonsters.Clear();
    // Monsters 1 and 2 are the same kind with different types. Level 47 beats 44, so a comparison
    // within each type alone would wrongly let both in.
    add(1, 11101, 3, 1, 44), add(2, 11101, 3, 2, 47), add(3, 11102, 3, 1, 1);
    Await(FillLineup());
    EXPECT_EQ(Placed(), (Team{{1, 2}, {2, 3}}))
        << "the best of its kind, though it has changed its occupation";
}

// All kinds share the places at night, and those of the highest rarity theirs everywhere.
TEST_F(Formation, NoCommonOneTakesThePlaceOfABetterOne) {
    for (auto [type, rarity] :
         {std::pair{BattleSetting::Hell_Main_Line, 1}, {BattleSetting::MagicTower, 3}}) {
        Begin(type);
        battle->GoAwayAllBattleLayout();
        UserMonsterDataModel original = *User().UserMonsters.begin()->second;
        User().UserMonsters.Clear();
        constexpr int kBest = 20;
        // Nineteen weak ones of type 1, each of its own kind so that none is dropped as a double.
        // Filling type by type would give them the shared places before the strong one of type 2
        // is looked at.
        for (int id = 1; id < kBest; ++id) Add(original, id, 11100 + id, rarity, 1, 1);
        Add(original, kBest, 11100 + kBest, rarity, 2, 50);
        Await(FillLineup());
        EXPECT_EQ(battle->Players().begin()->second.Data->SequenceId, kBest) << type;
    }
}

// Otherwise the server would refuse it.
TEST_F(Formation, AFullTeamStaysFullWhateverItsMonstersBecome) {
    enum { kGeneral = 1, kSpecial };
    OnServer([](Player& player) {
        for (int i = 0; i < 6; ++i) GiveMonster(player, 12001, 1, 120001);
    });
    Begin(BattleSetting::Main_Line);
    Await(FillLineup());
    // Changes the monsters in the team themselves, through a reference. Counted by type, the
    // places for general ones now look free although the field is full, and a second filling would
    // add six more.
    for (auto& [point, placed] : battle->Players())
        if (int& type = placed.Data->MonsterData.OccupationType; type == kGeneral) type = kSpecial;
    Await(FillLineup());
    EXPECT_EQ(int(battle->Players().size()), battle->Capacity());
}

// Their tables are empty here, which mustn't keep the player from leaving.
TEST_F(Formation, EachFightOpensItsPage) {
    // This kind of fight needs its own settings before its scene can start.
    BattleSetting::GuildBattle = {{1}, 0, 5};
    // Relies on the kinds being numbered without gaps between these two, so a new kind in between
    // is tried without further work.
    for (int type = BattleSetting::Main_Line; type <= BattleSetting::Activity_RichMan; ++type) {
        if (type == BattleSetting::Arena_BattleLayout) continue;  // arranged, not fought
        SCOPED_TRACE(type);
        Begin(BattleSetting::BattleType(type));
        Await(Panels().CreateMainPageAsync(BattleKind::Now().page));
        Do("wait _buttonClose");
    }
}

TEST_F(Formation, TheArenaDefenceIsArrangedAtOnceWhenThereIsNone) {
    Begin(BattleSetting::Arena_BattleLayout);
    Await(Panels().CreateMainPageAsync<BattleLayoutMainPage>());
    // Tells the main page where to lead the player next. It has to be emptied on leaving without a
    // defence, otherwise the player would be sent to the arena and from there back here, without
    // end.
    GameSetting::MainPageRecord = "OpenArenaPage";
    Do("wait Page_BattleLayout\n wait 0.5\n tap determine\n wait gone Page_BattleLayout\n key escape");
    EXPECT_EQ(application->Scene, "002_Main");
    EXPECT_EQ(GameSetting::MainPageRecord, "") << "the arena sends everybody here who has no defence";
    // The button opens the same page by hand, and this time a team is made.
    Do("tap \"502\"\n wait Page_BattleLayout\n wait 0.5\n tap _button_AutoSetBattle\n wait 0.5\n"
       "tap determine\n wait gone Page_BattleLayout");
    Team team = Placed();
    EXPECT_EQ(team.size(), 2u);
    // Emptied on the client, so that the comparison shows what the server has stored.
    User().UserArenaDefMonsterTeam.Clear();
    Await(System<ArenaSystem>().SendArenaTeamGetAsync(ArenaSystem::DefenceTeam, {}, false));
    EXPECT_EQ(Placed(), team);
    Do("tap _buttonStartBattle");
    EXPECT_EQ(application->Scene, "002_Main");
    // With a defence in place the way back to the arena is open, so the record is set again.
    EXPECT_EQ(GameSetting::MainPageRecord, "OpenArenaPage");
}

TEST_F(Formation, OpponentsAreCountedAgainstTheirOwnLeague) {
    BattleSetting::EnemyArenaRank = std::make_shared<ArenaBattleEnemyDataModel>();
    BattleSetting::EnemyArenaRank->m_Rank = ArenaRank::Silver_1;
    // Two opponents, one of them in place 16, which only a large field has.
    BattleSetting::EnemyArenaMonsters = {{1, 12001, 1, 120001, 1, 0, 1}, {16, 12002, 1, 120001, 1, 0, 1}};
    Begin(BattleSetting::Arena);
    EXPECT_NE(battle->GetEnemyPos(16), Vec3()) << "the largest teams have forty places";
    Await(Panels().OpenPageAsync<EnemyInfoPage>());
    // The page is opened without the button that moves the camera, so the move is made here.
    // Closing the page has to undo it.
    Camera::Main()->Holder().Get<Animator>()->SetBool("IsEnemyNear", true);
    int limit = battle->ArenaCheckpoint(int(ArenaRank::Silver_1)).GeneralQuantity;
    // Makes sure that the two limits differ, or the text below would be right with either of them.
    EXPECT_GT(limit, battle->GeneralOccupationMaxQuantity());
    Do(
        Format("expect _textSelectedMonsterQuantity \"2/{0}\"\n wait ScrollCell_1\n tap \"1795\"\n"
               "wait gone Page_EnemyInfo",
               limit));
    EXPECT_FALSE(Camera::Main()->Holder().Get<Animator>()->GetBool("IsEnemyNear"));
}

// At ten: the arena is closed on some mornings.
class WednesdayFormation : public Formation {
protected:
    // Takes over the clock before the scene exists, so everything that reads the time sees a
    // Wednesday at ten. The destructor gives it back, or later tests would run on a clock that
    // stands still.
    WednesdayFormation() { Clock::TakeOver(DateTime(2026, 12, 23, 10).Ticks()); }
    ~WednesdayFormation() override { Clock::GiveBack(); }
    void FillMore() override {
        Formation::FillMore();
        const char *before = "2000/01/01 00:00:00 000", *after = "2099/01/01 00:00:00 000";
        // The stage gives 50, doubled daily from nine to half past ten. At ten a fight brings 100.
        Fill("materialactive",
             {"ActiveId", "StarDay", "EndDay", "RewardItem1", "Quantity1", "DoubleScale", "DoubleStart",
              "DoubleEnd", "DailyDoubleStart", "DailyDoubleEnd"},
             {{kStage, before, after, int(kSoulGold), 50, 2, before, after, "09:00:00 000", "10:30:00 000"}});
        Fill("stagereward", {"StageId", "ItemId", "Quantity"}, {{kAfterTheLast, int(kSoulGold), 600}});
        Fill("stagebonus", {"StageId", "StageType", "BonusType", "BonusValue", "ItemId1", "Quantity1"},
             {{kAfterTheLast, 1, 1, 1.1f, int(kSoulGold), 70}});
    }
    static constexpr int kStage = 5;  // for materials
};

// An hour of plenty may end while the player gets ready.
TEST_F(WednesdayFormation, ThePagePromisesWhatAFightBringsThatBeginsNow) {
    BattleSetting::ActionId = kStage;
    Begin(BattleSetting::Material);
    Await(Panels().CreateMainPageAsync(BattleKind::Now().page));
    Do("wait _slotItems/\"100\"");
    // An hour later it is eleven and the doubling is over, so the open page has to change its
    // promise to 50 by itself.
    Clock::Advance(3600);
    Do("wait _slotItems/\"50\"");
}

TEST_F(WednesdayFormation, ANewDayBringsTheLastFightsWholeRewardBack) {
    // Marks the stage as fought already, so the page offers only the small repeated reward of 20.
    User().GameStage_Hard = {kAfterTheLast};
    Begin(BattleSetting::Main_Line, kAfterTheLast);
    Await(Panels().CreateMainPageAsync(BattleKind::Now().page));
    Do("wait _slotItems/\"20\"\n wait _groupPowerTip/61522");
    // Fourteen hours from ten lead exactly to midnight. The timer for a new day is called by hand,
    // since moving the clock doesn't run it.
    Clock::Advance(14 * 3600);
    application->CrossDayTimer();
    Do("wait _slotItems/\"600\"\n wait _slotBonusItems/\"70\"");
}

TEST_F(WednesdayFormation, ABattleBeginsOnlyWithTheServersKey) {
    constexpr int kSpyglass = 3002;
    OnServer([](Player& player) {
        // One stage beyond the one that opens the arena, or the server would refuse the fight for
        // another reason than the one tried here.
        player.Part<ZVRR_AccountAUTH>()._GameStage = arenaUnLockLv + 1;
        AddItem(player, kSpyglass, 1);
    });
    // The item was added on the server only, and the client has to load it before the page decides
    // which button to show.
    Await(System<ItemSystem>().SendGetItemListPacket({}, false));
    BattleSetting::EnemyArenaRank = std::make_shared<ArenaBattleEnemyDataModel>();
    BattleSetting::EnemyArenaRank->m_DefBattlePower = 77;
    BattleSetting::EnemyArenaMonsters = {{1, 12001, 1, 120001, 1, 0, 1}};
    Begin(BattleSetting::Arena);
    Await(Panels().CreateMainPageAsync<ArenaBattleMainPage>());
    // Whoever owns the item sees the button for details at once, and the one for detecting is
    // gone.
    Do("expect _textEnemyAP 77\n wait _buttonEnemyDetailed\n wait gone _buttonDetect");
    Do("tap _buttonLayout\n wait Page_BattleLayout\n wait 0.5\n tap _button_AutoSetBattle\n wait 0.5\n"
       "tap determine\n wait gone Page_BattleLayout\n wait 1.5");
    server.SetFault({.purpose = int(ArenaPacket::NetSysEvt::Arena_Get_GameKey), .errorCode = kServerFailed});
    // The first tap is refused and leaves the page as it was, so the button can be tapped again.
    // The fault is used up by then, and the second tap starts the battle.
    Do("tap _buttonStartBattle\n wait 0.5\n tap _buttonStartBattle\n wait gone _buttonStartBattle");
    // Exactly one error: the refusal was reported, and the second attempt brought none.
    EXPECT_THAT(application->Errors, testing::ElementsAre(kServerFailed));
}
