// Everything a widget shows: pictures, shapes and (UIText.h) text. A graphic has its colour, and apart from
// it a tint that fades: an icon that is faded out can change its colour meanwhile and stays faded out.
#pragma once

#include "engine/ui/Sprite.h"
#include "engine/ui/UILayout.h"

class UIGraphic : public Component {
    COMPONENT(UIGraphic, Component, field(color), field(raycastTarget), field(material), field(_tint))

public:
    bool raycastTarget = true;           // whether it catches taps
    std::shared_ptr<Material> material;  // none: the default one

    UIRect& Rectangle() const { return UIRect::Ensure(Holder()); }
    Color GetColor() const { return color; }
    void SetColor(const Color& value) { color = value; }
    void SetAlpha(float alpha) { color.a = alpha; }

    // 0 seconds: at once. While its object is hidden a fade jumps to its end.
    void CrossFadeAlpha(float alpha, float seconds, bool ignoreTimeScale);
    void CrossFadeColor(const Color& tint, float seconds, bool ignoreTimeScale, bool withAlpha = true);
    Color Tint() const { return _tint; }

    // The painter stands on the rectangle's lower left corner. `tint` is the graphic's own with that of the
    // groups above, without its colour.
    virtual void Draw(Painter& painter, Vec2 size, const Color& tint) = 0;

    static void StepFades();  // the frame calls this

protected:
    Color color;

private:
    struct Fade;
    Color _tint;
};

enum class UIImageType { Simple, Filled };
ENUM_NAMES(UIImageType, Simple, Filled);
ENUM_NAMES(FillFrom, Left, Right, Bottom, Top, Clockwise, CounterClockwise);

// A sprite, stretched by its borders if it has some. Without one, a rectangle that may have round corners, an
// edge line, a second colour at the bottom and a shadow.
class UIImage : public UIGraphic, public UILayoutInput {
    COMPONENT(UIImage, UIGraphic, field(sprite), field(type), field(fillFrom), field(fillAmount),
              field(preserveAspect), field(radius), field(line), field(lineColor), field(bottomColor),
              field(shadow), field(shadowOffset), field(shadowColor))

public:
    UIImageType type = UIImageType::Simple;  // only a filled one heeds the amount
    FillFrom fillFrom = FillFrom::Left;
    bool preserveAspect = false;
    float radius = 0, line = 0, shadow = 0;
    Color lineColor{0, 0, 0, 1}, bottomColor{-1, 0, 0, 0}, shadowColor{0, 0, 0, 0.4f};
    Vec2 shadowOffset;

    const std::shared_ptr<Sprite>& GetSprite() const { return sprite; }
    void SetSprite(std::shared_ptr<Sprite> value);
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float amount) { fillAmount = Clamp01(amount); }
    void SetGradient(const Color& top, const Color& bottom) { color = top, bottomColor = bottom; }
    // Takes the sprite's own size.
    void SetNativeSize();

    void Draw(Painter& painter, Vec2 size, const Color& tint) override;
    UISizes LayoutSizes(int axis) override;

private:
    std::shared_ptr<Sprite> sprite;
    float fillAmount = 1;
};

// A sheet with a hole where another image lies, of the shape of that image: it points people to a control.
class UICutOut : public UIImage {
    COMPONENT(UICutOut, UIImage, field(hole))

public:
    Ref<UIImage> hole;  // hidden or none: no hole
    void Draw(Painter& painter, Vec2 size, const Color& tint) override;
};

// A texture as it is, also one that a camera draws on. Its window scrolls over the texture and repeats it.
class UIRawImage : public UIGraphic {
    COMPONENT(UIRawImage, UIGraphic, field(texture), field(window))

public:
    Texture texture;
    Rect window{0, 0, 1, 1};  // in widths and heights of the texture
    void Draw(Painter& painter, Vec2 size, const Color& tint) override;
};

// Everything from its object down fades, reacts and catches taps together.
class UICanvasGroup : public Component {
    COMPONENT(UICanvasGroup, Component, field(alpha), field(interactable), field(blocksRaycasts))

public:
    float alpha = 1;
    bool blocksRaycasts = true;
    bool Interactable() const { return interactable; }
    void SetInteractable(bool value);

private:
    bool interactable = true;
};

// What lies below its object shows, and catches taps, only inside its rectangle.
class UIMask : public Component {
    COMPONENT(UIMask, Component)
};
