/*
 * Draws small scenes off screen, reads the pixels back and compares single points with the colours
 * they must have; text layouts are mostly checked by their line counts, sizes and offsets instead.
 * Paint serves flat drawing and ExpectAWorld scenes with depth, and in both the painter is
 * destroyed before the pixels are read, which finishes its drawing. Coordinates have y upwards, as
 * in the drawing calls, while image rows run from the top, so ExpectColor turns them over.
 */
#include <filesystem>

#include "engine/core/Errors.h"
#include "engine/platform/Window.h"
#include "engine/render/Atlas.h"
#include "engine/render/Device.h"
#include "engine/render/Painter.h"
#include "engine/render/WorldPainter.h"

static const Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1}, kClear{0, 0, 0, 0};

// Colours that differ by less than a rounding step of blending count as the same.
static void ExpectColor(const Image& image, int x, int yUp, const Color& wanted, const std::string& what) {
    // Image rows count from the top and the checks from the bottom: with a height of 100, yUp = 70
    // is row 29.
    Color is = image.At(x, image.height - 1 - yUp);
    float off = std::max({std::abs(is.r - wanted.r), std::abs(is.g - wanted.g), std::abs(is.b - wanted.b),
                          std::abs(is.a - wanted.a)});
    EXPECT_LT(off, 0.02f) << what << " at " << x << ", " << yUp << ": " << is.r << " " << is.g << " " << is.b
                          << " " << is.a;
}

template <class Draw>
static Image Paint(Draw draw, int width = 100, int height = 100) {
    RenderTexture canvas(width, height);
    {
        // One unit is one pixel here. The inner block ends the painter's life before ReadPixels,
        // as what it has gathered may not have reached the canvas until then.
        Painter painter(canvas, {0, 0, float(width), float(height)});
        draw(painter);
    }
    return canvas.ReadPixels();
}

// Red, green / blue, clear: 2 x 2 blocks of 20 pixels, from the top left.
static Texture Blocks() {
    Image image(40, 40);
    // The block's number is also the channel it fills: x = 25, y = 5 gives block 1, green, and x =
    // 25, y = 25 gives block 3, which is skipped and stays clear.
    for (int y = 0; y < 40; ++y)
        for (int x = 0; x < 40; ++x)
            if (int block = y / 20 * 2 + x / 20; block < 3) {
                image.rgba[size_t(y * 40 + x) * 4 + block] = 255;
                image.rgba[size_t(y * 40 + x) * 4 + 3] = 255;
            }
    return Texture(std::move(image));
}

