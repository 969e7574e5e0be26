// Changes the scene: everything but kept objects goes, then the objects of the new scene are made from the template
// of that key. Its creation hooks have run when the task completes.
#pragma once

#include <string>

#include "engine/core/Task.h"

// Raises KeyNotFoundException when there is no such scene; the old one then stays.
Task<> LoadScene(std::string key);
