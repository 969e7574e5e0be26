/*
 * Turns the words that place a widget into anchors, offsets, layout shares and placements.
 * ApplyLayoutWord first tries the words that work without a rectangle, then looks the word up in
 * kWords and applies it, giving the object a rectangle if it has none. The order of kWords is also
 * the order in which the words of one widget should take effect, which callers learn from
 * LayoutWordOrder.
 */
#include "engine/ui/LayoutWords.h"

#include "engine/ui/UILayout.h"

namespace {

float Number(std::string_view text) { return FieldText<float>::Parse(text); }

void Hang(UIRect& rect, std::string_view where) {
    static constexpr struct {
        std::string_view word;
        Vec2 min, max;
    } places[] = {
        {"center", {0.5f, 0.5f}, {0.5f, 0.5f}}, {"fill", {0, 0}, {1, 1}},
        {"top", {0.5f, 1}, {0.5f, 1}},          {"bottom", {0.5f, 0}, {0.5f, 0}},
        {"left", {0, 0.5f}, {0, 0.5f}},         {"right", {1, 0.5f}, {1, 0.5f}},
        {"top-left", {0, 1}, {0, 1}},           {"top-right", {1, 1}, {1, 1}},
        {"bottom-left", {0, 0}, {0, 0}},        {"bottom-right", {1, 0}, {1, 0}},
        {"fill-top", {0, 1}, {1, 1}},           {"fill-bottom", {0, 0}, {1, 0}},
        {"fill-left", {0, 0}, {0, 1}},          {"fill-right", {1, 0}, {1, 1}},
        {"fill-center", {0.5f, 0}, {0.5f, 1}},
    };
    for (const auto& place : places) {
        if (place.word != where) continue;
        // Read before the anchors change, because this size is to survive the change.
        Vec2 size = rect.RectSize();
        rect.SetAnchors(place.min, place.max);
        // The pivot sits in the middle of the anchors, so at position 0 a widget at top-right
        // touches the corner from inside: its pivot is {1, 1}.
        rect.SetPivot((place.min + place.max) / 2);
        // Where both anchors meet, the size is kept; where they lie apart, 0 makes the rectangle
        // as long as the span between them. A widget of 300 by 80 at fill-top gets {0, 80}.
        rect.SetSizeDelta({place.min.x == place.max.x ? size.x : 0, place.min.y == place.max.y ? size.y : 0});
        rect.SetAnchoredPosition({});
        return;
    }
    throw FormatException("\"" + std::string(where) +
                          "\" is no place: center, top, bottom-left, fill, fill-top ...");
}

// On a stretched axis the margin pulls both ends inwards, on an axis that hangs on an edge it
// moves the widget off that edge, and on a centred one it does nothing. With margin=20, fill gets
// the offsets 20 and -20, and top-right the position -20,-20.
void Keep(UIRect& rect, const UIPadding& margin) {
    Vec2 low{margin.left, margin.bottom}, high{margin.right, margin.top};
    Vec2 lower = rect.OffsetMin(), upper = rect.OffsetMax(), position = rect.AnchoredPosition();
    for (int axis : {0, 1}) {
        float from = Along(rect.AnchorMin(), axis), to = Along(rect.AnchorMax(), axis);
        if (from != to)
            Along(lower, axis) = Along(low, axis), Along(upper, axis) = -Along(high, axis);
        else if (from != 0.5f)
            Along(position, axis) = from == 0 ? Along(low, axis) : -Along(high, axis);
    }
    rect.SetAnchoredPosition(position);
    // The new position has shifted the offsets on the axes that are not stretched, so these are
    // read again. Writing back the old ones below would undo the move.
    for (int axis : {0, 1}) {
        if (Along(rect.AnchorMin(), axis) == Along(rect.AnchorMax(), axis))
            Along(lower, axis) = Along(rect.OffsetMin(), axis),
                         Along(upper, axis) = Along(rect.OffsetMax(), axis);
    }
    rect.SetOffsetMin(lower);
    rect.SetOffsetMax(upper);
}

// A fixed size holds in a row or a column too.
void Resize(SceneObject& object, UIRect& rect, int axis, float size) {
    Vec2 both = rect.RectSize();
    Along(both, axis) = size;
    rect.SetRectSize(both);
    // Minimum and preferred size are equal and the flexible share is 0, so nothing is left to
    // squeeze or stretch. A grow= on the same widget still works, as it comes later in kWords and
    // sets the share again.
    auto& element = object.GetOrAdd<UILayoutElement>();
    (axis ? element.minHeight : element.minWidth) = size;
    (axis ? element.preferredHeight : element.preferredWidth) = size;
    (axis ? element.flexibleHeight : element.flexibleWidth) = 0;
}

void Gather(SceneObject& object, std::string_view where) {
    auto group = object.Get<UILayoutGroup>();
    if (!group) throw FormatException("only rows and columns gather their contents");
    int column = where == "left" ? 0 : where == "center" ? 1 : where == "right" ? 2 : -1;
    if (column < 0) throw FormatException("\"" + std::string(where) + "\" is neither left, center nor right");
    // Three columns make a row, so this keeps the row and replaces the column: 7 with "right"
    // becomes 7 / 3 * 3 + 2 = 8.
    group->childAlignment = UIAlign(int(group->childAlignment) / 3 * 3 + column);
}

void Grow(SceneObject& object, float share) {
    // The share counts along the parent's direction: height in a column, width in anything else,
    // also without a parent.
    auto& element = object.GetOrAdd<UILayoutElement>();
    auto parent = object.Parent();
    (parent && parent->Get<UIVerticalLayout>() ? element.flexibleHeight : element.flexibleWidth) = share;
}

void Move(UIRect& rect, int axis, float by) {
    Vec2 position = rect.AnchoredPosition();
    Along(position, axis) += by;
    rect.SetAnchoredPosition(position);
}

struct Word {
    std::string_view name;
    void (*apply)(SceneObject& object, UIRect& rect, std::string_view value);
};
// Words that set come before words that add. For at=top margin=20 y=-5, `at` puts the position to
// 0, the margin makes its height -20 and `y` moves it on to -25; with `at` last, the other two
// would be lost.
constexpr Word kWords[] = {
    {"at", [](SceneObject&, UIRect& rect, std::string_view value) { Hang(rect, value); }},
    {"width", [](SceneObject& object, UIRect& rect,
                 std::string_view value) { Resize(object, rect, 0, Number(value)); }},
    {"height", [](SceneObject& object, UIRect& rect,
                  std::string_view value) { Resize(object, rect, 1, Number(value)); }},
    {"margin", [](SceneObject&, UIRect& rect,
                  std::string_view value) { Keep(rect, FieldText<UIPadding>::Parse(value)); }},
    {"x", [](SceneObject&, UIRect& rect, std::string_view value) { Move(rect, 0, Number(value)); }},
    {"y", [](SceneObject&, UIRect& rect, std::string_view value) { Move(rect, 1, Number(value)); }},
    {"grow", [](SceneObject& object, UIRect&, std::string_view value) { Grow(object, Number(value)); }},
    {"align", [](SceneObject& object, UIRect&, std::string_view value) { Gather(object, value); }},
    {"free",
     [](SceneObject& object, UIRect&, std::string_view value) {
         object.GetOrAdd<UILayoutElement>().ignoreLayout = FieldText<bool>::Parse(value);
     }},
};

// Things of the world need no rectangle, but one that is there places its object.
bool PlaceInSpace(SceneObject& object, std::string_view word, std::string_view value) {
    // For scale=, a single number counts for all three axes, so 1.5 means 1.5,1.5,1.5; a comma
    // makes it a Vec3.
    UIRect* rect = UIRect::Of(object);
    if (word == "position" && rect)
        rect->SetAnchoredPosition3D(FieldText<Vec3>::Parse(value));
    else if (word == "position")
        object.position = FieldText<Vec3>::Parse(value);
    else if (word == "turn")
        object.rotation = Quat::Euler(FieldText<Vec3>::Parse(value));
    else if (word == "scale")
        object.scale =
            value.find(',') == value.npos ? Vec3{1, 1, 1} * Number(value) : FieldText<Vec3>::Parse(value);
    else
        return false;
    return true;
}

}  // namespace

int LayoutWordOrder(std::string_view word) {
    // A word outside the table gets the table's size, 9, and so sorts behind all that are in it.
    int order = 0;
    for (; order < int(std::size(kWords)) && kWords[order].name != word; ++order) {
    }
    return order;
}

bool ApplyLayoutWord(SceneObject& object, std::string_view word, std::string_view value) {
    if (PlaceInSpace(object, word, value)) return true;
    int order = LayoutWordOrder(word);
    // Decided before UIRect::Ensure, so an unknown word does not leave a new rectangle on the
    // object.
    if (order == int(std::size(kWords))) return false;
    kWords[order].apply(object, UIRect::Ensure(object), value);
    return true;
}
