// For panels that send what their player has done only when they close:
//
//     bool OnQuit() override { return QuitAfter(SendChoice()); }
//
// The window then closes once the server has answered, or when it is closed once more.
#pragma once

#include "engine/core/Task.h"

// Whether there is nothing to wait for.
bool QuitAfter(Task<> deed);
