/*
 * Scales the scene in each frame.
 */
#include "shell/Backdrop.h"

#include <algorithm>

#include "engine/ui/UIRect.h"

void Backdrop::OnLateUpdate() {
    const UIRect& scene = UIRect::Ensure(Holder());
    // A parent 1500 high over a scene of 1000 gives 1.5.
    float scale = std::max(1.0f, scene.ParentRect()->RectSize().y / scene.RectSize().y);
    Holder().scale = {scale, scale, 1};
}

COMPONENTS(Backdrop)
