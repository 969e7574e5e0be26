// The base of every list cell. A cell knows only its item's index; whoever owns the list fills it when asked:
//     MonsterList->DataSetEvent.Add(this, &MonsterSelectPop::FillCell);
//     void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
#pragma once

#include <any>

#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"

namespace Zavel::UI {

class ScrollCellBase;

struct MyButtonEventArgs {
    int index;
};
struct DataSetEventArgs {
    int index;
};
using CellEvent = Event<ScrollCellBase&, MyButtonEventArgs>;

class ScrollCellBase : public Component {
    PANEL(ScrollCellBase, Component, optional(slot_image), optional(slot_name), optional(slot_Button))

public:
    CellEvent Clicked;
    Event<ScrollCellBase&, DataSetEventArgs> DataSetEvent;

    int Index() const { return m_index; }  // -1 until the list gave it one
    // The list gives the cell an item.
    void ScrollCellIndex(int idx);
    // Before that it gives the item itself, when it was filled with items.
    virtual void ScrollCellContent(const std::any& /*item*/) {}
    // The list takes the cell back into its pool.
    virtual void ScrollCellReturn() {}
    // Asks for the cell's data once more.
    void SetDataToSlot() { OnDataSet(); }
    void OnClick() { OnClicked(); }

protected:
    void OnStart() override;
    virtual void OnClicked() { Clicked(*this, {m_index}); }
    virtual void OnDataSet() { DataSetEvent(*this, {m_index}); }

    Ref<UIImage> slot_image;
    Ref<UIText> slot_name;
    Ref<UIButton> slot_Button;

private:
    int m_index = -1;
};

// A cell that also tells when it is held.
class LongPressCell {
public:
    CellEvent LongPressed;

protected:
    ~LongPressCell() = default;
};

}  // namespace Zavel::UI
