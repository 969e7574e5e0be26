// A tool for artists on a test scene: each press of A puts one more copy of an object under a root and melts
// all models that stand there into one mesh. It shows what many still things cost when they are drawn at
// once.
#pragma once

#include "engine/scene/SceneObject.h"

class StaticBatchingUtilit : public Component {
    COMPONENT(StaticBatchingUtilit, Component, field(_TEST), field(_staticBatchRoot))

protected:
    void OnUpdate() override;

private:
    Ref<SceneObject> _TEST, _staticBatchRoot;
};
