/*
 * Draws pictures, shapes, raw textures and sheets with a hole, and fades the tint of graphics.
 * Fades wait in one shared list that the Move phase steps once per frame; a step writes the
 * graphic's _tint, which the next drawing multiplies with its colour. The Draw methods work from
 * the rectangle's lower left corner and choose between a Picture, for textures and materials, and
 * a Shape, for plain or rounded rectangles.
 */
#include "engine/ui/UIGraphic.h"

#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"

// ---------------------------------------------------------------- fades

struct UIGraphic::Fade {
    Ref<UIGraphic> graphic;
    Color from, to;
    float seconds, passed;
    bool realTime;

    static std::vector<Fade>& Running() {
        static std::vector<Fade> running;
        return running;
    }
    // True when it is done.
    bool Step() {
        // The graphic may be gone before its fade ends; the fade is then dropped.
        if (!graphic) return true;
        passed += realTime ? Clock::RealFrameTime() : Clock::FrameTime();
        // The division needs seconds above 0, which CrossFadeColor ensures by starting no fade
        // otherwise.
        graphic->_tint = Lerp(from, to, passed / seconds);
        return passed >= seconds;
    }
};

static const bool g_everyFrame = Loop::On(Phase::Move, [] { UIGraphic::StepFades(); });

void UIGraphic::StepFades() {
    // The predicate does the stepping, once for each fade, while the list is being walked. So a
    // step must not start another fade.
    std::erase_if(Fade::Running(), [](Fade& fade) { return fade.Step(); });
}

void UIGraphic::CrossFadeColor(const Color& tint, float seconds, bool ignoreTimeScale, bool withAlpha) {
    Color to = withAlpha ? tint : tint.WithAlpha(_tint.a);
    // A graphic has one fade at most. The new one starts from the tint the old one had reached:
    // stopped at alpha 0.4, a fade to 1 goes on from 0.4 without a jump.
    std::erase_if(Fade::Running(), [this](const Fade& fade) { return fade.graphic == this; });
    if (seconds <= 0 || !IsActive())
        _tint = to;
    else if (to != _tint)
        Fade::Running().push_back({this, _tint, to, seconds, 0, ignoreTimeScale});
}
void UIGraphic::CrossFadeAlpha(float alpha, float seconds, bool ignoreTimeScale) {
    // The target keeps the colour of this moment, so a colour fade under way stops where it is.
    CrossFadeColor(_tint.WithAlpha(alpha), seconds, ignoreTimeScale);
}

// ---------------------------------------------------------------- pictures

void UIImage::SetSprite(std::shared_ptr<Sprite> value) {
    if (sprite == value) return;
    // The layout depends only on the sprite's size, so swapping sprites of equal size costs no new
    // layout.
    bool resized = !sprite || !value || sprite->Size() != value->Size();
    sprite = std::move(value);
    if (resized) UILayout::MarkDirty(Rectangle());
}
void UIImage::SetNativeSize() {
    if (sprite) Rectangle().SetRectSize(sprite->Size());
}
UISizes UIImage::LayoutSizes(int axis) { return {0, sprite ? Along(sprite->Size(), axis) : 0, -1}; }

// The largest rectangle of a picture's proportions, in the middle.
static Rect FitInto(Vec2 size, Vec2 picture) {
    if (picture.x <= 0 || picture.y <= 0) return {0, 0, size.x, size.y};
    // A 50 by 50 picture in 200 by 100 gets the factor min(4, 2) = 2 and lies at (50, 0), 100 by
    // 100.
    Vec2 fitted = picture * std::min(size.x / picture.x, size.y / picture.y);
    return {(size.x - fitted.x) / 2, (size.y - fitted.y) / 2, fitted.x, fitted.y};
}

static Rect Filled(const Rect& all, FillFrom from, float amount) {
    Rect part = all;
    if (from == FillFrom::Left || from == FillFrom::Right) part.width *= amount;
    if (from == FillFrom::Bottom || from == FillFrom::Top) part.height *= amount;
    if (from == FillFrom::Right) part.x = all.Right() - part.width;
    if (from == FillFrom::Top) part.y = all.Top() - part.height;
    return part;
}

