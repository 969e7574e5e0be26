/*
 * Covers a scrolling view with pooled cells and exchanges them as it moves. A scroll goes through
 * SetContentPosition to Recycle, which measures view and content, lets UpdateItems add or drop
 * lines at either end, and lays the content out again if any changed. The refill methods instead
 * empty the list and add lines from a chosen item on. Both rely on itemTypeStart and itemTypeEnd
 * matching the content's children one for one, as an item's child is found by subtracting the
 * start. The size of the whole list is only estimated, from the lines that are held.
 */
#include "framework/ui/RecycleScrollRect.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "framework/content/ResourceManager.h"

namespace Zavel::UI {

// ---------------------------------------------------------------- cells

void ScrollCellBase::OnStart() {
    if (slot_Button) slot_Button->onClick.Add(this, &ScrollCellBase::OnClick);
}

// The index is stored before OnDataSet, so that whoever answers it already finds the new row.
void ScrollCellBase::ScrollCellIndex(int idx) {
    m_index = idx;
    OnDataSet();
    Holder().SetName(Format("ScrollCell_{0}", idx));
}

const std::string& RecycleScrollPrefabSource::PoolName() const {
    return prefab ? prefab->Name() : prefabName;
}

// The pool is asked only after it has been set up once; if it gives nothing, it is set up and
// asked a second time. A missing template and one without a ScrollCellBase both end in the
// exception.
ScrollCellBase& RecycleScrollPrefabSource::GetObject() {
    auto& pools = ResourceManager::Instance();
    auto take = [&] { return pools.GetObjectFromPool(PoolName(), true, 0); };
    Ref<SceneObject> object = inited ? take() : nullptr;
    if (!object) {  // the first one, or a change of scene has emptied the pools
        inited = true;
        if (prefab)
            pools.InitPoolbyGB(prefab->Holder(), poolSize, PoolInflationType::DOUBLE);
        else
            pools.InitPool(prefabName, poolSize, PoolInflationType::DOUBLE);
        object = take();
    }
    Ref<ScrollCellBase> cell = object ? object->Get<ScrollCellBase>() : Ref<ScrollCellBase>();
    if (!cell) throw NullReferenceException("list cell \"" + PoolName() + "\"");
    return *cell;
}

void RecycleScrollPrefabSource::ReturnObject(ScrollCellBase& cell) {
    cell.ScrollCellReturn();
    SceneObject& object = cell.Holder();
    UIPointer::Renew(object);
    // Remembered to tell whether the pool took the object: one that still has the same parent
    // afterwards was left behind and is destroyed.
    Ref<SceneObject> list = object.Parent();
    ResourceManager::Instance().ReturnObjectToPool(object);
    if (object.Parent() == list) Destroy(object);  // its pool has gone
}

Ref<ScrollCellBase> RecycleScrollRect::CellAt(int child) const {
    return content->Holder().Child(child).Get<ScrollCellBase>();
}

void RecycleScrollRect::AddEvent(ScrollCellBase& cell) {
    // A pooled cell may have been in another list, which must hear no more of it.
    cell.DataSetEvent.Clear();
    cell.DataSetEvent.Add(this, &RecycleScrollRect::SlotDataSet);
    // Clearing also keeps a cell that comes back to this same list from reporting twice.
    cell.Clicked.Clear();
    cell.Clicked.Add(this, &RecycleScrollRect::OnButtonNewClicked);
}

// Content goes in before the index, so it is there when OnDataSet runs. Items below 0 or past the
// end of objectsToFill get their index alone.
void RecycleScrollRect::ProvideData(ScrollCellBase& cell, int item) {
    if (item >= 0 && item < std::ssize(objectsToFill)) cell.ScrollCellContent(objectsToFill[item]);
    cell.ScrollCellIndex(item);
}

ScrollCellBase& RecycleScrollRect::InstantiateNextItem(int item) {
    ScrollCellBase& cell = prefabSource.GetObject();
    cell.Holder().SetParent(content->Holder());
    // Before ProvideData, which asks these listeners for the row's data.
    AddEvent(cell);
    cell.SetActive(true);
    ProvideData(cell, item);
    // Its texts wrap where it ends, which says how high it is.
    if (auto line = content->Holder().Get<UILineLayout>()) {
        UIRect& row = UIRect::Ensure(cell.Holder());
        line->FitAcross(row);
        UILayout::ForceRebuild(row);
    }
    return cell;
}

void RecycleScrollRect::ReturnCell(ScrollCellBase& cell) { prefabSource.ReturnObject(cell); }

// Leaves itemTypeStart and itemTypeEnd alone: callers set both to the same item beforehand, which
// stands for an empty list.
void RecycleScrollRect::ReturnCells() {
    while (content->Holder().ChildCount() > 0) ReturnCell(*CellAt(content->Holder().ChildCount() - 1));
}

// ---------------------------------------------------------------- lines

static int Lines(int cells, int perLine) { return int(std::ceil(float(cells) / float(perLine))); }

// A flexible grid's answer can change with its width, so OnLateUpdate compares it with the one
// used for the last fill.
int RecycleScrollRect::CellsPerLine() const {
    auto grid = content->Holder().Get<UIGridLayout>();
    if (!grid) return 1;
    return grid->constraint == UIGridConstraint::Flexible ? grid->Columns(0)
                                                          : std::max(grid->constraintCount, 1);
}

float RecycleScrollRect::Spacing() const {
    if (auto grid = content->Holder().Get<UIGridLayout>()) return std::abs(Along(grid->spacing, Axis()));
    auto line = content->Holder().Get<UILineLayout>();
    return line ? line->spacing : 0;
}

// Includes the gap to the neighbour, so that it is the distance by which a line lengthens the
// content: a row 80 high with a spacing of 10 counts as 90.
float RecycleScrollRect::SizeOf(const ScrollCellBase& cell) const {
    auto grid = content->Holder().Get<UIGridLayout>();
    return Spacing() + (grid ? Along(grid->cellSize, Axis())
                             : UILayout::PreferredSize(UIRect::Ensure(cell.Holder()), Axis()));
}

// A short line counts in full: 7 cells at 3 per line are 3 lines.
int RecycleScrollRect::HeldLines() const { return Lines(itemTypeEnd - itemTypeStart, CellsPerLine()); }
int RecycleScrollRect::TotalLines() const { return Lines(totalCount, CellsPerLine()); }
int RecycleScrollRect::StartLine() const { return Lines(itemTypeStart, CellsPerLine()); }

// With 3 per line, 7 children get 2 more to complete their line, and 6 get a whole line of 3. The
// result is the largest size added, or 0 when no item is left, which ends the loops that fill the
// view.
float RecycleScrollRect::NewItemAtEnd() {
    int perLine = CellsPerLine();
    float size = 0;
    // Completes a short last line, or adds one.
    for (int count = perLine - content->Holder().ChildCount() % perLine; count > 0; --count) {
        if (totalCount >= 0 && itemTypeEnd >= totalCount) break;
        size = std::max(size, SizeOf(InstantiateNextItem(itemTypeEnd)));
        ++itemTypeEnd;
    }
    // Only grows, and stays above the size of a line, so that deleting down to it never uncovers
    // the view (see UpdateItems).
    threshold = std::max(threshold, size * 1.5f);
    if (reverseDirection) Shift(-size);
    return size;
}

float RecycleScrollRect::NewItemAtStart() {
    int perLine = CellsPerLine();
    // Lines are added here whole or not at all: with 3 per line, a start of 2 adds nothing. An
    // endless list goes on below 0.
    if (totalCount >= 0 && itemTypeStart < perLine) return 0;
    float size = 0;
    for (int i = 0; i < perLine; ++i) {
        // Counting down while putting each cell first leaves the line in item order.
        ScrollCellBase& cell = InstantiateNextItem(--itemTypeStart);
        cell.Holder().SetSiblingIndex(0);
        size = std::max(size, SizeOf(cell));
    }
    threshold = std::max(threshold, size * 1.5f);
    // The content hangs by its start, so a line of 90 put in front pushes the others along by 90.
    // Moving the content back by as much keeps them in place. A reversed list needs this at its
    // end instead.
    if (!reverseDirection) Shift(size);
    return size;
}

float RecycleScrollRect::DeleteItemAtEnd() {
    int perLine = CellsPerLine();
    float size = 0;
    for (int i = 0; i < perLine && content->Holder().ChildCount() > 0; ++i) {
        Ref<ScrollCellBase> cell = CellAt(content->Holder().ChildCount() - 1);
        size = std::max(size, SizeOf(*cell));
        ReturnCell(*cell);
        // A short last line goes by itself: from an end of 8 with 3 per line, the loop returns
        // items 7 and 6 and stops.
        if (--itemTypeEnd % perLine == 0) break;
    }
    if (reverseDirection) Shift(size);
    return size;
}

float RecycleScrollRect::DeleteItemAtStart() {
    float size = 0;
    for (int i = 0; i < CellsPerLine() && content->Holder().ChildCount() > 0; ++i) {
        Ref<ScrollCellBase> cell = CellAt(0);
        size = std::max(size, SizeOf(*cell));
        ReturnCell(*cell);
        ++itemTypeStart;
    }
    if (!reverseDirection) Shift(-size);
    return size;
}

void RecycleScrollRect::Shift(float along) {
    Vec2 move;
    Along(move, Axis()) = -float(Direction()) * along;
    content->SetAnchoredPosition(ContentPosition() + move);
    // These move along, or the correction would look like scrolling of its own.
    _previousPosition += move;
    _dragStart += move;
}

// The list runs from its start to its end along one axis; both measures below are distances that way. Rows
// that the list doesn't have at one end are made up for at the other: however far a wheel has turned it, and
// whatever became of its size, the held rows fill the view.
bool RecycleScrollRect::UpdateItems() {
    int axis = Axis();
    bool up = Direction() > 0, changed = false;
    // Above 0 the content stops short of the view's edge, below 0 it reaches past it: an end 30
    // inside the view gives 30, one 30 outside gives -30.
    float missingAtEnd = up ? Along(_view.max, axis) - Along(_content.max, axis)
                            : Along(_content.min, axis) - Along(_view.min, axis);
    float missingAtStart = up ? Along(_content.min, axis) - Along(_view.min, axis)
                              : Along(_view.max, axis) - Along(_content.max, axis);
    // Repeats a step that handles a line at a time until it has handled so much, and tells how much.
    auto repeat = [&](float wanted, float (RecycleScrollRect::*step)()) {
        float handled = 0;
        while (handled < wanted) {
            float size = (this->*step)();
            // A step without items left returns 0; without this test the loop would never finish.
            if (size <= 0) break;
            handled += size;
            changed = true;
        }
        return handled;
    };
    auto lacking = [](float missing) { return std::max(missing, 0.0f); };
    // The end is tried first, then the start, then the end again, each taking on what the other
    // could not fill. If the end lacks 200 and has one row of 100 left, the start must make up for
    // the other 100; when it already hides 150, that is enough and no row is added.
    missingAtEnd -= repeat(missingAtEnd, &RecycleScrollRect::NewItemAtEnd);
    missingAtStart -= repeat(missingAtStart + lacking(missingAtEnd), &RecycleScrollRect::NewItemAtStart);
    missingAtEnd -= repeat(missingAtEnd + lacking(missingAtStart), &RecycleScrollRect::NewItemAtEnd);
    // What the other end lacks is not counted as surplus. With rows of 100 and a threshold of 150,
    // a surplus of 260 is 110 too much: two rows go and 60 remain, so the view stays covered.
    repeat(-missingAtEnd - lacking(missingAtStart) - threshold, &RecycleScrollRect::DeleteItemAtEnd);
    repeat(-missingAtStart - lacking(missingAtEnd) - threshold, &RecycleScrollRect::DeleteItemAtStart);
    return changed;
}

// ---------------------------------------------------------------- filling

void RecycleScrollRect::PlaceContent(float along) {
    Vec2 position = ContentPosition();
    Along(position, Axis()) = along;
    content->SetAnchoredPosition(position);
}

void RecycleScrollRect::RefillCells(int offset, bool fillViewRect) {
    StopMovement();
    // OnLateUpdate refills the list when this no longer fits the grid.
    int perLine = _filledPerLine = CellsPerLine();
    // Screens have no data for rows that a shrunken list once had.
    if (totalCount >= 0) offset = std::clamp(offset, 0, std::max(totalCount - 1, 0) / perLine * perLine);
    // An empty range, which the loop below widens in one direction. A reversed list counts from
    // the back: offset 4 of 20 items starts at 16 and adds those before it.
    itemTypeStart = itemTypeEnd = reverseDirection ? totalCount - offset : offset;
    if (totalCount >= 0 && itemTypeStart % perLine != 0)
        LogError("Grid will become strange since we can't fill items in the first line");
    ReturnCells();
    // A view that isn't laid out yet has no size, so no line is added now. Keeping that size lets
    // OnLateUpdate see the real one as a change and fill the list then.
    _filledView = View().RectSize();
    for (float toFill = Along(_filledView, Axis()); toFill > 0;) {
        float size = reverseDirection ? NewItemAtStart() : NewItemAtEnd();
        if (size <= 0) break;
        toFill -= size;
    }
    PlaceContent(0);
    UILayout::ForceRebuild(*content);
    if (fillViewRect) Settle();
}

void RecycleScrollRect::ShowRows(int count) {
    // An inactive or empty list has no place to keep and is filled from its beginning.
    bool stays = IsActive() && content->Holder().ChildCount() > 0;
    bool moved = std::exchange(totalCount, count) != count;
    if (!stays) return RefillCells();
    // The cell below the finger may show another row now, which no second quick tap is meant for.
    if (moved) UIPointer::Renew(content->Holder());
    RefreshCells();
}

void RecycleScrollRect::RefillCellsFromEnd(int offset) {
    StopMovement();
    // Unless reversed, offset 0 puts the empty range behind the last item, and lines are then
    // added in front of it.
    itemTypeStart = itemTypeEnd = reverseDirection ? offset : totalCount - offset;
    if (totalCount >= 0 && itemTypeEnd % CellsPerLine() != 0)
        LogError("Grid will become strange since we can't fill items in the last line");
    ReturnCells();
    _filledView = View().RectSize();
    float toFill = Along(_filledView, Axis()), filled = 0;
    while (filled < toFill) {
        float size = reverseDirection ? NewItemAtEnd() : NewItemAtStart();
        if (size <= 0) break;
        filled += size;
    }
    // Sets the place outright, whatever shifts the loop made. Rows of 90 in a view of 500 fill
    // 540; the surplus of 40 moves a vertical list up by 40, so that its last row ends at the
    // view's lower edge.
    PlaceContent(std::max(0.0f, filled - toFill) * (reverseDirection ? -1.0f : 1.0f) * -float(Direction()));
    UILayout::ForceRebuild(*content);
}

void RecycleScrollRect::RefreshCells() {
    if (!IsActive() || !Enabled()) return;
    // True when a scrolled list has lost rows that it still holds.
    bool fewer = totalCount >= 0 && itemTypeStart > 0 && itemTypeEnd > totalCount;
    if (fewer && itemTypeStart >= totalCount) return RefillCells(itemTypeStart, true);  // none that is held
    // Counted up again below, so that cells past a lowered count leave the range. With items 4 to
    // 9 held and a count of 7, items 4 to 6 get new data and three cells go back.
    itemTypeEnd = itemTypeStart;
    for (int i = 0; i < content->Holder().ChildCount();) {
        if (totalCount < 0 || itemTypeEnd < totalCount) {
            ProvideData(*CellAt(i++), itemTypeEnd++);
        } else {
            // The index stays, as the next child moves up into this place.
            ReturnCell(*CellAt(i));
        }
    }
    // More may have come: a grid's last line isn't left short before them.
    if (content->Holder().ChildCount() % CellsPerLine() != 0) NewItemAtEnd();
    if (!fewer) return;
    UILayout::ForceRebuild(*content);
    Settle();  // too few may be left to fill the view: the list shows earlier ones
}

void RecycleScrollRect::ClearCells() {
    itemTypeStart = itemTypeEnd = totalCount = 0;
    objectsToFill.clear();
    ReturnCells();
}

// ---------------------------------------------------------------- scrolling

void RecycleScrollRect::Recycle() {
    // UpdateItems compares these two measures. They are out of date once it has changed the lines,
    // hence the rebuild and UpdateBounds after it.
    _view = MeasureView();
    _content = MeasureContent();
    if (UpdateItems()) UILayout::ForceRebuild(*content);
    UpdateBounds();
}

// Nobody waits until rows have slid to where they belong.
void RecycleScrollRect::Settle() {
    Recycle();
    // While a finger holds the list, it decides the place. Otherwise the part beyond an edge is
    // taken back in one step, and SetContentPosition recycles again if that moved anything.
    if (!Dragging()) SetContentPosition(ContentPosition() + OffsetBeyond({}));
}

bool RecycleScrollRect::HoldsAll() const {
    return totalCount >= 0 && itemTypeStart <= 0 && itemTypeEnd >= totalCount;
}

// A list is often filled before its screen is laid out, and screens change their size. Its width counts too:
// rows that wrap their text become lower in a wider list.
void RecycleScrollRect::OnLateUpdate() {
    if (!content) return;
    EnsureLayout();
    // When the number of columns changes, the first item is rounded down to a line of the new
    // width: item 10 becomes 8 with 4 per line.
    int perLine = CellsPerLine();
    if (_filledPerLine > 0 && _filledPerLine != perLine)
        RefillCells(itemTypeStart / perLine * perLine, true);  // a grid as wide as its screen
    Vec2 view = View().RectSize();
    // The size is exchanged only after a first fill. Until then it stays below 0, and no rows are
    // made that nobody has asked for.
    bool filled = _filledView.x >= 0, resized = filled && std::exchange(_filledView, view) != view;
    if (resized) UILayout::ForceRebuild(*content);
    // The margin absorbs rounding. HoldsAll matters too: a list whose few rows can't cover the
    // view would otherwise settle in every frame.
    bool tooShort = Along(MeasureContent().Size(), Axis()) < Along(view, Axis()) - 0.01f;
    if (resized || (filled && tooShort && !HoldsAll())) Settle();
    UIScrollView::OnLateUpdate();
}

void RecycleScrollRect::SetContentPosition(Vec2 position) {
    Vec2 before = ContentPosition();
    UIScrollView::SetContentPosition(position);
    // Only a real move can change which rows are needed.
    if (ContentPosition() != before) Recycle();
}

Vec2 RecycleScrollRect::OffsetBeyond(Vec2 delta) const {
    if (movementType == UIMovement::Clamped) {
        // The base knows just the held cells, whose edge need not be the list's. While items
        // remain on the side being moved towards, nothing counts as beyond. In a vertical list a
        // delta of 10 upwards gives 10, towards the end.
        float along = Along(delta, Axis()) * -float(Direction());  // above 0: towards the end
        if (totalCount < 0 || (along < 0 && itemTypeStart > 0) || (along > 0 && itemTypeEnd < totalCount))
            return {};
    }
    return UIScrollView::OffsetBeyond(delta);
}

// Where the whole list would begin and how long it would be if all its lines were as large as the held ones.
struct Extent {
    float start, length;
};
static Extent ExtentOf(float held, float heldStart, int lines, int startLine, int totalLines,
                       float direction) {
    float line = held / float(lines);
    return {heldStart - direction * line * float(startLine), line * float(totalLines)};
}

float RecycleScrollRect::NormalizedPosition(int axis) {
    UpdateBounds();
    // An endless or empty list has no measurable share, so it reports the middle.
    if (totalCount < 1 || itemTypeEnd <= itemTypeStart) return 0.5f;
    if (axis != Axis()) return UIScrollView::NormalizedPosition(axis);
    bool up = Direction() > 0;
    auto& edge = up ? _content.min : _content.max;
    auto [start, length] = ExtentOf(Along(_content.Size(), axis), Along(edge, axis), HeldLines(), StartLine(),
                                    TotalLines(), float(Direction()));
    float view = Along(_view.Size(), axis);
    // The distance from the estimated start to the view's own: 500 passed in a length of 5000 with
    // a view of 1000 gives 500 / 4000 = 0.125.
    float passed = (Along(up ? _view.min : _view.max, axis) - start) * float(Direction());
    return length > view ? passed / (length - view) : passed > 0 ? 1 : 0;
}

void RecycleScrollRect::SetNormalizedPosition(float value, int axis) {
    if (totalCount < 1 || itemTypeEnd <= itemTypeStart) return;
    if (axis != Axis()) return UIScrollView::SetNormalizedPosition(value, axis);
    UpdateBounds();
    bool up = Direction() > 0;
    auto [start, length] =
        ExtentOf(Along(_content.Size(), axis), Along(up ? _content.min : _content.max, axis), HeldLines(),
                 StartLine(), TotalLines(), float(Direction()));
    float hidden = length - Along(_view.Size(), axis);
    // The reverse of NormalizedPosition. With a start at 500, 4000 hidden and the view's upper
    // edge at 0, a value of 0.5 wants the start at 2000, so a vertical list moves up by 1500.
    float move = Along(up ? _view.min : _view.max, axis) - (start + float(Direction()) * value * hidden);
    if (std::abs(move) <= 0.01f) return;
    PlaceContent(Along(ContentPosition(), axis) + move);
    Along(velocity, axis) = 0;
    // PlaceContent doesn't recycle by itself. The rows on the way are added and dropped line by
    // line.
    Recycle();
}

// The held cells may fit the view while other rows wait, so they alone can't decide this.
bool RecycleScrollRect::Overflows(int axis) const {
    return UIScrollView::Overflows(axis) || (axis == Axis() && !HoldsAll());
}

float RecycleScrollRect::HandleSize(int axis, Vec2 offset) const {
    float length = Along(_content.Size(), axis);
    if (length <= 0 || totalCount <= 0) return 1;
    if (axis == 1 && !isVerticalScrollbarAutoSize) return VerticalScrollbarFixedSize;
    // The visible share of the held cells, scaled by their share of all lines: a view of 1000 over
    // 1250 of content, with 10 of 50 lines held, gives 0.8 * 0.2 = 0.16. Pulling the list past an
    // edge makes it smaller.
    float seen = (Along(_view.Size(), axis) - std::abs(Along(offset, axis))) / length;
    return Clamp01(axis == Axis() ? seen * float(HeldLines()) / float(TotalLines()) : seen);
}

void RecycleScrollRect::ScrollToCell(int index) {
    // Two scrolls at once would both move the content; the later call wins.
    StopAllRoutines();
    StartRoutine(ScrollToCellInstantly(index));
}

void RecycleScrollRect::ScrollToCell(int index, float speed) {
    if (totalCount >= 0 && (index < 0 || index >= totalCount))
        return LogError(Format("invalid index {0}", index));
    // With a speed of 0 the steps would be 0 too, and the routine might never arrive.
    if (speed <= 0) return LogError(Format("invalid speed {0}", speed));
    StopAllRoutines();
    StartRoutine(ScrollToCellCoroutine(index, speed));
}

Routine RecycleScrollRect::ScrollToCellInstantly(int index) {
    co_await EndOfFrame();
    // Held rows tell the size of all others, so the place becomes exact while they change. The first line
    // comes to the view's start, the last one to its end and those between them to their share of the way.
    for (int i = 0; i < 3; ++i) {
        if (TotalLines() > 1)
            SetNormalizedPosition(Clamp01(float(index / CellsPerLine()) / float(TotalLines() - 1)), Axis());
        co_await NextFrame();
    }
    StopMovement();
}

std::optional<float> RecycleScrollRect::WayTo(int index) const {
    int axis = Axis();
    auto box = [&](int item) {
        Rect rect = UIRect::Ensure(CellAt(item - itemTypeStart)->Holder()).LocalRect();
        auto& cell = CellAt(item - itemTypeStart)->Holder();
        Matrix4 toView = View().Holder().WorldMatrix().Inverse() * cell.WorldMatrix();
        Vec3 low = toView.Point({rect.x, rect.y, 0}), high = toView.Point({rect.Right(), rect.Top(), 0});
        return Box{{low.x, low.y}, {high.x, high.y}};
    };
    // The item must be held, and _view must be up to date, which the caller sees to with
    // UpdateBounds.
    Box cell = box(index);
    // A vertical list brings the cell to the middle of the view, a horizontal one to the left
    // edge, or to the right one if reversed.
    float way = axis == 1          ? Along(_view.min + _view.max, 1) / 2 - Along(cell.min + cell.max, 1) / 2
                : reverseDirection ? _view.max.x - cell.max.x
                                   : _view.min.x - cell.min.x;
    if (totalCount < 0) return way;
    // Already at the end, or the start, of the list: there is nothing more to bring in.
    float towardsEnd = way * -float(Direction());
    // The last row can't reach the middle of a vertical list. Once its lower edge is inside the
    // view there is no way left to go; otherwise the scroll would go on for ever or pull the list
    // past its edge. The first row is treated alike.
    if (towardsEnd > 0 && itemTypeEnd == totalCount && !reverseDirection) {
        Box last = box(totalCount - 1);
        if (Direction() < 0 ? last.min.y > _view.min.y : last.max.x < _view.max.x) return std::nullopt;
    } else if (towardsEnd < 0 && itemTypeStart == 0) {
        Box first = box(0);
        if (Direction() < 0 ? first.max.y < _view.max.y : first.min.x > _view.min.x) return std::nullopt;
    }
    return way;
}

Routine RecycleScrollRect::ScrollToCellCoroutine(int index, float speed) {
    for (bool arrived = false; !arrived;) {
        co_await NextFrame();
        if (totalCount >= 0 && index >= totalCount) break;  // the list has shrunk on the way
        // A drag only pauses the scroll, which goes on once the finger is off.
        if (Dragging()) continue;
        float step = Clock::FrameTime() * speed, move;
        if (index < itemTypeStart || index >= itemTypeEnd) {
            // A row that isn't held has no place to measure, so the list takes full steps towards
            // it until recycling brings it in.
            move = (index < itemTypeStart ? -step : step) * -float(Direction());
        } else {
            UpdateBounds();
            auto way = WayTo(index);
            if (!way) break;
            // The last step is cut to what remains: with 4 to go and a step of 10, it moves 4 and
            // ends.
            arrived = std::abs(*way) < step;
            move = arrived ? *way : std::copysign(step, *way);
        }
        // Read afresh in each frame, because recycling may have shifted the content since.
        Vec2 position = ContentPosition();
        Along(position, Axis()) += move;
        SetContentPosition(position);
    }
    StopMovement();
}

}  // namespace Zavel::UI

