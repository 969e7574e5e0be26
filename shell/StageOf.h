// Where a player is said to stand, at home, in rankings and wherever others see them.
#pragma once

#include <algorithm>

#include "shell/Services.h"

// At the stage of the main line that they are to win next; who has won them all stays at the last.
inline int StageOf(int stagesWon) { return std::min(stagesWon + 1, Tables().MainLineMaxStage()); }
