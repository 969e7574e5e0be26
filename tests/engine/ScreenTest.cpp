/*
 * Checks how a screen written as text becomes objects whose widgets, settings and operations are
 * bound to the fields and actions of a component. The fixture writes a style file and several
 * screens, and the tests load them through Content or hand a text to BuildScreen directly. The
 * good screen kShop is also the source of the bad ones: each case replaces one piece of it and
 * expects a message with the place of the mistake. The last test goes the other way and drafts a
 * screen from the component's type.
 */
#include "engine/ui/Screen.h"
#include "engine/ui/Texts.h"
#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "tests/engine/ContentFixture.h"

struct ShopSlot {
    int price = 0;
    Ref<UIText> label;
    RECORD(ShopSlot, field(price), field(label))
};

class ShopPop : public Component {
    // The optional _hint may be missing from a screen, while a missing _cell is an error. calls is
    // not listed, so each clone begins with an empty one.
    LOCAL_COMPONENT(ShopPop, Component, field(_title), field(_tabs), field(_slots), field(_cell),
                    field(_rates), EnumAttirbute(_side, "where prices stand"), optional(_hint), action(Close),
                    action(Buy))

public:
    Ref<UIText> _title, _hint;
    std::vector<Ref<UIButton>> _tabs;
    std::vector<ShopSlot> _slots;
    Ref<SceneObject> _cell;
    std::vector<float> _rates;
    TextAlign _side = TextAlign::Left;
    std::string calls;

    void Close() { calls += "close "; }
    void Buy(int slot, const std::string& coin) { calls += "buy " + std::to_string(slot) + " " + coin + " "; }
};

// Settings stack up: kind text gives size 30, style title overrides it with $big, which is 50, and
// names turns size into fontSize. A kind may bring parts of its own, as button brings caption.
static const char* kStyles = R"(
values gold=#FFCC00 big=50
names size=fontSize click=onClick
kind panel
    at=fill
kind group
kind column UIVerticalLayout
kind text UIText main=text size=30
kind button UIImage UIButton color=$gold
    text caption at=fill
style title size=$big
)";

static const char* kShop = R"(# What is for sale.
panel ShopPop _rates=1;2.5 _cell=Cell
    column width=400
        text _title style=title text=2712
        button _tabs caption=Arms click=Buy(1,gold)
        button _tabs caption="12" click=Close
            color=#FF0000
        Cell _slots[0].label text=free
        item _slots price=7 label=_title
)";

class ScreenTest : public ContentFixture {
protected:
    void SetUp() override {
        ContentFixture::SetUp();
        // Answers with the language and the number, as in "en2712". It holds this, so TearDown
        // takes it away before the fixture goes.
        Texts::SetSource([this](int id) { return language + std::to_string(id); });
        Write("styles.ui", kStyles);
        Write("Cell.screen", "text");
        // These two contain each other, and only the case that uses Ring may come upon them.
        Write("Ring.screen", "Gnir");
        Write("Gnir.screen", "Ring");
        Write("ShopPop.screen", kShop);
        Open();
    }
    void TearDown() override {
        Texts::SetSource({});
        ContentFixture::TearDown();
    }
    std::string language = "en";
};

TEST_F(ScreenTest, FieldsSettingsAndOperationsAreBoundInEveryCopy) {
    auto screen = Content::Get<ObjectTemplate>("ShopPop");
    // Checked on a clone, so what the template bound must lead to the copy's own widgets and its
    // own shop.
    auto& shop = *SceneObject::Clone(screen->Object()).Get<ShopPop>();
    EXPECT_EQ(shop.Name(), "ShopPop(Clone)");
    EXPECT_EQ(shop._title->FontSize(), 50);
    EXPECT_EQ(shop._rates, (std::vector<float>{1, 2.5f}));
    EXPECT_EQ(shop._cell->Name(), "Cell");
    ASSERT_EQ(shop._slots.size(), 2u);
    EXPECT_EQ(shop._slots[0].label->Text(), "free");
    EXPECT_EQ(shop._slots[1].label, shop._title);
    EXPECT_EQ(shop._slots[1].price, 7);
    ASSERT_EQ(shop._tabs.size(), 2u);
    EXPECT_EQ(shop._tabs[1]->Holder().GetInChildren<UIText>()->Text(), "12");
    // The color set on the button wins over the gold of its kind, and #FF0000 without alpha is
    // fully opaque.
    EXPECT_EQ(shop._tabs[1]->Holder().Get<UIImage>()->GetColor(), Color::Hex(0xFF0000FF));
    for (auto& tab : shop._tabs) tab->onClick.Raise();
    EXPECT_EQ(shop.calls, "buy 1 gold close ");
    EXPECT_EQ(log, "");
}

