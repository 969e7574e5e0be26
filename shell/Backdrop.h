// Lets a scene fill slim windows from top to bottom: it grows in proportion from its authored size, and its
// sides are cut off. Wide windows show it as a picture between two dark sides.
#pragma once

#include "engine/scene/Component.h"

class Backdrop : public Component {
    COMPONENT(Backdrop, Component)

protected:
    void OnLateUpdate() override;
};
