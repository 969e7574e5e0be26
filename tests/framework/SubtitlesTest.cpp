/*
 * Reads subtitle scripts and plays them against a video's clock. The parser tests check how text
 * becomes styles, events and colours, and which faults leave a section out or throw. The player
 * tests put a video and a subtitle player on one canvas, and the video's start event sets the
 * lines going. From there the tests only move frames on and compare the texts on screen with their
 * alpha. Resources come from catalogs added for each test and cleared after it.
 */
#include <filesystem>

#include "engine/content/FolderCatalog.h"
#include "framework/content/ResourceManager.h"
#include "framework/subtitles/AssParser.h"
#include "framework/subtitles/SubtitlePlayer.h"
#include "tests/engine/UIFixture.h"

using namespace Quarn::Subtitles;

// Names the ten fields of a Dialogue row in their order. Text comes last because it may hold
// commas itself.
static const char kEvents[] =
    "Format: Layer, Start, End, Style, Name, MarginL, MarginR, MarginV, Effect, Text\n";

TEST(AssParser, ReadsHeaderStylesAndDialogue) {
    auto data = AssParser::Parse(
        "\xEF\xBB\xBF[Script Info]\r\n; a comment: no key\r\nTitle: A: B\r\nPlayResX: 1080\r\nWrapStyle: "
        "2\r\n"
        "ScaledBorderAndShadow: no\r\n\r\n"
        "[V4+ Styles]\nFormat: Name, Fontsize, PrimaryColour, BackColour, Bold, WrapStyle, Alignment\n"
        "Style: Default, 40, &H00FFFFFF, &HFF000080, -1, OpaqueBox, 8\n\n"
        "[Events]\n" +
        std::string(kEvents) +
        "Comment: 0,0:00:00.00,0:00:01.00,Default,,0,0,0,,skipped\n"
        "Dialogue: 0,0:00:01.00,0:01:02.5,Default,Mika,1,2,3,,Hello, world\\nBye\\N{\\b1}\n"
        "\nDialogue: 0,0:00:01.00,0:00:03.50,Default,,0,0,0,,after an empty line\n");
    EXPECT_EQ(data.ScriptInfo->Title, "A: B");
    EXPECT_EQ(data.ScriptInfo->PlayResX, 1080);
    EXPECT_EQ(data.ScriptInfo->WrapStyle, WrapStyleType::NoWordWrapping);
    EXPECT_TRUE(data.ScriptInfo->ScaledBorderAndShadow);

    const StyleData& style = data.Styles->at(0);
    EXPECT_EQ(style.Fontsize, 40);
    EXPECT_EQ(style.PrimaryColour, (Color{0, 1, 1, 1})) << "red, green, blue, alpha";
    // Eight digits are read in pairs from the left: FF, 00, 00, 80 give red 1, green 0, blue 0 and
    // alpha 128 / 255.
    EXPECT_EQ(style.BackColour, (Color{1, 0, 0, 128 / 255.0f}));
    EXPECT_TRUE(style.Bold);
    EXPECT_EQ(style.BorderStyle, BorderStyleType::OpaqueBox);
    EXPECT_EQ(style.Alignment, AlignmentType::UpperCenter);

    // The Comment row is skipped, and the empty line ends the section, so the Dialogue after it
    // isn't read.
    ASSERT_EQ(data.Events->size(), 1u);
    const EventData& event = data.Events->at(0);
    EXPECT_EQ(event.Start.TotalSeconds(), 1);
    // One minute and 2.5 seconds.
    EXPECT_EQ(event.End.TotalSeconds(), 62.5);
    EXPECT_EQ(event.MarginV, 3);
    // The comma within the text is kept but the blank after it is lost. A small \n turns into a
    // line break, while \N and the tag in braces stay as they are written.
    EXPECT_EQ(event.Text, "Hello,world\nBye\\N{\\b1}");
}

// Three or four digits are doubled, so F08 becomes FF, 00, 88, where 88 is 136. Without alpha
// digits the colour is opaque. Five digits, a letter that is no digit, or nothing at all give zero
// in every channel.
TEST(AssParser, ReadsColoursAsWebPagesWriteThem) {
    struct {
        const char* text;
        Color color;
    } cases[] = {{"&HFF8000", {1, 128 / 255.0f, 0, 1}},
                 {"#F08", {1, 0, 136 / 255.0f, 1}},
                 {"&H0F08", {0, 1, 0, 136 / 255.0f}},
                 {"Teal", {0, 128 / 255.0f, 128 / 255.0f, 1}},
                 {"&HFF80", {1, 1, 136 / 255.0f, 0}},
                 {"&HFF800", {0, 0, 0, 0}},
                 {"&HFFFFFG", {0, 0, 0, 0}},
                 {"", {0, 0, 0, 0}}};
    for (auto& c : cases) {
        auto styles = AssParser::ParseStyles(
            "Format: Name, PrimaryColour\nStyle: a, " + std::string(c.text) + "\n", "v4.00+");
        EXPECT_EQ(styles->at(0).PrimaryColour, c.color) << c.text;
    }
}

