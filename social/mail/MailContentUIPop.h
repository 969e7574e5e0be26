// One mail: what it says and what came with it. A tap on a gift tells what it is.
#pragma once

#include "economy/items/ItemCells.h"
#include "framework/ui/UIManager.h"
#include "shell/MessagePops.h"
#include "social/mail/MailSystem.h"

class MailContentUIPop : public MessagePopBase {
    PANEL(MailContentUIPop, MessagePopBase, field(_textTitle), field(_textContent), field(_groupItems),
          field(_slotItems), field(_textGetOrDelete), action(GetOrDelete), action(Close))

public:
    static Task<Ref<MailContentUIPop>> Open(const ZVRR_MailContent& content) {
        return OpenWith<MailContentUIPop>({content});
    }
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;

private:
    void SetData_Main();
    void GetOrDelete();

    Ref<UIText> _textTitle, _textContent, _textGetOrDelete;
    Ref<SceneObject> _groupItems;
    std::vector<Ref<ScrollCell_GetItem>> _slotItems;
    int64_t _mailId = 0;
};
