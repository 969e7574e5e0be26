// The battle that tells how it all began, on its own stage and with its own fighters, from cover to end.
#include "engine/content/FolderCatalog.h"
#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Texts.h"
#include "engine/ui/UIPointer.h"
#include "engine/ui/UIScreen.h"
#include "story/scene_scripts/OpenBattlePlay.h"

using Status = StoryScript::Status;

// Plays the whole story in a scene without a window, stepping time by hand. The parameter is the
// length of a frame, and only TEST_P tests may ask for it; those made with TEST_F run at the 30
// frames a second that Until falls back on.
class StoryBattle : public testing::TestWithParam<float> {
protected:
    StoryBattle() {
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        // Each text is its own number, so the story can be told without the game's text tables.
        Texts::SetSource([](int id) { return std::to_string(id); });
        UIScreen::Set({540, 960});
        SceneObject& stage = SceneObject::Clone(Content::Get<ObjectTemplate>("Story_Battle")->Object());
        play = stage.GetInChildren<OpenBattlePlay>();
        story = stage.GetInChildren<StoryScript>();
    }
    ~StoryBattle() override {
        // Scene, pointer, texts and content are shared by the whole process, so what is left here
        // would reach the next test.
        Loop::Clear();
        UIPointer::Reset();
        Texts::SetSource({});
        Content::Clear();
    }
    // Steps frames of that many seconds until something is true; taps now and then when asked to.
    bool Until(const std::function<bool()>& done, float seconds, bool taps = false, float frame = 1 / 30.0f) {
        // Time is counted in steps of the story, not by the wall clock. The condition is tried
        // before each step and once more after the last, so what the last step brings about still
        // counts.
        for (float time = 0, tap = 0; time < seconds; time += frame, tap += frame) {
            if (done()) return true;
            if (taps && tap > 0.5f) {
                // Down and up go in before the same step, so one frame sees a whole tap.
                UIPointer::Feed({.kind = InputKind::PointerDown, .position = {270, 500}});
                UIPointer::Feed({.kind = InputKind::PointerUp, .position = {270, 500}});
                tap = 0;
            }
            Loop::Step(frame);
        }
        return done();
    }
    Ref<OpenBattlePlay> play;
    Ref<StoryScript> story;
};

// Slow machines see the same story as quick ones.
INSTANTIATE_TEST_SUITE_P(Frames, StoryBattle, testing::Values(1 / 60.0f, 0.1f));

