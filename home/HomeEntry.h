// A way from the home page to another screen: a button, or a toggle of the menu, with the lock that lies over
// it while there is no way through and the dot that says that something waits behind it.
#pragma once

#include "engine/ui/UIText.h"
#include "engine/world/Animator.h"
#include "framework/Names.h"

class HomeEntry : public Component {
    PANEL(HomeEntry, Component, field(lockObj), field(lockOnImage), field(lockAnim), field(stage), field(tip))

public:
    // A stage is named as the one that opens the way; 0: that isn't up to the player.
    void SetLock(bool locked, int unLockStage);
    // The player sees the lock spring open.
    Routine Unlock();
    // That something waits behind it; a locked one keeps that to itself.
    void SetTip(bool shown);

private:
    void SetImageColorByLock(bool locked);

    Ref<SceneObject> lockObj, tip;
    std::vector<Ref<UIImage>> lockOnImage;
    Ref<Animator> lockAnim;
    Ref<UIText> stage;
    bool _waits = false;
};
