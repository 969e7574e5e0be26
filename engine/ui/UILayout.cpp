/*
 * Sets the sizes and places of rectangles from what their contents ask for. A change queues the
 * outermost group concerned in g_dirty. Once a frame, or at once through ForceRebuild, a queued
 * tree is walked from the top down, first for the widths and then for the heights, because a
 * height may depend on a settled width. On the way, groups and fitters read wishes through
 * UILayout::Sizes, which for a nested group measures that group's own children in turn. The pass
 * number lets a group reuse such a measurement while one axis is arranged.
 */
#include "engine/ui/UILayout.h"

#include "engine/scene/Loop.h"

namespace {

// g_pass goes up for each axis of each rebuild, so an old measurement can't match a new pass.
// g_running is a depth, not a flag, since one rebuild may start inside another.
int g_pass = 0, g_running = 0;
std::vector<Ref<UIRect>> g_dirty;

// The highest group above that this rectangle's size or place matters to.
UIRect* OutermostGroup(const UIRect& rect) {
    // A text in a row in a column in a plain window gives the column: the search climbs as long as
    // each parent has a group or a fitter and stops at the first that has neither. The rectangle
    // itself may lack both.
    UIRect* outermost = nullptr;
    for (SceneObject* object = &rect.Holder(); object; object = object->Parent().Get()) {
        if (object->Get<UILayoutGroup>() || object->Get<UIContentSizeFitter>())
            outermost = UIRect::Of(*object);
        else if (object != &rect.Holder())
            break;
    }
    return outermost;
}

// Parents come before their children, because a group sets the sizes that the groups inside it
// then divide.
void ArrangeTree(SceneObject& object, int axis) {
    // Controllers that size their own object go first; a group on the same object then spreads its
    // children over the final size.
    for (bool itself : {true, false})
        for (const auto& component : object.Components()) {
            auto* controller = dynamic_cast<UILayoutController*>(component.Get());
            if (controller && component->Enabled() && controller->ArrangesItself() == itself)
                controller->Arrange(axis);
        }
    for (const auto& child : object.LiveChildren())
        if (child->ActiveSelf()) ArrangeTree(*child, axis);
}

}  // namespace

int UILayout::Pass() { return g_running ? g_pass : 0; }

// Leaves the rectangle out of the queue, as it is being done now, and places the tree first so
// that arranging starts from current sizes.
void UILayout::ForceRebuild(UIRect& rect) {
    std::erase(g_dirty, Ref<UIRect>(rect));
    rect.PlaceTree();
    ++g_running;
    for (int axis : {0, 1}) {
        ++g_pass;
        ArrangeTree(rect.Holder(), axis);
    }
    --g_running;
}

// Each round takes the whole queue away, so what is marked meanwhile goes into the next one. After
// four rounds the rest stays queued for the next call, which keeps groups that disturb each other
// from looping forever.
void UILayout::ForceUpdate() {
    // Arranging may call for more, such as a list that shows or hides its scrollbar.
    for (int round = 0; round < 4 && !g_dirty.empty(); ++round)
        for (auto& rect : std::exchange(g_dirty, {}))
            if (rect && rect->IsActive()) ForceRebuild(*rect);
}

// Arranging changes sizes itself, so marks made during a rebuild are dropped. A rectangle with no
// group around it needs no arranging and isn't queued.
void UILayout::MarkDirty(const UIRect& rect) {
    if (g_running) return;
    UIRect* group = OutermostGroup(rect);
    if (group && std::find(g_dirty.begin(), g_dirty.end(), group) == g_dirty.end()) g_dirty.push_back(group);
}

static const bool g_everyFrame = Loop::On(Phase::Layout, &UILayout::ForceUpdate);

