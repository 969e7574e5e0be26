/*
 * Turns drags, wheel notches and single steps into the choice of one page through
 * ForwardSelectIndex, which changes index and position together but leaves raising ScrollEvent to
 * the drag and wheel handlers.
 */
#include "economy/gacha/LevelScroll.h"

#include "framework/Names.h"
#include "framework/ZVDebugMsg.h"

void LevelScroll::GeneratePageArray(int count) {
    if (count <= 0) return;
    pageArray.clear();
    // Five pages give 0, 0.25, 0.5, 0.75 and 1; a single one is set apart because it would divide
    // by zero.
    for (int i = 0; i < count; ++i) pageArray.push_back(count == 1 ? 0 : float(i) / float(count - 1));
}

void LevelScroll::ForwardSelectIndex(int page) {
    if (page < 0 || page >= int(pageArray.size())) return ZVDebugMsg::CustomDebugLog("index Err in Cachapon");
    index = page;
    StopMovement();
    SetNormalizedPosition(pageArray[size_t(page)], 0);
}

void LevelScroll::Move(int pages) {
    int page = index + pages;
    if (page >= 0 && page < int(pageArray.size())) ForwardSelectIndex(page);
}

// The selected page wins a tie, then the earlier one.
void LevelScroll::OnEndDrag(PointerEvent& event) {
    Super::OnEndDrag(event);
    float position = NormalizedPosition(0);
    auto distance = [&](int page) { return std::abs(pageArray[size_t(page)] - position); };
    // index can lie past the end after GeneratePageArray has made the strip shorter.
    int nearest = std::min(index, int(pageArray.size()) - 1);
    for (int page = 0; page < int(pageArray.size()); ++page)
        if (distance(page) < distance(nearest)) nearest = page;
    ForwardSelectIndex(nearest);
    ScrollEvent();
}

void LevelScroll::OnScroll(PointerEvent& event) {
    if (!IsActive() || Dragging()) return;
    _turned += Onward(event).x;
    // Whole notches turn pages and the rest is kept with its sign: two moves of 0.6 make 1.2,
    // which turns one page and leaves 0.2.
    int before = index, page = before + int(std::exchange(_turned, std::fmod(_turned, 1.0f)));
    ForwardSelectIndex(std::clamp(page, 0, int(pageArray.size()) - 1));
    if (index != before) ScrollEvent();
}

COMPONENTS(LevelScroll)
