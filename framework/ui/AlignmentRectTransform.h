// Keeps a floating box, such as the one that explains a cell while it is held, inside its parent. It hangs on
// the parent's centre by its lower right corner, and both keep the size they have when it is created.
#pragma once

#include "engine/ui/UIRect.h"

class AlignmentRectTransform : public Component {
    COMPONENT(AlignmentRectTransform, Component)

public:
    Ref<UIRect> ParentRect() const { return _parentRect; }
    // As near to there, seen from the parent's centre, as the parent allows.
    void SetLocalPosition(Vec2 position);

protected:
    void OnCreate() override;

private:
    Ref<UIRect> _parentRect, _selfRect;
    Rect _limitArea;  // for the anchored position
};