TEST(Painter, DrawsPicturesWhereAndAsTold) {
    struct Check {
        int x, y;
        Color color;
    };
    Texture blocks = Blocks();
    Material added;
    added.blend = Blend::Additive;
    Material gray;
    gray.Set("_Gray", 1);
    struct {
        const char* name;
        std::function<void(Painter&)> draw;
        std::vector<Check> checks;
    } cases[] = {
        {"upright, stretched",
         [&](Painter& p) {
             p.Draw({0, 0, 80, 80}, Picture{.texture = blocks});
         },
         {{10, 70, kRed}, {70, 70, kGreen}, {10, 10, kBlue}, {70, 10, kClear}, {90, 50, kClear}}},
        {"a part",
         [&](Painter& p) {
             // Part counts y from below: this is the upper right block, green. The checks near
             // both corners would show a neighbour's colour leaking in.
             p.Draw({0, 0, 80, 80}, Picture{.texture = blocks.Part({20, 20, 20, 20})});
         },
         {{1, 1, kGreen}, {78, 78, kGreen}}},
        {"repeated by its window",
         [&](Painter& p) {
             // The window begins half a picture in and is two pictures wide. The pixel at x = 30
             // shows 0.5 + 30 / 80 * 2 = 1.25, which is 0.25 of the next repeat; y = 30 shows 0.75
             // from below, so it is red.
             p.Draw({0, 0, 80, 80}, Picture{.texture = blocks, .window = {0.5f, 0, 2, 2}});
         },
         {{10, 30, kGreen}, {30, 30, kRed}, {50, 70, kGreen}, {30, 50, kBlue}}},
        {"nine parts: corners keep their size",
         [&](Painter& p) {
             p.Draw({0, 0, 100, 100}, Picture{.texture = blocks, .border = {10, 10, 10, 10}});
         },
         {{5, 95, kRed}, {45, 95, kRed}, {55, 95, kGreen}, {5, 5, kBlue}}},
        {"half filled from the right",
         [](Painter& p) {
             p.Draw({0, 0, 100, 100}, Picture{.color = kRed, .from = FillFrom::Right, .amount = 0.5f});
         },
         {{45, 50, kClear}, {55, 50, kRed}}},
        {"filled round to three quarters",
         [](Painter& p) {
             // Filling begins at the top and takes the right half first; the upper left quarter is
             // the one left over.
             p.Draw({0, 0, 100, 100}, Picture{.color = kRed, .from = FillFrom::Clockwise, .amount = 0.75f});
         },
         {{75, 75, kRed}, {75, 25, kRed}, {25, 25, kRed}, {25, 75, kClear}}},
        {"see-through over opaque",
         [](Painter& p) {
             p.Draw({0, 0, 100, 100}, Picture{.color = kBlue});
             p.Draw({0, 0, 100, 100}, Picture{.color = kRed.WithAlpha(0.5f)});
         },
         {{50, 50, {0.5f, 0, 0.5f, 1}}}},
        {"added, and grey",
         [&](Painter& p) {
             p.Draw({0, 0, 100, 100}, Picture{.color = kBlue});
             p.Draw({0, 0, 50, 100}, Picture{.color = kRed, .material = &added});
             p.Draw({50, 0, 50, 100}, Picture{.color = kGreen, .material = &gray});
         },
         {{25, 50, {1, 0, 1, 1}}, {75, 50, {0.59f, 0.59f, 0.59f, 1}}}},
        {"turned a quarter about its place",
         [](Painter& p) {
             // Place takes an origin and the two axes. A point x, y lands on 50 - y, 50 + x, so
             // the 40 by 10 strip covers x from 40 to 50 and y from 50 to 90.
             p.Place({{50, 50}, {0, 1}, {-1, 0}});
             p.Draw({0, 0, 40, 10}, Picture{.color = kRed});
         },
         {{45, 80, kRed}, {55, 80, kClear}, {80, 45, kClear}}},
        {"inside both clips, turned or not",
         [](Painter& p) {
             // The clips share x from 20 to 50 and y from 20 to 70. They are set before Place, so
             // they stay upright under the turned drawing, and the blue square shows that both are
             // gone after two pops.
             p.PushClip({0, 0, 50, 100});
             p.PushClip({20, 20, 80, 50});
             p.Place({{50, 0}, {0.7f, 0.7f}, {-0.7f, 0.7f}});
             p.Draw({-200, -200, 400, 400}, Picture{.color = kRed});
             p.PopClip();
             p.PopClip();
             p.Place({});
             p.Draw({90, 90, 10, 10}, Picture{.color = kBlue});
         },
         {{25, 25, kRed},
          {45, 65, kRed},
          {15, 25, kClear},
          {55, 25, kClear},
          {25, 75, kClear},
          {95, 95, kBlue}}},
        {"a rounded shape with line and gradient",
         [](Painter& p) {
             p.Draw({10, 10, 80, 80},
                    Shape{.color = kRed, .bottom = kBlue, .radius = 30, .line = 4, .lineColor = kGreen});
         },
         {{12, 50, kGreen},
          {50, 88, kGreen},
          {14, 14, kClear},
          {50, 50, {0.5f, 0, 0.5f, 1}},
          {50, 15, {0.07f, 0, 0.93f, 1}}}},
        {"a tab: round above, square below",
         [](Painter& p) {
             p.Draw({10, 10, 80, 80}, Shape{.color = kRed, .radius = 30, .bottomRadius = 0});
         },
         {{14, 86, kClear}, {50, 50, kRed}, {11, 11, kRed}, {88, 11, kRed}, {5, 50, kClear}}},
    };
    for (auto& c : cases) {
        Image image = Paint(c.draw);
        for (const Check& check : c.checks) ExpectColor(image, check.x, check.y, check.color, c.name);
    }
}

