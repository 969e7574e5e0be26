// Text that the player types, with caret, selection, clipboard and input methods. While it is the selected
// object it takes the keys. Return ends typing and presses the button that the screen gives that key, such as
// "Search" or "OK" (key=return); escape ends it too and takes back what was typed, or else leads back.
#pragma once

#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"

class UIInput;

// The selection and the caret; the input puts one below its text by itself.
class UIInputMarks : public UIGraphic {
    COMPONENT(UIInputMarks, UIGraphic, field(input))

public:
    Ref<UIInput> input;
    void Draw(Painter& painter, Vec2 size, const Color& tint) override;
};

class UIInput : public UISelectable, public DragHandler, public PotentialDragHandler, public KeyHandler {
    COMPONENT(UIInput, UISelectable, field(text), field(textComponent), field(placeholder),
              field(characterLimit), field(multiLine), field(lineBreaks), field(readOnly),
              field(selectionColor), field(onValueChanged), field(onEndEdit))

public:
    // Gets the text, the place where a character is about to go and the character, all in UTF-16 units;
    // returns what goes there instead, 0 for nothing.
    using Filter = std::function<char16_t(const std::u16string& text, int index, char16_t character)>;

    Ref<UIText> textComponent;
    Ref<UIGraphic> placeholder;  // shown while there is no text
    int characterLimit = 0;      // in UTF-16 units; 0: none
    bool multiLine = false;      // the text wraps
    bool lineBreaks = false;     // return writes one
    bool readOnly = false;
    Color selectionColor{0.4f, 0.6f, 1, 0.5f};
    std::vector<Filter> filters;  // for what is typed or pasted; each gets what the one before let through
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
    void OnPotentialDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;
    void OnSelect(PointerEvent& event) override;
    void OnDeselect(PointerEvent& event) override;
    void OnKey(const InputEvent& event) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    friend class UIInputMarks;
    void Set(std::string value, bool notify);
    void Insert(std::string_view typed);
    std::string Filtered(std::string_view typed) const;
    void EraseSelection();
    void Move(size_t caret, bool select);
    void Edit(const std::string& key);
    void Command(const std::string& key);
    size_t Before(size_t offset) const;
    size_t After(size_t offset) const;
    size_t VerticallyFrom(size_t offset, float lines) const;
    size_t OffsetAt(Vec2 screen) const;
    void Show();
    void Scroll(const Rect& caret);
    void MakeMarks();

    std::string text;
    std::string _composition, _beforeEdit;
    size_t _caret = 0, _anchor = 0;  // bytes; the selection lies between them
    size_t _compositionCaret = 0;
    Vec2 _room;      // of the place for the text, when it was last shown
    Vec2 _scrolled;  // how far the text has moved to keep the caret in sight
    bool _focused = false;
};
