// Carries the camera of a battle: once the fight runs it goes as near as all who still stand can be seen
// between the page's bars and buttons.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"

class Camera;
class UIRect;

class FightCamera : public Component {
    COMPONENT(FightCamera, Component)

public:
    // The fight begins: all of it is to be seen within this part of the page.
    void Follow(const UIRect& clear) { _clear = &clear; }

protected:
    void OnLateUpdate() override;

private:
    // How far a model reaches from where it stands, whichever way it looks.
    struct Reach {
        Ref<SceneObject> model;
        float wide, high;
    };
    const Reach& ReachOf(SceneObject& model);
    std::vector<Bounds> Standing();
    Vec3 Goal(const Camera& camera);

    Ref<const UIRect> _clear;
    std::vector<Reach> _measured;
};
