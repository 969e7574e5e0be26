// Draws a whole screen without a display. The picture is kept as ui.png in the folder of temporary files.
#include "engine/ui/UIInput.h"
#include "engine/ui/UIScrollView.h"
#include "tests/engine/UIFixture.h"

// The helpers build a small mailbox screen out of panels, labels, buttons and a list. The tests
// draw into a RenderTexture and compare single pixels, so sizes and places here decide which
// pixels the checks may use.
class UIPictureTest : public UIFixture {
protected:
    static constexpr Color kPaper = Color::Hex(0xFFF6E5FF), kInk = Color::Hex(0x3B2A4AFF),
                           kAccent = Color::Hex(0xFF8A5BFF);

    static UIImage& Panel(SceneObject& parent, Vec2 at, Vec2 size, Color color, float radius) {
        UIRect& rect = Box(parent, at, size, "panel");
        auto& image = rect.Holder().Add<UIImage>();
        image.SetColor(color);
        image.radius = radius;
        return image;
    }
    static UIText& Label(SceneObject& parent, Vec2 at, Vec2 size, const std::string& text, float fontSize,
                         Color color = kInk) {
        UIRect& rect = Box(parent, at, size, "label");
        auto& label = rect.Holder().Add<UIText>();
        label.SetText(text);
        label.SetFontSize(fontSize);
        label.SetColor(color);
        label.align = TextAlign::Center;
        return label;
    }
    void MakeButton(SceneObject& parent, Vec2 at, const char* text, Color color) {
        // The radius is half the height of 110, which makes the ends half circles.
        auto& image = Panel(parent, at, {340, 110}, color, 55);
        image.bottomColor = color * Color{0.85f, 0.8f, 0.85f, 1};
        image.line = 4, image.lineColor = {1, 1, 1, 0.6f};
        image.shadow = 16, image.shadowOffset = {0, -8};
        image.Holder().Add<UIButton>();
        Label(image.Holder(), {0, 0}, {300, 100}, text, 44, {1, 1, 1, 1}).outline = 2;
    }
    UIScrollView& MakeList(SceneObject& parent) {
        auto& frame = Panel(parent, {0, 60}, {840, 700}, Color::Hex(0xE9DCC9FF), 30);
        frame.Holder().Add<UIMask>();
        UIRect& content = Box(frame.Holder(), {0, 0}, {0, 0}, "content");
        // Anchored along the frame's upper edge with the pivot at the top, the content is as wide
        // as the frame and grows downwards when the fitter sets its height.
        content.SetAnchors({0, 1}, {1, 1});
        content.SetPivot({0.5f, 1});
        auto& column = content.Holder().Add<UIVerticalLayout>();
        column.padding = {20, 20, 20, 20}, column.spacing = 16, column.expandWidth = true;
        content.Holder().Add<UIContentSizeFitter>().verticalFit = UIFit::PreferredSize;
        for (int i = 0; i < 12; ++i) {
            auto& row = Panel(content.Holder(), {}, {100, 100}, {1, 1, 1, 1}, 20);
            auto& line = row.Holder().Add<UIHorizontalLayout>();
            line.padding = {20, 20, 14, 14}, line.spacing = 20, line.childAlignment = UIAlign::MiddleLeft;
            auto& badge = Panel(row.Holder(), {}, {70, 70}, kAccent, 35);
            auto& size = badge.Holder().Add<UILayoutElement>();
            // The minimum keeps the badge 70 wide however much room the long text asks for. The
            // text, the only flexible part of the row, takes the rest.
            size.minWidth = size.preferredHeight = 70;
            auto& text = Label(row.Holder(), {}, {100, 50},
                               i % 3 ? "Row " + std::to_string(i + 1) + " <color=#D0364F>新しい</color>"
                                     : "怪獸島上的一封長信，內容需要好幾行才能放得下，所以這一列比較高。",
                               36);
            text.align = TextAlign::Left;
            text.Holder().Add<UILayoutElement>().flexibleWidth = 1;
        }
        auto& view = frame.Holder().Add<UIScrollView>();
        view.content = &content;
        view.horizontal = false;
        return view;
    }
};

