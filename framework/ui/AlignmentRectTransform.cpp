/*
 * Clamps a box's anchored position to limits measured from the box and its parent.
 */
#include "framework/ui/AlignmentRectTransform.h"

void AlignmentRectTransform::OnCreate() {
    _selfRect = UIRect::Ensure(Holder());
    _parentRect = _selfRect->ParentRect();
    Vec2 parent = _parentRect->RectSize(), self = _selfRect->RectSize();
    // A box 100 wide in a parent 400 wide may have x from -100 to 200, which puts its left edge at
    // -200 at the least.
    _limitArea = {self.x - parent.x / 2, -parent.y / 2, parent.x - self.x, parent.y - self.y};
}

void AlignmentRectTransform::SetLocalPosition(Vec2 position) {
    // A box that is larger than its parent has a maximum below its minimum.
    auto limit = [](float value, float min, float max) { return value < min ? min : std::min(value, max); };
    _selfRect->SetAnchoredPosition({limit(position.x, _limitArea.x, _limitArea.Right()),
                                    limit(position.y, _limitArea.y, _limitArea.Top())});
}

COMPONENTS(AlignmentRectTransform)
