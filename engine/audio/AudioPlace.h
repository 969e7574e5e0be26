// A place that changes all that sounds in it, as long as it is shown: a cave, a hall, the depth of a lake.
#pragma once

#include "engine/scene/SceneObject.h"

class AudioPlace : public Component {
    COMPONENT(AudioPlace, Component, field(echo), field(muffled))

public:
    float echo = 0;     // 0 none … 1 as loud as the sound itself
    float muffled = 0;  // hertz above which sounds are lost; 0: clear

protected:
    void OnEnable() override;
    void OnDisable() override;
};
