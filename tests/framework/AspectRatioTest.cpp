/*
 * Checks a window keeper that holds a fixed ratio of width to height: answering a drag through
 * OnSizing, following a fake display into and out of full screen, and correcting a headless window
 * once it rests. The first two tests attach the component to FakeDisplay by hand; the last goes
 * through DesktopWindow::Keep and a taken-over clock.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include "framework/DesktopWindow.h"

using namespace Zavel;

struct FakeDisplay : IDesktopWindow {
    Size GetSize() const override { return size; }
    Size DisplaySize() const override { return {1920, 1080}; }
    bool FullScreen() const override { return full; }
    void SetResolution(Size next, bool fullScreen) override { size = next, full = fullScreen; }
    Size size{1280, 720};
    bool full = false;
};

TEST(AutoScreenAspectRatio, KeepsTheRatioWhateverIsDragged) {
    FakeDisplay window;
    auto& keeper = SceneObject::Create("keeper").Add<AutoScreenAspectRatio>();
    keeper.Attach(window);
    // The ratio is 16 to 9, and the side opposite the dragged edge stays put. A left drag to a
    // width of 100 is raised to the least size, 512 by 288, so the left edge goes to 200 - 512 =
    // -312.
    struct {
        SizingEdge edge;
        WindowRect proposed, result;
    } cases[] = {
        {SizingEdge::Right, {0, 0, 1280, 500}, {0, 0, 1280, 720}},
        {SizingEdge::Right, {0, 0, 900, 500}, {0, 0, 900, 506}},
        {SizingEdge::Left, {100, 0, 200, 500}, {-312, 0, 200, 288}},
        {SizingEdge::Bottom, {0, 0, 900, 720}, {0, 0, 1280, 720}},
        {SizingEdge::TopLeft, {0, 0, 1280, 720}, {0, 0, 1280, 720}},
        {SizingEdge::BottomRight, {0, 0, 9000, 720}, {0, 0, 2048, 1152}},
    };
    for (auto& c : cases) EXPECT_EQ(keeper.OnSizing(c.edge, c.proposed), c.result) << int(c.edge);
    Loop::Clear();
}

TEST(AutoScreenAspectRatio, FitsTheFullScreenAndComesBack) {
    FakeDisplay window;
    auto& keeper = SceneObject::Create("keeper").Add<AutoScreenAspectRatio>();
    keeper.aspectRatioWidth = 9, keeper.aspectRatioHeight = 16;
    keeper.Attach(window);
    // Dragging to a height of 960 gives 540 by 960, the size to come back to; full screen uses the
    // height of 1080, and 1080 * 9 / 16 = 607.5 becomes 608.
    keeper.OnSizing(SizingEdge::Bottom, {0, 0, 100, 960});
    window.size = {540, 960};
    Loop::Step(0.01);
    window.full = true;
    Loop::Step(0.01);
    EXPECT_EQ(window.size, (IDesktopWindow::Size{608, 1080}));
    window.full = false;
    Loop::Step(0.01);
    EXPECT_EQ(window.size, (IDesktopWindow::Size{540, 960}));
    Loop::Clear();
}

TEST(AutoScreenAspectRatio, PutsTheProgramsWindowRightOnceItRests) {
    Clock::TakeOver(0);
    auto window = Window::Open({.width = 540, .height = 960, .headless = true});
    DesktopWindow::Keep(*window);
    auto frames = [](int count) {
        for (int i = 0; i < count; ++i) Loop::Step(0.1);
    };
    frames(5);
    // Each change is followed by one frame of 0.1 s, too short for the window to count as at rest;
    // later 405 gives a height of 405 * 16 / 9 = 720.
    for (int width : {500, 450, 405}) {
        window->Resize(width, 960);
        frames(1);
        EXPECT_EQ(window->Screen().Size(), (Vec2{float(width), 960})) << "while it is dragged";
    }
    frames(5);
    EXPECT_EQ(window->Screen().Size(), (Vec2{405, 720}));
    window->Resize(405, 100);
    frames(10);
    EXPECT_EQ(window->Screen().Size(), (Vec2{270, 480})) << "not smaller than half";
    window->Resize(450, 500);
    frames(10);
    EXPECT_EQ(window->Screen().Size(), (Vec2{450, 800})) << "at a corner the width counts";
    window->Resize(900, 500);
    frames(10);
    EXPECT_EQ(window->Screen().Size(), (Vec2{607, 1079})) << "as large as there is room for";
    Loop::Clear();
    Clock::GiveBack();
}
