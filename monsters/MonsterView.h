// Shows a living monster in the raw image that it stands on: the model has a place and a camera of its own.
// A drag over the area below it turns the monster, and a tap lets it strike.
//
//     rawimage _monster class=MonsterView width=700 height=700
//         drag-area touch
#pragma once

#include "engine/content/Content.h"
#include "engine/world/Animator.h"
#include "engine/world/Camera.h"
#include "framework/Names.h"
#include "framework/ui/ZVTouch.h"

class MonsterView : public Component {
    PANEL(MonsterView, Component, optional(touch))

public:
    // In place of the one before; a key without a model shows none. Of several the last counts.
    Task<> Show(std::string modelKey);
    void Clear();
    // "Happy" and other states; nothing happens while there is no model.
    void Play(const std::string& trigger);

protected:
    void OnCreate() override;
    void OnEnable() override { ShowStage(true); }
    void OnLateUpdate() override;
    void OnDisable() override { ShowStage(false); }
    void OnDestroy() override;

private:
    void ShowStage(bool shown);
    void Frame();
    void Turn(Vec2 way);
    void Strike(float way);

    Ref<ZVTouchMove> touch;
    Ref<SceneObject> _stage, _model;
    Ref<Camera> _camera;
    int _wish = 0;  // counts what was asked for
};
