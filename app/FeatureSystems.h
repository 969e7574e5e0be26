#pragma once

#include "app/GameApplication.h"

void AddFeatureSystems(GameApplication& application);
