// The list of every list screen. It holds only the cells that cover what is visible and a margin; they come
// from a pool and go back to it as the content scrolls, so ten thousand rows cost as much as ten. Rows may
// differ in height.
//
//     _list->totalCount = int(_mails.size());
//     _list->RefillCells();       // asks DataSetEvent for each visible row
//     _list->RefreshCells();      // after the data changed in place
//
// The content's children are exactly the cells, in item order; it has a row, column or grid layout.
#pragma once

#include "framework/ui/ScrollCellBase.h"
#include "framework/ui/ZVScrollRect.h"

namespace Zavel::UI {

// Hands out cells and takes them back.
struct RecycleScrollPrefabSource {
    std::string prefabName;  // a template's content key, when `prefab` is none
    Ref<ScrollCellBase> prefab;
    int poolSize = 5;
    RECORD(RecycleScrollPrefabSource, field(prefabName), field(prefab), field(poolSize))

    ScrollCellBase& GetObject();
    void ReturnObject(ScrollCellBase& cell);

private:
    const std::string& PoolName() const;
    bool inited = false;
};

class RecycleScrollRect : public ZVScrollRect {
    PANEL(RecycleScrollRect, ZVScrollRect, field(prefabSource), field(totalCount),
          field(VerticalScrollbarFixedSize), field(isVerticalScrollbarAutoSize), field(threshold),
          field(reverseDirection), field(rubberScale))

public:
    int totalCount = 0;  // below 0: endless, also towards indexes below 0
    float VerticalScrollbarFixedSize = 0.1f;
    bool isVerticalScrollbarAutoSize = false;
    float threshold = 0;            // how far beyond the view cells are kept; grows with the largest row
    bool reverseDirection = false;  // items run from the end of the content
    float rubberScale = 1;
    // Each cell is given its own of these, for cells that need no DataSetEvent.
    std::vector<std::any> objectsToFill;

    CellEvent Clicked;
    Event<ScrollCellBase&, DataSetEventArgs> DataSetEvent;

    // Fills the view anew from an item on. `fillViewRect` starts earlier when too few items follow. It may be
    // called before the screen is laid out: the list fills as soon as it knows its size.
    void RefillCells(int offset = 0, bool fillViewRect = false);
    // The same backwards, so that the list ends `offset` items before its last one.
    void RefillCellsFromEnd(int offset = 0);
    // So many from now on, as some came or went. Whoever has scrolled stays in place.
    void ShowRows(int count);
    // Asks for every visible cell's data again; nothing moves.
    void RefreshCells();
    void ClearCells();
    // Jumps at the end of the frame; an index out of range goes to the nearer end.
    void ScrollToCell(int index);
    // Moves there, `speed` units a second of game time.
    void ScrollToCell(int index, float speed);

    float NormalizedPosition(int axis) override;  // 0 is the first line
    void SetNormalizedPosition(float value, int axis) override;

protected:
    virtual int Axis() const = 0;
    // 1 where items run towards larger coordinates, -1 against them.
    virtual int Direction() const = 0;
    virtual void AddEvent(ScrollCellBase& cell);
    void OnLateUpdate() override;
    void SetContentPosition(Vec2 position) override;
    Vec2 OffsetBeyond(Vec2 delta) const override;
    bool Overflows(int axis) const override;
    float HandleSize(int axis, Vec2 offset) const override;
    float RubberScale() const override { return rubberScale; }

    Ref<ScrollCellBase> CellAt(int child) const;

private:
    int CellsPerLine() const;
    float Spacing() const;
    float SizeOf(const ScrollCellBase& cell) const;
    int HeldLines() const;
    int TotalLines() const;
    int StartLine() const;

    void ProvideData(ScrollCellBase& cell, int item);
    ScrollCellBase& InstantiateNextItem(int item);
    float NewItemAtEnd();
    float NewItemAtStart();
    float DeleteItemAtEnd();
    float DeleteItemAtStart();
    bool UpdateItems();
    bool HoldsAll() const;  // there are no rows but the held ones
    void ReturnCells();
    void ReturnCell(ScrollCellBase& cell);
    // Moves the content and all that remembers its place, so that the visible cells stay where they are.
    void Shift(float along);
    void PlaceContent(float along);
    void Recycle();
    // Recycles, and moves the content back at once if it lies beyond an edge.
    void Settle();
    void SlotDataSet(ScrollCellBase& cell, DataSetEventArgs e) { DataSetEvent(cell, e); }
    void OnButtonNewClicked(ScrollCellBase& cell, MyButtonEventArgs e) { Clicked(cell, e); }
    Routine ScrollToCellInstantly(int index);
    Routine ScrollToCellCoroutine(int index, float speed);
    // How far the content has to move along its axis to bring an item into place.
    std::optional<float> WayTo(int index) const;

    RecycleScrollPrefabSource prefabSource;
    int itemTypeStart = 0, itemTypeEnd = 0;  // the held cells show these items; the end is not among them
    Vec2 _filledView{-1, -1};                // the size of the view that they fill; below 0: none yet
    int _filledPerLine = 0;                  // of a grid; 0: not filled yet
};

class RecycleVerticalScrollRect : public RecycleScrollRect {
    PANEL(RecycleVerticalScrollRect, RecycleScrollRect)

protected:
    int Axis() const override { return 1; }
    int Direction() const override { return -1; }
};

class RecycleHorizontalScrollRect : public RecycleScrollRect {
    PANEL(RecycleHorizontalScrollRect, RecycleScrollRect)

protected:
    int Axis() const override { return 0; }
    int Direction() const override { return 1; }
};

}  // namespace Zavel::UI

// A list whose cells can be held, and whose dragging a screen can switch off for one gesture.
class KivoRecycleVerticalScrollRect : public Zavel::UI::RecycleVerticalScrollRect {
    PANEL(KivoRecycleVerticalScrollRect, RecycleVerticalScrollRect)

public:
    bool IsDrag = true;
    Zavel::UI::CellEvent onLongPress;

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

protected:
    void AddEvent(Zavel::UI::ScrollCellBase& cell) override;

private:
    void SlotLongPress(Zavel::UI::ScrollCellBase& cell, Zavel::UI::MyButtonEventArgs e) {
        onLongPress(cell, e);
    }
};
