// From one page to the next, by way of the loading page.
#include "engine/core/Patience.h"
#include "shell/LoaingMainPage.h"
#include "tests/app/PanelsFixture.h"

class SceneChange : public PanelsTest {
protected:
    void SetUp() override {
        PanelsTest::SetUp();
        // Both are still needed after the change of scene, so they must not go away with the old
        // one.
        application->Holder().KeepAcrossScenes();
        Panels().Holder().KeepAcrossScenes();
        auto& canvas = SceneObject::Clone(Panels().CanvasClone(), application->Holder());
        canvas.SetActive(true);
        canvas.Get<UICanvas>()->SetOrder(60);
        mask = &SceneObject::Create("mask", canvas);
        UIRect::Ensure(*mask).SetSizeDelta(UIScreen::Size());
        mask->Add<UIImage>().raycastTarget = true;
        mask->SetActive(false);
        // Puts the mask into the application through its field description, by name. If the field
        // doesn't take it, the set-up stops here.
        const Field* field = application->Type().FindField("_loadSafeMaskCanvas");
        ASSERT_TRUE(field->type->refer(field->at(application.Get()), *mask));
    }
    // The mask is as large as the screen, so a hit in the middle tells whether it is in the way.
    bool TakesTaps() const { return UICanvas::Hit(UIScreen::Size() / 2) != mask; }

    Ref<SceneObject> mask;
};

TEST_F(SceneChange, ThePageBeforeTakesNoMoreTaps) {
    Open<MessageTextPop>();
    ASSERT_TRUE(TakesTaps());
    application->GameApplication::LoadingScene("006_Story", true, false);
    application->TriggerLoadSafeMask();  // somebody who knows of no change
    // The mask must hold in every frame until the loading page is there, not just at the end. The
    // patience keeps a change that never comes from hanging the test.
    for (Patience patience(10'000); !Panels().MainPage().As<LoaingMainPage>();) {
        ASSERT_FALSE(TakesTaps());
        ASSERT_FALSE(patience.Over());
        Loop::Step(0.1);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // Gives the mask one more frame to go away after the page has appeared.
    Loop::Step(0.01);
    EXPECT_TRUE(TakesTaps()) << "the loading page goes on at a touch";
}
