// The field behind the formation page. Monsters can be dragged from place to place, where two of them swap,
// or away from the field, which sends them home. Closed places carry a lock.
#pragma once

#include "battle/flow/BattleManager.h"
#include "engine/core/Gate.h"
#include "engine/ui/UIGraphic.h"

class ParticleEffect;

class FormationField : public Component {
    PANEL(FormationField, Component, field(_imageTemplate), field(_imageNextTemplate))

public:
    // Nothing is lifted while something else has the gate, and a drag has it to its end. `changed` is told
    // after each drag.
    void Begin(const Gate& gate, std::function<void()> changed);

protected:
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDisable() override;

private:
    struct Drag {
        Gate::Pass pass;
        int lowPoint;  // where the monster was lifted
        std::shared_ptr<UserMonsterDataModel> monster;
        Ref<SceneObject> model;
        Vec2 grip;    // from the pointer to its feet, in pixels
        Vec3 ground;  // below it
        Ref<ParticleEffect> armsVFX;
    };

    int MonsterAt(Vec2 pointer) const;
    int OpenPlaceAt(Vec3 ground) const;
    Task<> Lift(int point);
    Task<> ShowArmsVFX();
    void Move();
    void Mark(int point);
    void Drop(int point);

    Ref<UIImage> _imageTemplate, _imageNextTemplate;  // locks; the latter of places that open next
    Gate _gate;
    std::function<void()> _changed;
    std::optional<Drag> _drag;
    int _marked = 0;                                      // the place where the monster would stand
    std::vector<std::pair<Ref<UIRect>, int>> imageLocks;  // with the place, from 0
};
