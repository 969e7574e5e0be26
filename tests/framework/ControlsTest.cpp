/*
 * Plays pointer input on widgets of a test canvas and checks what they report and where they end
 * up. Listeners write short words into `log`, and Log() hands these over and empties it, so an
 * expectation covers what happened since the one before. Time passes in frames, which long presses
 * and animations need. Several controls are built on an inactive object, some through their field
 * table by name, so that their settings are in place when they first become active.
 */
#include "framework/ui/AlignmentRectTransform.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/IntervalSlider.h"
#include "framework/ui/RawImageScript.h"
#include "framework/ui/RectTransformExtensions.h"
#include "framework/ui/ToggleGroup.h"
#include "framework/ui/ZVButton.h"
#include "framework/ui/ZVRectTransformUtility.h"
#include "framework/ui/ZVScrollRect.h"
#include "framework/ui/ZVTouch.h"
#include "tests/engine/UIFixture.h"

using namespace Zavel::UI;

class ControlsTest : public UIFixture {
protected:
    void Listen(ZVButton& button) {
        button.onClick.Add([this] { log += "click "; });
        button.onDoubleClick.Add([this] { log += "double "; });
        button.onLongPress.Add([this] { log += "long "; });
        button.onLongPressUp.Add([this] { log += "up "; });
    }
    std::string Log() { return std::exchange(log, ""); }
    static void Hold(double seconds) {
        // Small frames, as a held button acts in the course of time; the added 0.5 rounds, since
        // 0.9 / 0.05 may come out just under 18.
        for (int i = 0; i < int(seconds / 0.05 + 0.5); ++i) Frame(0.05);
    }
    std::string log;
};

TEST_F(ControlsTest, AButtonTellsItsPressesApart) {
    auto& button = Control<KivoZVButton>(*canvas, {0, 0}, {200, 100});
    Listen(button);
    button.onExit.Add([this] { log += "exit "; });
    Tap({0, 0});
    EXPECT_EQ(Log(), "click ");
    // The second tap of a pair tells double before click; the pair is then used up, so the third
    // is a plain click again.
    Tap({0, 0});
    EXPECT_EQ(Log(), "double click ");
    Tap({0, 0});
    EXPECT_EQ(Log(), "click ");
    Tap({0, 0}, 1);
    EXPECT_EQ(Log(), "") << "another button";

    Send(InputKind::PointerDown, {0, 0});
    Hold(0.9);
    EXPECT_EQ(Log(), "");
    // Nothing comes by 0.9 s, but three calls by 1.5 s: a long press repeats while held. Letting
    // go ends it with up and no click.
    Hold(0.6);
    EXPECT_EQ(Log(), "long long long ");
    Send(InputKind::PointerUp, {0, 0});
    EXPECT_EQ(Log(), "up ");
    Hold(1);
    EXPECT_EQ(Log(), "");

    Send(InputKind::PointerDown, {0, 0});
    Hold(1.05);
    Log();
    // Leaving the button ends the long press with exit; the repeats stop, and the later release
    // off the button adds nothing.
    Send(InputKind::PointerMove, {500, 0});
    Hold(1);
    EXPECT_EQ(Log(), "exit ");
    Send(InputKind::PointerUp, {500, 0});
    Send(InputKind::PointerDown, {0, 0});
    Send(InputKind::PointerMove, {500, 0});
    Send(InputKind::PointerUp, {500, 0});
    Hold(2);
    EXPECT_EQ(Log(), "") << "let go before it was long";

    // Whoever adds something up while it is held must hear of the end.
    for (InputKind end : {InputKind::PointerUp, InputKind::FocusLost}) {
        Send(InputKind::PointerDown, {0, 0});
        Hold(1.05);
        Log();
        // When the focus is lost the pointer is still on the button, so the end has to come from
        // the loss itself.
        Send(InputKind::PointerMove, {end == InputKind::PointerUp ? 500.0f : 0, 0});
        Send(end, {500, 0});
        Hold(1);
        EXPECT_EQ(Log(), "exit ") << int(end);
    }

    button.SetInteractable(false);
    Tap({0, 0});
    EXPECT_EQ(Log(), "");
}

TEST_F(ControlsTest, ADeepButtonTintsAllInsideIt) {
    auto& outer = Box(*canvas, {0, 0}, {200, 100}).Holder();
    outer.SetActive(false);
    outer.Add<UIImage>();
    auto& inner = Box(outer, {0, 0}, {50, 50}).Holder().Add<UIImage>();
    auto& button = outer.Add<DeepColorTransitionButton>();
    auto* deep = button.Type().FindField("_doDeepColorTransitions");
    *static_cast<bool*>(deep->at(&button)) = true;
    outer.SetActive(true);
    Send(InputKind::PointerDown, {0, 0});
    EXPECT_EQ(inner.Tint(), button.colors.pressed);
    Send(InputKind::PointerUp, {0, 0});
    EXPECT_EQ(inner.Tint(), button.colors.normal) << "selected looks normal inside";
    button.SetInteractable(false);
    EXPECT_EQ(inner.Tint(), button.colors.disabled);
}

