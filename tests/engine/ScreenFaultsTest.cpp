/*
 * Checks the faults that ScreenFaults finds in what is shown: texts that are cut, covered, tiny,
 * foreign or unfinished, pictures out of proportion, and controls or cells out of reach. Each test
 * builds a small screen on the fixture's canvas and changes one thing at a time, so that a fault
 * appears or goes away. Faults are told apart by how their text begins, and the order in which
 * boxes are created matters, since later ones lie over earlier ones.
 */
#include "engine/render/Text.h"
#include "engine/ui/ScreenFaults.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UILayout.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "tests/engine/UIFixture.h"

class ScreenFaultsTest : public UIFixture {
protected:
    UIText& Label(Vec2 at, Vec2 size, const char* text) {
        UIText& label = Box(*canvas, at, size, text).Holder().Add<UIText>();
        label.SetText(text);
        return label;
    }
    // Asks for exactly one fault, so the rest of the screen must be free of them. Only the
    // beginning is compared, as the remainder tells of the particular widget. The ASSERT leaves
    // just this helper; the test itself goes on.
    void ExpectOnly(const std::string& fault) {
        auto faults = ScreenFaults();
        ASSERT_EQ(faults.size(), 1u) << testing::PrintToString(faults);
        EXPECT_TRUE(faults[0].starts_with(fault)) << faults[0];
    }
};

TEST_F(ScreenFaultsTest, AreNoneWhereAllFits) {
    Label({0, 300}, {400, 60}, "Monsters");
    Control<UIButton>(*canvas, {0, 0}, {300, 100});
    Label({0, 0}, {300, 60}, "Fight");
    EXPECT_EQ(ScreenFaults(), std::vector<std::string>());
    // Lies over everything, but with alpha 0 it covers nothing.
    Box(*canvas, {0, 0}, {1080, 1920}, "sheet").Holder().Add<UIImage>().SetAlpha(0);
    EXPECT_EQ(ScreenFaults(), std::vector<std::string>()) << "while something opens";
}

TEST_F(ScreenFaultsTest, FindsTextsThatLeaveTheirRoom) {
    Label({0, 0}, {60, 60}, "Strengthening").wrap = false;
    ExpectOnly("text too large");
}

TEST_F(ScreenFaultsTest, FindsTextsAtTheEdgeOfTheWindow) {
    Label({500, 0}, {300, 60}, "Strengthening");
    ExpectOnly("text cut");
}

TEST_F(ScreenFaultsTest, FindsTextsThatNobodyCanRead) {
    Label({0, 0}, {300, 60}, "Strengthening").SetFontSize(12);
    ExpectOnly("text too small");
}

TEST_F(ScreenFaultsTest, FindsOtherLanguagesExceptInWhatPlayersWrite) {
    // Each own text must pass and each foreign one must fail, while written stands for a player's
    // words in yet another language and is exempt through PlainText. The signs count as well: in
    // English the dash of "Home – 1/2" is fine, but the full-width colon of "Home：" is not.
    struct {
        Language chosen;
        std::string own, foreign, written;
    } cases[] = {
        {Language::TraditionalChinese, "首頁 1/2", "ホーム", "まるい月"},
        {Language::Japanese, "関卡の目的", "獲得獎勵", "早安，你們"},
        {Language::English, "Home – 1/2", "Home：", "早安豆漿"},
    };
    UIText& label = Label({0, 0}, {600, 60}, "");
    for (const auto& c : cases) {
        SetPlayerLanguage(c.chosen);
        label.SetText(c.own + PlainText(c.written));
        EXPECT_EQ(ScreenFaults(), std::vector<std::string>()) << c.own;
        label.SetText(c.foreign + PlainText(c.written));
        ExpectOnly("another language");
    }
    // The language outlives the label, so it is set back for the tests that follow.
    SetPlayerLanguage(Language::TraditionalChinese);
}

TEST_F(ScreenFaultsTest, FindsTextsThatNobodyHasWritten) {
    // Two signs of an unfinished text: a key in place of words, and a placeholder that was never
    // filled in.
    UIText& label = Label({0, 0}, {600, 60}, "ITEM_NAME_12");
    ExpectOnly("text unfinished");
    label.SetText("Stage {0}");
    ExpectOnly("text unfinished");
}

TEST_F(ScreenFaultsTest, FindsTextsOnOneAnotherUnlessAWindowLiesBetween) {
    Label({0, 0}, {300, 60}, "Behind");
    // Created between the two labels, it hides the first, so they do not clash. Once it is
    // inactive, both show in the same place.
    UIImage& window = Box(*canvas, {0, 0}, {600, 600}, "window").Holder().Add<UIImage>();
    Label({0, 0}, {300, 60}, "Before");
    EXPECT_EQ(ScreenFaults(), std::vector<std::string>());
    window.Holder().SetActive(false);
    ExpectOnly("texts on one another");
}

TEST_F(ScreenFaultsTest, FindsTextsBehindWhatComesLaterOnTheirScreen) {
    // The text lies on the card and price comes after both. At 260 by 80 price covers the text but
    // not the card, which is a fault. At 600 by 200 it hides the whole card along with its text
    // and counts as a replacement. At 60 by 60, with a sprite, it lies over a part of the text,
    // which has a fault of its own.
    UIRect& screen = Box(*canvas, {0, 0}, {900, 900}, "screen");
    UIRect& card = Box(screen.Holder(), {0, 0}, {600, 200}, "card");
    card.Holder().Add<UIImage>();
    UIText& time = Box(screen.Holder(), {0, 0}, {200, 60}, "time").Holder().Add<UIText>();
    time.align = TextAlign::Center;
    time.SetText("3:20");
    UIRect& price = Box(screen.Holder(), {0, 0}, {260, 80}, "price");
    UIImage& shape = price.Holder().Add<UIImage>();
    ExpectOnly("text covered");
    price.SetSizeDelta({600, 200});
    EXPECT_EQ(ScreenFaults(), std::vector<std::string>()) << "another card in its place";
    price.SetSizeDelta({60, 60});
    shape.SetSprite(std::make_shared<Sprite>(Sprite{Texture(Image(8, 8))}));
    ExpectOnly("text behind a picture");
}

