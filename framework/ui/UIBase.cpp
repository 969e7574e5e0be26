#include "framework/ui/UIBase.h"

#include "engine/core/Log.h"
#include "framework/ui/UIManager.h"

namespace Zavel::UI {

static void Cover(UIRect& area, const Rect& safe) {
    area.SetPivot({0.5f, 0});
    area.SetAnchors({0.5f, 0}, {0.5f, 0});
    area.SetSizeDelta({safe.width, safe.height});
    area.SetAnchoredPosition({safe.x, safe.y});
}

void UIBase::OnCreate() {
    ZVBehaviour::OnCreate();
    Initialize();
    if (auto manager = UIManager::Instance())  // none while somebody looks at the panel's screen file alone
        FitSafeAreas(manager->SafeArea());
    PopSysInfo();
}

void UIBase::FitSafeAreas(const Rect& safe) {
    for (auto& area : _panelSafeAreas)
        if (area) Cover(*area, safe);
}

void UIBase::Previous() { UIManager::Instance()->Previous(); }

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

COMPONENTS(Zavel::UI::UIBase, Zavel::UI::UIPageBase, Zavel::UI::UIPopBase)
