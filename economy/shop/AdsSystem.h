// Rewards for advertisements that are watched to the end. The desktop has no service that shows any.
#pragma once

#include "shell/FeatureSystem.h"

class AdsSystem : public FeatureSystem {
public:
    Task<bool> Watch() { co_return true; }
};