TEST(Painter, SendsAWholeScreenInFewDrawCalls) {
    Atlas::Renew();  // what other tests have drawn fills pages
    Texture blocks = Blocks();
    TextLayout label("獎勵 x3", {.size = 20, .outline = 1}, {0, 0});
    RenderTexture canvas(200, 200);
    Painter painter(canvas, {0, 0, 1080, 1080});
    // The grid of 25 by 20 cells makes 1500 drawings that switch between shape, picture and text
    // each time. One call for each switch would be 1500, so the three kinds have to be joined
    // across cells.
    for (int i = 0; i < 500; ++i) {
        painter.Place({{float(i % 25) * 40, float(i / 25) * 50}});
        painter.Draw({0, 0, 38, 48}, Shape{.color = kBlue, .radius = 8, .shadow = 4});
        painter.Draw({0, 0, 30, 30}, Picture{.texture = blocks});
        painter.Draw(label);
    }
    EXPECT_LE(painter.Flush(), 3);
}

TEST(Texture, SurvivesThatItsPageIsGivenToOthers) {
    auto plain = [](const std::string& color) {
        return Texture::Decode(R"(<svg xmlns="http://www.w3.org/2000/svg" width="900" height="900">
            <rect width="900" height="900" fill=")" +
                               color + "\"/></svg>");
    };
    Texture first = plain("#f00");
    auto show = [](const Texture& texture) {
        return Paint([&](Painter& p) { p.Draw({0, 0, 900, 900}, Picture{.texture = texture}); }, 900, 4);
    };
    ExpectColor(show(first), 2, 2, kRed, "new");
    // Pictures this big soon fill the pages, so the first one has to be put back from what its
    // Texture still holds.
    for (int i = 0; i < 40; ++i) show(plain("#00f"));
    ExpectColor(show(first), 2, 2, kRed, "after forty others");
}

TEST(Texture, ReadsFilesAndTellsBadOnes) {
    std::string path = testing::TempDir() + "render-test.png";
    Paint([](Painter& p) { p.Draw({0, 0, 50, 100}, Picture{.color = kRed}); }).SavePng(path);
    Texture png = Texture::Load(path);
    EXPECT_EQ(png.Size(), (Vec2{100, 100}));
    Texture svg = Texture::Decode(
        R"(<?xml version="1.0"?><svg xmlns="http://www.w3.org/2000/svg" width="50" height="20">
        <rect width="25" height="20" fill="#f00"/></svg>)");
    EXPECT_EQ(svg.Size(), (Vec2{50, 20}));
    for (const Texture& texture : {png, svg}) {
        Image image = Paint([&](Painter& p) { p.Draw({0, 0, 100, 100}, Picture{.texture = texture}); });
        ExpectColor(image, 47, 50, kRed, "left half");
        ExpectColor(image, 53, 50, kClear, "right half");
    }
    EXPECT_THROW(Texture::Load("no/such.png"), IOException);
    // Sixty bytes keep the PNG's signature and header, 33 bytes together, but not all of its
    // pixels: the size can be read and the picture must still be refused.
    std::filesystem::resize_file(path, 60);
    EXPECT_THROW(Texture::Load(path), IOException);
    EXPECT_THROW(Texture::Decode("<svg"), IOException);
    EXPECT_THROW(Texture::Decode(""), IOException);
    std::filesystem::remove(path);
}

// Two that meet leave no line between them.
TEST(Texture, VectorPicturesReachTheirEdgesInEverySize) {
    Texture plain = Texture::Decode(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="90" height="41"><path d="M0 0H90V41H0z" fill="#f00"/></svg>)");
    // The widths make odd scales and heights such as 20 * 41 / 90 = 9.1. A smoothed rim would make
    // the first and last column partly see-through; row 4 lies inside even the lowest picture.
    for (int width = 20; width < 60; ++width) {
        Rect area{0, 0, float(width), float(width) * 41 / 90};
        Image image = Paint([&](Painter& p) { p.Draw(area, Picture{.texture = plain}); });
        for (int x : {0, width - 1}) ExpectColor(image, x, 4, kRed, std::to_string(width).c_str());
    }
}

