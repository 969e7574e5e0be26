// Changes the scene: everything but kept objects goes, then the objects of the new scene are made from the
// template of that key. Its creation hooks have run when the task completes.
#pragma once

#include <string>

#include "engine/core/Task.h"

// Raises KeyNotFoundException when there is no such scene; the old one then stays. Of several changes under
// way the last one counts; the others end with a TaskCanceledException.
Task<> LoadScene(std::string key);
