/*
 * Input is fed to the controls as the platform would send it, and the tests compare what the
 * handlers write into one shared log. Reading the log empties it, so each expectation covers what
 * has happened since the one before, and the order of the calls matters. Places are given from the
 * middle of the canvas with y upwards. The scroll and input tests build on the same fixture and
 * add a view or a text field of known size, from which the expected numbers follow.
 */
#include "engine/core/Text.h"
#include "engine/platform/Clipboard.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIScrollView.h"
#include "engine/world/Collider.h"
#include "tests/engine/UIFixture.h"

// Shared by the Recorder and by the handlers that tests add, so that the order between different
// objects can be seen too.
static std::string g_log;

// Writes down every event it gets.
class Recorder : public Component,
                 public PointerEnterHandler,
                 public PointerExitHandler,
                 public PointerDownHandler,
                 public PointerUpHandler,
                 public PointerClickHandler,
                 public PotentialDragHandler,
                 public BeginDragHandler,
                 public DragHandler,
                 public EndDragHandler {
    LOCAL_COMPONENT(Recorder, Component)

public:
    void OnPointerEnter(PointerEvent&) override { g_log += "enter "; }
    void OnPointerExit(PointerEvent&) override { g_log += "exit "; }
    void OnPointerDown(PointerEvent&) override { g_log += "down "; }
    void OnPointerUp(PointerEvent&) override { g_log += "up "; }
    void OnPointerClick(PointerEvent& e) override {
        // Writes the number of the button and then the count, so "click0x2" is the second quick
        // click with button 0.
        g_log += "click" + std::to_string(int(e.button)) + "x" + std::to_string(e.clickCount) + " ";
    }
    void OnPotentialDrag(PointerEvent&) override { g_log += "potential "; }
    void OnBeginDrag(PointerEvent&) override { g_log += "begin "; }
    void OnDrag(PointerEvent& e) override { g_log += "drag" + std::to_string(int(e.delta.x)) + " "; }
    void OnEndDrag(PointerEvent&) override { g_log += "end "; }

protected:
    // Logged as well, to show whether an object has started before its first event reaches it.
    void OnStart() override { g_log += "start "; }
};

class UIControlsTest : public UIFixture {
protected:
    void SetUp() override {
        UIFixture::SetUp();
        g_log.clear();
    }
    // Hands the log over and leaves it empty. A call whose result is dropped is a way to skip
    // events.
    static std::string Log() { return std::exchange(g_log, ""); }
};

TEST_F(UIControlsTest, EventsComeInTheirOrder) {
    Control<Recorder>(*canvas, {0, 0}, {200, 200});
    Tap({10, 10});
    EXPECT_EQ(Log(), "start enter down potential up click0x1 ") << "what is tapped has begun";
    // The pointer has not left, so there is no second "enter".
    Tap({10, 10}, 1);
    EXPECT_EQ(Log(), "down potential up click1x1 ");
    // A second's pause ends the series of clicks, and the next tap counts as the first again.
    Frame(1);
    Tap({10, 10});
    Tap({10, 10});
    EXPECT_EQ(Log(), "down potential up click0x1 down potential up click0x2 ");
    Drag({0, 0}, {40, 0}, 2);
    // The press follows the two taps closely and so counts as the third. The click still comes,
    // since the pointer is let go over the same object, and the end of the drag is told after it.
    EXPECT_EQ(Log(), "down potential begin drag20 drag20 up click0x3 end ");
    Send(InputKind::PointerDown, {0, 0});
    Send(InputKind::PointerMove, {500, 0});
    Log();
    Send(InputKind::PointerUp, {500, 0});
    // The drag still ends at the object where it began, though the pointer is no longer over it.
    EXPECT_EQ(Log(), "up end ") << "let go outside: no click";
}

TEST_F(UIControlsTest, TheFrontMostWidgetIsHit) {
    UIRect& back = Box(*canvas, {0, 0}, {400, 400}, "back");
    back.Holder().Add<UIImage>();
    UIRect& front = Box(*canvas, {0, 0}, {100, 100}, "front");
    auto& image = front.Holder().Add<UIImage>();
    auto hit = [](Vec2 at) {
        auto object = UICanvas::Hit(Pixel(at));
        return object ? object->Name() : "";
    };
    EXPECT_EQ(hit({0, 0}), "front");
    EXPECT_EQ(hit({60, 0}), "back");
    EXPECT_EQ(hit({300, 0}), "");
    // Turned by 45 degrees, the square reaches about 71 along the axis instead of 50, so the hit
    // test has to work in the widget's own space.
    front.Holder().rotation = Quat::Euler({0, 0, 45});
    EXPECT_EQ(hit({60, 0}), "front") << "turned";
    image.raycastTarget = false;
    EXPECT_EQ(hit({0, 0}), "back");
    image.raycastTarget = true;

    auto& layer = SceneObject::Create("Layer");
    // Made later than the first canvas, yet behind it: the order counts more than the time of
    // making.
    layer.Add<UICanvas>().SetOrder(-1);
    Box(layer, {0, 0}, {900, 900}, "behind").Holder().Add<UIImage>();
    EXPECT_EQ(hit({0, 0}), "front");
    layer.Get<UICanvas>()->SetOrder(5);
    EXPECT_EQ(hit({0, 0}), "behind");
    auto& group = layer.Add<UICanvasGroup>();
    // The group takes its whole layer out of the hit test, which also keeps it out of the checks
    // below.
    group.blocksRaycasts = false;
    EXPECT_EQ(hit({0, 0}), "front");

    back.Holder().Add<UIMask>();
    // The child reaches from 100 to 300, but its masked parent ends at 200. So 180 hits it, and
    // 250 hits nothing.
    Box(back.Holder(), {200, 0}, {200, 50}, "clipped").Holder().Add<UIImage>();
    EXPECT_EQ(hit({180, 0}), "clipped");
    EXPECT_EQ(hit({250, 0}), "");
}

