/*
 * Declares the step that the program lists in GameApplication::Parts at its start.
 */
#pragma once

#include "shell/GameApplication.h"

void AddFeatureSystems(GameApplication& application);
