// Brings mouse, touch and keys to the widgets. The front-most graphic under the pointer that catches taps is
// hit; each event goes to the first object, from there upwards, that has a handler for it: so a button inside
// a list is pressed, and the list is dragged. A component handles an event by deriving from its handler:
//     class ZVTouch : public Component, public PointerClickHandler { ... void OnPointerClick(PointerEvent&)
//     ...
#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"

enum class PointerButton { Left, Right, Middle };

struct PointerEvent {
    PointerButton button = PointerButton::Left;
    Vec2 position;  // screen pixels from the lower left corner
    Vec2 delta;     // since the pointer's last event
    Vec2 pressPosition;
    int clickCount = 0;        // 2 for the second of two quick clicks
    Vec2 wheel;                // notches; above 0: to the right, and away from the user
    Ref<SceneObject> hit;      // what lies under the pointer now
    Ref<SceneObject> pressed;  // what took the press
    bool dragging = false;
    bool useDragThreshold = true;  // a potential-drag handler may clear it: every movement then drags
};

#define POINTER_HANDLER(name)                     \
    class name##Handler {                         \
    public:                                       \
        virtual void On##name(PointerEvent&) = 0; \
                                                  \
    protected:                                    \
        ~name##Handler() = default;               \
    }
POINTER_HANDLER(PointerEnter);
POINTER_HANDLER(PointerExit);
POINTER_HANDLER(PointerDown);
POINTER_HANDLER(PointerUp);  // goes to what took the press, wherever the pointer is
POINTER_HANDLER(PointerClick);
POINTER_HANDLER(PotentialDrag);  // at the press
POINTER_HANDLER(BeginDrag);
POINTER_HANDLER(Drag);
POINTER_HANDLER(EndDrag);
POINTER_HANDLER(Scroll);
POINTER_HANDLER(Submit);  // return or space on the selected object
POINTER_HANDLER(Select);  // became the selected object
POINTER_HANDLER(Deselect);
#undef POINTER_HANDLER

// Takes the keys and the text that arrive while its object is selected.
class KeyHandler {
public:
    virtual void OnKey(const InputEvent& event) = 0;

protected:
    ~KeyHandler() = default;
};

class UIPointer {
public:
    // Handed to the widgets in the next frame. The window's events come by themselves (UIScreen).
    static void Feed(InputEvent event);
    // Hands over what was fed; the frame calls this.
    static void Dispatch();

    // For code that asks instead of handling events: states of the current frame.
    static bool Pressed(PointerButton button = PointerButton::Left);  // went down in this frame
    static bool Held(PointerButton button = PointerButton::Left);
    static bool Released(PointerButton button = PointerButton::Left);
    static Vec2 Position();
    static bool KeyPressed(std::string_view key);  // lower-case names: "a", "space", "tab"
    static bool KeyHeld(std::string_view key);

    static bool OverUI();  // whether a widget lies under the pointer
    // Whether it lies open to a tap, or below something else, such as a popup or the mask while an answer is
    // awaited. What is covered takes no keys either.
    static bool IsCovered(const SceneObject& object);
    // Whether a tap there counts. What has just come to lie under the pointer, because something opened,
    // closed or moved, takes none until the player can have seen it: the second of two quick taps was meant
    // for what the first one hit.
    static bool TakesTap(Vec2 position);
    // For lists that give a row to another item: then it is as new to the player as any other widget.
    static void Renew(const SceneObject& object);

    static Ref<SceneObject> Selected();
    static void Select(Ref<SceneObject> object);  // none clears it

    // Asked where no widget was hit: the object of the world that lies there, or none. It gets the same
    // events.
    static void SetWorldPicker(std::function<Ref<SceneObject>(Vec2 screen)> picker);
    // Forgets presses, keys and the selection; for tests.
    static void Reset();
};
