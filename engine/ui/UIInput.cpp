/*
 * Edits a text with keys, pointer and input method, and shows it with caret and selection. The
 * text is UTF-8; _caret and _anchor are byte offsets into it, and what lies between them is
 * selected. UIPointer gives and takes the focus through OnSelect and OnDeselect, and OnKey heeds
 * events only in between. Changes and caret moves end in Show, which lays the text out again,
 * scrolls to the caret and tells the window where it is. An unfinished composition is shown at the
 * caret but isn't part of the text until it arrives as typed text.
 */
#include "engine/ui/UIInput.h"

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/platform/Clipboard.h"
#include "engine/ui/UIScreen.h"

// ---------------------------------------------------------------- what is shown

static constexpr float kCaretWidth = 3;

void UIInputMarks::Draw(Painter& painter, Vec2, const Color& tint) {
    if (!input || !input->_focused) return;
    const TextLayout& layout = input->textComponent->Layout();
    auto [first, last] = std::minmax(input->_caret, input->_anchor);
    // Going character by character lets a selection run over several lines, each piece lying on
    // its own line.
    for (size_t at = first; at < last; at = input->After(at)) {
        Rect from = layout.Caret(at), to = layout.Caret(input->After(at));
        float width = from.y == to.y ? to.x - from.x : from.height / 4;  // a line's end
        painter.Draw(Rect{from.x, from.y, width, from.height}, Shape{.color = input->selectionColor * tint});
    }
    // The caret blinks in real time, visible in the first half of each second, even if the game's
    // time stands still.
    if (std::fmod(Clock::RealTime(), 1.0) > 0.5) return;
    Rect caret = layout.Caret(input->_caret + input->_compositionCaret);
    painter.Draw(Rect{caret.x, caret.y, kCaretWidth, caret.height},
                 Shape{.color = input->textComponent->GetColor() * tint});
}

// Where a text from `low` to `high` lies in a room of that length: as near to where it was as it can while
// nothing is left free beyond its ends and the caret, from `from` to `to`, is in sight.
static float Scrolled(float now, float low, float high, float from, float to, float room) {
    if (high - low <= room) return 0;
    // The check above keeps the clamp's bounds in order. For a text from 0 to 300 in a room of
    // 100, with the caret from 250 to 253, a shift of 0 stays 0 here and becomes min(0, 100 - 253)
    // = -153 below, which puts the caret at the right edge.
    now = std::clamp(now, room - high, -low);
    return std::max(std::min(now, room - to), -from);
}

// One line moves sideways, wrapped ones up and down.
void UIInput::Scroll(const Rect& caret) {
    const TextLayout& layout = textComponent->Layout();
    UIRect& rect = textComponent->Rectangle();
    Rect first = layout.Caret(0), last = layout.Caret(SIZE_MAX);
    Vec2 next;
    _room = rect.RectSize();
    if (multiLine)
        next.y = Scrolled(_scrolled.y, last.y, first.Top(), caret.y, caret.Top(), _room.y);
    else
        next.x = Scrolled(_scrolled.x, first.x, first.x + layout.Size().x + kCaretWidth, caret.x,
                          caret.x + kCaretWidth, _room.x);
    // Only the difference is added, so the position the rectangle had before any scrolling is
    // kept: from -153 to -100 it moves by 53.
    rect.SetAnchoredPosition(rect.AnchoredPosition() + next - _scrolled);
    _scrolled = next;
}

void UIInput::Show() {
    if (placeholder) placeholder->SetActive(text.empty() && _composition.empty());
    if (!textComponent) return;
    textComponent->richText = false;
    textComponent->wrap = multiLine;
    textComponent->SetText(text.substr(0, _caret) + _composition + text.substr(_caret));
    UIRect& rect = textComponent->Rectangle();
    Rect caret = textComponent->Layout().Caret(_caret + _compositionCaret);
    Scroll(caret);
    Window* window = UIScreen::Attached();
    if (!_focused || !window || !rect.Canvas()) return;
    Rect local = rect.LocalRect();
    // This must come after Scroll, which moves the rectangle. The caret counts from the
    // rectangle's lower left corner, hence the addition of local.
    Vec2 from = rect.LocalToScreen({local.x + caret.x, local.y + caret.y});
    Vec2 to = rect.LocalToScreen({local.x + caret.x, local.y + caret.y + caret.height});
    Rect area{from.x, from.y, 1, to.y - from.y};
    window->SetTextInput(&area);
}

void UIInput::OnEnable() {
    Super::OnEnable();
    Show();
}