TEST_F(UIControlsTest, AFingerRightBesideAControlMeansIt) {
    Box(*canvas, {0, 0}, {600, 400}, "sheet").Holder().Add<UIImage>();
    Control<UIButton>(*canvas, {-60, 0}, {100, 100}, "left");
    auto& right = Control<UIButton>(*canvas, {60, 0}, {100, 100}, "right");
    // There is no check for null, as each point asked for lies on the sheet.
    auto hit = [](Vec2 at) { return UICanvas::Hit(Pixel(at))->Name(); };
    // The buttons end at -10 and 10. This point is 7 away from the left one and 13 from the right,
    // so the nearer one gets it. At 0 both are equally far, and neither does.
    EXPECT_EQ(hit({-3, 0}), "left");
    EXPECT_EQ(hit({0, 0}), "sheet") << "between two of them";
    EXPECT_EQ(hit({3, 0}), "right");
    EXPECT_EQ(hit({60, 58}), "right");
    EXPECT_EQ(hit({60, 80}), "sheet");
    right.SetInteractable(false);
    // A disabled button loses the margin around it but still covers its own area.
    EXPECT_EQ(hit({60, 58}), "sheet");
    EXPECT_EQ(hit({14, 0}), "right") << "where it can't be pressed, nothing else is";
    Box(*canvas, {0, 0}, {600, 400}, "popup").Holder().Add<UIImage>();
    // The margin reaches over what lies behind the button, not over something in front.
    EXPECT_EQ(hit({-3, 0}), "popup");
}

TEST_F(UIControlsTest, TheWorldGetsWhatNoWidgetTakes) {
    auto& chest = SceneObject::Create("chest");
    chest.Add<Recorder>();
    chest.Add<SphereCollider>().radius = 50;
    chest.position = {0, 0, 100};
    SceneObject::Create("camera").Add<Camera>();
    Control<UIButton>(*canvas, {0, 0}, {100, 100});
    // Beside the button, which ends at 50, so the ray goes on into the world and finds the
    // collider.
    Tap({300, 0});
    EXPECT_EQ(Log(), "start enter down potential up click0x1 ");
    EXPECT_FALSE(UIPointer::OverUI());
    Tap({0, 0});
    // The button takes this tap, and all that the chest hears is that the pointer has left.
    EXPECT_EQ(Log(), "exit ");
    EXPECT_TRUE(UIPointer::OverUI());
}

// The second of two quick taps was meant for what the first one hit.
TEST_F(UIControlsTest, WhatHasJustComeUnderTheFingerTakesNoTap) {
    // Three ways in which another button gets under the finger after the first tap: on top, as a
    // replacement, or by moving in a moment later.
    struct {
        const char* what;
        std::function<void(UIButton& first, UIButton& other)> then;  // when the first one is tapped
    } cases[] = {
        {"opened over it", [](auto&, auto& other) { other.SetActive(true); }},
        {"in its place", [](auto& first, auto& other) { first.SetActive(false), other.SetActive(true); }},
        {"moved there",
         [](auto& first, auto& other) {
             UIRect::Ensure(other.Holder()).SetAnchoredPosition({0, 500});
             other.SetActive(true);
             // The routine runs on after this lambda is gone, so the button is passed as a
             // parameter, which the coroutine keeps, and not captured.
             first.StartRoutine([](Ref<UIButton> moves) -> Routine {
                 co_await WaitRealSeconds(0.05f);
                 UIRect::Ensure(moves->Holder()).SetAnchoredPosition({0, 0});
             }(other));
         }},
    };
    for (auto& c : cases) {
        auto& first = Control<UIButton>(*canvas, {0, 0}, {200, 100});
        auto& other = Control<UIButton>(*canvas, {0, 0}, {200, 100});
        other.SetActive(false);
        // The first button must have been in view for a while, or its own tap would be refused as
        // well.
        Frame(), Frame(0.4);
        first.onClick.Add([&] { g_log += "first ", c.then(first, other); });
        other.onClick.Add([&] { g_log += "other ", Destroy(other.Holder()); });
        Tap({0, 0});
        Frame(0.05);
        Tap({10, 5});
        Frame(0.1);
        Tap({10, 5});
        // Two further taps came shortly after the change. They must reach neither the new button
        // nor the first one behind it.
        EXPECT_EQ(Log(), "first ") << c.what;
        // By now the other button has been under the finger long enough to be meant.
        Frame(0.3);
        Tap({10, 5});
        EXPECT_EQ(Log(), "other ") << c.what << ", and was seen there";
        // The tap before removed the other button and so brought the first one back, which is a
        // change again. Where the first was replaced it is hidden, and there is nothing to tap.
        if (first.IsActive()) Tap({10, 5});
        EXPECT_EQ(Log(), "") << c.what << ", and uncovered the first one";
        Destroy(first.Holder());
    }
}

