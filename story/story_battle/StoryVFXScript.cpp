/*
 * Moves a shot frame by frame until a living fighter of the other side is within reach, then
 * leaves an effect there and destroys the shot. Shoot has to come first: it sets the side and
 * finds the StoryScript whose fighters are looked through.
 */
#include "story/story_battle/StoryVFXScript.h"

#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include "story/story_battle/StoryScript.h"

static constexpr float kSpeed = 10;  // units a second
// At 10 units a second, a shot that meets nobody ends after about 15 units.
static constexpr float kLife = 1.5f;

void StoryVFXScript::Shoot(bool ours) {
    _flies = true;
    _ours = ours;
    StoryData = Holder().GetInParents<StoryScript>();
    Loop::DestroyAfter(Holder(), kLife);
}

void StoryVFXScript::OnUpdate() {
    if (!_flies || !StoryData) return;
    Vec3 here = Holder().WorldPosition();
    for (const StoryFighter& enemy : (_ours ? StoryData->Theirs() : StoryData->Ours()).fighters) {
        float reach = enemy.IsBoss() ? 1.5f : 0.3f, height = enemy.IsBoss() ? 1 : 0.3f;
        if (!enemy.Alive() || Distance(here, enemy.At()) >= reach) continue;
        // The effect stays under the parent, as the shot itself is destroyed next.
        StoryScript::PlayEffect(BulletHitVFX, (_ours ? here : enemy.At()) + Vec3{0, height, 0},
                                enemy.object->WorldRotation(), *Holder().Parent());
        return Destroy(Holder());
    }
    Holder().SetWorldPosition(here + Holder().Forward() * (kSpeed * Clock::FrameTime()));
}

COMPONENTS(StoryVFXScript, StorySpeedScript)