void UIInput::MakeMarks() {
    if (!textComponent || textComponent->Holder().GetInChildren<UIInputMarks>()) return;
    // As a child of the text the marks scroll with it. They are made once, at the first focus.
    SceneObject& object = SceneObject::Create("Marks", textComponent->Holder());
    object.Add<UIRect>().Stretch();
    auto& marks = object.Add<UIInputMarks>();
    marks.input = this;
    marks.raycastTarget = false;
}

void UIInput::OnDisable() {
    DeactivateInputField();
    Super::OnDisable();
}

// A text that was set before the first layout, or in a window of another size, may have scrolled too far.
void UIInput::OnLateUpdate() {
    UILayout::ForceUpdate();  // or that would show for a frame
    if (textComponent && textComponent->Rectangle().RectSize() != _room) Show();
}

// ---------------------------------------------------------------- focus

void UIInput::ActivateInputField() { UIPointer::Select(Holder()); }
void UIInput::DeactivateInputField() {
    if (UIPointer::Selected() == &Holder()) UIPointer::Select({});
}

void UIInput::OnSelect(PointerEvent& event) {
    Super::OnSelect(event);
    if (!Usable() || readOnly) return DeactivateInputField();  // the keys are free for others
    _focused = true;
    _beforeEdit = text;
    _caret = text.size(), _anchor = _caret;
    MakeMarks();
    Show();
}

void UIInput::OnDeselect(PointerEvent& event) {
    Super::OnDeselect(event);
    // A field that refused the focus in OnSelect was never focused, so it sends no onEndEdit.
    if (!std::exchange(_focused, false)) return;
    _composition.clear();
    _compositionCaret = 0;
    _anchor = _caret = std::min(_caret, text.size());
    if (Window* window = UIScreen::Attached()) window->SetTextInput(nullptr);
    Show();
    // Comes last, so a handler finds the field with its focus given up and its composition gone.
    onEndEdit(text);
}

// ---------------------------------------------------------------- changing the text

void UIInput::Set(std::string value, bool notify) {
    if (value == text) return;
    // A caret at the end stays at the end: in "ab" at 2, a new text "abcd" moves it to 4. One at 1
    // stays at 1, and a selection that starts earlier is only cut to the new length.
    bool atEnd = std::min(_caret, _anchor) == text.size();
    // A text that is proposed once the field has the keys is continued, and escape leads back to it.
    if (text == _beforeEdit) _beforeEdit = value;
    text = std::move(value);
    _caret = atEnd ? text.size() : std::min(_caret, text.size());
    _anchor = atEnd ? text.size() : std::min(_anchor, text.size());
    Show();
    if (notify) onValueChanged(text);
}

std::string UIInput::Filtered(std::string_view typed) const {
    std::u16string all = ToUtf16(text), passed;
    size_t at = Utf16Length(std::string_view(text).substr(0, _caret));
    for (char16_t character : ToUtf16(typed)) {
        if (!lineBreaks && (character == '\n' || character == '\r')) continue;
        // Each filter gets what the one before it returned, together with the text including the
        // characters already let through. Returning 0 drops the character and ends the chain.
        for (const Filter& filter : filters)
            if (character) character = filter(all, int(at), character);
        if (!character) continue;
        all.insert(at++, 1, character);
        passed += character;
    }
    size_t length = Utf16Length(text), limit = characterLimit > 0 ? size_t(characterLimit) : SIZE_MAX;
    // With a limit of 10 and 8 units present, 2 of the new ones are kept. The min stops the
    // subtraction from wrapping round when the text is already longer than the limit.
    return Utf16Substring(ToUtf8(passed), 0, limit - std::min(length, limit));
}

void UIInput::Insert(std::string_view typed) {
    std::string before = text;
    // The selection goes before Filtered runs, so that the room it took counts as free. An empty
    // string thus just erases the selection.
    EraseSelection();
    std::string passed = Filtered(typed);
    text.insert(_caret, passed);
    _anchor = _caret += passed.size();
    Show();
    if (text != before) onValueChanged(text);
}

void UIInput::EraseSelection() {
    auto [first, last] = std::minmax(_caret, _anchor);
    // Neither shows nor reports the change; Insert does both afterwards.
    text.erase(first, last - first);
    _anchor = _caret = first;
}

// ---------------------------------------------------------------- caret

size_t UIInput::Before(size_t offset) const {
    // Bytes of the form 10xxxxxx continue a character, so the loop goes on to its first byte: in
    // "é", two bytes long, 2 leads past 1 to 0.
    while (offset > 0 && (text[--offset] & 0xC0) == 0x80) {
    }
    return offset;
}
size_t UIInput::After(size_t offset) const {
    // At the end text[size()] is the closing zero, which stops the loop.
    while (offset < text.size() && (text[++offset] & 0xC0) == 0x80) {
    }
    return std::min(offset, text.size());
}

