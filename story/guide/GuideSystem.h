// The tutorial: guidebooks, whose pages lie over the living screens and point at one control after another.
#pragma once

#include "app/FeatureSystem.h"
#include "engine/ui/UICanvas.h"

class GuideSystem : public FeatureSystem {
public:
    // A canvas above all others, shown while a guidebook is open. The application sets it once.
    void SetGuideCanvas(Ref<UICanvas> canvas) {
        _guideCanvas = std::move(canvas);
        _guideCanvas->SetActive(false);
    }
    Ref<UICanvas> GuideCanvas() const { return _guideCanvas; }

    bool HasGuidebook() const { return _guideCanvas && _guideCanvas->IsActive(); }
    void CloseGuidebook() {
        if (_guideCanvas) _guideCanvas->SetActive(false);
    }

private:
    Ref<UICanvas> _guideCanvas;
};
