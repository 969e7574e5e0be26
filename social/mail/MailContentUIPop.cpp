/*
 * Shows one opened mail. The body comes once, with the message that opens the popup, while title,
 * gifts and button are read from MailSystem by mail id each time the mailbox changes or the popup
 * gains focus. So a claim turns the button from get to delete, and a removal closes the popup.
 */
#include "social/mail/MailContentUIPop.h"

#include "social/mail/MailUIPop.h"

// Most letters have a text of their own; those of some titles speak of a number, a monster or a name.
static std::string BodyOf(const ZVRR_MailContent& mail) {
    // The names count up from 50017, so kGiantFell is 50018 and kRankOfWeek 50020.
    enum { kNamed = 50017, kGiantFell, kGiantsFell, kRankOfWeek };
    static const std::map<int, int> texts = {
        {kNamed, 10021_text}, {kGiantFell, 1824_text}, {kGiantsFell, 1823_text}, {kRankOfWeek, 1822_text},
        {50021, 1801_text},   {50022, 1804_text},      {50023, 1821_text},       {50024, 1818_text},
        {50025, 1820_text},   {50026, 1819_text}};
    auto text = texts.find(mail._MailTitle);
    // For other titles a content id other than zero names the text; with zero the mail's own
    // string is the body.
    if (text == texts.end()) return mail._MailContentId ? Text(mail._MailContentId) : mail._MailContent;
    // Title 50017 fills in the mail's string, 50018 a monster's name, the rest the id as a number:
    // 50021 with id 3 puts "3" into text 1801.
    return Format(Text(text->second), mail._MailTitle == kNamed ? mail._MailContent
                                      : mail._MailTitle == kGiantFell
                                          ? DataText("MONSTER_NAME_", mail._MailContentId)
                                          : std::to_string(mail._MailContentId));
}

void MailContentUIPop::Initialize() {
    System<MailSystem>()->MailsChanged.Add(this, &MailContentUIPop::SetData_Main);
}

void MailContentUIPop::OnUIFocus(bool isFocus) {
    // The id is zero until a message has come, and a failed lookup would close the popup.
    if (isFocus && _mailId != 0) SetData_Main();
}

void MailContentUIPop::ReceiveMessage(const ValueList& parameters) {
    auto content = parameters.at(0).As<ZVRR_MailContent>();
    _mailId = content._MailId;
    std::string body = BodyOf(content);
    _textContent->SetText(body);
    _textContent->SetActive(!body.empty());
    SetData_Main();
}

// Goes with its mail.
void MailContentUIPop::SetData_Main() {
    constexpr int kGet = 10004, kDelete = 10005;
    const UserMail* mail = System<MailSystem>()->UserMails().Find(_mailId);
    if (!mail) return Close();
    _textTitle->SetText(mail->Title());
    // A claimed mail keeps its Gifts, so the status has to be asked as well.
    _groupItems->SetActive(mail->CanReward() && !mail->Gifts.empty());
    for (size_t i = 0; i < _slotItems.size(); ++i) {
        _slotItems[i]->SetActive(i < mail->Gifts.size());
        if (i < mail->Gifts.size())
            _slotItems[i]->SetData_ScrollCell(mail->Gifts[i]._ItemId, mail->Gifts[i]._Quantity);
    }
    _textGetOrDelete->SetText(Text(mail->CanReward() ? kGet : kDelete));
}

void MailContentUIPop::GetOrDelete() {
    if (const UserMail* mail = System<MailSystem>()->UserMails().Find(_mailId)) MailUIPop::GetOrDelete(*mail);
}

COMPONENTS(MailContentUIPop)
