/*
 * Lays text out and measures it only when needed, and keeps the results. Layout and Measured first
 * call Refresh, which drops them when the style differs; a new box or width replaces just its own
 * result. Draw uses the layout, LayoutSizes the measures.
 */
#include "engine/ui/UIText.h"

#include "engine/content/Content.h"
#include "engine/render/Glyphs.h"

static const bool g_declared = RegisterAsset<Font>({"ttf", "otf", "ttc"}, [](const AssetLocation& at) {
    return std::function([file = at.file] { return std::make_shared<Font>(Glyphs::AddFont(file)); });
});

void UIText::SetText(std::string value) {
    if (text == value) return;
    text = std::move(value);
    // The text is no part of the style, so Refresh wouldn't notice this change, as it does a new
    // font size.
    Forget();
    UILayout::MarkDirty(Rectangle());
}
void UIText::SetFontSize(float value) {
    if (fontSize == value) return;
    fontSize = value;
    UILayout::MarkDirty(Rectangle());
}

void UIText::Forget() const {
    _box = {-1, -1};
    _measures[0] = _measures[1] = {};
}

// Alpha stays out of the style, so that a text that fades is not laid out anew.
TextStyle UIText::Style() const {
    return {.size = fontSize,
            .smallest = smallestSize,
            .spacing = lineSpacing,
            .bold = bold,
            .italic = italic,
            .wrap = wrap,
            .tags = richText,
            .align = align,
            .anchor = anchor,
            .language = Glyphs::Known(Language::Player),
            .font = font ? font->number : uint8_t(0),
            .color = color.WithAlpha(1),
            .outline = outline,
            .outlineColor = outlineColor,
            .shadow = shadow,
            .shadowColor = shadowColor};
}

void UIText::Refresh() const {
    TextStyle style = Style();
    if (style == _style) return;
    _style = style;
    Forget();
}

const TextLayout& UIText::Layout() const {
    Refresh();
    Vec2 box = Rectangle().RectSize();
    if (box != _box) {
        _layout = TextLayout(text, _style, box);
        _box = box;
    }
    return _layout;
}

Vec2 UIText::Measured(float width) const {
    Refresh();
    // One slot for a single line and one for a wrapped width, so that PreferredSize, which may ask
    // for both, doesn't overwrite its own results.
    Measure& measure = _measures[width > 0];
    if (measure.width != width) measure = {width, MeasureText(text, _style, width)};
    return measure.size;
}

Vec2 UIText::PreferredSize() const {
    // With wrapping, the height is that of the text at the rectangle's present width, so the width
    // has to be set first.
    return {Measured(0).x, Measured(wrap ? Rectangle().RectSize().x : 0).y};
}
UISizes UIText::LayoutSizes(int axis) { return {0, Along(PreferredSize(), axis), -1}; }

// Style sets alpha to 1, so the text's own comes in here: 0.5 under a tint of 0.5 draws at 0.25.
void UIText::Draw(Painter& painter, Vec2, const Color& tint) {
    if (!text.empty()) painter.Draw(Layout(), {}, tint.WithAlpha(tint.a * color.a));
}

COMPONENTS(UIText)
