#include "engine/ui/ScreenFaults.h"

#include <regex>

#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/render/Glyphs.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIScreen.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"

namespace {

// In canvas units, of which a usual phone's pixel has two or more.
constexpr float kTolerance = 6;
constexpr float kReadable = 20;  // the height of the smallest letters

std::string PathOf(const SceneObject& object) {
    auto parent = object.Parent();
    return (parent && parent->Parent() ? PathOf(*parent) + "/" : "") + object.Name();
}

// The screen that an object is part of: what lies directly on a canvas.
const SceneObject& ScreenOf(const SceneObject& object) {
    auto parent = object.Parent();
    return parent && !parent->Get<UICanvas>() ? ScreenOf(*parent) : object;
}

bool Meet(const Rect& a, const Rect& b) {
    Rect both = a.Overlap(b);
    return both.width > kTolerance && both.height > kTolerance;
}
bool Inside(const Rect& inner, const Rect& outer) {
    return inner.x >= outer.x - kTolerance && inner.y >= outer.y - kTolerance &&
           inner.Right() <= outer.Right() + kTolerance && inner.Top() <= outer.Top() + kTolerance;
}

// What only the other languages write. Chinese and Japanese share most characters, so these are the Chinese
// ones without which hardly a sentence is written.
bool IsForeign(char32_t c, Language language) {
    constexpr std::u32string_view kOnlyChinese =
        U"你您們這嗎呢吧啊來沒很會為與對戰點裝劍獎勵寶經數滿夥轉號續歡擇帶夠說聲戲鬥讓繼發內圍單變證禮氣齊樣"
        U"彈聽雙處"
        U"稱學靜覺";
    bool kana = c >= 0x3041 && c < 0x30FF && c != U'・';
    switch (language) {
        case Language::English:
            return c >= 0x3000 && c < 0xFFE7;
        case Language::Japanese:
            return kOnlyChinese.find(c) != kOnlyChinese.npos;
        default:
            return kana;
    }
}

// The letters that don't belong there. Players may write in any language.
std::string ForeignLetters(std::string_view text) {
    Language language = Glyphs::Known(Language::Player);
    std::string foreign;
    bool written = false;
    while (!text.empty()) {
        std::string_view rest = text;
        char32_t c = TakeCharacter(text);
        if (c == kOutsideBegins || c == kOutsideEnds) written = c == kOutsideBegins;
        if (!written && IsForeign(c, language)) foreign += rest.substr(0, rest.size() - text.size());
    }
    return foreign;
}

// A text's name in place of the text, or a gap that nobody has filled.
bool IsUnfinished(std::string_view text) {
    static const std::regex unfinished(R"([A-Z]{3,}_[A-Z0-9_]*\d|\{\d)");
    return std::regex_search(text.begin(), text.end(), unfinished);
}

// Everything in one space: canvas units from the window's lower left corner.
class Review {
public:
    std::vector<std::string> faults;

    void Look(const UICanvas& canvas) {
        _unit = canvas.ScaleFactor();
        _window = {0, 0, UIScreen::Size().x / _unit, UIScreen::Size().y / _unit};
        Look(canvas.Holder(), {_window, false, false}, 1);
    }
    void Finish() {
        for (const Seen& control : _controls) CheckReach(control);
        for (size_t i = 0; i < _texts.size(); ++i)
            for (size_t j = 0; j < i; ++j)
                if (Meet(_texts[i].area, _texts[j].area))
                    Add("texts on one another", *_texts[i].object,
                        "and " + PathOf(*_texts[j].object) + " \"" + TextOf(*_texts[j].object) + "\"");
    }

private:
    struct Seen {
        Ref<SceneObject> object;
        Rect area;
        Rect ground{};  // of a text: the shape that it is written on, if any
    };
    // What cuts off an object: the window, or a view that may scroll along each axis.
    struct Clip {
        Rect area;
        bool scrollsAcross, scrollsDown;
        bool isFrame = false;  // of a picture that is larger on purpose
    };