TEST(RenderTexture, ShowsWhatWasDrawnOnItUprightAndAfterItIsGone) {
    Texture picture;
    {
        RenderTexture small(50, 50);
        // The painter is a temporary and is destroyed at the end of this statement, so the strip
        // is drawn before Picture is asked for.
        Painter(small, {0, 0, 50, 50}).Draw({0, 0, 50, 10}, Picture{.color = kRed});
        picture = small.Picture();
    }
    Image image = Paint([&](Painter& p) { p.Draw({0, 0, 100, 100}, Picture{.texture = picture}); });
    ExpectColor(image, 50, 10, kRed, "bottom");
    ExpectColor(image, 50, 90, kClear, "top");
}

TEST(TextLayout, BreaksLinesAsEachScriptWants) {
    // A width of 0 sets no limit. Tags take no room themselves but size counts: three letters of
    // 20 and two of 10 need 80, so they take two lines of 50. A break at the very end opens one
    // more, empty line.
    struct {
        const char* text;
        float width;  // in characters of size 10
        int lines;
    } cases[] = {
        {"", 5, 1},
        {"一二三四五六七八九十", 5, 2},
        {"一二三四五六七八九十", 0, 1},
        {"一二三四五、六七八九", 5, 3},  // 、 takes 五 along to the second line
        {"一二三四五，六七八九", 5, 3},
        {"一二三四「六七八九", 5, 2},  // 「 doesn't end the first
        {"one two three four", 5, 2},
        {"incomprehensibilities", 5, 3},  // longer than a line: cut
        {"一\n二\r\n三\n", 5, 4},
        {"<color=#FF0000>一二三四五</color>", 5, 1},
        {"<size=20>一二三</size>四五", 5, 2},
        {"a < b <i> c", 0, 1},
    };
    for (auto& c : cases)
        EXPECT_EQ(TextLayout(c.text, {.size = 10}, {c.width * 10, 0}).Lines(), c.lines) << c.text;
}

TEST(TextLayout, BreaksJapaneseBetweenPhrases) {
    struct {
        const char* text;
        float width;      // in characters of size 10
        size_t secondAt;  // the letter that begins the second line
    } cases[] = {
        {"新しい魔物がやってきました", 7, 6},        // after が, not behind や
        {"あたたかいお茶に招待してくれます", 9, 8},  // お茶に stays whole
        {"小さな島で受け取る贈り物", 7, 5},          // 受け取る is one word
        {"島を眠らせてしまいました", 8, 6},          // after て
        {"どこまでもつづいています", 7, 7},          // nothing tells: cut where the line is full
    };
    for (auto& c : cases) {
        TextLayout layout(c.text, {.size = 10, .language = Language::Japanese}, {c.width * 10, 0});
        // y counts from below, so the middle of the second line lies at 1 - 1.5 / lines of the
        // height: a quarter up with two lines. Letters here take three bytes each, so letter 6
        // begins at byte 18.
        EXPECT_EQ(layout.OffsetAt({1, layout.Size().y * (1 - 1.5f / float(layout.Lines()))}), 3 * c.secondAt)
            << c.text;
    }
}

TEST(TextLayout, KeepsWordsWholeWhereThereIsRoom) {
    // The words are split at spaces and line breaks. Without them the first case would be cut
    // after five letters, through 次數; with them it breaks after four.
    KeepWhole("剩餘 次數\n一陣子 ごほうびが たまります");
    struct {
        const char* text;
        Language language;
        float width;      // in characters of size 10
        size_t secondAt;  // the letter that begins the second line
    } cases[] = {
        {"今天剩餘次數不夠", Language::TraditionalChinese, 5, 4},
        {"一陣子以後就好了", Language::TraditionalChinese, 2, 2},  // longer than a line: cut
        {"大家都在裡面睡著了呢", Language::TraditionalChinese, 7, 6},
        {"ごほうびがたまります", Language::Japanese, 8, 5},  // not たまり｜ます
        {"大魔道士の名前だよ", Language::Japanese, 6, 5},
    };
    for (auto& c : cases) {
        TextLayout layout(c.text, {.size = 10, .language = c.language}, {c.width * 10, 0});
        size_t second = layout.OffsetAt({1, layout.Size().y * (1 - 1.5f / float(layout.Lines()))});
        size_t letters = 0;
        // UTF-8 bytes of the form 10xxxxxx continue a letter, so leaving them out counts letters:
        // byte 12 in the first case is letter 4.
        for (size_t i = 0; i < second; ++i) letters += (c.text[i] & 0xC0) != 0x80;
        EXPECT_EQ(letters, c.secondAt) << c.text;
    }
    TextLayout tight("剩餘次數", {.size = 10, .smallest = 5}, {28, 30});
    EXPECT_EQ(tight.Lines(), 2) << "rather smaller than cut";
    KeepWhole("");
}