TEST_F(ScreenTest, TextsByNumberFollowTheLanguage) {
    auto& shop = *SceneObject::Clone(Content::Get<ObjectTemplate>("ShopPop")->Object()).Get<ShopPop>();
    EXPECT_EQ(shop._title->Text(), "en2712");
    language = "jp";
    Texts::TellLanguageChanged();
    EXPECT_EQ(shop._title->Text(), "jp2712");
    // The copy keeps the number 2712 and so follows the next change of language. SetText below
    // drops the number, and the words then stay.
    auto& copy = SceneObject::Clone(shop._title);
    language = "tc";
    Texts::TellLanguageChanged();
    EXPECT_EQ(copy.Text(), "tc2712");
    shop._title->SetText("sold out");
    Texts::TellLanguageChanged();
    EXPECT_EQ(shop._title->Text(), "sold out");
}

TEST_F(ScreenTest, WhatDoesNotFitIsToldWithItsPlace) {
    std::string shop = kShop;
    // The piece to replace, what takes its place, and a part of the message that must come.
    struct {
        const char* from;
        const char* to;
        const char* message;
    } cases[] = {
        {"_title style", "_titel style", "shop:4: there is no field _titel in ShopPop"},
        {"Cell _slots[0].label", "text hint",
         "no widget is named _hint, a UIText of ShopPop; is hint meant?"},
        {"Cell _slots[0].label", "button\n            text targetGraphic",
         "shop:9: only the parts of its kind are bound to targetGraphic of UIButton"},
        {" _cell=Cell", "", "shop:2: no widget is named _cell, a SceneObject of ShopPop"},
        {"text _title", "group _title", "shop:4: _title (UIRect) has no \"size\""},
        {"text _title style=title text=2712", "group _title", "_title of ShopPop is a UIText, which"},
        {"click=Close", "click=Clos",
         "shop:6: click of _tabs (UIRect, UIImage, UIButton): there is no operation Clos in ShopPop"},
        {"click=Close", "click=Buy", "Buy takes other arguments than the control gives"},
        {"click=Close", "click=Buy(x,gold)", "\"x\" is not a whole number"},
        {"#FF0000", "rad", "shop:7: color of _tabs"},
        {"#FF0000", "$red", "shop:7: there is no value $red"},
        {"color=#FF0000", "caption=again", "caption is set twice"},
        {"_cell=Cell", "_cell=caption", "several widgets are named caption"},
        {"_cell=Cell", "_cell=Sell", "there is no widget and no template \"Sell\""},
        {"style=title", "style=titel", "there is no style \"titel\""},
        {"panel ShopPop", "pannel ShopPop",
         "shop:2: \"pannel\" is neither a kind of widget nor a screen file"},
        {"Cell _slots[0].label text=free", "Ring", "Gnir.screen:1: the screen Ring contains itself"},
        {"panel ShopPop", "panel ShopPup", "shop:2: there is no class ShopPup"},
        {"Cell _slots[0]", "Shell _slots[0]", "\"Shell\" is neither a kind of widget nor a screen file"},
        {"item _slots price=7", "item _slots prize=7", "has no \"_slots[1].prize\""},
        {"column width=400", "column width=wide", "width of column"},
        {"column width=400", "text _title", "_title of ShopPop is bound to a widget already"},
        {"panel ShopPop", "class=ShopPop", "shop:2: settings without"},
        {"item _slots price=7 label=_title", "text copies=2000000000", "shop:9: these are too many widgets"},
        {"item _slots price=7 label=_title", "text copies=some", "shop:9: copies: \"some\" is not"},
    };
    for (auto& c : cases) {
        std::string text = shop;
        // Changes the first match only. If kShop no longer holds the piece, replace throws
        // std::out_of_range, so a case cannot pass by changing nothing.
        text.replace(text.find(c.from), strlen(c.from), c.to);
        try {
            BuildScreen(text, "shop", "ShopPop");
            ADD_FAILURE() << c.to << " is taken";
        } catch (const Exception& e) {
            EXPECT_NE(e.Message().find(c.message), std::string::npos) << c.to << ": " << e.Message();
        }
    }
    // Checked after all the failed builds, so none of them may leave half-made widgets behind.
    EXPECT_EQ(ObjectTemplate::Home().ChildCount(), 1) << "what was begun is gone: only the cell stays";
}

TEST_F(ScreenTest, ADraftLoadsAsItIs) {
    // A list is drafted as one line with copies=2, and the note given with _side appears beside
    // it. The draft must then build without any change.
    std::string draft = DraftScreen(ShopPop::StaticType());
    EXPECT_NE(draft.find("\n    text _title\n"), std::string::npos) << draft;
    EXPECT_NE(draft.find("\n    button _tabs copies=2\n"), std::string::npos) << draft;
    EXPECT_NE(draft.find("_side=  where prices stand\n"), std::string::npos) << draft;
    EXPECT_TRUE(BuildScreen(draft, "draft", "ShopPop"));
}
