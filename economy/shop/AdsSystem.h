// Advertisements that are watched for a reward. The desktop has no service that shows any, so whoever plays
// says how one ends.
//
//     ads->PlayAD(this, [this] { SendDoubleGet(); });
#pragma once

#include "shell/FeatureSystem.h"

class AdsSystem : public FeatureSystem {
public:
    // Told when it was watched to the end, once, and only while whoever asks is still there. Players who own
    // the charm against advertisements needn't watch any.
    void PlayAD(Ref<Component> asker, Action0 AdsFinishEvent);
    bool AdsRemoved() const;
};
