// Texts name hours by the server's clock: [16:00], or [Mon 08:00] for what happens once a week. Players read
// them by their own. Text() and DataText() see to it; help pages and the like pass their texts through here.
#pragma once

#include <string>

std::string InOwnTime(std::string text);