// A section that can't be used is left null and the rest is still returned. A bad value inside a
// section that is being read throws instead.
TEST(AssParser, TellsASectionThatItCantRead) {
    auto data = AssParser::Parse(
        "[Script Info]\nScript Type: v4.00\n\n[V4+ Styles]\nFormat: Name\n\n[Events]\nDialogue: x\n");
    EXPECT_TRUE(data.ScriptInfo && !data.Styles && !data.Events);
    EXPECT_THROW(AssParser::Parse("[V4+ Styles]\nFormat: Name, OutlineColour\nStyle: a, &H0\n"),
                 InvalidCastException);
    // The row has two of the ten fields that the Format line promises.
    EXPECT_THROW(AssParser::Parse("[Events]\n" + std::string(kEvents) + "Dialogue: 0,0:00:01.00\n"),
                 ArgumentOutOfRangeException);
}

// A video of ten seconds with a line from 2 to 5.
class SubtitlesTest : public UIFixture {
protected:
    void SetUp() override {
        UIFixture::SetUp();
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        video = canvas->Add<VideoPlayer>();
        video->SetSource("http://127.0.0.1/Video/intro.webm");
        SceneObject& object = Box(*canvas, {0, 0}, {1000, 600}, "area").Holder();
        player = object.Add<SubtitlePlayer>();
        auto prefab = Content::Get<ObjectTemplate>("Subtitle_Line");
        Refer("subtitlePrefab", prefab->Object());
        Refer("subtitleAreaTransform", object);
        // The two lines overlap from 4 to 5. The second names a style that isn't declared and must
        // be shown even so.
        player->SetSubtitleData(
            AssParser::Parse("[V4+ Styles]\nFormat: Name, Fontsize, PrimaryColour, Alignment, "
                             "MarginV\nStyle: Default, 40, &H00FFFFFF, 2, 30\n\n"
                             "[Events]\n" +
                             std::string(kEvents) +
                             "Dialogue: 0,0:00:02.00,0:00:05.00,Default,,0,0,10,,Hello\nDialogue: "
                             "0,0:00:04.00,0:00:06.00,None,,0,0,0,,Bye\n"));
        // The tests never start the player themselves. Playing the video does it, also after a
        // pause.
        video->started.Add(player.Get(), &SubtitlePlayer::Play);
    }
    void TearDown() override {
        UIFixture::TearDown();
        Content::Clear();
        Loop::Clear();
    }
    // Sets a reference by the field's name and fails if the object doesn't fit the field. The
    // assertion leaves only this helper, so the test itself runs on.
    void Refer(const char* name, SceneObject& object) {
        const Field* field = player->Type().FindField(name);
        ASSERT_TRUE(field->type->refer(field->at(player.Get()), object));
    }
    // Moves on in frames of 0.02 seconds. The margin of 0.005 keeps a rounding error from adding a
    // frame. The video has to be playing, or its time stands still and the loop doesn't end.
    void RunTo(double seconds) {
        while (video->Time() < seconds - 0.005) Frame(0.02);
    }
    // The texts that are shown, each with its alpha in tenths.
    std::string Shown() {
        std::string shown;
        for (auto& text : player->Holder().GetAll<UIText>(false))
            shown += text->Text() + std::to_string(int(std::lround(text->Tint().a * 10))) + " ";
        return shown;
    }
    Ref<VideoPlayer> video;
    Ref<SubtitlePlayer> player;
};

