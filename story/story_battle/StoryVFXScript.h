// A bullet of the story battle. It waits where it was shot until it is told whose it is, then flies straight
// ahead and bursts at the first living enemy. It does no harm: the blow that shot it has done that already.
#pragma once

#include "engine/content/Content.h"

class StoryScript;

class StoryVFXScript : public Component {
    COMPONENT(StoryVFXScript, Component)

public:
    std::shared_ptr<ObjectTemplate> BulletHitVFX;

    void PlayShoot() { Shoot(true); }
    void EmenyShoot() { Shoot(false); }

protected:
    void OnUpdate() override;

private:
    void Shoot(bool ours);
    Ref<StoryScript> StoryData;
    bool _flies = false, _ours = false;
};