// Each of the three sizes is decided by itself. If an element of priority 1 gives only a preferred
// 200 and a text of priority 0 gives a minimum of 50 and a preferred 120, the result is 50 and
// 200.
UISizes UILayout::Sizes(const UIRect& rect, int axis) {
    UISizes result;
    int priorities[3] = {INT32_MIN, INT32_MIN, INT32_MIN};
    for (const auto& component : rect.Holder().Components()) {
        auto* input = dynamic_cast<UILayoutInput*>(component.Get());
        if (!input || !component->Enabled()) continue;
        UISizes sizes = input->LayoutSizes(axis);
        int priority = input->LayoutPriority(), i = 0;
        for (float UISizes::*size : {&UISizes::min, &UISizes::preferred, &UISizes::flexible}) {
            int& best = priorities[i++];
            // A size without an opinion must not raise the best priority, or it would shut out
            // lower ones that do have one.
            if (sizes.*size < 0 || priority < best) continue;
            result.*size = priority > best ? sizes.*size : std::max(result.*size, sizes.*size);
            best = priority;
        }
    }
    result.min = std::max(result.min, 0.0f);
    // The preferred size never comes out below the minimum; the clamping and blending in
    // UILineLayout rely on that.
    return {result.min, std::max(result.min, result.preferred), std::max(result.flexible, 0.0f)};
}

// ---------------------------------------------------------------- elements and fitters

void UILayoutElement::Changed() { UILayout::MarkDirty(UIRect::Ensure(Holder())); }
void UILayoutElement::SetFlexibleWidth(float value) {
    flexibleWidth = value;
    Changed();
}
void UILayoutElement::SetPreferredSize(Vec2 value) {
    preferredWidth = value.x, preferredHeight = value.y;
    Changed();
}
UISizes UILayoutElement::LayoutSizes(int axis) {
    if (axis == 0) return {minWidth, preferredWidth, flexibleWidth};
    return {minHeight, preferredHeight, flexibleHeight};
}

// The wishes come from the other components on the same object, for example a group that measures
// its children.
void UIContentSizeFitter::Arrange(int axis) {
    if (Fit(axis) == UIFit::Unconstrained) return;
    UIRect& rect = UIRect::Ensure(Holder());
    UISizes sizes = UILayout::Sizes(rect, axis);
    rect.SetSizeAlong(axis, Fit(axis) == UIFit::MinSize ? sizes.min : sizes.preferred);
}
// The search for the outermost group begins at the object itself, so a fitter is queued even
// without a group above it.
void UIContentSizeFitter::OnEnable() { UILayout::MarkDirty(UIRect::Ensure(Holder())); }

UIPadding FieldText<UIPadding>::Parse(std::string_view text) {
    if (text.find(',') == text.npos) {
        float all = FieldText<float>::Parse(text);
        return {all, all, all, all};
    }
    // Borrows the parser of Rect for its four numbers only: "1,2,3,4" becomes left 1, right 2, top
    // 3, bottom 4.
    Rect four = FieldText<Rect>::Parse(text);
    return {four.x, four.y, four.width, four.height};
}

// ---------------------------------------------------------------- groups

void UILayoutGroup::Changed() { UILayout::MarkDirty(UIRect::Ensure(Holder())); }
void UILayoutGroup::OnEnable() { Changed(); }
void UILayoutGroup::OnDisable() { Changed(); }
void UILayoutGroup::OnChildrenChanged() {
    if (IsActive()) Changed();
}

UISizes UILayoutGroup::LayoutSizes(int axis) {
    Measured& measured = _measured[axis];
    // Outside a rebuild the pass is 0 and nothing is reused, since children may have changed
    // between two calls.
    if (UILayout::Pass() && measured.pass == UILayout::Pass()) return measured.sizes;
    measured = {UILayout::Pass(), Measure(axis)};
    return measured.sizes;
}

std::vector<UIRect*> UILayoutGroup::Members() const {
    std::vector<UIRect*> members;
    members.reserve(Holder().ChildCount());
    for (const auto& child : Holder().LiveChildren()) {
        if (!child || !child->ActiveSelf()) continue;
        auto element = child->Get<UILayoutElement>();
        UIRect* rect = UIRect::Of(*child);
        if (rect && !(element && element->ignoreLayout)) members.push_back(rect);
    }
    return members;
}