TEST_F(ControlsTest, ATouchAreaTellsMovementAndTaps) {
    auto& area = Control<Zavel::ZVTouchMove>(*canvas, {0, 0}, {600, 600});
    area.OnTouchMove.Add(
        [this](Vec2 by) { log += std::to_string(int(by.x)) + "," + std::to_string(int(by.y)) + " "; });
    area.OnTouch.Add([this](float distance) { log += "tap" + std::to_string(int(distance)) + " "; });
    // The way is told in two steps of (15, 20), and the tap carries the distance from press to
    // release, hypot(30, 40) = 50.
    Drag({0, 0}, {30, 40}, 2);
    EXPECT_EQ(Log(), "15,20 15,20 tap50 ");
    Tap({0, 0});
    EXPECT_EQ(Log(), "tap0 ");
    Send(InputKind::PointerMove, {90, 90});
    EXPECT_EQ(Log(), "");
}

TEST_F(ControlsTest, AnIntervalSliderStopsAtItsPoints) {
    auto& track = Box(*canvas, {0, 0}, {100, 20}).Holder();
    track.SetActive(false);
    track.Add<UIImage>();
    auto& slider = track.Add<IntervalSlider>();
    slider.fillRect = &Box(track, {0, 0}, {0, 0});
    *static_cast<int*>(slider.Type().FindField("_intervalNumber")->at(&slider)) = 5;
    track.SetActive(true);
    slider.onValueChanged.Add(
        [this](float value) { log += "moved" + std::to_string(int(value * 100)) + " "; });
    slider.OnUp.Add([this](float value) { log += "up" + std::to_string(int(value * 100)) + " "; });
    // The track is 100 wide around 0, so x = 10.5 is a value of 0.605. Five points lie 0.25 apart
    // and 0.5 is the nearest; the slider moves there on release and tells it through OnUp alone.
    Tap({10.5f, 0});
    EXPECT_EQ(Log(), "moved60 up50 ");
    EXPECT_EQ(slider.Value(), 0.5f);
    // 0.125 is midway between the points 0 and 0.25. An index past the end gives the last point's
    // value, and a slider whose number was not set gives -1.
    EXPECT_EQ(slider.GetIntervalPointIndex(0.125f), 0) << "the lower of two";
    EXPECT_EQ(slider.GetIntervalPointValue(9), 1);
    EXPECT_EQ(Control<IntervalSlider>(*canvas, {0, 400}, {9, 9}).GetIntervalPointIndex(1), -1);
}

// Three filters; `flags` counts how often the filter was read anew.
struct Filters : ToggleGroup {
    std::vector<Ref<UIToggle>> toggles;
    int flags = 0;
    void InitToggles() override {
        for (auto& toggle : toggles)
            toggle->onValueChanged.Add([this, toggle](bool isOn) { OnToggle(toggle, isOn); });
        toggleAll->onValueChanged.Add([this](bool) { OnToggleAll(); });
    }
    void RemoveListeners() override {}
    bool CheckAllToggleActive(bool active) override {
        return std::all_of(toggles.begin(), toggles.end(),
                           [=](auto& toggle) { return toggle->IsOn() == active; });
    }
    void SetAllToggleActive(bool active) override {
        // Without notice, because a told change would go through OnToggle again and set off
        // another round.
        for (auto& toggle : toggles) toggle->SetIsOnWithoutNotify(active);
    }
    void UpdateFlags() override { ++flags; }
    void UpdateToggles() override {}
    std::string State() const {
        std::string state = toggleAll->IsOn() ? "all:" : "some:";
        for (auto& toggle : toggles) state += toggle->IsOn() ? '1' : '0';
        return state;
    }
};

TEST_F(ControlsTest, AllMeansNoFilter) {
    Filters filters;
    for (int i = 0; i < 3; ++i) filters.toggles.push_back(Control<ZVToggle>(*canvas, {0, 0}, {9, 9}));
    filters.toggleAll = Control<ZVToggle>(*canvas, {0, 0}, {9, 9});
    filters.InitToggles();
    filters.Reset();
    EXPECT_EQ(filters.State(), "all:000");
    filters.toggles[0]->SetIsOn(true);
    EXPECT_EQ(filters.State(), "some:100");
    filters.toggles[0]->SetIsOn(false);
    EXPECT_EQ(filters.State(), "all:000");
    for (auto& toggle : filters.toggles) toggle->SetIsOn(true);
    EXPECT_EQ(filters.State(), "all:111");
    filters.toggles[1]->SetIsOn(false);
    filters.toggleAll->SetIsOn(true);
    EXPECT_EQ(filters.State(), "all:000");
    filters.toggleAll->SetIsOn(false);
    EXPECT_EQ(filters.State(), "all:000") << "can't be turned off by hand";
    // Reset and the eight changes after it, three of them from the loop, make nine.
    EXPECT_EQ(filters.flags, 9);
}

