#include "framework/ui/UIBase.h"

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
}

void UIBase::OnEnable() {
    if (std::exchange(_uiState, true)) ZVEnable();
}

void UIBase::Show() { SetActive(true); }
void UIBase::Hide() { SetActive(false); }

}  // namespace Zavel::UI