// With a size of 300, padding of 10 on both sides and 100 needed, 180 are free, so centred
// contents start at 10 + 90 = 100. If more is needed than there is, the free space is negative and
// centred contents stick out on both sides.
float UILayoutGroup::StartOf(int axis, float needed) const {
    float free = Along(UIRect::Of(Holder())->RectSize(), axis) - PaddingAlong(axis) - needed;
    return PaddingStart(axis) + free * Alignment(axis);
}

// A child whose size the group doesn't control reports its current size as both minimum and
// preferred, so it is neither shrunk nor grown; expanding then only gives it more room to be
// aligned in.
UISizes UILineLayout::ChildSizes(const UIRect& child, int axis) const {
    if (axis ? controlHeight : controlWidth) {
        UISizes sizes = UILayout::Sizes(child, axis);
        if (axis ? expandHeight : expandWidth) sizes.flexible = std::max(sizes.flexible, 1.0f);
        return sizes;
    }
    // A child that fits itself to its contents will have that size in a moment.
    auto fitter = child.Holder().Get<UIContentSizeFitter>();
    float size = fitter && fitter->Fit(axis) != UIFit::Unconstrained ? UILayout::PreferredSize(child, axis)
                                                                     : Along(child.RectSize(), axis);
    return {size, size, axis ? float(expandHeight) : float(expandWidth)};
}

// Along the line the wishes add up, across it the largest counts. Children of 50 and 70 with a
// spacing of 10 and padding of 5 on each side want 130 + 10 = 140 along the line.
UISizes UILineLayout::Measure(int axis) {
    UISizes total{0, 0, 0};
    auto members = Members();
    for (UIRect* child : members) {
        UISizes sizes = ChildSizes(*child, axis);
        for (float UISizes::*size : {&UISizes::min, &UISizes::preferred, &UISizes::flexible})
            total.*size = axis == LineAxis() ? total.*size + sizes.*size : std::max(total.*size, sizes.*size);
    }
    float around = PaddingAlong(axis);
    // Without members, size() - 1 would wrap around to a huge unsigned number.
    if (axis == LineAxis() && !members.empty()) around += spacing * float(members.size() - 1);
    return {total.min + around, total.preferred + around, total.flexible};
}

void UILineLayout::Arrange(int axis) {
    if (axis == LineAxis()) return ArrangeAlong(axis);
    for (UIRect* child : Members()) FitAcross(*child);
}

void UILineLayout::FitAcross(UIRect& child) {
    int axis = 1 - LineAxis();
    float inner = Along(UIRect::Of(Holder())->RectSize(), axis) - PaddingAlong(axis);
    UISizes sizes = ChildSizes(child, axis);
    float size = sizes.preferred;
    // With 200 inside, a child of minimum 50 and preferred 120 gets 120, or 200 if it is flexible.
    // With only 40 inside it still gets its minimum of 50 and sticks out.
    if (axis ? controlHeight : controlWidth)
        size = std::clamp(inner, sizes.min, sizes.flexible > 0 ? std::max(inner, sizes.min) : size);
    child.PlaceAlong(axis, StartOf(axis, size), size);
}

