/*
 * Turns queued input into calls on scene objects: presses, clicks, drags, hovering, scrolling and
 * keys. Feed only collects; Dispatch works the queue off in order, finds what lies under the
 * pointer, in the UI first and then in the world, and climbs from there to the nearest object with
 * an enabled handler for the event. Each mouse button keeps its own Press from going down to
 * coming up, while the Spot remembers what the player has had time to see, so that a tap meant for
 * one thing doesn't hit another that has just appeared. All of this lives in one State, which
 * Reset replaces.
 */
#include "engine/ui/UIPointer.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIScreen.h"
#include "engine/ui/UISelectable.h"

namespace {

constexpr float kDragThreshold = 10;   // pixels
constexpr double kClickSeconds = 0.3;  // between the clicks of a double click
constexpr double kSeenSeconds = 0.35;  // until the player can have seen what lies under the pointer
constexpr float kFinger = 0.08f;       // how far two taps at one place may lie apart, of the shorter side

// One button of the mouse, from its press to the next. A finger is the left one.
struct Press {
    // Kept between presses: the delta is taken from its last position and the count of clicks goes
    // on from its last value.
    PointerEvent event;
    Ref<SceneObject> clicked;  // what would take the click
    Ref<SceneObject> dragged;  // what would take the drag
    Ref<SceneObject> lastClicked;
    double lastClick = -1;
    // mayClick is settled when the button goes down and withdrawn when a drag takes over.
    bool held = false, mayClick = false;
};

// Where the pointer is, give or take a finger's width.
struct Spot {
    Vec2 position;
    Ref<SceneObject> known;  // what takes taps there, as far as the player knows
    Ref<SceneObject> now;    // and in truth
    double since = 0;        // real time
    bool blank = true;       // nothing has taken any there yet, so nobody meant something else
    bool scrolled = false;   // and nothing pressed since: the player looks at what comes
};

struct State {
    std::vector<InputEvent> queue;
    Spot spot;
    std::array<Press, 3> presses;          // by button
    std::vector<Ref<SceneObject>> inside;  // what the pointer is in, from the front up
    Vec2 position;
    std::array<bool, 3> pressed{}, released{};
    // The transparent comparison lets KeyHeld and KeyPressed look up a string_view without
    // building a string.
    std::set<std::string, std::less<>> keys, keysPressed;
    Ref<SceneObject> selected;
    std::function<Ref<SceneObject>(Vec2)> worldPicker;
};

State& Now() {
    static State state;
    return state;
}

template <class Handler>
bool Handles(const SceneObject& object) {
    for (const auto& component : object.Components())
        if (component && component->Enabled() && dynamic_cast<Handler*>(component.Get()))
            return object.IsActive();
    return false;
}

// The first object from here upwards that handles such events, or none.
template <class Handler>
Ref<SceneObject> HandlerOf(Ref<SceneObject> object) {
    while (object && !Handles<Handler>(*object)) object = object->Parent();
    return object;
}

// Calls the operation on each enabled component of the object that has the handler. Empty and
// inactive objects are passed over, so callers needn't check. An exception is logged and goes no
// further, so the other handlers still get the event and the caller can finish its own
// bookkeeping.
template <class Handler, class Argument>
void Send(const Ref<SceneObject>& object, void (Handler::*operation)(Argument&), Argument& event) {
    if (!object || !object->IsActive()) return;
    auto components = object->Components();
    for (const auto& component : components) {
        auto* handler = component && component->Enabled() ? dynamic_cast<Handler*>(component.Get()) : nullptr;
        if (!handler) continue;
        // Held through the call, since the catch below still reads the component's type after the
        // handler has run.
        Keep<Component> keep(*component);
        try {
            (handler->*operation)(event);
        } catch (...) {
            LogError(std::string(keep->Type().name) + ": " + MessageOf(std::current_exception()));
        }
    }
}

Ref<SceneObject> HitAnything(Vec2 position) {
    if (auto hit = UICanvas::Hit(position)) return hit;
    return Now().worldPicker ? Now().worldPicker(position) : nullptr;
}

Ref<SceneObject> TappedAt(Vec2 position) { return HandlerOf<PointerClickHandler>(HitAnything(position)); }

bool IsAtSpot(Vec2 position) {
    Vec2 screen = UIScreen::Size();
    // On a screen of 1920 by 1080 this is 0.08 * 1080, about 86 pixels.
    return (position - Now().spot.position).Length() < kFinger * std::min(screen.x, screen.y);
}

// What covers the place for a while and takes no taps, such as the mask while an answer is awaited, doesn't
// make the player forget what lies below.
void WatchSpot() {
    Spot& spot = Now().spot;
    auto target = TappedAt(spot.position);
    // The time counts from the last change of the target, not from the last look.
    if (std::exchange(spot.now, target) != target) spot.since = Clock::RealTime();
    bool seen = spot.blank || spot.scrolled || Clock::RealTime() - spot.since >= kSeenSeconds;
    // If B replaces the known A at 10.0 seconds, A stays the known one until 10.35, and a tap on B
    // at 10.2 is refused by TakesTap. An empty target never replaces the known one.
    if (target && seen) spot.known = target, spot.blank = false;
}

void MoveSpot(Vec2 position, bool scrolled) {
    // A new spot starts out blank, so whatever takes taps there is known at once.
    Now().spot = {.position = position, .scrolled = scrolled};
    WatchSpot();
}

// Tells objects that the pointer has entered or left them; a pointer inside a child is inside its parents.
void Hover(const Ref<SceneObject>& hit, PointerEvent& event) {
    std::vector<Ref<SceneObject>> next;
    for (auto object = hit; object; object = object->Parent()) next.push_back(object);
    // The new list is in place before any handler runs. Going from one button to another in the
    // same panel sends an exit and an enter to the buttons and nothing to the panel, which is in
    // both lists.
    auto before = std::exchange(Now().inside, next);
    auto has = [](const auto& list, const auto& object) {
        return std::find(list.begin(), list.end(), object) != list.end();
    };
    for (auto& object : before)
        if (object && !has(next, object)) Send(object, &PointerExitHandler::OnPointerExit, event);
    for (auto& object : next)
        if (object && !has(before, object)) Send(object, &PointerEnterHandler::OnPointerEnter, event);
}

// The delta has to be taken before the position is overwritten.
void Move(PointerEvent& event, Vec2 position) {
    event.delta = position - event.position;
    event.position = position;
    event.hit = HitAnything(position);
}

void Down(Press& press) {
    PointerEvent& event = press.event;
    press.held = true;
    press.clicked = HandlerOf<PointerClickHandler>(event.hit);
    // Asked before the spot moves, because a new spot would know whatever lies there and take the
    // tap in any case.
    press.mayClick = UIPointer::TakesTap(event.position);
    if (press.mayClick && press.clicked) MoveSpot(event.position, false);
    auto selectable = HandlerOf<SelectHandler>(event.hit);
    // Pressing anything but the selected object, or something inside it, clears the selection;
    // this function itself selects nothing new.
    if (selectable != Now().selected) UIPointer::Select({});
    event.pressPosition = event.position;
    event.dragging = false;
    // Set anew for each press, before OnPotentialDrag, in which a handler such as UIInput may
    // switch it off.
    event.useDragThreshold = true;
    press.dragged = HandlerOf<DragHandler>(event.hit);
    event.pressed = HandlerOf<PointerDownHandler>(event.hit);
    // The time runs from the last finished click to this press: a click at 1.00 and a press at
    // 1.25 on the same object count as 2, a press at 1.40 starts again at 1.
    bool again = press.clicked && press.clicked == press.lastClicked &&
                 Clock::RealTime() - press.lastClick < kClickSeconds;
    event.clickCount = again ? event.clickCount + 1 : 1;
    Send(event.pressed, &PointerDownHandler::OnPointerDown, event);
    // An object that takes clicks but no presses still counts as the pressed one, so a later drag
    // can release it.
    if (!event.pressed) event.pressed = press.clicked;
    Send(press.dragged, &PotentialDragHandler::OnPotentialDrag, event);
}

void Drag(Press& press) {
    PointerEvent& event = press.event;
    if (!press.held || !press.dragged) return;
    if (!event.dragging) {
        // A move of 6 across and 8 down is exactly 10 pixels and starts the drag. The same event
        // then goes on to OnDrag as well.
        if (event.useDragThreshold && (event.position - event.pressPosition).Length() < kDragThreshold)
            return;
        event.dragging = true;
        Send(press.dragged, &BeginDragHandler::OnBeginDrag, event);
        // What lies inside the dragged object, such as a button in a list, is no longer pressed.
        if (event.pressed != press.dragged) {
            // An object that is both pressed and dragged doesn't come here and can still be
            // clicked when the drag ends.
            press.mayClick = false;
            Send(event.pressed, &PointerUpHandler::OnPointerUp, event);
            event.pressed = {};
        }
    }
    Send(press.dragged, &DragHandler::OnDrag, event);
}

// Ends a press. Cancelling still sends the release and the end of the drag, so that handlers can
// clean up, but no click.
void Up(Press& press, bool cancelled = false) {
    PointerEvent& event = press.event;
    // Clearing held first makes a second call do nothing, such as the real release after the focus
    // was lost.
    if (!std::exchange(press.held, false)) return;
    Send(event.pressed, &PointerUpHandler::OnPointerUp, event);
    // A click needs the release to be over the same click target as the press; sliding off a
    // button and letting go there does nothing.
    if (!cancelled && press.mayClick && press.clicked &&
        HandlerOf<PointerClickHandler>(event.hit) == press.clicked) {
        press.lastClicked = press.clicked;
        press.lastClick = Clock::RealTime();
        Send(press.clicked, &PointerClickHandler::OnPointerClick, event);
    }
    if (std::exchange(event.dragging, false)) {
        Send(press.dragged, &EndDragHandler::OnEndDrag, event);
        // Dragging may have moved the contents under the pointer, so what lies there now counts as
        // seen.
        MoveSpot(event.position, true);
    }
    event.pressed = press.dragged = {};
}

void OnPointer(const InputEvent& input) {
    State& now = Now();
    int button = std::clamp(input.button, 0, 2);
    now.position = input.position;
    Press& press = now.presses[button];
    press.event.button = PointerButton(button);
    Move(press.event, input.position);
    // For a press far from the old spot this comes before Down, so what lies there is known by the
    // time the tap is judged.
    if (!IsAtSpot(input.position)) MoveSpot(input.position, now.spot.scrolled);
    if (input.kind != InputKind::PointerUp) Hover(press.event.hit, press.event);
    if (input.kind == InputKind::PointerDown) {
        now.pressed[button] = true;
        Down(press);
    } else if (input.kind == InputKind::PointerUp) {
        now.released[button] = true;
        Up(press);
    } else {
        // A move concerns each held button, whichever one the event names.
        for (Press& other : now.presses) {
            if (!other.held) continue;
            // This button's event has moved already; doing it twice would make its delta zero.
            if (&other != &press) Move(other.event, input.position);
            Drag(other);
        }
    }
}

void OnWheel(const InputEvent& input) {
    PointerEvent event{.position = input.position, .wheel = input.wheel, .hit = HitAnything(input.position)};
    Send(HandlerOf<ScrollHandler>(event.hit), &ScrollHandler::OnScroll, event);
    // Comes after the scrolling, so the spot looks at what has arrived under the pointer, and that
    // may be tapped without waiting.
    MoveSpot(input.position, true);
}

bool IsInside(const SceneObject& object, const SceneObject& above) {
    return &object == &above || (object.Parent() && IsInside(*object.Parent(), above));
}

void OnKey(const InputEvent& input) {
    State& now = Now();
    // Keys are recorded before anyone handles them, so KeyHeld also works while a text field is
    // typing. insert tells whether the key was up before, so repeats don't count as pressed again.
    if (input.kind == InputKind::KeyDown && now.keys.insert(input.text).second)
        now.keysPressed.insert(input.text);
    if (input.kind == InputKind::KeyUp) now.keys.erase(input.text);
    bool heard = now.selected && !UIPointer::IsCovered(*now.selected);
    // A selected key handler takes everything, including releases, repeats and typed text, and
    // buttons hear nothing of it. Other objects get first presses only.
    if (heard && Handles<KeyHandler>(*now.selected)) return Send(now.selected, &KeyHandler::OnKey, input);
    if (input.kind != InputKind::KeyDown || input.repeated) return;
    PointerEvent event;
    if (heard && (input.text == "return" || input.text == "space"))
        Send(now.selected, &SubmitHandler::OnSubmit, event);
    else
        UIButton::PressByKey(input.text);
}

// The releases may go to another window, so presses are cancelled and held keys forgotten here;
// otherwise they would stay down.
void OnFocusLost() {
    for (Press& press : Now().presses) Up(press, true);
    Now().keys.clear();
}

}  // namespace

