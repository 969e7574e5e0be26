// A panel that folds open and shut with its toggle.
#pragma once

#include "engine/ui/UISelectable.h"
#include "engine/world/Animator.h"

class RawImageScript : public Component {
    COMPONENT(RawImageScript, Component, field(Text), field(toggle))

public:
    Ref<SceneObject> Text;  // shown while it is open
    Ref<UIToggle> toggle;

protected:
    void OnStart() override;
    void OnEnable() override { toggle->onValueChanged.Add(this, &RawImageScript::OnToggle); }
    void OnDisable() override;

private:
    void OnToggle(bool isOn);
    Ref<Animator> _animator;
};