TEST_F(UIControlsTest, QuickTapsGoOnWhereNothingHasChanged) {
    auto& button = Control<UIButton>(*canvas, {0, 0}, {80, 80});
    auto& beside = Control<UIButton>(*canvas, {80, 0}, {80, 80});
    auto& elsewhere = Control<UIButton>(*canvas, {0, 400}, {80, 80});
    auto& mask = Box(*canvas, {0, 0}, {1080, 1920}).Holder();
    mask.Add<UIImage>();
    mask.SetActive(false);
    button.onClick.Add([] { g_log += "1"; });
    beside.onClick.Add([] { g_log += "2"; });
    elsewhere.onClick.Add([] { g_log += "3"; });
    // The points lie 20 apart on either side of the common edge at 40. Going from one button to
    // its neighbour is no change of the screen, so all six taps count.
    for (int i = 0; i < 3; ++i) Tap({30, 0}), Tap({50, 0});
    EXPECT_EQ(Log(), "121212");
    Tap({0, 0});
    // The mask swallows the second and the fourth of these five taps. Once it is gone, the button
    // below takes a tap without a wait, which leaves "1", "1" and "3".
    mask.SetActive(true);  // an answer is awaited
    Tap({0, 0});
    Frame(2);
    mask.SetActive(false);
    Tap({0, 0});
    mask.SetActive(true);
    Tap({0, 400});
    mask.SetActive(false);
    Tap({0, 400});
    EXPECT_EQ(Log(), "113");
}

TEST_F(UIControlsTest, WhatGoesBesideAButtonLeavesItItsTap) {
    auto& button = Control<UIButton>(*canvas, {0, 0}, {80, 80});
    auto& stroller = Control<UIButton>(*canvas, {80, 0}, {80, 80});
    button.onClick.Add([] { g_log += "1"; });
    Send(InputKind::PointerMove, {50, 0});
    Send(InputKind::PointerMove, {30, 0});
    Frame();
    // The finger rests 10 from the edge of the button that disappears. A change so close by must
    // not count as one under the finger.
    stroller.SetActive(false);
    Tap({30, 0});
    EXPECT_EQ(Log(), "1");
}

TEST_F(UIControlsTest, PointerStatesLastAFrame) {
    Send(InputKind::PointerDown, {5, 5});
    EXPECT_TRUE(UIPointer::Pressed() && UIPointer::Held());
    EXPECT_EQ(UIPointer::Position(), Pixel({5, 5}));
    // Pressed holds for the frame of the press alone, Held until the pointer is let go.
    Frame();
    EXPECT_TRUE(!UIPointer::Pressed() && UIPointer::Held());
    Send(InputKind::PointerUp, {5, 5});
    EXPECT_TRUE(UIPointer::Released() && !UIPointer::Held());
    UIPointer::Feed({.kind = InputKind::KeyDown, .text = "tab"});
    Frame();
    EXPECT_TRUE(UIPointer::KeyPressed("tab"));
    // The key may be let go while another window has the focus, and no event would tell. So losing
    // the focus has to release it.
    UIPointer::Feed({.kind = InputKind::FocusLost});
    Frame();
    EXPECT_FALSE(UIPointer::KeyHeld("tab"));
}

