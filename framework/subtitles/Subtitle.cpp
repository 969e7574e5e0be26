/*
 * Dresses one subtitle line in its style, places it and fades it by the time of the video.
 * PrepareRoutine must have ended before PlayRoutine starts, as it leaves the line fully
 * transparent and its font may take time to load. Text and box fade together.
 */
#include "framework/subtitles/Subtitle.h"

#include "framework/content/ZVAddressable.h"

namespace Quarn::Subtitles {

// Style and data come by value, because the routine goes on after the font has loaded, when the
// caller's records may be gone.
Routine Subtitle::PrepareRoutine(StyleData style, EventData data) {
    CrossFadeAlpha(0, 0);
    // A name that no content has, such as Arial, stands for the typeface of all texts.
    text->font = co_await Zavel::ZVAddressable::LoadAssetAsync<Font>(style.Fontname);
    bool box = style.BorderStyle == BorderStyleType::OpaqueBox;
    text->SetColor(style.PrimaryColour);
    text->bold = style.Bold;
    text->italic = style.Italic;
    text->lineSpacing = style.Spacing > 0 ? style.Spacing : 1;
    // A box replaces outline and shadow; the back colour then paints the box, otherwise the
    // shadow.
    text->outline = box ? 0 : style.Outline;
    text->outlineColor = style.OutlineColor;
    text->shadow = box ? Vec2() : Vec2{1, -1} * style.Shadow;
    text->shadowColor = style.BackColour;
    text->SetFontSize(float(style.Fontsize));
    text->SetText(data.Text);
    opaqueBox->SetEnabled(box);
    opaqueBox->SetColor(style.BackColour);
    // Scales are percentages: 100 becomes 1.
    Holder().scale = {style.ScaleX / 100, style.ScaleY / 100, 1};
    Holder().rotation = Quat::Euler({0, 0, style.Angle});
    Place(style, data);
}

// The margins of the style and of the line add up; all of them count to the right and up.
void Subtitle::Place(const StyleData& style, const EventData& data) {
    // No alignment, or a number outside 1 to 9, falls back to the lower centre.
    AlignmentType alignment =
        style.Alignment >= AlignmentType::LowerLeft && style.Alignment <= AlignmentType::UpperRight
            ? style.Alignment
            : AlignmentType::LowerCenter;
    // MiddleRight is 6: column 5 % 3 = 2, row 5 / 3 = 1, which makes the point below {1, 0.5}.
    int column = (int(alignment) - 1) % 3, row = (int(alignment) - 1) / 3;
    auto sideways = [&](const auto& margins) {
        return column == 0 ? margins.MarginL : column == 2 ? margins.MarginR : 0;
    };
    // In the middle row the style's margin doesn't count, and in the very centre neither does the
    // line's.
    float upwards = row != 1 ? style.MarginV + data.MarginV : column != 1 ? data.MarginV : 0;
    Vec2 point = Vec2{float(column), float(row)} / 2;
    UIRect& rect = UIRect::Ensure(Holder());
    // Anchor and pivot share the point, so the line's own corner or edge sits on that of its
    // parent.
    rect.SetAnchors(point, point);
    rect.SetPivot(point);
    rect.SetAnchoredPosition({sideways(style) + sideways(data), upwards});
}

void Subtitle::CrossFadeAlpha(float alpha, float duration) {
    // PlayRoutine may ask for values outside 0 to 1 when it comes late; they are cut here.
    text->CrossFadeAlpha(Clamp01(alpha), duration, false);
    opaqueBox->CrossFadeAlpha(Clamp01(alpha), duration, false);
}

Routine Subtitle::PlayRoutine(Ref<VideoPlayer> source, EventData data) {
    const float start = float(data.Start.TotalSeconds()), end = float(data.End.TotalSeconds()) - fadeDuration;
    // With a start at 10 and the video at 10.2, 0.3 seconds remain: the line begins at 0.4 and
    // reaches 1 in that time.
    float due = start + fadeDuration - float(source->Time());
    CrossFadeAlpha(1 - due / fadeDuration, 0);
    CrossFadeAlpha(1, due);
    if (due > 0) co_await WaitSeconds(due);
    // A jump back before the start ends the line too; rest is then 0 and it vanishes without
    // fading.
    co_await WaitUntil([=] { return source->Time() < start || source->Time() >= end; });
    float rest = source->Time() >= end ? float(data.End.TotalSeconds() - source->Time()) : 0;
    CrossFadeAlpha(rest / fadeDuration, 0);
    CrossFadeAlpha(0, rest);
    if (rest > 0) co_await WaitSeconds(rest);
}

}  // namespace Quarn::Subtitles

COMPONENTS(Quarn::Subtitles::Subtitle)
