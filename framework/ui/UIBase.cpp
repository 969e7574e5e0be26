#include "framework/ui/UIBase.h"

#include "engine/core/Log.h"
#include "framework/ui/UIManager.h"

namespace Zavel::UI {

void UIBase::OnCreate() {
    ZVBehaviour::OnCreate();
    Initialize();
    Rect safe = UIManager::Instance()->SafeArea();
    for (auto& area : _panelSafeAreas) {
        if (!area) continue;
        area->SetPivot({0.5f, 0});
        area->SetAnchors({0.5f, 0}, {0.5f, 0});
        area->SetSizeDelta({safe.width, safe.height});
        area->SetAnchoredPosition({safe.x, safe.y});
    }
    PopSysInfo();
}

// The popup waits for the open that makes this panel, and so comes to lie above it.
void UIBase::PopSysInfo() const {
    if (SysInstruction.empty() || !ShowInstruction) return;
    try {
        ShowInstruction(SysInstruction);
    } catch (...) {  // no reason to keep the panel from its player
        LogError(MessageOf(std::current_exception()));
    }
}

void UIBase::OnEnable() {
    if (std::exchange(_uiState, true)) ZVEnable();
}

void UIBase::Show() { SetActive(true); }
void UIBase::Hide() { SetActive(false); }

}  // namespace Zavel::UI
