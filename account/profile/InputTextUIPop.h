// One line of text for one of two purposes, which the message tells: ["EditUserName", receiver] gives the
// player another name, and the receiver then gets ["UpdateUserName"]; ["NumberGet"] redeems a reward code.
#pragma once

#include "account/settings/SwitchLanguagePop.h"
#include "engine/ui/UIInput.h"
#include "shell/MessagePops.h"

class InputTextUIPop : public MessagePopBase {
    PANEL(InputTextUIPop, MessagePopBase, field(_textTitle), field(_textConfirm), field(_inputFieldEditText),
          field(_refusedText), field(_buttonConfirm), action(OnEdit), action(Confirm), action(Close))

public:
    enum class EditType { None, UserNameEdit, NumberGet };
    static constexpr int TextLimitLengthGetUumber = 16;
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    void SetData_Text();
    void OnEdit();
    void Confirm();
    void OnEditUserName();
    void OnNumberGet();
    // After the fifth wrong code nobody can enter another for an hour.
    bool CountError();

    Ref<UIText> _textTitle, _textConfirm;
    Ref<UIInput> _inputFieldEditText;
    Ref<UIButton> _buttonConfirm;
    Ref<SceneObject> _refusedText;  // which letters a name may have, once another was typed
    EditType _editType = EditType::None;
    MessageReceiver _receiveMessage;
    int rewardError = 0;
};
