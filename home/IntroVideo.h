// The story of how it all began, in the chosen language, for new players.
#pragma once

#include "engine/core/Cancellation.h"

// Until it is over or skipped, or `end` is cancelled. Without subtitles in that language there is no video.
// False when the player has skipped it.
Task<bool> PlayIntroVideoAsync(CancellationSource end);
