// The story of how it all began, for new players: a video in the chosen language, a picture book and a
// battle. Whoever leaves the game on the way begins it again next time, until it is over or skipped.
#pragma once

#include "engine/core/Cancellation.h"

bool IsIntroDue();
void EndIntro();
void ForgetIntro();  // of a player before, who had the same number

// Until it is over or skipped, or `end` is cancelled. Without subtitles in that language there is no video.
// False when the player has skipped it.
Task<bool> PlayIntroVideoAsync(CancellationSource end);