TEST_F(UIControlsTest, ButtonsPressOnlyWhenTheyMay) {
    auto& button = Control<UIButton>(*canvas, {0, 0}, {200, 100});
    button.onClick.Add([] { g_log += "click "; });
    Box(button.Holder(), {0, 0}, {50, 50}).Holder().Add<UIImage>();  // a picture on it takes nothing away
    Tap({0, 0});
    Tap({0, 0}, 1);
    EXPECT_EQ(Log(), "click ") << "left button only";
    // A tap also selects the button, and the return key acts on what is selected.
    EXPECT_EQ(UIPointer::Selected(), &button.Holder());
    Key("return");
    EXPECT_EQ(Log(), "click ") << "submit";
    auto& mask = Box(*canvas, {0, 0}, {400, 400}).Holder();
    mask.Add<UIImage>();
    // The button is still selected but now covered. Keys follow the same rule as taps, so neither
    // gets through.
    Key("return");
    EXPECT_EQ(Log(), "") << "below something else it takes no keys";
    mask.SetActive(false);
    button.SetInteractable(false);
    // Gives the change of colour time to finish before the tint is compared.
    Frame(0.2);
    EXPECT_EQ(button.State(), UIState::Disabled);
    EXPECT_EQ(button.targetGraphic->Tint(), button.colors.disabled);
    Tap({0, 0});
    button.SetInteractable(true);
    // The button's own switch is on again, but a group above it that is off is enough to stop it.
    canvas->Add<UICanvasGroup>().SetInteractable(false);
    Tap({0, 0});
    EXPECT_EQ(Log(), "");
    canvas->Get<UICanvasGroup>()->SetInteractable(true);
    Send(InputKind::PointerDown, {0, 0});
    // Hidden in the middle of a press, it gets no proper end of it and would otherwise come back
    // looking pressed.
    button.SetActive(false);
    button.SetActive(true);
    Send(InputKind::PointerUp, {0, 0});
    EXPECT_NE(button.State(), UIState::Pressed) << "hiding ends a press";
}

TEST_F(UIControlsTest, AToggleGroupTellsOffBeforeOn) {
    auto& group = canvas->Add<UIToggleGroup>();
    std::vector<UIToggle*> toggles;
    for (int i = 0; i < 3; ++i) {
        auto& toggle = Control<UIToggle>(*canvas, {float(i) * 100, 0}, {80, 80}, "toggle");
        toggle.SetGroup(group);
        // Logs the toggle, its new value and then the state of all three at that moment. "0on100"
        // means that the first was told it is on, while the others were off.
        toggle.onValueChanged.Add([&toggles, i](bool on) {
            g_log += std::to_string(i) + (on ? "on" : "off");
            for (auto* other : toggles) g_log += other->IsOn() ? "1" : "0";
            g_log += " ";
        });
        toggles.push_back(&toggle);
    }
    Frame();
    // Nobody has tapped. The group itself turns its first toggle on, as none was.
    EXPECT_EQ(Log(), "0on100 ") << "one must be on";
    Tap({200, 0});
    // While the first is told that it is off, the third is already on: the states are settled
    // before anybody is told.
    EXPECT_EQ(Log(), "0off001 2on001 ");
    toggles[2]->SetIsOn(true);
    EXPECT_EQ(Log(), "") << "the same value is silent";
    Tap({200, 0});
    EXPECT_EQ(Log(), "2on001 ") << "the only one stays on, and says so";
    // The others still follow when one is set silently, and they are silent as well.
    toggles[1]->SetIsOnWithoutNotify(true);
    EXPECT_TRUE(!toggles[2]->IsOn() && toggles[1]->IsOn());
    EXPECT_EQ(Log(), "");
    toggles[0]->SetActive(false);
    // While hidden it is outside the group, so two toggles can be on at once.
    toggles[0]->SetIsOn(true);
    EXPECT_TRUE(toggles[1]->IsOn()) << "a hidden toggle is no member";
    EXPECT_EQ(Log(), "0on110 ");
    EXPECT_THROW(group.NotifyToggleOn(*toggles[0]), ArgumentException);
    toggles[0]->SetActive(true);
    // It comes back switched on, and the group then has to turn the other one off, this time with
    // a call.
    EXPECT_EQ(Log(), "1off100 ") << "back in its group";
    group.SetAllTogglesOff(false);
    EXPECT_FALSE(group.AnyTogglesOn());
    EXPECT_EQ(Log(), "");
}

TEST_F(UIControlsTest, SlidersFollowTheFinger) {
    auto& slider = Control<UISlider>(*canvas, {0, 0}, {200, 40});
    slider.handleRect = &Box(slider.Holder(), {0, 0}, {20, 40}, "handle");
    slider.handleRect->Holder().Add<UIImage>();
    slider.SetRange(0, 10);
    slider.SetWholeNumbers(true);
    slider.onValueChanged.Add([](float value) { g_log += std::to_string(int(value)) + " "; });
    // At the lowest value the middle of the handle sits on the left end, so half of it stands out.
    ExpectRect(*slider.handleRect, {-100, 0}, {20, 40});
    // 121 of 200 along the track is 6.05 of 10, which whole numbers make 6.
    Tap({21, 0});
    EXPECT_EQ(Log(), "6 ") << "jumps to the pointer";
    ExpectRect(*slider.handleRect, {20, 0}, {20, 40});
    // The handle is at 20 and gets taken at 25, so this 5 is kept as an offset: the steps to 45
    // and 65 mean 40 and 60, which are 7 and 8. Without it the handle would jump when touched.
    Drag({25, 0}, {65, 0}, 2);
    EXPECT_EQ(Log(), "7 8 ") << "taken by its edge, it moves as far as the finger";
    Drag({60, 0}, {900, 0}, 1);
    // Held within the range like a dragged value, but without a call, so the log shows just the
    // 10.
    slider.SetValueWithoutNotify(-5);
    EXPECT_EQ(slider.Value(), 0);
    EXPECT_EQ(Log(), "10 ");
}

