// A strip of pages that is swiped through one page at a time: it stops at the nearest one.
#pragma once

#include "engine/ui/UIScrollView.h"

class LevelScroll : public UIScrollView {
    COMPONENT(LevelScroll, UIScrollView)

public:
    int index = 0;        // of the selected page
    Event<> ScrollEvent;  // the player has swiped to a page

    // With 0 the pages stay as they were.
    void GeneratePageArray(int count);
    void ForwardSelectIndex(int page);
    void RightMoveEvent() { Move(1); }
    void LeftMoveEvent() { Move(-1); }
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;  // a page for each notch

private:
    void Move(int pages);
    float _turned = 0;                // notches; touchpads tell parts of one
    std::vector<float> pageArray{0};  // where each begins, from 0 to 1
};