TEST_F(ScreenFaultsTest, FindsPicturesOutOfProportion) {
    UIRect& place = Box(*canvas, {0, 0}, {300, 300}, "picture");
    UIImage& picture = place.Holder().Add<UIImage>();
    picture.SetSprite(std::make_shared<Sprite>(Sprite{Texture(Image(32, 32))}));
    EXPECT_EQ(ScreenFaults(), std::vector<std::string>());
    // A square sprite in a place of 4:3 is stretched, unless preserveAspect keeps its shape.
    place.SetSizeDelta({400, 300});
    ExpectOnly("picture stretched");
    picture.preserveAspect = true;
    EXPECT_EQ(ScreenFaults(), std::vector<std::string>());
}

TEST_F(ScreenFaultsTest, FindsTextsThatLeaveTheirField) {
    UIRect& field = Box(*canvas, {0, 0}, {200, 80}, "field");
    field.Holder().Add<UIInput>();
    UIText& text = Box(field.Holder(), {200, 0}, {300, 60}, "text").Holder().Add<UIText>();
    text.SetText("Hazel");
    ExpectOnly("text out of its field");
    // With a mask the field cuts off what is too long, so a line wider than the field is no fault.
    field.Holder().Add<UIMask>();
    text.Rectangle().SetAnchoredPosition({0, 0});
    text.wrap = false;
    text.SetText("Hazel, who writes on and on and on and on and on");
    EXPECT_EQ(ScreenFaults(), std::vector<std::string>()) << "it moves along with the caret";
}

TEST_F(ScreenFaultsTest, FindsControlsThatCannotBeReached) {
    Control<UIButton>(*canvas, {520, 0}, {300, 100}, "half outside");
    ExpectOnly("control cut");
    // The second half needs a screen without the first button, so the scene is emptied and the
    // fixture set up anew.
    Loop::Clear();
    SetUp();
    Control<UIButton>(*canvas, {0, 0}, {100, 100}, "behind");
    Box(*canvas, {0, 0}, {300, 300}, "picture").Holder().Add<UIImage>();
    ExpectOnly("control covered");
}

TEST_F(ScreenFaultsTest, FindsWhatLiesOverTheHoleOfAVeil) {
    Control<UIButton>(*canvas, {300, 300}, {100, 100}, "aside");
    UIImage& hole = Box(*canvas, {0, 0}, {100, 100}, "hole").Holder().Add<UIImage>();
    hole.SetAlpha(0);
    // The veil covers the button on purpose and is no fault; what counts is whatever lies over its
    // hole. At a height of 300 the bubble is clear of it. At 60 the two centres are 60 apart while
    // both are 100 high, so they overlap by 40.
    Box(*canvas, {0, 0}, {5000, 5000}, "veil").Holder().Add<UICutOut>().hole = &hole;
    UIRect& bubble = Box(*canvas, {0, 300}, {300, 100}, "bubble");
    bubble.Holder().Add<UIImage>();
    EXPECT_EQ(ScreenFaults(), std::vector<std::string>());
    bubble.SetAnchoredPosition({0, 60});
    ExpectOnly("hole covered");
}

TEST_F(ScreenFaultsTest, FindsRowsThatAreWiderThanTheirFrame) {
    UIRect& frame = Box(*canvas, {0, 0}, {300, 100}, "frame");
    frame.Holder().Add<UIVerticalLayout>();
    Box(frame.Holder(), {0, 0}, {400, 50}, "row").Holder().Add<UIImage>();
    ExpectOnly("too wide");
}

TEST_F(ScreenFaultsTest, FindsCellsThatTheirListCutsOffAtTheSides) {
    UIRect& list = Box(*canvas, {0, 0}, {300, 300}, "list");
    list.Holder().Add<UIMask>();
    UIScrollView& view = list.Holder().Add<UIScrollView>();
    // Stands out of the list by 100 in height, which is fine because it can be scrolled into view.
    // Sideways this list does not scroll, so a cell of 400 in a width of 300 is cut until
    // horizontal is set.
    UIRect& cell = Box(list.Holder(), {0, 100}, {300, 300}, "cell");
    cell.Holder().Add<UIImage>();
    view.horizontal = false;
    EXPECT_EQ(ScreenFaults(), std::vector<std::string>());
    cell.SetSizeDelta({400, 300});
    ExpectOnly("cell cut");
    view.horizontal = true;
    EXPECT_EQ(ScreenFaults(), std::vector<std::string>());
}

TEST_F(ScreenFaultsTest, FindsFramesThatAreStretchedAcrossADesktopsWindow) {
    UIScreen::Set({3400, 1920});
    UIImage& frame = Box(*canvas, {0, 0}, {1080, 100}, "frame").Holder().Add<UIImage>();
    // With round corners, a width of 1080 still passes in this wide window, while 2000 counts as
    // stretched.
    frame.radius = 30;
    EXPECT_EQ(ScreenFaults(), std::vector<std::string>());
    UIRect::Of(frame.Holder())->SetSizeDelta({2000, 100});
    ExpectOnly("stretched");
}