TEST(TextLayout, ShrinksWordsBeforeBreakingThem) {
    // At size 40 the words need 120 and 240. Shrinking to about 26 and 21 fits 80 and 130, both
    // above the smallest size of 20.
    for (auto [word, width] : {std::pair("すべて", 80.0f), {"ピックアップ", 130.0f}}) {
        TextLayout label(word, {.size = 40, .smallest = 20, .align = TextAlign::Center}, {width, 100});
        EXPECT_EQ(label.Lines(), 1) << word;
        EXPECT_GE(label.FontSize(), 20) << word;
    }
}

TEST(TextLayout, LeavesNoLetterAloneOnTheLastLine) {
    // 九 may not be parted from the 。 behind it, and would then be the only letter below; 八 moves
    // down too and leaves seven above. In a width of one letter nothing can be done.
    struct {
        const char* text;
        float width;  // in characters of size 10
        float longest;
    } cases[] = {
        {"一二三四五六七八九。", 8, 7},  // 八 comes along
        {"一二三四五六七八九十。", 8, 8},
        {"一二三四五六七八九\n一二三四五六七八", 8, 8},
        {"一二", 1, 1},
    };
    for (auto& c : cases) {
        TextLayout layout(c.text, {.size = 10}, {c.width * 10, 0});
        EXPECT_EQ(layout.Size().x, c.longest * 10) << c.text;
        EXPECT_EQ(TextLayout(c.text, {.size = 10, .tags = false}, {c.width * 10, 0}).Lines(), layout.Lines());
    }
}

TEST(TextLayout, ShowsTheTagsOfOthersAsTheyWroteThem) {
    auto width = [](const std::string& text, bool tags) {
        return MeasureText(text, {.size = 20, .tags = tags}).x;
    };
    // The outer tag is ours and takes no room, while what PlainText has wrapped must measure the
    // same as with tags switched off, even if it holds a closing tag or half of one.
    for (const char* name : {"<b>Bo</b>", "</color>Bo", "<size=90>Bo", "a<b", "<<b>Bo", "小龍"})
        EXPECT_EQ(width("<color=#FF0000>" + PlainText(name) + "</color>", true), width(name, false)) << name;
}

TEST(TextLayout, ShortensWhatOthersWroteToItsBox) {
    std::string chat(300, 'W'), talk = "one\ntwo\nthree\nfour\nfive", word = "小龍與他的朋友們";
    struct {
        const char* name;
        std::string text;
        TextStyle style;
        Vec2 box;
        int lines;
    } cases[] = {
        {"a line", PlainText(chat), {.size = 20, .wrap = false}, {400, 26}, 1},
        {"with words of ours", "<b>Bo</b>: " + PlainText(chat), {.size = 20, .wrap = false}, {400, 26}, 1},
        {"many lines", PlainText(talk), {.size = 40, .smallest = 20}, {400, 80}, 3},
        {"a long word that wraps", PlainText(word), {.size = 20}, {60, 54}, 2},
        {"less room than a letter", PlainText(chat), {.size = 20}, {1, 26}, 1},
    };
    for (auto& c : cases) {
        TextLayout layout(c.text, c.style, c.box);
        EXPECT_EQ(layout.Lines(), c.lines) << c.name;
        EXPECT_LE(layout.Size().y, c.box.y + layout.FontSize() * 0.44f) << c.name;
        if (c.box.x > 20) EXPECT_LE(layout.Size().x, c.box.x + 0.01f) << c.name;
    }
    EXPECT_GT(TextLayout(PlainText(chat), cases[0].style, {400, 26}).Size().x, 370)
        << "no shorter than it must";
    EXPECT_GT(TextLayout(chat, cases[0].style, {400, 26}).Size().x, 1000) << "ours are made to fit";
    EXPECT_EQ(WithoutMarks("Hi " + PlainText("<b>小龍")), "Hi <b>小龍");
}

