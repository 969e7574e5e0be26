#include "story/guide/GuideSystem.h"

#include "framework/ui/UIManager.h"

void GuideSystem::Initialize() {
    if (auto canvas = GameApplication::Instance()->GuideCanvas()) SetGuideCanvas(canvas);
    GameApplication::Instance()->OnSessionEnd.Add(this, &GuideSystem::CloseGuidebook);
}

bool GuideSystem::OpenGuidebook(const std::string& key) {
    constexpr const char* kOverlay = "Pop_Guide";
    auto manager = UIManager::Instance();
    if (!manager->HasPanel(kOverlay)) return false;
    manager->OpenPanelAsync(kOverlay, [key](UIBase& pop) { pop.ReceiveMessage({"OpenGuidebook", key}); });
    return true;
}
