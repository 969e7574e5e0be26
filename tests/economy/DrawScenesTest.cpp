// The scenes of a draw, without the draw itself.
#include "economy/gacha/FlagScript.h"
#include "economy/gacha/GachaV1_Script.h"
#include "economy/gacha/GachaV2_Script.h"
#include "engine/content/FolderCatalog.h"
#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Texts.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIPointer.h"
#include "engine/ui/UIScreen.h"

// Plays the scenes from the content folder with simulated time and a simulated finger. Content,
// texts, pointer and loop are shared by the whole program, so the destructor has to undo what the
// constructor and the tests set.
class DrawScenes : public testing::Test {
protected:
    DrawScenes() {
        // The path is relative, so the tests must be started from the folder that holds content.
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        Texts::SetSource([](int id) { return std::to_string(id); });
        UIScreen::Set({540, 960});
    }
    ~DrawScenes() override {
        // The scene goes first, before the texts and the content it was made from.
        Loop::Clear();
        UIPointer::Reset();
        Texts::SetSource({});
        Content::Clear();
    }
    template <class T>
    T& Show(const char* scene) {
        SceneObject& shown = SceneObject::Clone(Content::Get<ObjectTemplate>(scene)->Object());
        return *shown.GetInChildren<T>();
    }
    static void Wait(float seconds) {
        // Time passes in steps of a fiftieth of a second, as it would in frames, so that a scene
        // goes through its stages one after another instead of jumping over them.
        for (; seconds > 0; seconds -= 0.02f) Loop::Step(0.02);
    }
    static void Finger(bool down) {
        UIPointer::Feed(
            {.kind = down ? InputKind::PointerDown : InputKind::PointerUp, .position = {270, 480}});
    }
};

TEST_F(DrawScenes, HoldingBreaksTheChainsAndTheBestMonsterSetsThePace) {
    // The highest rank decides, wherever it stands in the list: rank 3 gives rare 2, and no ranks
    // at all count like rank 0. Rarer draws take longer.
    struct {
        std::vector<int> ranks;
        int rare;
        float seconds;  // from the broken chains to the end
    } cases[] = {{{0}, 0, 7.1f}, {{0, 1, 0}, 1, 7.3f}, {{0, 1, 3}, 2, 7.9f}, {{}, 0, 7.1f}};
    for (auto& c : cases) {
        SceneObject& canvas = SceneObject::Create("canvas");
        canvas.Add<UICanvas>();
        SceneObject& shown =
            SceneObject::Clone(Content::Get<ObjectTemplate>("CachaponPlay")->Object(), canvas);
        auto& scene = *shown.GetInChildren<GachaV2_Script>();
        scene.SetRanks(c.ranks);
        EXPECT_EQ(scene.Rare(), c.rare);
        Finger(true);
        Wait(1);
        EXPECT_TRUE(scene.PressGacha());
        Finger(false);
        // One second of holding isn't enough, and the time after letting go doesn't count towards
        // it.
        Wait(3);
        EXPECT_EQ(scene.Stage(), GachaV2_Script::Charging) << "let go too soon";
        Finger(true);
        Wait(1.6f);
        Finger(false);
        EXPECT_EQ(scene.Stage(), GachaV2_Script::Flashover);
        // The end must fall between 0.4 seconds before and 0.2 seconds after the given time.
        Wait(c.seconds - 0.4f);
        EXPECT_LT(scene.Stage(), GachaV2_Script::End);
        Wait(0.6f);
        EXPECT_EQ(scene.Stage(), GachaV2_Script::End);
        // Only one scene may listen to the finger when the next case begins.
        Destroy(canvas);
    }
}

TEST_F(DrawScenes, ItsArtistsHoldTheDrawAndPlayersCant) {
    auto& game = Show<GachaV2_Script>("CachaponPlay");
    // In this scene the call has no effect: time goes on at its normal pace.
    game.PauseGacha();
    Wait(0.1f);
    EXPECT_EQ(Clock::TimeScale(), 1);
    Loop::ClearScene();

    auto& scene = Show<GachaV2_Script>("Gacha");
    Wait(0.1f);
    // Here both calls work. Two seconds pass while the scene stays at Light, and the second call
    // to PauseGacha lets it run on to the end.
    scene.SkipGacha();
    scene.PauseGacha();
    Wait(2);
    EXPECT_EQ(scene.Stage(), GachaV2_Script::Light);
    scene.PauseGacha();
    Wait(2);
    EXPECT_EQ(scene.Stage(), GachaV2_Script::End);
    // Clearing must leave time at its normal pace, or the next scene would start at the pace of
    // this one.
    Loop::Clear();
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(DrawScenes, FlagCutsThroughItsViews) {
    auto& scene = Show<FlagScript>("Gacha_Flag");
    // Down and up come within one step; the two steps after them give the scene time to act on the
    // tap.
    auto tap = [] {
        Finger(true);
        Finger(false);
        Wait(0.04f);
    };
    Wait(0.1f);
    EXPECT_EQ(scene.RecruitValue(), FlagScript::Intro);
    tap();
    EXPECT_EQ(scene.RecruitValue(), FlagScript::Raised);
    // Raised passes into Monster by itself, without a tap.
    Wait(1);
    EXPECT_EQ(scene.RecruitValue(), FlagScript::Monster);
    tap();
    Wait(3);
    EXPECT_EQ(scene.RecruitValue(), FlagScript::Monster) << "a tap doesn't shorten it";
    // About 3.4 seconds after the ignored tap the view has changed of its own accord.
    Wait(0.4f);
    EXPECT_EQ(scene.RecruitValue(), FlagScript::EndLight);
    tap();
    EXPECT_EQ(scene.RecruitValue(), FlagScript::End);
    Wait(5);
    EXPECT_EQ(scene.RecruitValue(), FlagScript::End) << "and there it stays";
    scene.ResetPlay();
    EXPECT_EQ(scene.RecruitValue(), FlagScript::NotStarted);
    // After a reset, a tap leads straight to Raised without waiting for the intro.
    tap();
    EXPECT_EQ(scene.RecruitValue(), FlagScript::Raised);
}

TEST_F(DrawScenes, CircleChargesWhileHeld) {
    auto& scene = Show<GachaV1_Script>("Gacha_Circle");
    Finger(true);
    // The finger stays down to the end of the test. Charging lasts between 3.3 and 3.6 seconds,
    // and the rest runs by itself.
    Wait(3.3f);
    EXPECT_EQ(scene.Stage(), GachaV1_Script::Charging);
    Wait(0.3f);
    EXPECT_EQ(scene.Stage(), GachaV1_Script::Spheres);
    Wait(12);
    EXPECT_EQ(scene.Stage(), GachaV1_Script::End);
}
