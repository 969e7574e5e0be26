/*
 * Turns pointer, selection and key input into the looks and actions of controls. Handlers change
 * three flags, RefreshState works out one state from them and from Usable, and DoStateTransition
 * tints the graphic. Clicks, submits and keys end in a button's Press or a toggle's Set, which
 * tell the listeners. Toggles register with their group while they are shown, and the two call
 * each other's methods, so the order of steps in Set matters.
 */
#include "engine/ui/UISelectable.h"

#include "engine/ui/UICanvas.h"

// ---------------------------------------------------------------- the base

const Color& UIColors::Of(UIState state) const {
    const Color* colors[] = {&normal, &highlighted, &pressed, &selected, &disabled};
    return *colors[int(state)];
}

void UICanvasGroup::SetInteractable(bool value) {
    interactable = value;
    for (auto& control : Holder().GetAll<UISelectable>()) control->RefreshState();
}

void UISelectable::SetInteractable(bool value) {
    interactable = value;
    if (!value && UIPointer::Selected() == &Holder()) UIPointer::Select({});
    RefreshState();
}

// Walks from the object itself up to the root; one group that isn't interactable is enough to
// block it, whatever the groups in between say.
bool UISelectable::Usable() const {
    if (!interactable || !Enabled() || !IsActive()) return false;
    for (const SceneObject* object = &Holder(); object; object = object->Parent().Get())
        for (const auto& component : object->Components())
            if (&component->Type() == &UICanvasGroup::StaticType() &&
                !static_cast<UICanvasGroup&>(*component).Interactable())
                return false;
    return true;
}

// The first that applies wins: a control that is selected and under the pointer shows Selected,
// and one held down shows Disabled once it can't be used.
UIState UISelectable::State() const {
    if (!Usable()) return UIState::Disabled;
    if (_down) return UIState::Pressed;
    if (_selected) return UIState::Selected;
    return _inside ? UIState::Highlighted : UIState::Normal;
}

void UISelectable::RefreshState(bool instant) {
    if (IsActive()) DoStateTransition(State(), instant);
}
void UISelectable::DoStateTransition(UIState state, bool instant) {
    if (transition == UITransition::ColorTint && targetGraphic)
        targetGraphic->CrossFadeColor(colors.Of(state), instant ? 0 : colors.fadeDuration, true);
}

void UISelectable::OnPointerEnter(PointerEvent&) {
    _inside = true;
    RefreshState();
}
void UISelectable::OnPointerExit(PointerEvent&) {
    _inside = false;
    RefreshState();
}
void UISelectable::OnPointerDown(PointerEvent& event) {
    if (event.button != PointerButton::Left) return;
    if (Usable()) UIPointer::Select(Holder());
    // Set even when the control can't be used: State checks Usable first, so it shows Disabled all
    // the same.
    _down = true;
    RefreshState();
}
void UISelectable::OnPointerUp(PointerEvent& event) {
    if (event.button != PointerButton::Left) return;
    _down = false;
    RefreshState();
}
void UISelectable::OnSelect(PointerEvent&) {
    _selected = true;
    RefreshState();
}
void UISelectable::OnDeselect(PointerEvent&) {
    _selected = false;
    RefreshState();
}

void UISelectable::OnCreate() {
    if (!targetGraphic) targetGraphic = Holder().Get<UIGraphic>();
}
void UISelectable::OnEnable() { RefreshState(true); }
void UISelectable::OnDisable() {
    if (UIPointer::Selected() == &Holder()) UIPointer::Select({});
    // Without this it would come back still pressed or highlighted, as OnEnable shows whatever the
    // flags say.
    _inside = _down = _selected = false;
}

void UIButton::Press() {
    if (Usable()) onClick();
}
void UIButton::OnPointerClick(PointerEvent& event) {
    if (event.button == PointerButton::Left) Press();
}
void UIButton::OnSubmit(PointerEvent&) { Press(); }

// Searches from the last canvas and the last button back to the first, and clicks one button at
// most: the first that has the key, is usable and isn't covered.
void UIButton::PressByKey(std::string_view key) {
    auto canvases = UICanvas::InOrder();
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
        auto buttons = (*canvas)->Holder().GetAll<UIButton>(false);
        for (auto button = buttons.rbegin(); button != buttons.rend(); ++button) {
            if ((*button)->key != key || !(*button)->Usable() || UIPointer::IsCovered((*button)->Holder()))
                continue;
            PointerEvent event;
            return (*button)->OnPointerClick(event);
        }
    }
}