using namespace Zavel::UI;

void KivoRecycleVerticalScrollRect::AddEvent(ScrollCellBase& cell) {
    RecycleVerticalScrollRect::AddEvent(cell);
    // Cells of other kinds keep their clicks and simply have no long press.
    if (auto* held = dynamic_cast<LongPressCell*>(&cell)) {
        held->LongPressed.Clear();
        held->LongPressed.Add(this, &KivoRecycleVerticalScrollRect::SlotLongPress);
    }
}

void KivoRecycleVerticalScrollRect::OnBeginDrag(PointerEvent& event) {
    if (IsDrag) RecycleVerticalScrollRect::OnBeginDrag(event);
}
void KivoRecycleVerticalScrollRect::OnDrag(PointerEvent& event) {
    if (IsDrag) RecycleVerticalScrollRect::OnDrag(event);
}
void KivoRecycleVerticalScrollRect::OnEndDrag(PointerEvent& event) {
    // Also when dragging was switched off on the way: the list would wait for its end for ever.
    RecycleVerticalScrollRect::OnEndDrag(event);
    // Without this, one gesture without dragging would lock the list until a screen set the flag
    // again.
    IsDrag = true;
}

COMPONENTS(Zavel::UI::RecycleScrollRect, Zavel::UI::RecycleVerticalScrollRect,
           Zavel::UI::RecycleHorizontalScrollRect, KivoRecycleVerticalScrollRect)
