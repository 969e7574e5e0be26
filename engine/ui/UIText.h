// Text in a rectangle. Tags colour and size parts of it: see engine/render/Text.h. It lets taps through
// unless told otherwise, so that a label's wide box hides no button.
#pragma once

#include "engine/ui/UIGraphic.h"

ENUM_NAMES(TextAlign, Left, Center, Right);
ENUM_NAMES(TextAnchor, Top, Middle, Bottom);

class UIText : public UIGraphic, public UILayoutInput {
    COMPONENT(UIText, UIGraphic, field(text), field(fontSize), field(bold), field(italic), field(align),
              field(anchor), field(wrap), field(richText), field(lineSpacing), field(smallestSize),
              field(font), field(outline), field(outlineColor), field(shadow), field(shadowColor))

public:
    UIText() { raycastTarget = false; }
    const std::string& Text() const { return text; }
    void SetText(std::string value);
    float FontSize() const { return fontSize; }
    void SetFontSize(float value);
    Vec2 PreferredSize() const;

    // Look; a change shows at once, but only SetText and SetFontSize lay the surroundings out anew.
    bool bold = false, italic = false;
    TextAlign align = TextAlign::Left;
    TextAnchor anchor = TextAnchor::Middle;
    bool wrap = true;
    bool richText = true;
    float lineSpacing = 1;
    float smallestSize = 0;      // above 0: text that doesn't fit shrinks, down to this size
    std::shared_ptr<Font> font;  // a font file of the content; none: the game's own typeface
    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    Vec2 shadow;  // offset; zero for none
    Color shadowColor{0, 0, 0, 0.5f};

    void Draw(Painter& painter, Vec2 size, const Color& tint) override;
    UISizes LayoutSizes(int axis) override;
    // Laid out for its rectangle as it is now.
    const TextLayout& Layout() const;

private:
    TextStyle Style() const;
    void Refresh() const;  // forgets what was made with another style
    void Forget() const;
    struct Measure {
        float width = -1;
        Vec2 size;
    };
    Vec2 Measured(float width) const;

    std::string text;
    float fontSize = 32;
    mutable TextLayout _layout;
    mutable TextStyle _style;  // what _layout and the measures were made with
    mutable Vec2 _box{-1, -1};
    mutable Measure _measures[2];  // on one line, and wrapped
};
