// A monster on a stage of its own, for screens: it sways a little, turns with the finger and attacks when it
// is tapped.
//
//     Slot_MonsterStage _stage at=fill middle=0,-0.2,0 reach=2.4
//     _stage->Show(ModelKey(monster));
//
// With islet=false it stands before whatever the screen shows there, without ground and sky.
#pragma once

#include "engine/render/Texture.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIGraphic.h"
#include "engine/world/Animator.h"
#include "framework/Names.h"
#include "framework/ui/ZVTouch.h"

class Camera;

class MonsterStage : public Component {
    PANEL(MonsterStage, Component, field(_picture), field(_touchMoveMonsterImage), field(sky), field(islet),
          field(middle), field(reach), field(walks))

public:
    // In place of whoever stands there. A monster without a model leaves the stage empty.
    Task<> Show(std::string modelKey);
    void Play(const AnimatorName& clip);
    Task<> PlayEffect(std::string key);
    // The highest occupations do, once; others don't.
    void Shine(int occupationId);
    // An effect that goes on around whoever stands there; without a key there is none any more.
    Task<> Wear(std::string key);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

private:
    void FitPicture();
    void PaintSky();
    void Turn(Vec2 moved) { _heading -= moved.x / 3; }
    void Touch(float moved);

    Ref<UIRawImage> _picture;
    Ref<ZVTouchMove> _touchMoveMonsterImage;
    std::shared_ptr<Sprite> sky;
    bool islet = true;
    Vec3 middle;         // of what the picture shows; the monster's feet are at 0,0,0
    float reach = 2;     // how much of the world is as high as the picture; monsters are 0.6 high
    bool walks = false;  // on the spot, for as long as it is shown

    Ref<SceneObject> _stage, _table, _model;  // the table turns, with the model on it
    Ref<SceneObject> _worn;                   // the effect around it
    int _wornChanges = 0;                     // counts the calls of Wear
    Ref<Camera> _camera;
    float _heading = 0, _swaying = 0;  // degrees, seconds
    int _shown = 0;                    // counts the calls of Show: the last one holds
};
