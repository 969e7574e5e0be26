// What the UI manager tells every main page: ["UICamera", camera, match mode].
#pragma once

#include "engine/ui/UICanvas.h"
#include "framework/ui/UIManager.h"

// Other messages change nothing.
inline void TakeUICamera(UICanvas& canvas, const ValueList& parameters) {
    auto* what = parameters.empty() ? nullptr : parameters[0].Try<std::string>();
    if (!what || *what != "UICamera") return;
    using Zavel::UI::UIManager;
    canvas.camera = parameters.at(1).As<Ref<Component>>();
    canvas.SetMatch(parameters.at(2).As<UIManager::MatchMode>() == UIManager::MatchMode::Height ? 1.0f
                                                                                                : 0.0f);
}
