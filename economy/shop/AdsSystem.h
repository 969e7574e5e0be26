// Advertisements that are watched for a reward. The desktop has no service that shows any, so whoever plays
// says how one ends.
//
//     ads->PlayAD(this, [this] { SendDoubleGet(); });
//     if (!co_await ads->Watch()) co_return;
#pragma once

#include "shell/FeatureSystem.h"

class AdsSystem : public FeatureSystem {
public:
    // Whether it was watched to the end; if not, the player has been told. Players who own the charm against
    // advertisements needn't watch any.
    Task<bool> Watch();
    // Told when it was watched, once, and only while whoever asks is still there.
    Task<> PlayAD(Ref<Component> asker, Action0 AdsFinishEvent);
    bool AdsRemoved() const;
};
