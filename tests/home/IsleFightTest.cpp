// The scuffle on the isle behind the home page, with the game's own models.
#include "data/MonsterKeys.h"
#include "engine/ui/Screen.h"
#include "home/MainMainPage.h"
#include "home/MainSceneManager.h"
#include "monsters/MonsterSystem.h"
#include "tests/app/PanelsFixture.h"

namespace {

// The partner shoots twice a second, guests strike once from near by.
class IsleFight : public PanelsTest {
protected:
    void FillMore() override {
        Fill("skill", {"SkillId", "SkillLevel", "AttackDistance", "HitEffectName"},
             {{11, 1, 3.2f, "Hit_Crumbs"}});
        sql.ExecuteReader("UPDATE occupationbase SET MS = 0.05", {});
        sql.ExecuteReader("UPDATE occupationbase SET AttackId = 11, [AS] = 2 WHERE Id = 111101", {});
    }
    void SetUp() override {
        PanelsTest::SetUp();
        scene = SceneObject::Create("scene").Add<MainSceneManager>();
        scene->InItManager(SceneObject::Create("camera").Add<Camera>(), SceneObject::Create("root"));
        User().UserNameEdit = 1;
        User().SetGameStage(7);  // no lesson covers the page
        Await(System<MonsterSystem>().SendGetMonsterListPacket({}, false));
        for (int wild : {12001, 12002})  // so that none has to be loaded in the middle of it all
            Await(ZVAddressable::InstantiateAsync(ModelKey(wild, 120001)));
        ours = Await(scene->CreateMonsterObject(User().UserMonsters.begin()->first, 0));
        guest = Await(scene->CreateEnemyObject());
        ASSERT_TRUE(ours && guest);
    }
    void ComeHome() { Await(Panels().CreateMainPageAsync<MainMainPage>()); }
    // The seconds until something comes true, of at most a minute.
    static float Until(const std::function<bool()>& done) {
        float seconds = 0;
        for (; !done() && seconds < 60; seconds += 0.02f) Loop::Step(0.02);
        EXPECT_LT(seconds, 60);
        return seconds;
    }
    float Apart() { return (ours->Holder().position - guest->Holder().position).Length(); }

    Ref<MainSceneManager> scene;
    Ref<MainSceneBattle> ours, guest;
};

}  // namespace

TEST_F(IsleFight, AGuestFallsAfterFiveBlowsAndTheNextOneComes) {
    float apart = Apart();
    for (int frame = 0; frame < 100; ++frame) Loop::Step(0.02);
    EXPECT_EQ(Apart(), apart) << "nobody is there to see them";

    ComeHome();
    int fallen = 0;
    guest->Die.Add([&] { ++fallen; });
    Until([&] { return fallen > 0; });
    for (int blow = 0; blow < 9; ++blow) guest->Injured(), ours->Injured();
    EXPECT_EQ(fallen, 1);
    EXPECT_EQ(ours->Hp(), 5) << "those who live here don't mind";
    Ref<MainSceneBattle> first = guest;
    EXPECT_NEAR(Until([&] { return !scene->Enemys().empty() && scene->Enemys()[0] != first; }), 1, 0.2f);
    EXPECT_NEAR(Until([&] { return !first; }), 2, 0.2f) << "it fades";
}

// As in battles: how far it strikes, how often, and what is seen of it.
TEST_F(IsleFight, EachStrikesInItsOwnWay) {
    EXPECT_EQ(ours->AttackInterval(), 0.5f);
    EXPECT_EQ(ours->HitEffectName, "Hit_Crumbs");
    EXPECT_EQ(guest->AttackInterval(), 1);
    EXPECT_EQ(guest->MoveSpeed(), 3.75f);
    ComeHome();
    Vec3 place = ours->Holder().position;
    Until([&] { return guest->Hp() < 5; });
    EXPECT_EQ(ours->Holder().position, place) << "who shoots needs not go there";
    Until([&] { return guest->Reaches(*ours); });
}

TEST_F(IsleFight, OnlyWhomThePlayerHasLivesHere) {
    EXPECT_FALSE(Await(scene->CreateMonsterObject(999, 0)));
    EXPECT_EQ(scene->Players().size(), 1u);
}

// Authors of the scene say what a tap does.
TEST_F(IsleFight, ThingsInTheSceneCanBeTapped) {
    Destroy(scene->Holder());
    auto authored = BuildScreen(R"(group MainSceneManager TouchMiner1=miner
    group miner class=ZVTouch onClick=OnMinerClick(90101))",
                                "test", "test");
    scene = SceneObject::Clone(authored->Object()).Get<MainSceneManager>();
    int tapped = 0;
    scene->MinerClick.Add([&](MiningEventArgs miner) { tapped = miner.MiningId; });
    scene->TouchMiner1->onClick();
    EXPECT_EQ(tapped, 90101);
}
