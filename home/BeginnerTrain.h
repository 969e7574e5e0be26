// Which lesson a player is due: the one that was broken off, or the next of the first ones.
#pragma once

#include <string>

// A guidebook's key; empty when there is nothing to learn now.
std::string DueGuidebook();
