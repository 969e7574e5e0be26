// The whole engine at once, as the client runs it: a scene file, driven by a script, drawn without a display.
#include <gtest/gtest.h>

#include "engine/content/FolderCatalog.h"
#include "engine/content/ReadFile.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Window.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Script.h"
#include "engine/ui/UIScreen.h"
#include "engine/ui/UIScrollView.h"
#include "engine/world/Camera.h"
#include "engine/world/ParticleEffect.h"

class SampleWorld : public testing::Test {
protected:
    void SetUp() override {
        // The clock starts at 0 under the test's control, and TearDown gives it back so that later
        // tests find it as it was.
        Clock::TakeOver(0);
        // An error that the engine reports fails the test even where no expectation looks for it.
        SetErrorSink([](const std::string& message) { ADD_FAILURE() << message; });
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        UIScreen::Attach(window.get());
    }
    void TearDown() override {
        Loop::Clear();
        Content::Clear();
        UIScreen::Attach(nullptr);
        Clock::GiveBack();
        SetErrorSink({});
    }
    // Looks through the active roots in order and returns the first match, or an empty reference,
    // which a caller has to check before using it.
    static Ref<SceneObject> Find(const char* name) {
        for (auto& root : Loop::Roots())
            if (root->IsActive())
                if (auto found = root->FindNamed(name)) return found;
        return {};
    }
    std::unique_ptr<Window> window = Window::Open({.width = 270, .height = 480, .headless = true});
};

TEST_F(SampleWorld, WalksBurnsAndScrolls) {
    std::string folder = testing::TempDir();
    std::string text = Replace(ReadFile("tests/framework/SampleWorld.script"), "build/", folder);
    Task<> script = RunScript(text, "SampleWorld.script");
    // The starting values lie outside what is expected. If neither object were ever found, first
    // would stay 9 and farthest -9, and both of their checks would fail.
    float nearest = 9, first = 9, farthest = -9, lowest = 480;  // the last in pixels
    while (!script.Completed()) {
        Loop::Step(0.02);
        auto walker = Find("stroller"), rock = Find("boulder");
        // A frame in which either object can't be found is not measured.
        if (!walker || !rock) continue;
        nearest = std::min(nearest, Distance(walker->WorldPosition(), rock->WorldPosition()));
        lowest = std::min(lowest, Camera::Main()->WorldToScreen(walker->WorldPosition()).y);
        first = std::min(first, walker->WorldPosition().x);
        farthest = std::max(farthest, walker->WorldPosition().x);
    }
    // Throws what ended the script early, so that a broken script isn't taken for a finished one.
    script.Result();
    EXPECT_GT(nearest, 0.55f) << "it walks through the rock";
    // 240 is half the window's height of 480.
    EXPECT_GT(lowest, 240) << "it walks behind the list";
    EXPECT_LT(first, -2) << "it begins elsewhere";
    EXPECT_GT(farthest, 1) << "it doesn't get past the rock";
    EXPECT_TRUE(Find("fire")->Get<ParticleEffect>()->Playing());
    EXPECT_LT(Find("list")->Get<UIScrollView>()->NormalizedPosition(1), 0.9f);

    Image before = Image::Decode(ReadFile(folder + "SampleWorld_1.png"));
    Image after = Image::Decode(ReadFile(folder + "SampleWorld_2.png"));
    EXPECT_EQ(before.width, 270);
    // Both pictures come from the same run, so equal pixels would mean that nothing visible had
    // changed between them.
    EXPECT_NE(before.rgba, after.rgba);
}