    static std::string TextOf(const SceneObject& object) {
        if (auto text = object.Get<UIText>()) return text->Text();
        for (const auto& child : object.LiveChildren())
            if (std::string text = child->ActiveSelf() ? TextOf(*child) : ""; !text.empty()) return text;
        return "";
    }
    void Add(const std::string& what, const SceneObject& object, const std::string& more = {}) {
        faults.push_back(what + ": " + PathOf(object) + " \"" + TextOf(object) + "\" " + more);
        std::replace(faults.back().begin(), faults.back().end(), '\n', ' ');
    }

    Rect AreaOf(const UIRect& rect, const Rect& local) const {
        Vec2 a = rect.LocalToScreen({local.x, local.y}), b = rect.LocalToScreen({local.Right(), local.Top()});
        Vec2 low{std::min(a.x, b.x), std::min(a.y, b.y)};
        return {low.x / _unit, low.y / _unit, std::abs(a.x - b.x) / _unit, std::abs(a.y - b.y) / _unit};
    }

    void Look(const SceneObject& object, Clip clip, float alpha) {
        if (auto group = object.Get<UICanvasGroup>(); group && group->Enabled()) alpha *= group->alpha;
        const UIRect* rect = UIRect::Of(object);
        if (alpha < 0.05f) return;
        if (rect) {
            Rect area = AreaOf(*rect, rect->LocalRect());
            CheckRoom(object, area);
            if (auto view = object.Get<UIScrollView>())
                clip.scrollsAcross |= view->horizontal, clip.scrollsDown |= view->vertical;
            if (auto graphic = object.Get<UIGraphic>(); graphic && graphic->Enabled())
                LookAt(*graphic, *rect, area, clip, alpha);
            if (auto control = object.Get<UISelectable>(); control && control->Usable())
                LookAt(*control, area, clip);
            if (object.Get<UIMask>())
                clip.area = clip.area.Overlap(area), clip.isFrame = !object.Get<UIScrollView>();
        }
        for (const auto& child : object.LiveChildren())
            if (child && child->ActiveSelf()) Look(*child, clip, alpha);
    }

    // Rows that are wider than their window push its edge aside.
    void CheckRoom(const SceneObject& object, const Rect& area) {
        auto parent = object.Parent();
        auto element = object.Get<UILayoutElement>();
        if (!parent || !parent->Get<UILayoutGroup>() || (element && element->ignoreLayout)) return;
        Rect room = AreaOf(*UIRect::Of(*parent), UIRect::Of(*parent)->LocalRect());
        if (area.x < room.x - kTolerance || area.Right() > room.Right() + kTolerance)
            Add("too wide", object, Format("{0:0} in {1:0}", area.width, room.width));
    }

    void LookAt(const UIGraphic& graphic, const UIRect& rect, const Rect& area, const Clip& clip,
                float alpha) {
        if (alpha * graphic.GetColor().a * graphic.Tint().a < 0.05f) return;
        if (auto* text = dynamic_cast<const UIText*>(&graphic)) return LookAt(*text, rect, area, clip);
        if (auto* image = dynamic_cast<const UIImage*>(&graphic);
            image && !image->GetSprite() && image->preserveAspect)
            Add("no picture", graphic.Holder());
        if (auto* veil = dynamic_cast<const UICutOut*>(&graphic)) return LookThrough(*veil);
        CheckWidth(graphic, area);
        CheckShape(graphic, rect, area);
        CheckSides(graphic, area, clip);
        Cover(graphic, area.Overlap(clip.area));
    }

    // What people are pointed to stays free; the rest isn't for them now.
    void LookThrough(const UICutOut& veil) {
        _texts.clear();
        _controls.clear();
        if (!veil.hole || !veil.hole->IsActive()) return;
        const UIRect& hole = veil.hole->Rectangle();
        _hole = AreaOf(hole, hole.LocalRect());
        if (!Inside(_hole, _window)) Add("hole out of the window", veil.Holder());
    }

    // Frames are made for phones; across a desktop's window their contents would lie far apart.
    void CheckWidth(const UIGraphic& graphic, const Rect& area) {
        constexpr float kWidest = 1080;
        auto* image = dynamic_cast<const UIImage*>(&graphic);
        if (image && !image->GetSprite() && image->radius > 0 && area.width > kWidest + kTolerance &&
            !Inside(_window, area))
            Add("stretched", graphic.Holder(), Format("{0:0}", area.width));
    }