TEST_F(ControlsTest, AFloatingBoxStaysInsideItsParent) {
    UIRect& parent = Box(*canvas, {0, 0}, {400, 300});
    UIRect& box = Box(parent.Holder(), {0, 0}, {100, 50});
    // The place asked for is that of the pivot, here the lower right corner: (50, 20) puts the
    // centre at (50 - 50, 20 + 25) = (0, 45). Far places are held back to 200 - 50 = 150 and 150 -
    // 25 = 125 from the parent's middle.
    box.SetPivot({1, 0});
    auto& aligned = box.Holder().Add<AlignmentRectTransform>();
    struct {
        Vec2 wanted, center;
    } cases[] = {{{50, 20}, {0, 45}}, {{900, -900}, {150, -125}}, {{-900, 900}, {-150, 125}}};
    for (auto& c : cases) {
        aligned.SetLocalPosition(c.wanted);
        ExpectRect(box, c.center, {100, 50});
    }
}

TEST_F(ControlsTest, EdgesMoveOneByOne) {
    UIRect& box = Box(*canvas, {0, 0}, {0, 0});
    box.Stretch();
    // Each call sets the inset of one edge and leaves the others: the centre ends up (100 - 20) /
    // 2 = 40 to the right and (30 - 10) / 2 = 10 up.
    Zavel::RectTransformExtensions::SetLeft(box, 100);
    Zavel::RectTransformExtensions::SetRight(box, 20);
    Zavel::RectTransformExtensions::SetTop(box, 10);
    Zavel::RectTransformExtensions::SetBottom(box, 30);
    ExpectRect(box, {40, 10}, {1080 - 120, 1920 - 40});
}

TEST_F(ControlsTest, WidgetsFindThingsOfTheWorld) {
    auto& camera = SceneObject::Create("camera").Add<Camera>();
    auto& fighter = SceneObject::Create("fighter");
    UIRect& bars = Box(*canvas, {100, 0}, {10, 10});
    // With the offset of 1 the point lies straight ahead, in the middle of the screen; seen from
    // `bars`, which stand 100 to the right, that is x = -100. Behind the camera there is no
    // answer.
    fighter.position = {0, -1, 10};
    auto head = ZVRectTransformUtility::WorldPointToLocalPoint(fighter, camera, bars, {0, 1, 0});
    ASSERT_TRUE(head);
    EXPECT_NEAR(head->x, -100, 0.1f);
    EXPECT_NEAR(head->y, 0, 0.1f);
    fighter.position = {0, 0, -10};
    EXPECT_FALSE(ZVRectTransformUtility::WorldPointToLocalPoint(fighter, camera, bars));
    EXPECT_EQ(ZVRectTransformUtility::LocalPointToScreenPoint(bars), Pixel({100, 0}));
}

TEST_F(ControlsTest, APanelFoldsWithItsToggle) {
    auto& toggle = Control<ZVToggle>(*canvas, {0, 0}, {9, 9});
    auto& holder = Box(*canvas, {0, 0}, {9, 9}).Holder();
    holder.SetActive(false);
    auto& animator = holder.Add<Animator>();
    auto& panel = holder.Add<RawImageScript>();
    panel.toggle = toggle;
    panel.Text = Box(holder, {0, 0}, {9, 9}).Holder();
    holder.SetActive(true);
    Frame();
    EXPECT_FALSE(panel.Text->IsActive());
    toggle.SetIsOn(true);
    Frame();
    EXPECT_TRUE(panel.Text->IsActive());
    EXPECT_EQ(animator.CurrentState().name, "ShowToClose");
    toggle.SetIsOn(false);
    Frame(2);
    Frame();
    EXPECT_FALSE(panel.Text->IsActive());
    EXPECT_EQ(animator.CurrentState().name, "CloseToShow");
}

TEST_F(ControlsTest, AScrollRectsVerticalHandleMayKeepItsSize) {
    auto& view = Control<ZVScrollRect>(*canvas, {0, 0}, {200, 400}, "view");
    view.content = Box(view.Holder(), {0, 0}, {200, 1000}, "content");
    auto& bar = Control<UIScrollbar>(*canvas, {150, 0}, {20, 400}, "bar");
    view.SetScrollbars({}, bar);
    // Writes through an untyped pointer, so the value must have the field's exact type: 0.2f, not
    // 0.2.
    auto set = [&](const char* name, auto value) {
        *static_cast<decltype(value)*>(view.Type().FindField(name)->at(&view)) = value;
    };
    set("m_VerticalScrollbarFixedSize", 0.2f);
    Frame();
    EXPECT_FLOAT_EQ(bar.Size(), 0.2f);
    set("m_VerticalScrollbarAutoSize", true);
    // The handle now follows the view's share of the content, 400 / 800 = 0.5, and the fixed size
    // no longer counts.
    view.content->SetSizeDelta({200, 800});
    Frame();
    EXPECT_FLOAT_EQ(bar.Size(), 0.5f);
}