TEST_F(UIControlsTest, FadesKeepApartFromTheColour) {
    auto& image = Control<UIImage>(*canvas, {0, 0}, {10, 10});
    // The last argument chooses real time, so this fade goes on although the time scale is 0.
    image.CrossFadeAlpha(0, 1, true);
    Clock::SetTimeScale(0);
    Frame(0.5);
    EXPECT_NEAR(image.Tint().a, 0.5, 0.01);
    // A new colour has to leave the running fade alone, which is why the tint is still about half
    // below.
    image.SetColor({1, 0, 0, 1});
    image.CrossFadeAlpha(1, 1, false);
    Frame(0.5);
    EXPECT_NEAR(image.Tint().a, 0.5, 0.01) << "game time stands still";
    Clock::SetTimeScale(1);
    image.CrossFadeAlpha(0, 0, false);
    EXPECT_EQ(image.Tint().a, 0);
    EXPECT_EQ(image.GetColor(), (Color{1, 0, 0, 1}));
}

// A view 400 high over a content of 1000, hung from its upper edge. The content's y is thus the
// distance scrolled: 0 at the top and 600 at the bottom.
class UIScrollTest : public UIControlsTest {
protected:
    void SetUp() override {
        UIControlsTest::SetUp();
        view = &Control<UIScrollView>(*canvas, {0, 0}, {200, 400}, "view");
        view->horizontal = false;
        view->content = &Box(view->Holder(), {0, 0}, {200, 1000}, "content");
        view->content->SetAnchors({0.5f, 1}, {0.5f, 1});
        view->content->SetPivot({0.5f, 1});
        view->content->SetAnchoredPosition({0, 0});
        Frame();
    }
    float Top() const { return view->content->AnchoredPosition().y; }
    Ref<UIScrollView> view;
};

TEST_F(UIScrollTest, DraggingScrollsAndSpringsBack) {
    // This lies 50 below the top of the content, at 150 on the canvas, which is right where the
    // drag below begins.
    auto& button = Control<UIButton>(view->content->Holder(), {0, 450}, {100, 50});
    button.onClick.Add([] { g_log += "click "; });
    // Without it the content stays where the finger leaves it, and the distance can be compared.
    view->inertia = false;
    Drag({0, 150}, {50, 250});
    EXPECT_NEAR(Top(), 100, 0.1);
    EXPECT_EQ(Log(), "") << "a drag over a button presses nothing";
    // The relative position runs the other way, with 1 at the top and 0 at the bottom.
    EXPECT_NEAR(view->NormalizedPosition(1), 1 - 100 / 600.0, 0.001);
    Send(InputKind::PointerDown, {0, 0});
    Send(InputKind::PointerMove, {0, -300});
    // The finger asks for 100 - 300 = -200. The 200 past the edge are softened to about 86, and
    // this grows ever more slowly the further one pulls.
    EXPECT_NEAR(Top(), -(1 - 1 / (200 * 0.55 / 400 + 1)) * 400, 0.5)
        << "past the edge it follows half-heartedly";
    Send(InputKind::PointerUp, {0, -300});
    for (int i = 0; i < 60; ++i) Frame();
    EXPECT_NEAR(Top(), 0, 0.05);
    EXPECT_EQ(view->velocity, Vec2{});
}

