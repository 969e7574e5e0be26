// Carries the camera of a battle: once the fight runs it goes as near as all who still stand can be seen.
#pragma once

#include "engine/scene/SceneObject.h"

class FightCamera : public Component {
    COMPONENT(FightCamera, Component)

protected:
    void OnLateUpdate() override;

private:
    Vec3 Goal() const;
};
