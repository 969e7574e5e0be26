// Lets a scene fill slim windows from top to bottom: it grows in proportion from its authored size, and its
// sides are cut off. In wide windows it stands in the middle, so pictures that are wider than it go on there.
#pragma once

#include "engine/scene/Component.h"

class Backdrop : public Component {
    COMPONENT(Backdrop, Component)

protected:
    void OnLateUpdate() override;
};
