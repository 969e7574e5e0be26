// A screen of 1080 x 1920 pixels with one canvas, driven frame by frame with a finger and a keyboard.
#pragma once

#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIGraphic.h"
#include "engine/ui/UIPointer.h"
#include "engine/ui/UIScreen.h"

// Clock, screen, pointer and error sink are shared by the whole process, so SetUp claims them
// before it builds the canvas and TearDown resets them for the next test.
class UIFixture : public testing::Test {
protected:
    void SetUp() override {
        Clock::TakeOver(0);
        UIScreen::Set({1080, 1920});
        // Any error logged during a test makes it fail. TearDown removes this sink last, so errors
        // from clearing the scene count too.
        SetErrorSink([](const std::string& message) { ADD_FAILURE() << message; });
        canvas = &SceneObject::Create("Canvas");
        canvas->Add<UIRect>();
        canvas->Add<UICanvas>();
    }
    void TearDown() override {
        Loop::Clear();
        UIPointer::Reset();
        Clock::GiveBack();
        SetErrorSink({});
    }

    // A plain rectangle; its place is its centre, seen from the middle of the parent.
    static UIRect& Box(SceneObject& parent, Vec2 at, Vec2 size, const char* name = "box") {
        UIRect& rect = SceneObject::Create(name, parent).Add<UIRect>();
        rect.SetSizeDelta(size);
        rect.SetAnchoredPosition(at);
        return rect;
    }
    template <class T>
    static T& Control(SceneObject& parent, Vec2 at, Vec2 size, const char* name = "control") {
        // The image is added before T, and tests fetch it with Get<UIImage>() to style the
        // control.
        UIRect& rect = Box(parent, at, size, name);
        rect.Holder().Add<UIImage>();
        return rect.Holder().Add<T>();
    }

    // Canvas coordinates from the middle of the screen, as above.
    static Vec2 Pixel(Vec2 at) { return at + Vec2{540, 960}; }
    static void Frame(double seconds = 0.016) { Loop::Step(seconds); }
    static void Send(InputKind kind, Vec2 at, int button = 0) {
        // Pixel adds half of 1080 x 1920, so a place is hit correctly only while the screen has
        // that size: {0, -350} becomes {540, 610}.
        UIPointer::Feed({.kind = kind, .button = button, .position = Pixel(at)});
        Frame();
    }
    static void Tap(Vec2 at, int button = 0) {
        Send(InputKind::PointerDown, at, button);
        Send(InputKind::PointerUp, at, button);
    }
    // Each event takes a frame of its own. With 4 steps from y 100 to 250 the moves end at 137.5,
    // 175, 212.5 and 250, and the finger lifts where the last one ended.
    static void Drag(Vec2 from, Vec2 to, int steps = 4) {
        Send(InputKind::PointerDown, from);
        for (int i = 1; i <= steps; ++i)
            Send(InputKind::PointerMove, Lerp(from, to, float(i) / float(steps)));
        Send(InputKind::PointerUp, to);
    }
    // Press and release are fed together and handled in one frame, unlike a tap's.
    static void Key(const std::string& key) {
        UIPointer::Feed({.kind = InputKind::KeyDown, .text = key});
        UIPointer::Feed({.kind = InputKind::KeyUp, .text = key});
        Frame();
    }
    static void Type(const std::string& text) {
        UIPointer::Feed({.kind = InputKind::Text, .text = text});
        Frame();
    }

    Ref<SceneObject> canvas;
};

// The centre is compared in canvas units from the middle of the screen, not of the parent as in
// Box. The rectangle must be below a canvas, whose scale is divided out.
inline void ExpectRect(const UIRect& rect, Vec2 center, Vec2 size, const char* what = "") {
    Vec2 middle = rect.LocalToScreen(rect.LocalRect().Center()) - UIScreen::Size() / 2;
    middle = middle / rect.Canvas()->ScaleFactor();
    EXPECT_NEAR(middle.x, center.x, 0.05) << what << " " << rect.Name();
    EXPECT_NEAR(middle.y, center.y, 0.05) << what << " " << rect.Name();
    EXPECT_NEAR(rect.RectSize().x, size.x, 0.05) << what << " " << rect.Name();
    EXPECT_NEAR(rect.RectSize().y, size.y, 0.05) << what << " " << rect.Name();
}