TEST_P(StoryBattle, IsToldToItsEnd) {
    float frame = GetParam();
    // The status is captured by value, because the returned condition outlives the call that made
    // it.
    auto in = [&](Status status) { return [&, status] { return story->GameStatus == status; }; };
    Loop::Step(frame);
    ASSERT_EQ(story->Ours().fighters.size(), 14u);
    ASSERT_EQ(story->Theirs().fighters.size(), 9u);
    ASSERT_TRUE(Until(in(Status::Dialogue), 5, false, frame)) << "the king enters";
    EXPECT_EQ(story->Line(), 0);
    // The king stands last in his team. This is a reference into the list, so it holds only while
    // no fighter is added or removed.
    const StoryFighter& king = story->Theirs().fighters.back();

    // Each fight halts when the king is down to this share of his life, or when the other side has
    // none left. With 1000 points he would stop at 500 or less, then at 250 or less.
    for (auto [line, life] : {std::pair(4, 0.5f), {6, 0.25f}}) {
        ASSERT_TRUE(Until(in(Status::Battle), 15, true, frame));
        EXPECT_EQ(story->Line(), line);
        ASSERT_TRUE(Until(in(Status::Dialogue), 180, false, frame)) << "the fight never ends";
        EXPECT_EQ(story->Line(), line);
        EXPECT_TRUE(king.hp <= king.hpMax * life || story->Ours().teamLife == 0);
    }
    ASSERT_TRUE(Until(in(Status::Impact), 15, true, frame));
    ASSERT_TRUE(Until(in(Status::Dialogue), 6, false, frame));
    EXPECT_EQ(story->Line(), 9);
    for (const StoryFighter& fighter : story->Ours().fighters) EXPECT_FALSE(fighter.Alive());

    ASSERT_TRUE(Until([&] { return story->Line() == 10; }, 5, true, frame));
    // A wait that fails uses up all its time, so taps are tried for four whole seconds here. The
    // next wait taps no more and gives the line three seconds to turn alone.
    EXPECT_FALSE(Until([&] { return story->Line() > 10; }, 4, true, frame)) << "he falls asleep by himself";
    EXPECT_TRUE(Until([&] { return story->Line() == 11; }, 3, false, frame));
    ASSERT_TRUE(Until([&] { return story->Line() == 12; }, 5, true, frame));
    EXPECT_LT(UICanvas::InOrder().back()->Order(), 0) << "a message has to be seen over the closing picture";
    ASSERT_TRUE(Until([&] { return !play->IsActive(); }, 60, true, frame)) << "the last line";
    EXPECT_EQ(story->GameStatus, Status::None);
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(StoryBattle, TheKingBeginsWithHisFirstBlowAndTheSkyHasALightOfItsOwn) {
    SceneObject& floor = *play->Holder().FindNamed("floor");
    for (int i = 0; i < 117; ++i) SceneObject::Create("piece", floor).Add<ModelRenderer>();
    std::string blow;
    // Remembers the first of the two effects to show among the king's, and only during battle.
    // Until asks before each step, so an effect that lasts a single frame is still noticed.
    auto strikes = [&] {
        if (story->GameStatus != Status::Battle) return false;
        story->Theirs().fighters.back().useVFXBox->Visit([&](SceneObject& effect) {
            for (const char* name : {"Hit_Crumbs", "Fx_HitHeavy"})
                if (blow.empty() && effect.Name().starts_with(name)) blow = name;
        });
        return !blow.empty();
    };
    ASSERT_TRUE(Until([&] { return story->GameStatus == Status::Battle; }, 15, true));
    ASSERT_TRUE(Until(strikes, 60));
    EXPECT_EQ(blow, "Hit_Crumbs");
    auto colour = [](const Ref<ModelRenderer>& piece) { return piece->OwnMaterial().Value("_Main_Color"); };
    auto pieces = floor.GetAll<ModelRenderer>();
    EXPECT_EQ(colour(pieces.front()), Color(1, 1, 1, 1));
    EXPECT_EQ(colour(pieces.back()), Color(1, 117 / 255.0f, 188 / 255.0f, 1));
}

TEST_F(StoryBattle, TapsTooSoonOrOnTheSpeedControlTurnNoLine) {
    ASSERT_TRUE(Until([&] { return story->GameStatus == Status::Dialogue; }, 5));
    ASSERT_TRUE(Until([&] { return story->Line() == 1; }, 5, true));
    // The first tap falls just after half a second, which is too soon for a line that has only
    // begun.
    EXPECT_FALSE(Until([&] { return story->Line() > 1; }, 1, true));
    // Lets the time in which taps don't count run out, so that the next check is about the place
    // of the tap alone.
    Until([] { return false; }, 1);
    for (auto kind : {InputKind::PointerDown, InputKind::PointerUp})
        UIPointer::Feed({.kind = kind, .position = {501, 921}});
    EXPECT_FALSE(Until([&] { return story->Line() > 1; }, 0.3f));
}

// The machine takes half a second for each frame, of which the story sees a tenth.
TEST_F(StoryBattle, TapsCountInTimeWhereFramesTakeLong) {
    ASSERT_TRUE(Until([&] { return story->Line() == 1; }, 9, true));
    Clock::TakeOver(Clock::CalendarTicks());
    // Three frames take 1.5 seconds by the clock but 0.3 of the story. With the first tap half a
    // second later, the story has seen about 0.8 seconds of this line and the clock about 2.
    for (int frame = 0; frame < 3; ++frame) {
        Clock::Advance(0.4);
        Loop::Step(0.1);
    }
    EXPECT_TRUE(Until([&] { return story->Line() == 2; }, 0.7f, true));
    // Nothing after the takeover can leave the test early, as the check above is an EXPECT, so the
    // clock is handed back even when it fails.
    Clock::GiveBack();
}
