// Scripts of models and test scenes, on the scenes that show them.
#include "engine/content/FolderCatalog.h"
#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UIScreen.h"
#include "story/scene_scripts/ModelScripts.h"
#include "story/scene_scripts/TestTools.h"

class SceneScripts : public testing::Test {
protected:
    SceneScripts() {
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        UIScreen::Set({540, 960});
    }
    // The loop, the pointer and the content are shared by the whole process, so each test empties
    // them for the next one.
    ~SceneScripts() override {
        Loop::Clear();
        UIPointer::Reset();
        Content::Clear();
    }
    // Clones the scene's template and runs one frame before handing out the script. T must be
    // somewhere in the scene, since the result is dereferenced unchecked. The clone stays in
    // "shown" for looking up other objects by name.
    template <class T>
    T& Show(const char* scene) {
        shown = &SceneObject::Clone(Content::Get<ObjectTemplate>(scene)->Object());
        Loop::Step(0.01);
        return *shown->GetInChildren<T>();
    }
    // Down and up each get a frame of their own, so scripts see the key held before it is
    // released.
    static void Press(std::string key) {
        UIPointer::Feed({.kind = InputKind::KeyDown, .text = key});
        Loop::Step(0.01);
        UIPointer::Feed({.kind = InputKind::KeyUp, .text = key});
        Loop::Step(0.01);
    }
    static void Steps(int frames, float seconds) {
        for (int i = 0; i < frames; ++i) Loop::Step(seconds);
    }
    Ref<SceneObject> shown;
};

TEST_F(SceneScripts, SmallModelsWalkWithSmallSteps) {
    // The number in the model's name decides the speed. A name without one gives 0, and so does a
    // numbered model that doesn't blend.
    struct {
        const char* name;
        bool blends;
        float speed;
    } cases[] = {
        {"11201-7_Wolf_A", true, 0.5f},  {"11101-7_Wolf_A", true, 0.75f},
        {"11301-7_Wolf_A", true, 0.33f}, {"Wolf", true, 0},
        {"11201-7_Wolf_A", false, 0},
    };
    for (auto& c : cases) {
        SceneObject& model = SceneObject::Create(c.name);
        auto& animator = model.Add<Animator>();
        // Set before AnimatorSetting is added, so the script finds the flag when it starts.
        animator.SetBool("isBlend", c.blends);
        model.Add<AnimatorSetting>();
        Loop::Step(0.01);
        EXPECT_EQ(animator.GetFloat("MoveBlend"), c.speed) << c.name;
    }
}

TEST_F(SceneScripts, PicturesPassToAndFro) {
    SceneObject& picture = SceneObject::Create("picture");
    picture.Add<UIRawImage>();
    auto& script = picture.Add<ScrollingRangeUV>();
    Steps(10, 0.1f);
    EXPECT_NEAR(script.Offset().x, 0.5f, 0.01f);
    // One second moved the picture by 0.5. Two more would take it to 1.5 if it went straight on;
    // being at 0.5 again means it turned at about 1.
    Steps(20, 0.1f);
    EXPECT_NEAR(script.Offset().x, 0.5f, 0.06f) << "on its way back";
}

TEST_F(SceneScripts, LightsTurnOnceAndRest) {
    SceneObject& carrier = SceneObject::Create("lights");
    SceneObject& light = SceneObject::Create("light", carrier);
    carrier.Add<RotationScript>().RotateValue = 7;
    Steps(100, 0.01f);
    // The angle is read from the child, not from the carrier that holds the script.
    EXPECT_NEAR(light.rotation.ToEuler().y, 357, 0.1f);
}

TEST_F(SceneScripts, FighterStrikesOnceAtATime) {
    auto& fighter = Show<Play_Ver1>("Test_Fighter");
    auto place = shown->FindNamed("Play");
    // The animator arrives some time after the scene. The loop gives it up to 2000 rounds of 5
    // milliseconds, about ten seconds of real time, and goes on as soon as it is there.
    for (int i = 0; i < 2000 && !place->GetInChildren<Animator>(); ++i) {
        Loop::Step(0.01);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    auto click = [] {
        for (auto kind : {InputKind::PointerDown, InputKind::PointerUp})
            UIPointer::Feed({.kind = kind, .button = 1, .position = {270, 500}});
        Loop::Step(0.02);
    };
    click();
    EXPECT_TRUE(fighter.AtkMode());
    // 45 frames of 0.02 seconds, so the strike must be over after about 0.9 seconds.
    Steps(45, 0.02f);
    EXPECT_FALSE(fighter.AtkMode());
}

TEST_F(SceneScripts, RoleComesBackAsItWas) {
    auto& script = Show<RoleScript>("Test_Role");
    // Taken before the change, so that any effect left under the script shows up as an extra child
    // at the end.
    int before = script.Holder().ChildCount();
    auto role = shown->FindNamed("Role"), other = shown->FindNamed("MorphRole");
    EXPECT_TRUE(role->IsActive() && !other->IsActive());
    Press("space");
    // The other role stands there after 1.5 seconds, and three seconds later the first one is back
    // without another key.
    Steps(15, 0.1f);
    EXPECT_TRUE(!role->IsActive() && other->IsActive());
    Steps(30, 0.1f);
    EXPECT_TRUE(role->IsActive() && !other->IsActive());
    EXPECT_EQ(script.Holder().ChildCount(), before) << "its effects are gone";
}

TEST_F(SceneScripts, ShakesFiveTimesAndRests) {
    auto& script = Show<Demo_Shake_Ver3_1>("Test_Shake");
    auto object = shown->FindNamed("Shake_Object");
    script.Shake_Camera();
    Steps(5, 0.01f);
    // Caught in mid-shake after 0.05 seconds; without this an object that never moved would pass
    // the last check.
    EXPECT_LT(object->position.y, -0.1f);
    Steps(100, 0.01f);
    EXPECT_EQ(script.Rounds(), 5);
    // The comparison is exact, so the object must be put back at its origin and not merely come to
    // rest near it.
    EXPECT_EQ(object->position, Vec3());
}

TEST_F(SceneScripts, KeyLeadsFromOneObjectToTheNext) {
    auto& script = Show<SwitchObjectScript>("Test_Switch");
    // Starts from object 0, and the fourth press wraps from 3 back to 0.
    for (int next : {1, 2, 3, 0}) {
        Press("space");
        EXPECT_EQ(script.ObjectValue, next);
        // Looks at all four children, so an object that stays on after its turn is noticed too.
        for (int i = 0; i < 4; ++i) EXPECT_EQ(script.Holder().Child(i).ActiveSelf(), i == next);
    }
}
