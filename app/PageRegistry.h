// Where every screen is found: its class, the content key of its template and the canvas layer it stands on.
#pragma once

#include <vector>

namespace Zavel::UI {
class UIManager;
}

void RegisterPages(Zavel::UI::UIManager& manager);

struct PanelEntry {
    int layer;
    const char *key, *type;
};
// All that the registry names, also panels whose feature is not part of this program.
std::vector<PanelEntry> PanelEntries();