    // Pictures keep their proportions. Skies behind everything needn't, nor what is made for stretching: it
    // has borders, or is hardly wider than a line.
    void CheckShape(const UIGraphic& graphic, const UIRect& rect, const Rect& area) {
        constexpr float kUnseen = 1.1f, kLine = 16;
        Vec2 picture{};
        if (auto* image = dynamic_cast<const UIImage*>(&graphic)) {
            const auto& sprite = image->GetSprite();
            bool keeps = sprite && sprite->border == Border{} && !image->preserveAspect;
            if (keeps && !Inside(_window, area)) picture = sprite->Size();
        } else if (auto* raw = dynamic_cast<const UIRawImage*>(&graphic)) {
            picture = {raw->texture.Size().x * raw->window.width, raw->texture.Size().y * raw->window.height};
        }
        Vec2 shown = rect.RectSize();
        if (picture.x < kLine || picture.y < kLine || shown.x <= 0 || shown.y <= 0) return;
        float stretched = shown.x / shown.y * picture.y / picture.x;
        if (std::max(stretched, 1 / stretched) > kUnseen)
            Add("picture stretched", graphic.Holder(),
                Format("{0:0} x {1:0} as {2:0} x {3:0}", picture.x, picture.y, shown.x, shown.y));
    }

    // A list cuts its cells off where it scrolls, and nowhere else.
    void CheckSides(const UIGraphic& graphic, const Rect& area, const Clip& clip) {
        if (clip.isFrame || clip.scrollsAcross == clip.scrollsDown) return;
        Rect room = clip.area;
        if (clip.scrollsDown)
            room.y = area.y, room.height = area.height;
        else
            room.x = area.x, room.width = area.width;
        Rect shown = room.Overlap(clip.area);
        if (shown.width > 0 && shown.height > 0 && !Inside(area, room)) Add("cell cut", graphic.Holder());
    }

    // What lies behind a window or its veil isn't read any more.
    void Cover(const UIGraphic& graphic, const Rect& area) {
        constexpr float kVeil = 0.5f;
        auto* image = dynamic_cast<const UIImage*>(&graphic);
        bool shape = image && !image->GetSprite() && image->GetColor().a > 0.9f;
        if (Inside(_window, area) && (shape || graphic.raycastTarget || graphic.GetColor().a > kVeil)) {
            _texts.clear();
            _controls.clear();
        }
        if (image && image->GetSprite() && image->GetColor().a > kVeil) return CoverWithPicture(*image, area);
        if (!shape) return;
        if (Meet(_hole, area)) Add("hole covered", graphic.Holder());
        const SceneObject& screen = ScreenOf(graphic.Holder());
        std::erase_if(_texts, [&](const Seen& text) {
            bool hidden = Inside(text.area, area);
            // What hides the ground too takes its place on purpose.
            if (hidden && !Inside(text.ground, area) && &ScreenOf(*text.object) == &screen)
                Add("text covered", *text.object, "by " + PathOf(graphic.Holder()));
            return hidden;
        });
        for (const Seen& text : _texts)
            if (Meet(text.area, area))
                Add("text half covered", *text.object, "by " + PathOf(graphic.Holder()));
        _grounds.push_back(area);
    }

    // Of an icon the corners may be clear, of a larger picture anything.
    void CoverWithPicture(const UIImage& picture, const Rect& area) {
        constexpr float kCorner = 0.2f, kIcon = 300;
        if (std::max(area.width, area.height) > kIcon) return;
        Rect middle{area.x + area.width * kCorner, area.y + area.height * kCorner,
                    area.width * (1 - 2 * kCorner), area.height * (1 - 2 * kCorner)};
        for (const Seen& text : _texts)
            if (Meet(text.area, middle) && &ScreenOf(*text.object) == &ScreenOf(picture.Holder()))
                Add("text behind a picture", *text.object, "by " + PathOf(picture.Holder()));
    }

