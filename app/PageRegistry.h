// Where every screen is found: its class, the content key of its template and the canvas layer it stands on.
#pragma once

namespace Zavel::UI {
class UIManager;
}

void RegisterPages(Zavel::UI::UIManager& manager);