// Children get between their minimum and their preferred size, as far as there is room; what is left over
// goes to the flexible ones.
void UILineLayout::ArrangeAlong(int axis) {
    // This still includes the padding, and so do the totals it is compared with.
    float inner = Along(UIRect::Of(Holder())->RectSize(), axis);
    UISizes total = LayoutSizes(axis);
    float surplus = std::max(0.0f, inner - total.preferred);
    // Two children with minimum 50 and preferred 100 in a space of 150 are halfway between 100 and
    // 200, so each gets 75. Equal totals count as fully grown, which avoids dividing by zero.
    float grown =
        total.preferred > total.min ? Clamp01((inner - total.min) / (total.preferred - total.min)) : 1;
    float perFlexible = total.flexible > 0 ? surplus / total.flexible : 0;
    // Flexible children use up all the space, so there is nothing left to align. Otherwise the
    // block is aligned as a whole; if even the minimums don't fit, it starts at the padding and
    // runs over the end.
    float at = total.flexible > 0 ? PaddingStart(axis)
                                  : StartOf(axis, std::min(inner, total.preferred) - PaddingAlong(axis));
    bool control = axis ? controlHeight : controlWidth;
    for (UIRect* child : Members()) {
        UISizes sizes = ChildSizes(*child, axis);
        // With a surplus of 60 and flexible sizes of 1 and 2, the children get 20 and 40 more
        // room. An uncontrolled child of 40 in a room of 100 keeps its size and, when centred,
        // moves in by 30.
        float size = Lerp(sizes.min, sizes.preferred, grown), room = size + sizes.flexible * perFlexible;
        if (control) size = room;
        child->PlaceAlong(axis, at + (room - size) * Alignment(axis), size);
        at += room + spacing;
    }
}

// The flexible case reads the current width, so the width has to be settled before rows are
// counted. A width of 320 with cells of 100 and a spacing of 10 gives 330 / 110 = 3 columns; the
// last column needs no spacing, hence the one added. The small extra keeps rounding from losing a
// column that just fits.
int UIGridLayout::Columns(int cells) const {
    if (constraint == UIGridConstraint::FixedColumnCount) return std::max(1, constraintCount);
    if (constraint == UIGridConstraint::FixedRowCount)
        return std::max(1, (cells + constraintCount - 1) / std::max(1, constraintCount));
    float inner = UIRect::Of(Holder())->RectSize().x - PaddingAlong(0);
    return std::max(1, int((inner + spacing.x + 0.001f) / std::max(1.0f, cellSize.x + spacing.x)));
}

// Five cells in three fixed columns make two rows: at a height of 100 and a spacing of 10, that is
// 2 * 110 - 10 = 210 plus padding. A flexible grid asks for the width of one column at least, as
// it can always wrap.
UISizes UIGridLayout::Measure(int axis) {
    int cells = int(Members().size()), columns = Columns(cells);
    int lines = axis == 0 ? std::min(columns, cells) : (cells + columns - 1) / columns;
    if (constraint == UIGridConstraint::FixedColumnCount && axis == 0) lines = columns;
    if (constraint == UIGridConstraint::FixedRowCount && axis == 1) lines = std::max(1, constraintCount);
    float space = Along(spacing, axis), size = float(lines) * (Along(cellSize, axis) + space) - space;
    float needed = PaddingAlong(axis) + std::max(0.0f, size);
    return {axis == 0 && constraint == UIGridConstraint::Flexible ? PaddingAlong(0) + cellSize.x : needed,
            needed, -1};
}

void UIGridLayout::Arrange(int axis) {
    auto members = Members();
    int cells = int(members.size()), columns = Columns(cells);
    int rows = constraint == UIGridConstraint::FixedRowCount ? std::max(1, constraintCount)
                                                             : (cells + columns - 1) / columns;
    bool byColumn = constraint == UIGridConstraint::FixedRowCount;
    int lines = axis ? rows : std::min(columns, cells);
    float step = Along(cellSize, axis) + Along(spacing, axis);
    float start = StartOf(axis, float(lines) * step - Along(spacing, axis));
    for (int i = 0; i < cells; ++i) {
        // With two fixed rows, cell 3 lands in column 1, row 1; with three columns filled row by
        // row it lands in column 0, row 1.
        int column = byColumn ? i / rows : i % columns, row = byColumn ? i % rows : i / columns;
        members[i]->PlaceAlong(axis, start + float(axis ? row : column) * step, Along(cellSize, axis));
    }
}

COMPONENTS(UILayoutElement, UIContentSizeFitter, UILayoutGroup, UILineLayout, UIHorizontalLayout, UIVerticalLayout, UIGridLayout)