// ---------------------------------------------------------------- toggles

void UIToggle::Set(bool value, bool notify) {
    if (value == isOn) return;
    // Changed before the group is asked, as the group's methods read it. Say A is on and B is
    // turned on: B counts as on already, so A may go off and tells false; then B tells true.
    isOn = value;
    // A toggle that isn't shown is no member of its group, and follows no rule of it.
    if (group && group->Has(*this)) {
        // Looks for another toggle that is on, as this one already counts as off; if there is
        // none, it is put back on.
        bool mustStay = !isOn && !group->allowSwitchOff && !group->AnyTogglesOn();
        if (mustStay) isOn = true;
        if (isOn) group->NotifyToggleOn(*this, notify);
    }
    Show(!fade);
    if (notify) onValueChanged(isOn);
}

void UIToggle::Show(bool instant) {
    for (auto& graphic : graphics)
        if (graphic) graphic->CrossFadeAlpha(isOn ? 1 : 0, instant ? 0 : 0.1f, true);
}

void UIToggle::OnPointerClick(PointerEvent& event) {
    if (event.button == PointerButton::Left && Usable()) SetIsOn(!isOn);
}
void UIToggle::OnSubmit(PointerEvent&) {
    if (Usable()) SetIsOn(!isOn);
}

void UIToggle::SetGroup(Ref<UIToggleGroup> value) {
    if (group) group->UnregisterToggle(*this);
    group = value;
    Join();
    Show(true);
}
// Does nothing while the toggle is hidden; OnEnable calls it again. One that joins while on turns
// the others off, so the last to join wins.
void UIToggle::Join() {
    if (!group || !IsActive() || !Enabled()) return;
    group->RegisterToggle(*this);
    if (isOn) group->NotifyToggleOn(*this);
}

void UIToggle::OnStart() { Show(true); }
void UIToggle::OnEnable() {
    Super::OnEnable();
    Join();
    Show(true);
}
// isOn is kept, so a toggle hidden while on turns the others off when it is shown again.
void UIToggle::OnDisable() {
    if (group) group->UnregisterToggle(*this);
    Super::OnDisable();
}
void UIToggle::OnDestroy() {
    if (group) group->EnsureValidState();
}

bool UIToggleGroup::Has(const UIToggle& toggle) const {
    return std::find(_toggles.begin(), _toggles.end(), &toggle) != _toggles.end();
}
void UIToggleGroup::RegisterToggle(UIToggle& toggle) {
    if (!Has(toggle)) _toggles.push_back(&toggle);
}
void UIToggleGroup::UnregisterToggle(UIToggle& toggle) { std::erase(_toggles, Ref<UIToggle>(toggle)); }

void UIToggleGroup::NotifyToggleOn(UIToggle& toggle, bool notify) {
    if (!Has(toggle))
        throw ArgumentException("Toggle " + toggle.Name() + " is not part of ToggleGroup " + Name());
    auto toggles = _toggles;  // handlers may show and hide toggles
    for (auto& other : toggles)
        if (other && other != &toggle) other->Set(false, notify);
}

std::vector<Ref<UIToggle>> UIToggleGroup::ActiveToggles() const {
    std::vector<Ref<UIToggle>> on;
    for (auto& toggle : _toggles)
        if (toggle && toggle->IsOn()) on.push_back(toggle);
    return on;
}
bool UIToggleGroup::AnyTogglesOn() const { return !ActiveToggles().empty(); }

void UIToggleGroup::SetAllTogglesOff(bool notify) {
    // Lifted for the loop, or Set would turn the last one on again; put back afterwards.
    bool allowed = std::exchange(allowSwitchOff, true);
    auto toggles = _toggles;
    for (auto& toggle : toggles)
        if (toggle) toggle->Set(false, notify);
    allowSwitchOff = allowed;
}

void UIToggleGroup::EnsureValidState() {
    if (allowSwitchOff || _toggles.empty() || AnyTogglesOn()) return;
    // The first in order of registration, and its listeners are told.
    _toggles.front()->SetIsOn(true);
}

COMPONENTS(UISelectable, UIButton, UIToggle, UIToggleGroup)
