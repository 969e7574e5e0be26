// The mailbox: gifts and letters, the ones that wait first.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"
#include "social/mail/MailSystem.h"

// Lists the mails and lets the player open, claim or delete them. MailUIPop keeps a sorted copy of
// the mailbox and hands one mail to each ScrollCell_Mail, whose button goes back to the static
// GetOrDelete. MailContentUIPop calls that too, so it has to work without an instance of this
// screen.
class MailUIPop : public MessagePopBase {
    PANEL(MailUIPop, MessagePopBase, field(_scrollRectMail), field(_nothingText), field(_buttonAllGet),
          field(_buttonAllDelect), action(GetAll), action(DeleteAll), action(Close))

public:
    void OnUIFocus(bool isFocus) override;

    // Claims its gifts, or deletes it once the player is sure: the button of each mail.
    static void GetOrDelete(const UserMail& mail);

protected:
    void Initialize() override;

private:
    void UpdateUIPop();
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OpenMail(ScrollCellBase& cell, MyButtonEventArgs e);
    void GetAll();
    void DeleteAll();

    Ref<RecycleVerticalScrollRect> _scrollRectMail;
    Ref<SceneObject> _nothingText;
    Ref<UIButton> _buttonAllGet, _buttonAllDelect;
    // Row indices from the scroll list count in this vector, so it has to change together with the
    // list's totalCount.
    std::vector<UserMail> _userMails;  // as they are shown
};

class ScrollCell_Mail : public ScrollCellBase {
    PANEL(ScrollCell_Mail, ScrollCellBase, field(_iconGift), field(_iconLetter), field(_textTitle),
          field(_textTime), field(_slotItems), field(_imageMask), field(_buttonGetOrDelect),
          field(_textGetOrDelect), action(GetOrDelect))

public:
    void SetData_ScrollCell(const UserMail& userMail);

private:
    void GetOrDelect() { MailUIPop::GetOrDelete(_userMail); }

    Ref<SceneObject> _iconGift, _iconLetter, _imageMask;
    Ref<UIText> _textTitle, _textTime, _textGetOrDelect;
    std::vector<Ref<Slot_Item>> _slotItems;
    Ref<UIButton> _buttonGetOrDelect;
    // A copy, because the button may be pressed after the list's own vector has been rebuilt.
    UserMail _userMail;
};