TEST(TextLayout, MeasuresShrinksAndPlacesTheCaret) {
    EXPECT_EQ(MeasureText("一二三", {.size = 10}).x, 30);
    EXPECT_EQ(MeasureText("一二三", {.size = 10}, 20).x, 20);
    EXPECT_LT(MeasureText("To", {.size = 10}).x,
              MeasureText("T", {.size = 10}).x + MeasureText("o", {.size = 10}).x);
    EXPECT_GT(MeasureText("一二三", {.size = 10}, 20).y, MeasureText("一二三", {.size = 10}).y * 1.9f);

    // Six letters in 120 leave 20 for each. With 30 as the smallest size the text keeps that and
    // runs over the box instead.
    TextLayout shrunk("一二三四五六", {.size = 40, .smallest = 10, .wrap = false}, {120, 50});
    EXPECT_NEAR(shrunk.FontSize(), 20, 0.6f);
    EXPECT_LE(shrunk.Size().x, 120.01f);
    EXPECT_EQ(TextLayout("一二三四五六", {.size = 40, .smallest = 30, .wrap = false}, {120, 50}).FontSize(),
              30);

    // Offsets are bytes: a is 0, b is 1, 一 is 2 to 4, the break is 5 and 二 is 6 to 8, so 9 is the
    // end. Offset 5 stands at the end of the first line and 6 at the start of the second.
    TextLayout typed("ab一\n二", {.size = 10, .tags = false}, {100, 0});
    EXPECT_EQ(typed.Caret(0).x, 0);
    EXPECT_NEAR(typed.Caret(5).x, typed.Caret(2).x + 10, 0.01f);  // behind 一, which takes three bytes
    EXPECT_LT(typed.Caret(6).y, typed.Caret(5).y);
    EXPECT_EQ(typed.Caret(9).x, 10);
    for (size_t offset : {0u, 1u, 2u, 5u, 6u, 9u}) {
        Rect caret = typed.Caret(offset);
        EXPECT_EQ(typed.OffsetAt({caret.x + 0.1f, caret.y + 1}), offset);
    }
}

TEST(Painter, DrawsEachLanguagesLettersInTheirColors) {
    auto write = [](std::string_view text, Language language) {
        return Paint([&](Painter& p) {
            p.Draw(TextLayout(text, {.size = 80, .bold = true, .language = language, .color = kBlue},
                              {100, 100}));
        });
    };
    auto inked = [](const Image& image, auto is) {
        int count = 0;
        for (int y = 0; y < image.height; ++y)
            for (int x = 0; x < image.width; ++x) count += is(image.At(x, y));
        return count;
    };
    Image chinese = write("直", Language::TraditionalChinese), japanese = write("直", Language::Japanese);
    EXPECT_NE(chinese.rgba, japanese.rgba);
    EXPECT_GT(inked(chinese, [](const Color& c) { return c == kBlue; }), 1000);
    Image colored = write("<color=#FF0000>一</color>", Language::Japanese);
    // Only pixels of the exact colour count, so smoothed rims are left out; the tag's red must win
    // over the style's blue everywhere.
    EXPECT_GT(inked(colored, [](const Color& c) { return c == kRed; }), 300);
    EXPECT_EQ(inked(colored, [](const Color& c) { return c == kBlue; }), 0);
}

TEST(RenderTexture, RefusesASizeThatNoDeviceTakes) {
    // A width of 1048576 pixels. Making the texture must not throw, as that stands outside the
    // check; the refusal comes when a painter is to draw on it.
    RenderTexture endless(1 << 20, 4);
    EXPECT_THROW(Painter(endless, {0, 0, 1, 1}), InvalidOperationException);
}

// A square in the plane z = 0 that faces the camera.
static Mesh Square() {
    Vec3 normal{0, 0, -1};
    // Seen from negative z the corners of each triangle run clockwise, which marks the front.
    return Mesh({{{-1, -1, 0}, normal}, {{-1, 1, 0}, normal}, {{1, 1, 0}, normal}, {{1, -1, 0}, normal}},
                {0, 1, 2, 0, 2, 3});
}