    void LookAt(const UIText& text, const UIRect& rect, const Rect& area, const Clip& clip) {
        if (text.Text().empty()) return;
        const TextLayout& layout = text.Layout();
        Vec2 box = rect.RectSize(), size = layout.Size();
        Rect local = rect.LocalRect();
        float across = text.align == TextAlign::Left ? 0 : text.align == TextAlign::Center ? 0.5f : 1;
        float up = text.anchor == TextAnchor::Bottom ? 0 : text.anchor == TextAnchor::Middle ? 0.5f : 1;
        // A line is higher than its letters.
        float slack = layout.FontSize() * 0.22f;
        Rect letters =
            AreaOf(rect, {local.x + (box.x - size.x) * across, local.y + (box.y - size.y) * up + slack,
                          size.x, std::max(1.0f, size.y - 2 * slack)});
        Rect shown = letters.Overlap(clip.area);
        if (shown.width <= 0 || shown.height <= 0) {
            if (!clip.scrollsAcross && !clip.scrollsDown) Add("text out of sight", text.Holder());
            return;
        }
        // What is typed moves along with its caret, as long as its field cuts it off.
        auto field = text.Holder().GetInParents<UIInput>();
        auto mask = text.Holder().GetInParents<UIMask>();
        bool moves = field && mask && mask->Holder().IsWithin(field->Holder());
        if ((shown.width < letters.width - kTolerance && !clip.scrollsAcross && !moves) ||
            (shown.height < letters.height - kTolerance && !clip.scrollsDown && !moves))
            Add("text cut", text.Holder());
        if ((size.x > box.x + kTolerance || size.y - 2 * slack > box.y + kTolerance) && !moves)
            Add("text too large", text.Holder(),
                Format("{0:0} x {1:0} in {2:0} x {3:0}", size.x, size.y, box.x, box.y));
        float scale = area.height / std::max(1.0f, box.y);
        if (float height = layout.FontSize() * scale; height < kReadable - 0.5f)
            Add("text too small", text.Holder(), Format("{0:0.0}", height));
        if (std::string letters = ForeignLetters(text.Text()); !letters.empty())
            Add("another language", text.Holder(), letters);
        if (IsUnfinished(text.Text())) Add("text unfinished", text.Holder());
        if (field) {
            const UIRect& room = *UIRect::Of(field->Holder());
            if (!Inside(shown, AreaOf(room, room.LocalRect()))) Add("text out of its field", text.Holder());
        }
        auto ground = std::find_if(_grounds.rbegin(), _grounds.rend(),
                                   [&](const Rect& shape) { return Inside(shown, shape); });
        _texts.push_back({text.Holder(), shown, ground == _grounds.rend() ? _window : *ground});
    }

    void LookAt(const UISelectable& control, const Rect& area, const Clip& clip) {
        Rect shown = area.Overlap(clip.area);
        bool gone = shown.width < area.width - kTolerance, low = shown.height < area.height - kTolerance;
        if (Inside(_window, area)) return _controls.clear();  // a tap anywhere means this one
        if ((gone && !clip.scrollsAcross) || (low && !clip.scrollsDown)) Add("control cut", control.Holder());
        if (!gone && !low) _controls.push_back({control.Holder(), area});
    }

    void CheckReach(const Seen& control) {
        if (!control.object) return;
        auto hit = UICanvas::Hit(control.area.Center() * _unit);
        if (hit && !hit->IsWithin(*control.object) && !control.object->IsWithin(*hit) && !IsSheet(*hit))
            Add("control covered", *control.object, "by " + PathOf(*hit));
    }

    // Unseen and without an answer to taps, it lies over everything for a moment, while something opens.
    bool IsSheet(const SceneObject& object) const {
        for (const auto& component : object.Components())
            if (dynamic_cast<PointerClickHandler*>(component.Get())) return false;
        auto graphic = object.Get<UIGraphic>();
        const UIRect& rect = graphic->Rectangle();
        return graphic->GetColor().a == 0 && Inside(_window, AreaOf(rect, rect.LocalRect()));
    }

    float _unit = 1;
    Rect _window, _hole;  // the hole of a veil
    std::vector<Seen> _texts, _controls;
    std::vector<Rect> _grounds;
};

}  // namespace

std::vector<std::string> ScreenFaults() {
    Review review;
    for (const auto& canvas : UICanvas::InOrder()) review.Look(*canvas);
    review.Finish();
    return review.faults;
}
