// Looks over everything that is shown as a careful player would, for tests and scripts: texts that are cut,
// squeezed, in another language, covered or out of their field, controls that are covered, also the one that
// a lesson points to, pictures that are missing or out of proportion, frames as wide as a desktop's window,
// and whatever leaves it.
#pragma once

#include <string>
#include <vector>

// One line for each, with the place in the scene and the text. Empty: the screen is in order.
std::vector<std::string> ScreenFaults();
