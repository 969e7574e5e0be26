// The home scene as the game loads it, with its real models, for a player who has logged in.
#include "engine/content/FolderCatalog.h"
#include "engine/content/Scenes.h"
#include "engine/ui/UIScreen.h"
#include "engine/world/Animator.h"
#include "home/MainSceneManager.h"
#include "monsters/MonsterSystem.h"
#include "shell/LoaingMainPage.h"
#include "tests/app/StartersFixture.h"

namespace {

class HomeScene : public StartersTest {
protected:
    void SetUp() override {
        StartersTest::SetUp();
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        UIScreen::Set({270, 480});
        application->Holder().KeepAcrossScenes();
        Await(System<MonsterSystem>().SendGetMonsterListPacket({}, false));
        Await(LoadScene("002_Main"));
        Step([] { return SceneLauncher::Instance() && SceneLauncher::Instance()->IsEnd(); });
    }
    ~HomeScene() override {
        Loop::Clear();
        Content::Clear();
    }
    // Models take their time to be made.
    static void Step(const std::function<bool()>& done) {
        for (int64_t end = Clock::Milliseconds() + 60000; !done() && Clock::Milliseconds() < end;) {
            Loop::Step(0.02);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        ASSERT_TRUE(done());
    }
    // The models of the monsters that are at home.
    static std::set<std::string> AtHome() {
        std::set<std::string> names;
        for (const auto& root : Loop::Roots())
            for (const auto& animator : root->GetAll<Animator>(false)) names.insert(animator->Name());
        return names;
    }
    static Image Look() {
        RenderTexture picture(270, 480);
        UIScreen::DrawOn(picture);
        return picture.ReadPixels();
    }
};

}  // namespace

TEST_F(HomeScene, ShowsTheTeamAndWhatOtherScreensAskFor) {
    Ref<MainSceneManager> manager = MainSceneManager::Instance();
    ASSERT_TRUE(manager && manager->SceneMainCamera());
    size_t bag = size_t(User().UserMonsters.Count());
    ASSERT_GT(bag, 1u);
    Step([&] { return AtHome().size() == bag; });  // no team yet: the bag's first

    // One failure, such as a team that isn't there, doesn't end it.
    User().NowTeamId = 99;
    for (int frame = 0; frame < 50; ++frame) Loop::Step(0.02);
    User().NowTeamId = 2;
    auto& [sequenceId, monster] = *User().UserMonsters.begin();
    User().UserMosterTeams[1] = {{3, sequenceId}};
    std::string leader = Format("{0}-{1}_Kivo_Prefab(Clone)", monster->MonsterId, monster->OccupationId);
    Step([&] { return AtHome() == std::set{leader}; });

    // The monster stands on the painted isle, and the camera off leaves nothing of either.
    Image seen = Look();
    for (bool shown : {false, true}) {
        manager->SceneMainCamera()->SetEnabled(shown);
        manager->VFXCamera()->SetEnabled(shown);
        Image now = Look();
        EXPECT_EQ(now.At(135, 20).b > 0.2f, shown) << "the sky, also at night";
        EXPECT_EQ(now.rgba == seen.rgba, shown);
    }

    // What other screens showed goes, the team stays.
    for (int i = 0; i < 3; ++i) SceneObject::Create("model", manager->MonsterRoot());
    manager->ClearMonsterModel();
    EXPECT_EQ(manager->MonsterRoot()->ChildCount(), 0);
    EXPECT_EQ(AtHome(), std::set{leader});

    // Effects follow the player's setting while the manager listens.
    for (bool listens : {true, false}) {
        manager->SetEnabled(listens);
        bool before = manager->VFXCamera()->Enabled();
        GameSetting::VFXSwitch =
            before ? GameSetting::SwitchSetting::Close : GameSetting::SwitchSetting::Open;
        EXPECT_EQ(manager->VFXCamera()->Enabled(), listens ? !before : before);
    }

    Ref<SceneObject> second = &SceneObject::Create("second");
    second->Add<MainSceneManager>();
    EXPECT_EQ(MainSceneManager::Instance(), manager);
    EXPECT_FALSE(second);
}