size_t UIInput::VerticallyFrom(size_t offset, float lines) const {
    const TextLayout& layout = textComponent->Layout();
    Rect caret = layout.Caret(offset);
    // Heights grow upwards and lines is -1 for up. From a caret at 40 with height 20 this aims at
    // 70, the middle of the line above, and for 1 at 30, the middle of the one below.
    return layout.OffsetAt({caret.x, caret.y + caret.height * (0.5f - lines)});
}

size_t UIInput::OffsetAt(Vec2 screen) const {
    UIRect& rect = textComponent->Rectangle();
    Rect area = rect.LocalRect();
    // The layout may hold a composition as well and so be longer than the text.
    return std::min(text.size(),
                    textComponent->Layout().OffsetAt(rect.ScreenToLocal(screen) - Vec2{area.x, area.y}));
}

void UIInput::Move(size_t caret, bool select) {
    _caret = caret;
    // With select the anchor stays, and the selection stretches from there to the caret.
    if (!select) _anchor = caret;
    Show();
}

void UIInput::OnPointerDown(PointerEvent& event) {
    Super::OnPointerDown(event);
    if (_focused && textComponent && event.button == PointerButton::Left)
        Move(OffsetAt(event.position), false);
}
void UIInput::OnDrag(PointerEvent& event) {
    if (_focused && textComponent && event.button == PointerButton::Left)
        Move(OffsetAt(event.position), true);
}

// ---------------------------------------------------------------- keys

void UIInput::Command(const std::string& key) {
    auto [first, last] = std::minmax(_caret, _anchor);
    if (key == "a") _anchor = 0, Move(text.size(), true);
    if ((key == "c" || key == "x") && first != last) SetClipboardText(text.substr(first, last - first));
    // Must follow the copying above, as it erases what was selected.
    if (key == "x") Insert("");
    if (key == "v") Insert(ClipboardText());
}

void UIInput::Edit(const std::string& key) {
    bool select = UIPointer::KeyHeld("left shift") || UIPointer::KeyHeld("right shift");
    if (key == "left") Move(Before(_caret), select);
    if (key == "right") Move(After(_caret), select);
    if (key == "up" && multiLine) Move(VerticallyFrom(_caret, -1), select);
    if (key == "down" && multiLine) Move(VerticallyFrom(_caret, 1), select);
    if (key == "home") Move(0, select);
    if (key == "end") Move(text.size(), select);
    if (key == "backspace" || key == "delete") {
        // Without a selection the neighbouring character is selected, and Insert then erases it
        // and reports the change. At the text's ends nothing is selected and nothing happens.
        if (_caret == _anchor) _anchor = key == "delete" ? After(_caret) : Before(_caret);
        Insert("");
    }
    if (key == "return" || key == "keypad enter") {
        if (lineBreaks) return Insert("\n");
        DeactivateInputField();
        UIButton::PressByKey("return");
    }
    if (key == "escape") {
        // Has to be asked before SetText makes both equal. If something was typed, escape only
        // takes it back; otherwise it goes on to a button.
        bool typed = text != _beforeEdit;
        SetText(_beforeEdit);
        DeactivateInputField();
        if (!typed) UIButton::PressByKey("escape");
    }
}

void UIInput::OnKey(const InputEvent& event) {
    if (!_focused) return;
    if (event.kind == InputKind::Text) {
        _composition.clear();
        _compositionCaret = 0;
        Insert(event.text);
    } else if (event.kind == InputKind::Composition) {
        // A composition replaces the selection just as typed text does. An empty one, which ends
        // composing, leaves the selection alone.
        if (!event.text.empty() && _caret != _anchor) Insert("");
        _composition = event.text;
        std::string_view rest = event.text;
        // The event counts its caret in characters, the layout in bytes. With two characters of 3
        // bytes each and a caret of 1, 3 bytes remain and the result is 6 - 3 = 3.
        for (size_t i = 0; i < event.caret && !rest.empty(); ++i) TakeCharacter(rest);
        _compositionCaret = event.text.size() - rest.size();
        Show();
    } else if (event.kind == InputKind::KeyDown && _composition.empty()) {
        // Keys get here only without a composition; during one, arrows and return belong to the
        // input method.
        bool ends = event.text == "escape" ||
                    (!lineBreaks && (event.text == "return" || event.text == "keypad enter"));
        if (event.repeated && ends) return;  // it has closed what lay over this field, or sent its text
        bool command = UIPointer::KeyHeld("left ctrl") || UIPointer::KeyHeld("right ctrl");
        command ? Command(event.text) : Edit(event.text);
    }
}

COMPONENTS(UIInputMarks, UIInput)
