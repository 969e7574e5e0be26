// The short messages that every feature shows. Features open them through the application object
// (GameApplication::OpenMessageText1Pop and its sisters), which puts the list of values together.
#pragma once

#include <deque>

#include "engine/ui/UIGraphic.h"
#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "framework/Names.h"
#include "framework/ui/UIBase.h"

// What callbacks travel as inside a panel's message; may be empty.
using Action0 = std::function<void()>;

// The callback at a place of a message, which may be left out there.
Action0 CallbackIn(const ValueList& parameters, size_t place);

// A popup that closes for good.
class MessagePopBase : public UIPopBase {
    PANEL(MessagePopBase, UIPopBase)

protected:
    MessagePopBase() = default;
    void Close() override { CloseThen({}); }
    // Closes the popup for good, then runs the callback if there is one.
    void CloseThen(Action0 callback);
};

// Title, text, one or two buttons and an optional close button.
class MessageTextPop : public MessagePopBase, public UIMessage {
    PANEL(MessageTextPop, MessagePopBase, field(_titleText), field(_contentText), field(_button1),
          field(_button2), field(_button1Text), field(_button2Text), field(_declineButton),
          field(_declineText), field(_closeButton), action(PressButton1), action(PressButton2), action(Close))

public:
    struct Message {
        std::string title, content, button1, button2;  // without a caption there is no second button
        bool showClose = false;
        Action0 button1Callback, button2Callback, closeCallback;
        bool local = false;  // the application's own popup, which is hidden and not closed
        bool closeOnClick = true;
        bool button1Interactable = true, button2Interactable = true;
    };
    // A local one that comes while another is open waits for its turn.
    void Show(const Message& message);
    void ReceiveMessage(const ValueList& parameters) override { Show(parameters.at(0).As<Message>()); }

protected:
    void Close() override { Press(_message.closeCallback); }

private:
    using MessagePopBase::Show;
    void PressButton1() { Press(_message.button1Callback); }
    void PressButton2() { Press(_message.button2Callback); }
    void Press(Action0 callback);
    void PressLocal(const Action0& callback);

    Ref<UIText> _titleText, _contentText, _button1Text, _button2Text, _declineText;
    // Of two answers the first declines, so a quieter button stands for it.
    Ref<UIButton> _button1, _button2, _declineButton, _closeButton;
    Message _message;
    std::deque<Message> _next;
};

// What the server refused, with its code: [title, content, code, callback after closing (optional)].
class MessageErrorPop : public MessagePopBase, public UIMessage {
    PANEL(MessageErrorPop, MessagePopBase, field(_titleText), field(_contentText), field(_errorText),
          field(_confirmText), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Close() override { CloseThen(_callback); }

private:
    Ref<UIText> _titleText, _contentText, _errorText, _confirmText;
    Action0 _callback;
};

// Title and text: [title, content]. What is no text stays as it is.
class MessageUIPop : public MessagePopBase, public UIMessage {
    PANEL(MessageUIPop, MessagePopBase, field(_titleText), field(_contentText), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Ref<UIText> _titleText, _contentText;
};

// What a monster has gained: [title, content, picture, callback after closing].
class MessageStrengthenPop : public MessagePopBase, public UIMessage {
    PANEL(MessageStrengthenPop, MessagePopBase, field(_textTitle), field(_textContent), field(_imageIcon),
          action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Close() override { CloseThen(callback); }

private:
    void DataSet(const std::string& title, const std::string& content, std::shared_ptr<Sprite> sprite);

    Ref<UIText> _textTitle, _textContent;
    Ref<UIImage> _imageIcon;
    Action0 callback;
};

// A question: [title, content, OK caption, OK callback].
class OKCancelMsgPop : public MessagePopBase, public UIMessage {
    PANEL(OKCancelMsgPop, MessagePopBase, field(_titleText), field(_contentText), field(_okText),
          field(_cancelText), action(PressOK), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void PressOK() { CloseThen(_callback); }
    Ref<UIText> _titleText, _contentText, _okText, _cancelText;
    Action0 _callback;
};