TEST_F(SubtitlesTest, LinesFadeInAndOutByTheVideosClock) {
    // Before playback there is no current frame, which is told by -1.
    EXPECT_EQ(video->Frame(), -1);
    video->Play();
    // A fade lasts half a second. At 2.26 the first line has had 0.26 / 0.5 = 0.52, shown as 5,
    // and at 4.76 it has 0.24 / 0.5 = 0.48 left, again 5. The times must rise, as the video runs
    // on from case to case.
    struct {
        double time;
        const char* shown;
    } cases[] = {
        {1.9, ""},       {2.26, "Hello5 "}, {3, "Hello10 "}, {4.44, "Hello10 Bye9 "}, {4.76, "Hello5 Bye10 "},
        {5.2, "Bye10 "}, {6.2, ""}};
    for (auto& c : cases) {
        RunTo(c.time);
        EXPECT_EQ(Shown(), c.shown) << c.time;
    }
}

TEST_F(SubtitlesTest, APausedVideoGoesOnWithItsLines) {
    video->Play();
    // The first line begins at 2, so at this point it is only waiting.
    RunTo(1);
    video->Pause();
    Frame();
    Frame();
    EXPECT_EQ(player->Holder().ChildCount(), 0) << "the line that waited is back in its pool";
    video->Play();
    RunTo(3);
    video->Pause();
    // Empties the pools during the pause, so the player can't count on the line object it had
    // before.
    Zavel::ResourceManager::Instance().Clear();  // a change of scene
    video->Play();
    Frame();
    Frame();
    // At 3 the line is past its fade, so it returns with full alpha and doesn't fade in again.
    EXPECT_EQ(Shown(), "Hello10 ") << "at once, and only once";
    UIRect& line = *UIRect::Of(player->Holder().Child(0));
    // The area is 600 high, so its lower edge is at -300. The style's margin of 30 and the event's
    // 10 add up, and half the line's height leads to its middle.
    ExpectRect(line, {0, -300 + 30 + 10 + line.RectSize().y / 2}, line.RectSize(), "both margins up");
}

TEST_F(SubtitlesTest, AStyleTakesTheFontOfThatName) {
    // The process number keeps runs at the same time out of each other's folder.
    std::string folder = testing::TempDir() + "fonts" + std::to_string(getpid());
    std::filesystem::create_directory(folder);
    // The link's file name is the name under which the style asks for the font.
    std::filesystem::create_symlink("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc",
                                    folder + "/Thick.ttc");
    Content::AddCatalog(std::make_unique<FolderCatalog>(folder));
    float widths[3];
    // The bold font must measure wider than Arial, and a name that no font has must measure the
    // same as Arial.
    for (int i = 0; const char* font : {"Arial", "Thick", "Nowhere"}) {
        player->SetSubtitleData(AssParser::Parse(
            "[V4+ Styles]\nFormat: Name, Fontname, Fontsize\nStyle: Default, " + std::string(font) +
            ", 40\n\n[Events]\n" + kEvents + "Dialogue: 0,0:00:00.00,0:00:05.00,Default,,0,0,0,,Hello\n"));
        video->Play();
        // Small steps stop at the first frame that shows the line. The limit of 1000 frames, one
        // second of video, keeps a line that never appears from hanging the test.
        for (int frame = 0; Shown().empty() && frame < 1000; ++frame) Frame(0.001);
        widths[i++] = player->Holder().GetInChildren<UIText>()->PreferredSize().x;
        video->Stop();
    }
    EXPECT_GT(widths[1], widths[0]);
    EXPECT_EQ(widths[2], widths[0]);
    std::filesystem::remove_all(folder);
}

TEST_F(SubtitlesTest, AVideoEndsOrTellsWhyItCant) {
    std::string error;
    video->errorReceived.Add([&](Ref<VideoPlayer>, const std::string& message) { error = message; });
    video->Prepare();
    EXPECT_TRUE(video->IsPrepared());
    video->Play();
    Frame(0.1);
    EXPECT_TRUE(video->IsPlaying() && video->Frame() >= 0);
    // A single step far past the ten seconds stops the video, yet its frame number stays and
    // doesn't fall back to -1.
    Frame(100);
    EXPECT_TRUE(!video->IsPlaying() && video->Frame() > 0);
    video->SetSource("Nothing");
    // A missing source isn't thrown. The message arrives through the event before Play returns.
    video->Play();
    EXPECT_EQ(error, "there is no video Nothing");
    EXPECT_FALSE(video->IsPlaying());
}

TEST_F(SubtitlesTest, TheIntroIsReadInEveryLanguage) {
    for (const char* language : {"tw", "en", "jp"}) {
        auto script = Content::Get<TextAsset>("Intro." + std::string(language) + ".ass");
        auto data = AssParser::Parse(script->text);
        // Each translation must have its styles and the same four lines.
        EXPECT_TRUE(data.Styles && data.Events->size() == 4) << language;
    }
}
