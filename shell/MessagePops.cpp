/*
 * Fills the popups from the messages they receive and keeps their callbacks until a button is
 * pressed. Popups that close for good do so through CloseThen, which closes first and then runs
 * the callback. MessageTextPop also serves local messages: there the popup is only hidden, and
 * those that arrive while it is open wait in _next.
 */
#include "shell/MessagePops.h"

#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "shell/Strings.h"

static constexpr int kCancelText = 115, kConfirmText = 9903;

// A place beyond the end and a value of another type both give an empty callback.
Action0 CallbackIn(const ValueList& parameters, size_t place) {
    auto* callback = place < parameters.size() ? parameters[place].Try<Action0>() : nullptr;
    return callback ? *callback : Action0();
}

// The callback is taken by value, so it outlives the popup's member should closing destroy the
// popup.
void MessagePopBase::CloseThen(Action0 callback) {
    UIManager::Instance()->CloseUI(*this, true);
    if (callback) callback();
}

void MessageTextPop::Show(const Message& message) {
    if (message.local && IsActive()) return _next.push_back(message);
    // Kept because Press() and the buttons read the callbacks and flags from it later.
    _message = message;
    _titleText->SetText(message.title);
    _contentText->SetText(message.content);
    // A caption for the second button makes it a question: the decline button then stands in for
    // the first button, which is why both get the same caption.
    bool question = !message.button2.empty();
    _button1Text->SetText(message.button1);
    _declineText->SetText(message.button1);
    _button2Text->SetText(message.button2);
    _button1->SetActive(!question);
    _declineButton->SetActive(question);
    _button2->SetActive(question);
    _closeButton->SetActive(message.showClose);
    _declineButton->key = message.button1Callback ? "" : "escape";  // where declining changes nothing
    _button1->SetInteractable(message.button1Interactable);
    _declineButton->SetInteractable(message.button1Interactable);
    _button2->SetInteractable(message.button2Interactable);
    if (message.local) SetActive(true);
}

// Takes a copy because the callback may call Show(), which overwrites _message and with it the
// callback being run. With closeOnClick off, a message that isn't local stays open after a press.
void MessageTextPop::Press(Action0 callback) {
    if (_message.local) return PressLocal(callback);
    if (_message.closeOnClick) return CloseThen(std::move(callback));
    if (callback) callback();
}

// An answer may lead to the next question, which then comes before those that wait.
void MessageTextPop::PressLocal(const Action0& callback) {
    // Hidden before the callback runs, so a message shown from within it appears at once and
    // doesn't queue. If A is open, B waits and A's callback shows C, the order is A, C, B.
    SetActive(false);
    if (callback) callback();
    if (IsActive() || _next.empty()) return;
    Message next = std::move(_next.front());
    _next.pop_front();
    Show(next);
}

void MessageErrorPop::ReceiveMessage(const ValueList& parameters) {
    _titleText->SetText(parameters.at(0).As<std::string>());
    _contentText->SetText(parameters.at(1).As<std::string>());
    _errorText->SetText(Format("ErrorCode:{0}", parameters.at(2)));
    _confirmText->SetText(Text(kConfirmText));
    _callback = CallbackIn(parameters, 3);
}

void MessageUIPop::ReceiveMessage(const ValueList& parameters) {
    if (auto* title = parameters.at(0).Try<std::string>()) _titleText->SetText(*title);
    if (auto* content = parameters.at(1).Try<std::string>()) _contentText->SetText(*content);
}

void MessageStrengthenPop::ReceiveMessage(const ValueList& parameters) {
    DataSet(parameters.at(0).As<std::string>(), parameters.at(1).As<std::string>(),
            parameters.at(2).As<std::shared_ptr<Sprite>>());
    callback = CallbackIn(parameters, 3);
}

void MessageStrengthenPop::DataSet(const std::string& title, const std::string& content,
                                   std::shared_ptr<Sprite> sprite) {
    _textTitle->SetText(title);
    _textContent->SetText(content);
    // The test comes before the move, which leaves the pointer empty. Without a picture the icon
    // is hidden.
    _imageIcon->SetActive(bool(sprite));
    _imageIcon->SetSprite(std::move(sprite));
}

void OKCancelMsgPop::ReceiveMessage(const ValueList& parameters) {
    _titleText->SetText(parameters.at(0).As<std::string>());
    _contentText->SetText(parameters.at(1).As<std::string>());
    _okText->SetText(parameters.at(2).As<std::string>());
    _cancelText->SetText(Text(kCancelText));
    // Read directly, not through CallbackIn, so the sender has to supply this fourth value.
    // Cancelling goes through Close(), which runs no callback.
    _callback = parameters.at(3).As<Action0>();
}

COMPONENTS(MessagePopBase, MessageTextPop, MessageErrorPop, MessageUIPop, MessageStrengthenPop,
           OKCancelMsgPop)