// Before blue, be it what the surface showed or a backdrop.
static void ExpectAWorld(const Texture& backdrop) {
    RenderTexture canvas(100, 100);
    // With a backdrop the canvas starts green, so blue where nothing is drawn can only come from
    // the backdrop covering it.
    canvas.Clear(backdrop ? kGreen : kBlue);
    Mesh square = Square();
    Material gone, faint;
    gone.Set("_Dissolve", 1);
    gone.Set("_Dissovle_Value", 1);
    faint.Set("_Opaqce", 0.5f);
    {
        // All colour comes from the surrounding light, so that the wanted one can be told.
        WorldView view{.position = {0, 0, -10},
                       .projection = Matrix4::Perspective(53.13f, 1, 0.1f, 100),
                       .backdrop = backdrop};
        view.light = {
            .sun = {0, 0, 0, 1}, .sky = {1.5f, 1.5f, 1.5f, 1}, .ground = {1.5f, 1.5f, 1.5f, 1}, .rim = 0};
        // A field of 53.13 degrees spans 2 * 10 * tan(26.57) = 10 units at a distance of 10, so a
        // square at x = 3 has its middle at pixel 50 + 3 * 10 = 80.
        WorldPainter world(canvas, view);  // shows 10 units, 10 pixels each
        auto put = [&](float x, float y, float z, const Color& color, const Material* material = nullptr) {
            world.Draw(square, Matrix4::Placement({x, y, z}, {}, {1, 1, 1}),
                       {.color = color, .material = material});
        };
        put(0, 0, 0, kRed);
        put(0, 0, 5, kGreen);  // behind, though drawn later
        put(3, 0, 0, kRed, &gone);
        put(-3, 0, 0, kRed, &faint);
        world.Draw(square,
                   Matrix4::Placement({0, 3, 0}, Quat::Euler({0, 180, 0}), {1, 1, 1}));  // seen from behind
        Particle spark{.position = {0, -3, 0}, .size = 2, .color = kGreen};
        world.Draw({&spark, 1}, {}, Blend::Additive);
    }
    Image image = canvas.ReadPixels();
    ExpectColor(image, 50, 50, kRed, "the nearer");
    ExpectColor(image, 80, 50, kBlue, "dissolved");
    ExpectColor(image, 20, 50, {0.5f, 0, 0.5f, 1}, "half see-through");
    ExpectColor(image, 50, 80, kBlue, "turned away");
    ExpectColor(image, 50, 20, {0, 1, 1, 1}, "a spark");
    ExpectColor(image, 5, 5, kBlue, "nothing");
}

static void ExpectWorlds() {
    Image blue(8, 8);
    for (size_t i = 0; i < blue.rgba.size(); i += 4) blue.rgba[i + 2] = blue.rgba[i + 3] = 255;
    ExpectAWorld({});
    ExpectAWorld(Texture(std::move(blue)));
}

TEST(WorldPainter, DrawsByDepthAndMaterialOverWhatWasThere) { ExpectWorlds(); }

TEST(WorldPainterDeathTest, ShowsTheSameWhereASoftwareDriverHurries) {
    // The threadsafe style starts the test program anew for the child, so the device there isn't
    // one that earlier tests have already set up.
    GTEST_FLAG_SET(death_test_style, "threadsafe");  // hurries for the rest of its life
    auto hurry = [] {
        UseDevice();
        AdoptDevice();
        ExpectWorlds();
        // Failed checks in the child are not counted by the parent, so the exit code carries them:
        // 0 only if nothing failed and the device did hurry. _Exit leaves without running the
        // destructors of static objects.
        std::_Exit(testing::Test::HasFailure() || !DeviceHurries());
    };
    EXPECT_EXIT(hurry(), testing::ExitedWithCode(0), "");
}

