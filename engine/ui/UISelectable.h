// Controls that react to the pointer: the base with its five states, buttons and toggles.
#pragma once

#include "engine/ui/UIGraphic.h"
#include "engine/ui/UIPointer.h"

enum class UIState { Normal, Highlighted, Pressed, Selected, Disabled };

struct UIColors {
    Color normal, highlighted{0.96f, 0.96f, 0.96f, 1}, pressed{0.78f, 0.78f, 0.78f, 1}, selected{1, 1, 1, 1},
        disabled{0.78f, 0.78f, 0.78f, 0.5f};
    float fadeDuration = 0.1f;
    RECORD(UIColors, field(normal), field(highlighted), field(pressed), field(selected), field(disabled),
           field(fadeDuration))
    const Color& Of(UIState state) const;
};

enum class UITransition { None, ColorTint };
ENUM_NAMES(UITransition, None, ColorTint);

class UISelectable : public Component,
                     public PointerEnterHandler,
                     public PointerExitHandler,
                     public PointerDownHandler,
                     public PointerUpHandler,
                     public SelectHandler,
                     public DeselectHandler {
    COMPONENT(UISelectable, Component, field(interactable), field(transition), field(colors),
              field(targetGraphic))

public:
    UITransition transition = UITransition::ColorTint;
    UIColors colors;
    Ref<UIGraphic> targetGraphic;  // what is tinted; the object's own graphic unless set

    bool Interactable() const { return interactable; }
    void SetInteractable(bool value);
    // Shown, switched on, interactable, and so are the groups above.
    bool Usable() const;
    UIState State() const;

    void OnPointerEnter(PointerEvent&) override;
    void OnPointerExit(PointerEvent&) override;
    void OnPointerDown(PointerEvent&) override;
    void OnPointerUp(PointerEvent&) override;
    void OnSelect(PointerEvent&) override;
    void OnDeselect(PointerEvent&) override;

    // Shows the current state.
    void RefreshState(bool instant = false);

protected:
    // Shows a state; `instant` without a fade.
    virtual void DoStateTransition(UIState state, bool instant);
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    bool interactable = true;
    bool _inside = false, _down = false, _selected = false;
};

// In a screen file key=escape, say, makes a key do what a tap on the button does, as long as a tap would
// reach it and nothing else takes the key: text fields take nearly all of them while they are typed in.
class UIButton : public UISelectable, public PointerClickHandler, public SubmitHandler {
    COMPONENT(UIButton, UISelectable, field(onClick), field(key))

public:
    Event<> onClick;
    std::string key;  // by its lower-case name; empty: none
    // The front-most button of that key, if there is one.
    static void PressByKey(std::string_view key);
    // Left button only.
    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit(PointerEvent&) override;

protected:
    void Press();
};

class UIToggleGroup;

// On or off. In a group the one that was on is turned off, and told so, before the new one tells that it is
// on.
class UIToggle : public UISelectable, public PointerClickHandler, public SubmitHandler {
    COMPONENT(UIToggle, UISelectable, field(isOn), field(group), field(graphics), field(fade),
              field(onValueChanged))

public:
    std::vector<Ref<UIGraphic>> graphics;  // shown while it is on
    bool fade = true;
    Event<bool> onValueChanged;

    bool IsOn() const { return isOn; }
    // The value it already has is silent.
    void SetIsOn(bool value) { Set(value, true); }
    void SetIsOnWithoutNotify(bool value) { Set(value, false); }
    Ref<UIToggleGroup> Group() const { return group; }
    void SetGroup(Ref<UIToggleGroup> value);

    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit(PointerEvent&) override;

protected:
    friend class UIToggleGroup;
    virtual void Set(bool value, bool notify);
    void Show(bool instant);
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void Join();

    bool isOn = false;
    Ref<UIToggleGroup> group;
};

// At most one of its toggles is on; only toggles that are shown belong to it.
class UIToggleGroup : public Component {
    COMPONENT(UIToggleGroup, Component, field(allowSwitchOff))

public:
    bool allowSwitchOff = false;  // whether all may be off

    const std::vector<Ref<UIToggle>>& Toggles() const { return _toggles; }
    std::vector<Ref<UIToggle>> ActiveToggles() const;
    bool AnyTogglesOn() const;
    void SetAllTogglesOff(bool notify = true);
    // Turns the first toggle on when one must be and none is.
    void EnsureValidState();

    bool Has(const UIToggle& toggle) const;
    void RegisterToggle(UIToggle& toggle);
    void UnregisterToggle(UIToggle& toggle);
    // Turns all others off. Raises ArgumentException for a toggle that isn't registered.
    void NotifyToggleOn(UIToggle& toggle, bool notify = true);

protected:
    void OnStart() override { EnsureValidState(); }

private:
    std::vector<Ref<UIToggle>> _toggles;
};