TEST_F(UIScrollTest, ItGlidesOnAndSlowsDown) {
    view->velocity = {0, 1000};
    // Long enough that the edge is not reached and the slowing down alone is measured.
    view->content->SetSizeDelta({200, 100'000});
    for (int i = 0; i < 100; ++i) Frame(0.01);
    // After one second 0.135 of the speed is left. After four it would be about 0.3, which is cut
    // to exactly zero so that the view comes to rest.
    EXPECT_NEAR(view->velocity.y, 135, 1);
    for (int i = 0; i < 300; ++i) Frame(0.01);
    EXPECT_EQ(view->velocity.y, 0);
}

TEST_F(UIScrollTest, TheWheelAndTheScrollbarMoveIt) {
    auto& bar = Control<UIScrollbar>(view->Holder(), {95, 0}, {10, 400});
    bar.direction = UIDirection::BottomToTop;
    bar.handleRect = &Box(bar.Holder(), {0, 0}, {10, 0}, "handle");
    view->verticalScrollbarVisibility = UIBarVisibility::AutoHide;
    view->SetScrollbars({}, bar);
    view->movementType = UIMovement::Clamped;
    view->scrollSensitivity = 40;
    // Two notches down at a sensitivity of 40 scroll by 80.
    UIPointer::Feed({.kind = InputKind::Wheel, .position = Pixel({0, 0}), .wheel = {0, -2}});
    Frame();
    EXPECT_NEAR(Top(), 80, 0.01);
    // The handle shows the visible share, 400 of 1000. Its value is 1 at the top, as with the
    // relative position.
    EXPECT_NEAR(bar.Size(), 0.4, 0.001);
    EXPECT_NEAR(bar.Value(), 1 - 80 / 600.0, 0.001);
    // The link works both ways: setting the bar moves the content to its lower end.
    bar.SetValue(0);
    EXPECT_NEAR(Top(), 600, 0.01);
    view->content->SetSizeDelta({200, 300});
    Frame();
    EXPECT_FALSE(bar.IsActive()) << "nothing left to scroll";
    // The content is now shorter than the view, and one more frame lets it settle at the top.
    Frame();
    EXPECT_NEAR(Top(), 0, 0.01);
}

// A free wheel tells many notches at once.
TEST_F(UIScrollTest, TheWheelPullsNoFurtherThanANotchPastTheEdge) {
    auto turn = [&](Vec2 wheel) {
        UIPointer::Feed({.kind = InputKind::Wheel, .position = Pixel({0, 0}), .wheel = wheel});
    };
    for (int i = 0; i < 5; ++i) turn({0, -20});
    // Takes in the events without running a frame, so the view has had no time to spring back when
    // it is measured.
    UIPointer::Dispatch();
    EXPECT_NEAR(Top(), 600 + view->scrollSensitivity, 0.1);
    for (int i = 0; i < 200; ++i) Frame();
    EXPECT_NEAR(Top(), 600, 0.1);
}

TEST_F(UIScrollTest, AnyWheelTurnsAStripTheWayItIsTurned) {
    view->horizontal = true, view->vertical = false;
    view->content->SetAnchors({0, 0.5f}, {0, 0.5f});
    view->content->SetPivot({0, 0.5f});
    view->content->SetSizeDelta({5000, 400});
    // A plain wheel sends the first and a sideways one the second. Both must move the content to
    // the left by one notch.
    for (Vec2 onward : {Vec2{0, -1}, {1, 0}}) {
        view->content->SetAnchoredPosition({-1000, 0});
        Frame();
        UIPointer::Feed({.kind = InputKind::Wheel, .position = Pixel({0, 0}), .wheel = onward});
        Frame();
        EXPECT_NEAR(view->content->AnchoredPosition().x, -1000 - view->scrollSensitivity, 0.1);
    }
}

TEST_F(UIScrollTest, AMarkTellsWhereOneIsWhileTheViewMoves) {
    auto& mark = Control<UIScrollMark>(view->Holder(), {95, 0}, {10, 400});
    mark.direction = UIDirection::BottomToTop;
    mark.handleRect = &Box(mark.Holder(), {0, 0}, {10, 0}, "handle");
    auto& handle = mark.handleRect->Holder().Add<UIImage>();
    view->SetScrollbars({}, mark);
    // The mark may show itself at first, so it gets time to fade before it is called at rest.
    for (int i = 0; i < 100; ++i) Frame();
    EXPECT_EQ(handle.Tint().a, 0) << "at rest";
    Drag({0, 0}, {0, 150});
    EXPECT_EQ(handle.Tint().a, 1);
    for (int i = 0; i < 300; ++i) Frame();
    EXPECT_EQ(handle.Tint().a, 0);
}

TEST_F(UIScrollTest, AHiddenScrollbarGivesItsRoomToTheView) {
    UIRect& window = Box(view->Holder(), {0, 0}, {200, 400}, "viewport");
    view->content->Holder().SetParent(window.Holder());
    view->viewport = window;
    auto& bar = Control<UIScrollbar>(view->Holder(), {90, 0}, {20, 400});
    // Hidden at the start. The view has to bring it out by itself, because the content is longer
    // than the window.
    bar.SetActive(false);
    view->verticalScrollbarVisibility = UIBarVisibility::AutoHideAndExpandViewport;
    view->verticalScrollbarSpacing = 5;
    view->SetScrollbars({}, bar);
    Frame();
    // 20 for the bar and 5 of spacing leave 175 of 200, and the middle moves to the left by half
    // of the 25.
    ExpectRect(window, {-12.5f, 0}, {175, 400}, "beside the bar");
    auto& below = Control<UIScrollbar>(view->Holder(), {0, -195}, {200, 10});
    view->horizontalScrollbarVisibility = UIBarVisibility::AutoHideAndExpandViewport;
    view->SetScrollbars(below, bar);
    Frame();
    // The lower bar takes 10 of the height and has no spacing set, so 390 are left and the middle
    // moves up by 5.
    ExpectRect(window, {-12.5f, 5}, {175, 390}, "between both");
    ExpectRect(UIRect::Ensure(below.Holder()), {-12.5f, -195}, {175, 10}, "leaves the corner free");
    ExpectRect(UIRect::Ensure(bar.Holder()), {90, 5}, {20, 390}, "and so does the other");
    // It now fits both ways, so both bars go and the window gets back the whole view.
    view->content->SetSizeDelta({100, 300});
    Frame();
    ExpectRect(window, {0, 0}, {200, 400}, "all of it");
}

TEST_F(UIScrollTest, AnAuthoredViewportStaysWhenItsBarHides) {
    UIRect& window = Box(view->Holder(), {0, 10}, {150, 300}, "viewport");
    view->content->Holder().SetParent(window.Holder());
    view->viewport = window;
    view->verticalScrollbarVisibility = UIBarVisibility::AutoHide;
    auto& bar = Control<UIScrollbar>(view->Holder(), {90, 0}, {20, 400});
    view->SetScrollbars({}, bar);
    view->content->SetSizeDelta({100, 200});
    Frame();
    EXPECT_FALSE(bar.IsActive());
    // Plain hiding must not touch the window, which keeps the place and size it was given. The
    // mode that expands would have stretched it.
    ExpectRect(window, {0, 10}, {150, 300});
}

// A field with a text and a hint. A change is logged as the text and a bar, the end of typing with
// "end" before it, so an empty text shows as a lone bar.
class UIInputTest : public UIControlsTest {
protected:
    void SetUp() override {
        UIControlsTest::SetUp();
        input = &Control<UIInput>(*canvas, {0, 0}, {300, 60}, "input");
        UIRect& rect = Box(input->Holder(), {0, 0}, {280, 60}, "text");
        input->textComponent = &rect.Holder().Add<UIText>();
        input->placeholder = &Box(input->Holder(), {0, 0}, {280, 60}, "hint").Holder().Add<UIText>();
        input->onValueChanged.Add([](const std::string& text) { g_log += text + "|"; });
        input->onEndEdit.Add([](const std::string& text) { g_log += "end " + text + "|"; });
    }
    Ref<UIInput> input;
};

TEST_F(UIInputTest, TypingEditsTheText) {
    // Nothing has the focus yet, so this text goes nowhere.
    Type("lost");
    Tap({0, 0});
    EXPECT_TRUE(input->IsFocused());
    Type("小龍");
    EXPECT_FALSE(input->placeholder->IsActive());
    // Puts the caret between the two characters. Backspace then takes the "a" before it, and
    // delete the character behind it.
    Key("left");
    Type("a");
    Key("backspace");
    Key("delete");
    EXPECT_EQ(Log(), "小龍|小a龍|小龍|小|");
    Key("return");
    EXPECT_EQ(Log(), "end 小|");
    EXPECT_FALSE(input->IsFocused());
    // Set without a call, yet the hint has to come back.
    input->SetTextWithoutNotify("");
    EXPECT_TRUE(input->placeholder->IsActive());
    EXPECT_EQ(Log(), "");
}

TEST_F(UIInputTest, KeysPressTheButtonsThatTheirScreenNames) {
    auto button = [&](const char* name, float y, const char* key) -> UIButton& {
        auto& made = Control<UIButton>(*canvas, {0, y}, {300, 60}, name);
        made.key = key;
        made.onClick.Add([name] { g_log += std::string(name) + "|"; });
        return made;
    };
    button("donate", -100, "");
    Tap({0, 0});
    // Ends typing first and then looks for a button with this key. The one below has none and
    // stays quiet.
    Key("return");
    EXPECT_EQ(Log(), "end |") << "no button but one that is named for it";
    UIButton& search = button("search", -200, "return");
    button("close", 400, "escape");
    Tap({0, 0});
    Key("return");
    EXPECT_EQ(Log(), "end |search|");
    search.SetInteractable(false);
    Tap({0, 0});
    Type("x");
    // The first escape restores the text, which logs a lone bar, and ends typing. It is used up by
    // that, so closing takes a second one.
    Key("escape");
    EXPECT_EQ(Log(), "x||end |") << "ends typing and takes it back; nothing closes yet";
    Key("escape");
    EXPECT_EQ(Log(), "close|");
    Tap({0, 0});
    // The text is unchanged this time, so one key both ends typing and closes.
    Key("escape");
    EXPECT_EQ(Log(), "end |close|") << "there is nothing to take back";

    auto& popup = Box(*canvas, {0, 0}, {1080, 1920}, "popup").Holder();
    popup.Add<UIImage>();
    // The popup covers the button, and a key can't reach what a finger couldn't.
    Key("escape");
    EXPECT_EQ(Log(), "") << "what lies over it has no way out of its own";
    popup.SetActive(false);
    input->readOnly = true;
    Tap({0, 0});
    Key("escape");
    EXPECT_EQ(Log(), "close|") << "nobody types in a field that is only read";
}

TEST_F(UIInputTest, EscapeLeadsBackToWhatAScreenProposed) {
    input->ActivateInputField();
    Frame();
    // Set while the field already has the keys, this becomes the text that escape returns to, in
    // place of the empty one from the start.
    input->SetText("Hazel");
    Type("nut");
    Key("escape");
    EXPECT_EQ(input->Text(), "Hazel");
}

// It has closed a message or sent a text, after which the field has the keys again.
TEST_F(UIInputTest, AKeyThatIsStillHeldLeadsNoFurther) {
    input->ActivateInputField();
    for (const char* key : {"escape", "return"}) {
        // Marked as a repeat, as a system sends it while a key stays down. The field must not take
        // it for a new press.
        UIPointer::Feed({.kind = InputKind::KeyDown, .text = key, .repeated = true});
        Frame();
        EXPECT_TRUE(input->IsFocused()) << key;
    }
}

TEST_F(UIInputTest, ATextThatWrapsTakesLineBreaksOnlyWhereTheyAreAllowed) {
    input->multiLine = true;
    input->ActivateInputField();
    // The break is dropped and the letters around it are kept, as when a text of several lines is
    // pasted.
    Type("a\nb");
    Key("return");
    EXPECT_EQ(input->Text(), "ab");
    EXPECT_FALSE(input->IsFocused());
    input->lineBreaks = true;
    input->ActivateInputField();
    for (int i = 0; i < 9; ++i) Key("return");
    Type("c");
    EXPECT_EQ(input->Text(), "ab\n\n\n\n\n\n\n\n\nc");
    // Adds the place of the caret in the text to how far the text is scrolled, and asks whether
    // the whole caret lies within the field's height of 60. A tenth is allowed for rounding.
    auto inSight = [&](size_t at) {
        UIRect& place = input->textComponent->Rectangle();
        Rect caret = input->textComponent->Layout().Caret(at);
        float low = place.AnchoredPosition().y + caret.y;
        return low > -0.1f && low + caret.height < 60.1f;
    };
    // Ten lines don't fit, so with the caret at the end the beginning must be out of sight. Home
    // turns this round.
    EXPECT_TRUE(inSight(input->Text().size()) && !inSight(0));
    Key("home");
    EXPECT_TRUE(inSight(0) && !inSight(input->Text().size()));
}

TEST_F(UIInputTest, FiltersAndTheLimitCountUtf16) {
    input->characterLimit = 4;
    // A filter that returns the zero character drops the one typed. The next filter gets what the
    // first has let through.
    input->filters.push_back([](const std::u16string&, int, char16_t c) { return c == u'x' ? u'\0' : c; });
    input->filters.push_back(
        [](const std::u16string&, int at, char16_t c) { return at == 0 && c == u'a' ? u'A' : c; });
    Tap({0, 0});
    Type("axa");
    Type("😀😀");
    // "axa" becomes "Aa", which is two units. One emoji takes the other two, and the second is
    // left out whole, not cut in half.
    EXPECT_EQ(input->Text(), "Aa😀");
    // The limit and the filters apply to typing, so a text from the program keeps its 34 units and
    // its x.
    input->SetText("too long, but set by the program x");
    EXPECT_EQ(Utf16Length(input->Text()), 34u);
}

TEST_F(UIInputTest, GoesOnWhereATextThatIsSetMeanwhileEnds) {
    input->ActivateInputField();
    // The caret was at the end of the old text, so it goes to the end of the new one. After Home
    // it stays at the start, and typing comes before "foot".
    input->SetText("Crumb");
    Type("foot");
    EXPECT_EQ(input->Text(), "Crumbfoot");
    Key("home");
    input->SetText("foot");
    Type("Crumb");
    EXPECT_EQ(input->Text(), "Crumbfoot");
}

TEST_F(UIInputTest, ScrollsNoFurtherThanItMust) {
    UIRect& place = input->textComponent->Rectangle();
    float start = place.AnchoredPosition().x;
    // Too narrow for the word, so the text has to slide left to show the caret at its end.
    place.SetSizeDelta({20, 60});
    input->SetText("somebody");
    input->ActivateInputField();
    Frame();
    EXPECT_LT(place.AnchoredPosition().x, start);
    place.SetSizeDelta({280, 60});
    Frame();
    // Once everything fits again it must return to exactly where it started and leave no gap at
    // the right.
    EXPECT_EQ(place.AnchoredPosition().x, start);
}

TEST_F(UIInputTest, CompositionAndClipboard) {
    Tap({0, 0});
    Type("ab");
    // Text that is still being composed is shown at the caret but is not yet part of the value,
    // which the next two lines tell apart.
    UIPointer::Feed({.kind = InputKind::Composition, .text = "ㄌㄨ", .caret = 2});
    Frame();
    EXPECT_EQ(input->textComponent->Text(), "abㄌㄨ");
    EXPECT_EQ(input->Text(), "ab");
    Key("backspace");  // belongs to the input method
    Type("龍");
    EXPECT_EQ(input->Text(), "ab龍");
    // No release is fed, so the key counts as held for all that follow: select all, cut, and paste
    // twice.
    UIPointer::Feed({.kind = InputKind::KeyDown, .text = "left ctrl"});
    Key("a");
    Key("x");
    EXPECT_EQ(ClipboardText(), "ab龍");
    Key("v");
    Key("v");
    EXPECT_EQ(input->Text(), "ab龍ab龍");
}
