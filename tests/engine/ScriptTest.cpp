/*
 * Checks the scripts that play a screen as a person would, with commands to tap, type, drag, wait,
 * expect and print. The fixture shows a page whose button opens a room after a second, and Run
 * steps the loop until the script has ended. A failure comes back as text just as printed lines
 * do, so tests compare plain strings.
 */
#include "engine/ui/Script.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIScreen.h"
#include "engine/ui/UIScrollView.h"
#include "engine/world/Collider.h"
#include "tests/engine/ContentFixture.h"

// Opens a second page a second after it was asked to.
class DoorPage : public Component {
    LOCAL_COMPONENT(DoorPage, Component, field(_door), field(_room), field(_status), action(Open))

public:
    Ref<UIButton> _door;
    Ref<SceneObject> _room;
    Ref<UIText> _status;
    // The delay of a second makes a script wait: right after the tap the room is still hidden.
    void Open() { Repeat(this, &DoorPage::Enter, 1, 0); }
    void Enter() {
        _room->SetActive(true);
        _status->SetText("inside");
    }
};

class Ball : public Component, public PointerClickHandler {
    LOCAL_COMPONENT(Ball, Component)

public:
    int taps = 0;
    void OnPointerClick(PointerEvent&) override { ++taps; }
};

class ScriptTest : public ContentFixture {
protected:
    void SetUp() override {
        ContentFixture::SetUp();
        UIScreen::Set({1080, 1920});
        // Texts do not take the pointer, so a caption or status lying over a control does not stop
        // a tap.
        Write("styles.ui",
              "names click=onClick\nkind panel\n    at=fill\nkind box UIImage\nkind text UIText\n    "
              "raycastTarget=false\n"
              "kind button UIImage UIButton\nkind input UIImage UIInput\n    text textComponent at=fill\n"
              "kind list UIImage UIScrollView\n    group content height=3000\nkind group\n");
        Write("Door.screen", R"(
panel DoorPage
    button _door click=Open
    text _status text=outside
    group _room active=false at=fill
        input name at=top width=400
        list rows width=500 height=500 y=-300 horizontal=false movementType=Clamped
        box wall at=center width=300 height=300
)");
        Open();
        SceneObject& canvas = SceneObject::Create("Canvas");
        canvas.Add<UICanvas>();
        SceneObject::Clone(Content::Get<ObjectTemplate>("Door")->Object(), canvas);
    }
    void TearDown() override {
        // The pointer is reset before the fixture clears away what it may still refer to.
        UIPointer::Reset();
        ContentFixture::TearDown();
    }
    // What the script printed, or how it failed.
    static std::string Run(const std::string& text) {
        std::string printed;
        Task<> script = RunScript(text, "test", [&](const std::string& line) { printed += line; });
        while (!script.Completed()) Loop::Step(0.05);
        try {
            script.Result();
        } catch (const Exception& e) {
            return e.Message();
        }
        return printed;
    }
};

TEST_F(ScriptTest, APersonsStepsWorkAndWaitForWhatComes) {
    EXPECT_EQ(Run("expect _status outside\n"
                  "tap Door/_door          # the room takes a second\n"
                  "tap name\n"
                  "type \"Mika 7\"\n"
                  "expect name \"Mika 7\"\n"
                  "drag rows 0,200\n"
                  "wait 2\n"
                  "print _status\n"),
              "_status \"inside\"\n");
    // Axis 1 is the vertical one and 1 its top, so less than 1 means the drag has moved the
    // content, which is 3000 high in a list of 500.
    EXPECT_LT(Loop::Roots().back()->GetInChildren<UIScrollView>()->NormalizedPosition(1), 1);
}

TEST_F(ScriptTest, ThingsOfTheWorldAreTappedWhereTheyShow) {
    // The failure lists what is shown, and its end tells that the ball is not among it.
    EXPECT_TRUE(Run("tap ball").ends_with("_status \"outside\"\n")) << "not there yet";
    SceneObject::Create("camera").Add<Camera>();
    SceneObject& object = SceneObject::Create("ball");
    object.position = {1, 2, 10};
    // The tap on a thing in the world needs a camera to find its place on the screen and a
    // collider to be hit.
    object.Add<SphereCollider>();
    Ball& ball = object.Add<Ball>();
    EXPECT_EQ(Run("tap ball"), "");
    EXPECT_EQ(ball.taps, 1);
}

TEST_F(ScriptTest, FailuresNameTheLineAndWhatWasThereInstead) {
    // All cases share one page. The one with "wait wall" opens the room for good, so those that
    // need it closed must stand before it.
    struct {
        const char* script;
        const char* message;
    } cases[] = {
        {"wait 0.1\ntap _dor",
         "test:2: nothing shown is called _dor; there is\nCanvas\n  Door(Clone)\n    _door"},
        {"expect _status inside", "test:1: _status shows \"outside\", not \"inside\""},
        {"type hello", "test:1: no text field is selected"},
        {"jump", "test:1: there is no command \"jump\""},
        {"tap", "test:1: \"tap\" needs more words"},
        {"wait gone _door", "test:1: _door is still there: Canvas/Door(Clone)/_door"},
        {"tap _door\nwait wall\ntap _door", "test:3: _door is covered by Canvas/Door(Clone)/_room/wall"},
        {"picture a.png", "test:1: there is no window"},
    };
    for (auto& c : cases)
        EXPECT_TRUE(Run(c.script).starts_with(c.message)) << c.script << " gives " << Run(c.script);
}
