// A line (or several) of text that the player types, with caret, selection, clipboard and input methods.
#pragma once

#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"

class UIInput : public UISelectable,
                public PointerClickHandler,
                public SubmitHandler,
                public BeginDragHandler,
                public DragHandler,
                public KeyHandler {
    COMPONENT(UIInput, UISelectable, field(text), field(textComponent), field(placeholder),
              field(characterLimit), field(multiLine), field(readOnly), field(password),
              field(onValueChanged), field(onEndEdit))

public:
    // Gets the text before it, its place there and a character in UTF-16; returns what is typed instead, 0
    // for nothing.
    using Filter = std::function<char16_t(const std::u16string& text, int index, char16_t character)>;

    Ref<UIText> textComponent;
    Ref<UIGraphic> placeholder;  // shown while there is no text
    int characterLimit = 0;      // in UTF-16 units; 0: none
    bool multiLine = false, readOnly = false, password = false;
    std::vector<Filter> filters;          // each gets what the one before let through
    Event<std::string> onValueChanged;
    Event<std::string> onEndEdit;  // left, or finished with return

    const std::string& Text() const { return text; }
    void SetText(std::string value) { Set(std::move(value), true); }
    void SetTextWithoutNotify(std::string value) { Set(std::move(value), false); }
    // Gives it the keyboard, or takes it away.
    void ActivateInputField();
    void DeactivateInputField();
    bool IsFocused() const { return _focused; }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnSelect(PointerEvent& event) override;
    void OnDeselect(PointerEvent& event) override;
    void OnKey(const InputEvent& event) override;

private:
    std::string text;
    bool _focused = false;
};