void UIPointer::Feed(InputEvent event) { Now().queue.push_back(std::move(event)); }

// The pressed and released flags are cleared here and not after the events, so they can be read
// until the next call.
void UIPointer::Dispatch() {
    State& now = Now();
    now.pressed = now.released = {};
    now.keysPressed.clear();
    // Looking on each call starts the time when something appears, not when it is tapped.
    WatchSpot();
    // Follows the pointer: what moves beside a button doesn't take its tap.
    if (now.spot.known && now.spot.now == now.spot.known && now.spot.position != now.position)
        MoveSpot(now.position, now.spot.scrolled);
    // The queue is taken away first, so events fed by a handler wait for the next call.
    for (const InputEvent& event : std::exchange(now.queue, {})) {
        switch (event.kind) {
            case InputKind::PointerDown:
            case InputKind::PointerMove:
            case InputKind::PointerUp:
                OnPointer(event);
                break;
            case InputKind::Wheel:
                OnWheel(event);
                break;
            case InputKind::KeyDown:
            case InputKind::KeyUp:
            case InputKind::Text:
            case InputKind::Composition:
                OnKey(event);
                break;
            case InputKind::FocusLost:
                OnFocusLost();
                break;
            default:
                break;
        }
    }
}

// A press and release within one batch set both flags, although Held is false again by then.
bool UIPointer::Pressed(PointerButton button) { return Now().pressed[int(button)]; }
bool UIPointer::Held(PointerButton button) { return Now().presses[int(button)].held; }
bool UIPointer::Released(PointerButton button) { return Now().released[int(button)]; }
Vec2 UIPointer::Position() { return Now().position; }
bool UIPointer::KeyPressed(std::string_view key) { return Now().keysPressed.contains(key); }
bool UIPointer::KeyHeld(std::string_view key) { return Now().keys.contains(key); }

