// What every page and popup derives from: UIPageBase for screens, UIPopBase for popups. They override the
// hooks that they need. The UI manager creates, shows, hides and focuses them; whoever opens one passes it
// its arguments through ReceiveMessage.
//
// Order: Initialize (inside the creation hook), Show, OnUIFocus(true), the opener's callback with its
// message, and before it is first drawn the start hook. ZVEnable runs each time the panel is shown again, but
// not the first time.
#pragma once

#include "engine/ui/UIRect.h"
#include "framework/ServiceHost.h"

namespace Zavel::UI {

class UIBase : public ZVBehaviour {
    PANEL(UIBase, ZVBehaviour, optional(_panelSafeAreas), optional(SysInstruction), action(Previous))

public:
    // Shows a help page to a player who has not seen it yet. The shell sets it: it knows the player.
    static inline std::function<void(const std::string& page)> ShowInstruction;

    virtual void Show();
    virtual void Hide();
    // `parameters` usually begins with a text that says what the rest is; panels ignore what they don't know.
    virtual void ReceiveMessage(const ValueList& /*parameters*/) {}
    virtual void OnUIFocus(bool /*isFocus*/) {}
    // For the UI manager, when the screen changes.
    void FitSafeAreas(const Rect& safe);

protected:
    UIBase() = default;
    void OnCreate() override;
    void OnEnable() override;
    virtual void Initialize() {}
    virtual void ZVEnable() {}
    // For controls of any screen: destroys the top panel and shows the one below.
    void Previous();

    // Calls the handler with each toggle that turns on. A missing handler, an empty list or an empty entry
    // fails.
    template <class Toggle, class Handler>
    static void ToggleGroupAddListener(const std::vector<Ref<Toggle>>& toggles, Handler toggleAction) {
        if constexpr (requires { toggleAction == nullptr; })
            if (toggleAction == nullptr) throw ArgumentNullException("toggleAction");
        EachToggle(toggles, [&](Toggle& toggle) {
            toggle.onValueChanged.Add([toggle = Ref<Toggle>(toggle), toggleAction](const bool& isOn) {
                if (isOn) toggleAction(*toggle);
            });
        });
    }
    // Removes every listener, also those added elsewhere.
    template <class Toggle>
    static void ToggleGroupRemoveAllListener(const std::vector<Ref<Toggle>>& toggles) {
        EachToggle(toggles, [](Toggle& toggle) { toggle.onValueChanged.Clear(); });
    }

private:
    template <class Toggle, class Visit>
    static void EachToggle(const std::vector<Ref<Toggle>>& toggles, Visit visit) {
        if (toggles.empty()) throw IndexOutOfRangeException("toggles");
        for (const auto& toggle : toggles) {
            if (!toggle) throw ArgumentNullException("toggle");
            visit(*toggle);
        }
    }

    void PopSysInfo() const;

    std::string SysInstruction;  // the content key of the help page that comes with the first visit, or none
    std::vector<Ref<UIRect>> _panelSafeAreas;  // fitted to the part of the screen that nothing covers
    bool _uiState = false;                     // whether the panel has been shown before
};

class UIPageBase : public UIBase {
    PANEL(UIPageBase, UIBase)

protected:
    UIPageBase() = default;
};

class UIPopBase : public UIBase {
    PANEL(UIPopBase, UIBase)

protected:
    virtual void Close() = 0;
};

// Marks popups that tell or ask something, which nobody may miss: the next one opens when the player has
// closed the one before, and what opens meanwhile comes to lie below it.
class UIMessage {};

}  // namespace Zavel::UI