// A ball of radius 1, its upper half painted red.
static Mesh Ball(uint32_t rows) {
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;
    uint32_t around = rows * 2;
    // A positive up turns the direction down, so -90 is the top pole and the rows go downwards
    // from it.
    auto add = [&](float up, float side) {
        Vec3 p = Quat::Euler({up, side, 0}) * Vec3{0, 0, 1};
        vertices.push_back({p, p, p.y > 0 ? kRed : kBlue});
    };
    add(-90, 0);
    for (uint32_t row = 1; row < rows; ++row)
        for (uint32_t i = 0; i < around; ++i)
            add(180 * float(row) / float(rows) - 90, 360 * float(i) / float(around));
    add(90, 0);
    // The poles are one vertex each, and every row between them has as many vertices as around
    // says. i % around leads the last column back to the first, so the ball closes without double
    // vertices.
    auto at = [&](uint32_t row, uint32_t i) {
        return row == 0      ? 0
               : row == rows ? uint32_t(vertices.size()) - 1
                             : 1 + (row - 1) * around + i % around;
    };
    for (uint32_t row = 0; row < rows; ++row)
        for (uint32_t i = 0; i < around; ++i) {
            // Next to a pole two corners of the square are the same vertex, so only one of its two
            // triangles is kept there.
            if (row > 0) indices.insert(indices.end(), {at(row, i), at(row + 1, i), at(row, i + 1)});
            if (row + 1 < rows)
                indices.insert(indices.end(), {at(row, i + 1), at(row + 1, i), at(row + 1, i + 1)});
        }
    return Mesh(std::move(vertices), std::move(indices));
}

TEST(Mesh, LeavesOutOnlyWhatNobodySees) {
    Mesh ball = Ball(60);
    ball.AddLevels();
    EXPECT_EQ(&ball.Within(0), &ball);
    // One more than the full count, so that the first pass, which gives the ball itself, counts as
    // smaller too.
    size_t last = ball.Indices().size() + 1;
    for (float error : {0.0f, 0.002f, 0.008f, 0.03f}) {
        const Mesh& mesh = ball.Within(error);
        SCOPED_TRACE("error " + std::to_string(error));
        EXPECT_LT(mesh.Indices().size(), last);
        last = mesh.Indices().size();
        std::map<std::pair<uint32_t, uint32_t>, int> open;  // each side of a triangle lies along another's
        for (size_t i = 0; i < mesh.Indices().size(); ++i) {
            uint32_t a = mesh.Indices()[i], b = mesh.Indices()[i % 3 == 2 ? i - 2 : i + 1];
            // Each side adds one in its direction and takes one from the opposite one. In a closed
            // mesh two neighbours run along a side in opposite ways and cancel out; a hole leaves
            // a count of 1 or -1.
            ++open[{a, b}], --open[{b, a}];
            Vec3 middle = (mesh.Vertices()[a].position + mesh.Vertices()[b].position) / 2;
            EXPECT_NEAR(middle.Length(), 1, error * 3 + 1e-2f);
        }
        EXPECT_TRUE(std::all_of(open.begin(), open.end(), [](auto& side) { return side.second == 0; }));
        for (const MeshVertex& vertex : mesh.Vertices()) {
            EXPECT_TRUE(vertex.color == kRed || vertex.color == kBlue) << "colours ran into each other";
            // Between bools <= means that the first implies the second: above 0.03 a vertex must
            // be red, while lower down either colour is let through.
            EXPECT_TRUE((vertex.position.y > 0.03f) <= (vertex.color == kRed)) << vertex.position.y;
        }
    }
    EXPECT_LT(last, ball.Indices().size() / 15);
}

TEST(Window, WithoutADisplayDrawsOnlyForAPicture) {
    auto window = Window::Open({.width = 40, .height = 30, .headless = true});
    // Nobody sees a window without a display, so BeginFrame refuses until Capture has asked for a
    // picture, and again once that one has been handed over.
    EXPECT_FALSE(window->BeginFrame());
    window->Resize(60, 50);
    Image taken;
    window->Capture([&](const Image& image) { taken = image; });
    ASSERT_TRUE(window->BeginFrame());
    window->Screen().Clear(kGreen);
    window->EndFrame();
    EXPECT_EQ(taken.width, 60);
    ExpectColor(taken, 30, 25, kGreen, "the screen");
    EXPECT_FALSE(window->BeginFrame());
}