void UIImage::Draw(Painter& painter, Vec2 size, const Color& tint) {
    float amount = type == UIImageType::Filled ? fillAmount : 1;
    if (amount <= 0) return;
    // A picture that hasn't come yet; only shapes have none.
    if (!sprite && preserveAspect && !material && type == UIImageType::Simple) return;
    Rect area{0, 0, size.x, size.y};
    bool plain = radius == 0 && line == 0 && shadow == 0 && bottomColor.r < 0;
    // A sprite wins over radius, line, shadow and bottom colour, which only shapes use. The
    // comparison needs the two round directions to come last in FillFrom.
    if (sprite || (plain && material) || (plain && fillFrom >= FillFrom::Clockwise)) {
        if (sprite && preserveAspect) area = FitInto(size, sprite->Size());
        return painter.Draw(area, Picture{.texture = sprite ? sprite->texture : Texture(),
                                          .color = color * tint,
                                          .border = sprite ? sprite->border : Border(),
                                          .from = fillFrom,
                                          .amount = amount,
                                          .material = material.get()});
    }
    // Clipping a full-size shape keeps its corners as they are and cuts it straight; a narrower
    // shape would round its new edge.
    if (amount < 1) painter.PushClip(Filled(area, fillFrom, amount));
    // A negative red means no bottom colour and must stay untinted: times a tint with red 0 it
    // would no longer be below 0 and would count as a colour.
    painter.Draw(area, Shape{.color = color * tint,
                             .bottom = bottomColor.r < 0 ? bottomColor : bottomColor * tint,
                             .radius = radius,
                             .line = line,
                             .lineColor = lineColor * tint,
                             .shadow = shadow,
                             .shadowOffset = shadowOffset,
                             .shadowColor = shadowColor * tint});
    if (amount < 1) painter.PopClip();
}

void UICutOut::Draw(Painter& painter, Vec2 size, const Color& tint) {
    if (!hole || !hole->IsActive()) return UIImage::Draw(painter, size, tint);
    const UIRect &own = Rectangle(), &its = hole->Rectangle();
    Rect inside = its.LocalRect();
    const Sprite* sprite = hole->GetSprite().get();
    if (sprite && hole->preserveAspect) {
        Rect shown = FitInto(inside.Size(), sprite->Size());
        inside = {inside.x + shown.x, inside.y + shown.y, shown.width, shown.height};
    }
    auto place = [&](Vec2 corner) {
        // ScreenToLocal counts from the pivot, the painter from the lower left corner. For a size
        // of 1000 by 1000 and a pivot in the middle, (-100, 50) becomes (400, 550).
        return own.ScreenToLocal(its.LocalToScreen(corner)) + size * own.Pivot();
    };
    Vec2 low = place({inside.x, inside.y}), high = place({inside.Right(), inside.Top()});
    Color shade = color * tint;
    // The strips below and above take the full width, those left and right only the hole's height,
    // so no two overlap and a translucent shade stays even.
    for (Rect side :
         {Rect{0, 0, size.x, low.y}, Rect{0, high.y, size.x, size.y - high.y},
          Rect{0, low.y, low.x, high.y - low.y}, Rect{high.x, low.y, size.x - high.x, high.y - low.y}})
        if (side.width > 0 && side.height > 0) painter.Draw(side, Shape{.color = shade});
    Rect box{low.x, low.y, high.x - low.x, high.y - low.y};
    if (sprite) {
        // Made at first use, shared by all cut-outs and never destroyed, so the pointer handed to
        // the painter stays valid.
        static const Material& inverse = *[] {
            auto* made = new Material;
            made->Set("_Inverse", 1);
            return made;
        }();
        return painter.Draw(
            box,
            Picture{
                .texture = sprite->texture, .color = shade, .border = sprite->border, .material = &inverse});
    }
    // Only the corners of this ring lie inside the hole's box.
    float round = std::min(hole->radius, std::min(box.width, box.height) / 2), ring = round / 2;
    if (round <= 0) return;
    painter.PushClip(box);
    // For a 100 by 60 box with radius 40, round is 30 and ring 15. The outer edge gets radius 45
    // and the inner one, back on the box, 30. The box's corner is about 42.4 from the centre of
    // that curve, less than 45, so the ring covers it.
    painter.Draw(
        {box.x - ring, box.y - ring, box.width + 2 * ring, box.height + 2 * ring},
        Shape{.color = shade.WithAlpha(0), .radius = round + ring, .line = ring, .lineColor = shade});
    painter.PopClip();
}

void UIRawImage::Draw(Painter& painter, Vec2 size, const Color& tint) {
    if (!texture) return;  // it would be a white sheet until then
    painter.Draw(
        {0, 0, size.x, size.y},
        Picture{.texture = texture, .color = color * tint, .window = window, .material = material.get()});
}

COMPONENTS(UIGraphic, UIImage, UICutOut, UIRawImage, UICanvasGroup, UIMask)