// Only the centre of the rectangle is tested. A hit on a child or a parent doesn't cover the
// object, and an object without a rectangle is never covered.
bool UIPointer::IsCovered(const SceneObject& object) {
    const UIRect* rect = UIRect::Of(object);
    if (!rect) return false;
    Ref<SceneObject> hit = UICanvas::Hit(rect->LocalToScreen(rect->LocalRect().Center()));
    return hit && !IsInside(*hit, object) && !IsInside(object, *hit);
}

bool UIPointer::TakesTap(Vec2 position) {
    if (!IsAtSpot(position)) return true;
    WatchSpot();
    const Spot& spot = Now().spot;
    // When a dialog's button has just replaced the known one at the spot, a tap on it is refused,
    // but one slightly beside it that still meets the known button is taken.
    return spot.now == spot.known || Clock::RealTime() - spot.since >= kSeenSeconds ||
           TappedAt(position) == spot.known;
}

// Makes what is inside the object count as new: its targets are forgotten while the spot isn't
// blank any more, so they must be in view for kSeenSeconds again, unless the player has just
// scrolled.
void UIPointer::Renew(const SceneObject& object) {
    Spot& spot = Now().spot;
    for (auto* target : {&spot.known, &spot.now})
        if (*target && IsInside(**target, object)) *target = {};
}

bool UIPointer::OverUI() { return bool(UICanvas::Hit(Now().position)); }

Ref<SceneObject> UIPointer::Selected() { return Now().selected; }
void UIPointer::Select(Ref<SceneObject> object) {
    if (object == Now().selected) return;
    PointerEvent event;
    // The new selection is stored before the old one hears of it. If OnDeselect selects something
    // else, the check below leaves out the OnSelect that is out of date.
    Ref<SceneObject> before = std::exchange(Now().selected, object);
    Send(before, &DeselectHandler::OnDeselect, event);
    if (Now().selected == object) Send(object, &SelectHandler::OnSelect, event);
}

void UIPointer::SetWorldPicker(std::function<Ref<SceneObject>(Vec2)> picker) {
    Now().worldPicker = std::move(picker);
}
// Drops the queue, presses, keys and selection without telling any object. Only the world picker
// is kept.
void UIPointer::Reset() {
    auto picker = std::move(Now().worldPicker);
    Now() = {};
    Now().worldPicker = std::move(picker);
}