TEST_F(UIPictureTest, AScreenLooksAsItIsLaidOut) {
    Panel(*canvas, {0, 0}, {1080, 1920}, Color::Hex(0x7EC8E3FF), 0).bottomColor = Color::Hex(0x3E6FB0FF);
    auto& window = Panel(*canvas, {0, 0}, {920, 1300}, kPaper, 48);
    window.line = 8, window.lineColor = kAccent, window.shadow = 40;
    Label(window.Holder(), {0, 570}, {800, 100}, "信箱 Mailbox", 64).bold = true;
    auto& view = MakeList(window.Holder());
    MakeButton(window.Holder(), {-200, -560}, "領取", kAccent);
    MakeButton(window.Holder(), {200, -560}, "Close", Color::Hex(0x6BBF7AFF));

    auto& slider = Control<UISlider>(window.Holder(), {0, -430}, {600, 20}, "slider");
    slider.Holder().Get<UIImage>()->SetColor(Color::Hex(0xD8C7B0FF));
    slider.Holder().Get<UIImage>()->radius = 10;
    auto& fill = Panel(slider.Holder(), {0, 0}, {0, 20}, kAccent, 10);
    // The fill spans between its anchors and adds no width of its own. At 0.7 it reaches from -300
    // to 120 of the slider's 600.
    fill.Rectangle().SetAnchors({0, 0.5f}, {1, 0.5f});
    slider.fillRect = &fill.Rectangle();
    slider.handleRect = &Panel(slider.Holder(), {0, 0}, {48, 48}, {1, 1, 1, 1}, 24).Rectangle();
    slider.SetValue(0.7f);

    auto& input = Control<UIInput>(window.Holder(), {0, -350}, {600, 70}, "input");
    input.Holder().Get<UIImage>()->radius = 16;
    input.textComponent = &Label(input.Holder(), {0, 0}, {560, 70}, "", 40);
    input.textComponent->align = TextAlign::Left;
    Frame();
    Drag({0, 100}, {0, 250});
    // Without this, movement left over from the drag could scroll the list further in the frames
    // that follow.
    view.StopMovement();
    Tap({0, -350});
    Type("typed 文字");
    // Shift is pressed and not released, so the two steps to the left select the last two
    // characters instead of just moving the caret. TearDown resets the pointer state afterwards.
    UIPointer::Feed({.kind = InputKind::KeyDown, .text = "left shift"});
    Key("left");
    Key("left");

    // The screen shrinks only after all input has been sent, since Pixel counts on 1080 x 1920.
    // From here a pixel (x, y), counted from the top, shows the canvas point {2x - 540, 960 - 2y}.
    RenderTexture screen(540, 960);
    UIScreen::Set(screen.Size());
    UIScreen::DrawOn(screen);
    Image picture = screen.ReadPixels();
    picture.SavePng(testing::TempDir() + "/ui.png");
    // The differences of the three channels are added up and alpha is ignored. The limit still
    // tells kPaper from white, which are about 0.14 apart.
    auto near = [&](int x, int y, Color color) {
        Color c = picture.At(x, y);
        return std::abs(c.r - color.r) + std::abs(c.g - color.g) + std::abs(c.b - color.b) < 0.05f;
    };
    // This is canvas y 460, while the list ends at 410 and the title begins at 520.
    EXPECT_TRUE(near(270, 250, kPaper)) << "above the list, where its rows are clipped";
    // This is canvas y 402. Before the drag the first row began at 390, below the padding, so
    // white here also shows that the list has scrolled.
    EXPECT_TRUE(near(270, 279, {1, 1, 1, 1})) << "a row at the list's upper edge";
    // The two slider pixels are canvas x -140 and 260, on either side of the fill's end at 120 and
    // clear of the handle, which is 48 wide.
    EXPECT_TRUE(near(200, 695, kAccent)) << "the filled part of the slider";
    EXPECT_TRUE(near(400, 695, Color::Hex(0xD8C7B0FF))) << "the empty part";
    EXPECT_TRUE(near(226, 645, Lerp(Color{1, 1, 1, 1}, input.selectionColor, 0.5f))) << "the selection";
}

