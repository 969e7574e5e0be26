// The map with its real screens, in a small world: two islands of five nodes, two stages each.
#include "data/UnLockLv.h"
#include "data/tables/Stages.h"
#include "engine/ui/UIText.h"
#include "home/map/MapUIPage.h"
#include "home/map/WorldMapPop.h"
#include "shell/GameSetting.h"
#include "tests/app/PanelsFixture.h"

namespace {

// The helpers below read the page that the last Open produced, so Open has to come before Part,
// Shown, Nodes or Label.
class MapTest : public PanelsTest {
protected:
    void FillMore() override {
        Fill("clientrparameter", {"Key", "Value"},
             {{"MainLineMaxStage", "20"}, {"HellMainLineMaxStage", "20"}});
        Fill("islands", {"Id", "WorldId", "Music"}, {{101, 1, 1}, {102, 1, 1}});
        Fill("stagedialogue", {"StageId", "OrderBy", "TriggerType", "DialogueIllustrationId"},
             {{20, 1, 1, "0"}});
        // Two stages share a node and ten share an island: stage 5 gives (5 - 1) % 10 / 2 + 1 = 3
        // and so node 10103, stage 12 gives node 10201.
        for (int stage = 1; stage <= 20; ++stage) {
            int island = stage > 10 ? 102 : 101, node = island * 100 + (stage - 1) % 10 / 2 + 1;
            for (const char* table : {"stageinfo", "hellstage"})
                Fill(table, {"StageId", "Worldid", "IslandsId", "NodeId"}, {{stage, 1, island, node}});
            // Even stages end a node, so the node's row and its hard stage are written once, with
            // the second stage: stage 4 brings node 10102 and hard stage 1004.
            if (stage % 2) continue;
            Fill("node", {"Id", "WorldId", "IslandsId", "StageId"}, {{node, 1, island, 1000 + stage}});
            Fill("stageinfo", {"StageId", "Worldid", "IslandsId", "NodeId"}, {{1000 + stage, 1, 0, node}});
        }
    }
    // A "General" opening ends when the mask over the page is gone. With another message Open
    // returns at once, while the marker may still have to walk, and the test has to wait for that
    // itself.
    void Open(int stage, const ValueList& message = {"General"}) {
        User().SetGameStage(stage);
        page = Await(Panels().OpenPageAsync<MapUIPage>([&](MapUIPage& map) { map.ReceiveMessage(message); }));
        ASSERT_TRUE(page);
        if (message.front().As<std::string>() == "General") Do("wait gone _imageButtonMesk");
    }
    // Whether something comes true while the game goes on for half a minute.
    static bool Comes(std::function<bool()> done) {
        // 1500 frames of 0.02 seconds. The condition is asked again at the end, so it has to last.
        for (int frame = 0; frame < 1500 && !done(); ++frame) {
            Loop::Step(0.02);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return done();
    }
    Ref<SceneObject> Part(std::string_view name) { return page->Holder().FindNamed(name); }
    bool Shown(std::string_view name) { return Part(name)->IsActive(); }
    // "12...": which of the five nodes show it.
    std::string Nodes(std::string_view part) {
        std::string shown;
        for (char node = '1'; node <= '5'; ++node)
            shown += Part(std::string("Point_") + node)->FindNamed(part)->IsActive() ? node : '.';
        return shown;
    }
    std::string Label(int node) {
        return Part("Point_" + std::to_string(node))->FindNamed("name")->Get<UIText>()->Text();
    }
    Ref<MapUIPage> page;
};

}  // namespace

// The one hard stage won is 1002, that of the first node, so on stage 5 the hard sign shows on
// node 2 but not on node 1. Stage 21 lies past the last row: the map stays on the second island
// without a marker, and as no hard stage is won there, five signs show.
TEST_F(MapTest, ShowsHowFarThePlayerHasCome) {
    User().GameStage_Hard = {1002};
    struct {
        const char* name;
        int stage;
        const char *flags, *clouds, *hard;
        bool left, marker;
    } cases[] = {
        {"a beginner", 1, ".....", ".2345", ".....", false, true},
        {"on the third node", 5, "12...", "...45", ".2...", false, true},
        {"behind the last stage", 21, "12345", ".....", "12345", true, false},
        {"on the next island", 12, ".....", ".2345", ".....", true, true},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        Open(c.stage);
        EXPECT_EQ(Nodes("flag"), c.flags);
        EXPECT_EQ(Nodes("cloud"), c.clouds);
        EXPECT_EQ(Nodes("hard"), c.hard);
        EXPECT_EQ(Shown("_buttonLeft"), c.left);
        EXPECT_FALSE(Shown("_buttonRight"));
        EXPECT_EQ(Shown("_animatorBattle"), c.marker);
        Do("tap Page_Map/closer\n wait gone Page_Map");
    }
}

TEST_F(MapTest, NamesWhatIsReachedAndTellsWhatOpensTheNextNode) {
    Open(5);
    // Stage 5 is the first of node 3, so that node bears its name. Node 4 comes next and has a
    // text of its own, while node 5 gives nothing away.
    EXPECT_EQ(Label(3), "NODE_NAME_10103");
    EXPECT_EQ(Label(4), "21009");
    EXPECT_EQ(Label(5), "?????");
}

TEST_F(MapTest, TurnsThePagesOfIslandsThatThePlayerKnows) {
    Open(12);
    Do("tap _buttonLeft\n wait gone _animatorBattle");
    EXPECT_FALSE(Shown("_buttonLeft"));
    EXPECT_EQ(Nodes("flag"), "12345");
    Do("tap _buttonRight\n wait _animatorBattle");
    EXPECT_FALSE(Shown("_buttonRight"));
    EXPECT_EQ(Nodes("flag"), ".....");
}

// Whatever the models call their parts.
TEST_F(MapTest, CloudsLieOnTheirNodes) {
    int clouds = 0;
    for (const AssetLocation& at : FolderCatalog("content").All(typeid(ObjectTemplate))) {
        // Keys such as "101_Islands" pass, and stoi below reads their leading number. Other assets
        // are left out.
        if (!at.key.ends_with("_Islands") || !std::isdigit(at.key[0])) continue;
        auto island = Await(ZVAddressable::InstantiateAsync(at.key))->Get<Slot_Islands>();
        int id = std::stoi(at.key);
        for (int node = id * 100 + 2; node <= id * 100 + 5; ++node, ++clouds) {
            Vec3 cloud = island->GetAnimator_100012(id, node)->Holder().WorldPosition();
            EXPECT_LT((cloud - island->GetNodePoint(id, node)->Holder().WorldPosition()).Length(), 60)
                << node;
        }
    }
    // Without this the test would also pass if no key matched and nothing was compared.
    EXPECT_GT(clouds, 0);
}

TEST_F(MapTest, HardStagesCanBeListedAwayFromTheMap) {
    auto group = Await(ZVAddressable::InstantiateAsync("Slot_Group_HardMode"))->Get<Slot_Group_HardMode>();
    group->ButtonList().at(4)->SetData_Content(1010, {});
    group->ButtonList()[4]->Holder().Get<UIButton>()->onClick();
    EXPECT_EQ(BattleSetting::StageId, 1010);
}

TEST_F(MapTest, StartsTheStageThatIsNext) {
    Open(5);
    Do("tap _buttonStartBattle");
    EXPECT_EQ(application->Scene, "003_Battle");
    EXPECT_EQ(BattleSetting::StageId, 5);
    EXPECT_EQ(BattleSetting::StageType, BattleSetting::Main_Line);
    Do("tap Point_2/hard");
    EXPECT_EQ(BattleSetting::StageId, 1004);
    EXPECT_EQ(BattleSetting::StageType, BattleSetting::Main_Line_Hard);

    // The page is still the one opened on stage 5, so its button has to follow later progress.
    // Past stage 20 it starts 9999 and not 21, which has no row.
    User().SetGameStage(21);
    Do("tap _buttonStartBattle");
    EXPECT_EQ(BattleSetting::StageId, 9999);
}

TEST_F(MapTest, WalksOnToTheNodeAndTheIslandThatAVictoryOpened) {
    auto at = [&](const char* point) {
        Vec3 way = Part("_animatorBattle")->WorldPosition() - Part(point)->WorldPosition();
        return way.Length() < 0.01f;
    };
    Open(5, {"MoveToNextSmallIsland"});
    Do("wait _animatorBattle");
    // Stage 4 has just been won, so the marker starts on its node, and the flag of node 2 is not
    // up until the marker has reached node 3.
    EXPECT_TRUE(at("Point_2"));
    EXPECT_EQ(Nodes("flag"), "1....");
    Do("tap _buttonStartBattle");  // which is covered while the marker walks
    EXPECT_TRUE(at("Point_3"));
    EXPECT_EQ(Nodes("flag"), "12...");
    EXPECT_EQ(Nodes("hard"), "12...");
    EXPECT_EQ(application->Scene, "003_Battle");

    Open(11, {"MoveToNextSmallIsland"});
    EXPECT_TRUE(Comes([&] { return at("Point_5"); }));
    // The island is asked for before the point, because the one being left has a Point_1 too.
    EXPECT_TRUE(Comes([&] { return Part("102_Islands(Clone)") && at("Point_1"); }));

    Open(12, {"MoveToNextSmallIsland"});
    // Cleared because the start further up left the same name there, which would let the check
    // pass without a battle.
    application->Scene = "";
    Do("tap _buttonStartBattle");
    EXPECT_EQ(application->Scene, "003_Battle") << "on the same node nobody has to walk";
}

TEST_F(MapTest, TellsTheStorysEndAfterTheLastVictory) {
    Open(21, {"MoveToNextSmallIsland"});
    Do("wait Page_Story\n tap _buttonScreen\n wait gone Page_Story\n wait gone _imageButtonMesk");
    EXPECT_EQ(Nodes("flag"), "12345");
}

// Whoever leaves the game on the result of a battle gets to the map another day.
TEST_F(MapTest, WalksOnAfterAVictoryThatItHasNotSeen) {
    constexpr const char* kAnyWay = "GeneralBattleScene";
    Open(20);
    // This message is not the one that asks for a walk, so the map has to find out from stage 20,
    // seen last, that the story's end is due.
    Open(21, {kAnyWay});
    Do("wait Page_Story\n tap _buttonScreen\n wait gone Page_Story\n wait gone _imageButtonMesk");
    Open(21);
    EXPECT_FALSE(Shown("_animatorBattle")) << "the story ends once";
}

TEST_F(MapTest, OpensByDayWhateverWasLookedAtLast) {
    User().HellGameStage = 1;
    Open(HellUnLockLv + 1);
    Do("tap _toggleHell\n wait _buttonHellStartBattle\n wait gone _imageButtonMesk\n key escape\n"
       "wait gone Page_Map");
    Open(HellUnLockLv + 1);
    EXPECT_TRUE(Shown("_buttonStartBattle"));
}

TEST_F(MapTest, ColoursTheWorldByWhatIsWon) {
    Open(12);
    Do("tap Page_Map/place\n wait Pop_WorldMap");
    auto map = Panels().GetSceneUI<WorldMapPop>()->Holder().FindNamed("_Map_object_main");
    auto color = [&](int island) { return map->Child(island).Get<UIGraphic>()->GetColor(); };
    EXPECT_NE(color(0), color(1));
    // The first island is won, the player stands on the second, and the two after it are equally
    // out of reach, so those two look alike.
    EXPECT_NE(color(1), color(2));
    EXPECT_EQ(color(2), color(3));
    EXPECT_TRUE(map->Child(1).FindNamed("_Map_Sign"));
}
