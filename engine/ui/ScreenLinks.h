// Sits on the top object of a screen, so that every copy connects its own controls.
#pragma once

#include "engine/content/Content.h"

struct ScreenLink {
    Ref<Component> control;
    const Field* event = nullptr;
    Ref<Component> target;
    const Action* action = nullptr;
    ValueList arguments;  // none: those of the event
    RECORD(ScreenLink, field(control), field(event), field(target), field(action), field(arguments))
};

class ScreenLinks : public Component {
    COMPONENT(ScreenLinks, Component, field(links), field(templates))

public:
    std::vector<ScreenLink> links;
    // What the screen copies while it runs (cells, say) stays loaded as long as the screen.
    std::vector<std::shared_ptr<ObjectTemplate>> templates;

protected:
    void OnCreate() override {
        for (const auto& link : links)
            link.event->type->connect(link.event->at(link.control.Get()), *link.target, *link.action,
                                      link.arguments);
    }
};
