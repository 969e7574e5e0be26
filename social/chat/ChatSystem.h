// The chat's channels, and the players whose lines are hidden. Screens fetch what they show.
#pragma once

#include "shell/FeatureSystem.h"

class ChatSystem : public FeatureSystem {};
