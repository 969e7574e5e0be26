// Missions that monsters are sent on. Screens fetch them when they are first shown.
#pragma once

#include "shell/FeatureSystem.h"

class SendSystem : public FeatureSystem {};
