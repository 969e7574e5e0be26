// What the battle of BattleSetting is called: its stage, its floor or its mode.
#pragma once

#include <string>

std::string BattleName();