TEST_F(UIPictureTest, PicturesThatHaventComeYetAreNoWhiteSheets) {
    // A panel without a sprite is normally drawn as a plain sheet, as in the next test. With
    // preserveAspect it must draw nothing, just like the raw image without a texture.
    Panel(*canvas, {0, 0}, {1080, 1920}, {1, 1, 1, 1}, 0).preserveAspect = true;
    Box(*canvas, {0, 0}, {1080, 1920}).Holder().Add<UIRawImage>().SetColor({1, 1, 1, 1});
    RenderTexture screen(54, 96);
    UIScreen::Set(screen.Size());
    Frame();
    UIScreen::DrawOn(screen);
    EXPECT_EQ(screen.ReadPixels().At(27, 48).r, 0);
}

TEST_F(UIPictureTest, ASheetHasAHoleOfTheShapeOfAnImage) {
    Panel(*canvas, {0, 0}, {1080, 1920}, {1, 1, 1, 1}, 0);
    // The button is fully transparent, so it adds no colour itself and only lends its shape to the
    // hole. Red is then 1 where the white panel shows through and 0 where the black sheet covers
    // it.
    auto& button = Panel(*canvas, {200, 300}, {400, 200}, {1, 1, 1, 0}, 100);
    auto& sheet = Box(*canvas, {0, 0}, {1080, 1920}, "sheet").Holder().Add<UICutOut>();
    sheet.SetColor({0, 0, 0, 1});
    sheet.hole = &button;
    RenderTexture screen(540, 960);
    UIScreen::Set(screen.Size());
    // Runs a frame first so that changes made since the last picture take effect. The name needs
    // its leading slash because it is appended to the folder.
    auto draw = [&](const char* name) {
        Frame();
        UIScreen::DrawOn(screen);
        Image picture = screen.ReadPixels();
        picture.SavePng(testing::TempDir() + name);
        return picture;
    };
    Image round = draw("/hole.png");
    auto diamond = std::make_shared<Sprite>();
    // The path has no fill set, which in SVG means black, yet the hole is expected where it is
    // painted: coverage counts, not colour.
    diamond->texture = Texture::Decode(
        "<svg xmlns='http://www.w3.org/2000/svg' width='100' height='100'><path d='M50 0L100 50L50 100L0 "
        "50Z'/></svg>");
    button.SetSprite(diamond);
    Image stretched = draw("/hole-sprite.png");
    // The square sprite now keeps its shape within the 200 x 100 pixels of the button, so the
    // diamond spans only x 320 to 420.
    button.preserveAspect = true;
    Image kept = draw("/hole-square.png");
    // In pixels the button lies between (270, 280) and (470, 380).
    struct {
        // The round shape has end circles of radius 50 around (320, 330) and (420, 330). The point
        // (300, 300) is 36 from the first, so inside. In the stretched diamond it gives 70 / 100 +
        // 30 / 50 = 1.3, more than 1 and so outside.
        int x, y;
        float round, stretched, kept;
        const char* what;
    } cases[] = {{370, 330, 1, 1, 1, "the middle"},     {275, 330, 1, 1, 0, "its left end"},
                 {370, 284, 1, 1, 1, "its upper edge"}, {275, 285, 0, 0, 0, "outside a corner"},
                 {300, 300, 1, 0, 0, "in a corner"},    {325, 330, 1, 1, 1, "in a square's left corner"},
                 {262, 330, 0, 0, 0, "beside it"},      {370, 272, 0, 0, 0, "above it"},
                 {20, 900, 0, 0, 0, "far away"}};
    for (auto& c : cases) {
        EXPECT_NEAR(round.At(c.x, c.y).r, c.round, 0.02) << c.what;
        EXPECT_NEAR(stretched.At(c.x, c.y).r, c.stretched, 0.02) << c.what << ", of a sprite";
        EXPECT_NEAR(kept.At(c.x, c.y).r, c.kept, 0.02) << c.what << ", of a sprite that keeps its shape";
    }
}
