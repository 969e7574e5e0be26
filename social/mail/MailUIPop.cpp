/*
 * Shows the mailbox as a list and carries out claims and deletions, for the list as well as for
 * the popup of a single mail. The list draws from a sorted copy of MailSystem's mails, made anew
 * whenever the mailbox changes or the screen gains focus. Claiming and deleting never touch that
 * copy: they send a request, and MailsChanged leads back to UpdateUIPop.
 */
#include "social/mail/MailUIPop.h"

#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "framework/ui/UIManager.h"
#include "shell/Notice.h"
#include "social/mail/MailContentUIPop.h"

// SetData_ScrollCell has a kDelete of its own, 10005, which hides this one there.
static constexpr int kDelete = 10006, kYes = 9903, kNo = 9904;

static MailSystem& Mails() { return *System<MailSystem>(); }

void MailUIPop::Initialize() {
    _scrollRectMail->DataSetEvent.Add(this, &MailUIPop::FillCell);
    _scrollRectMail->Clicked.Add(this, &MailUIPop::OpenMail);
    // Listening starts before the request goes out, so its answer fills the list without a
    // callback.
    Mails().MailsChanged.Add(this, &MailUIPop::UpdateUIPop);
    Mails().SendMailGetListPacket({});
}

void MailUIPop::OnUIFocus(bool isFocus) {
    if (isFocus) UpdateUIPop();
}

// Those with nothing left to do come last, the latest of each kind first.
void MailUIPop::UpdateUIPop() {
    size_t before = _userMails.size();
    _userMails.clear();
    for (const auto& [id, mail] : Mails().UserMails()) _userMails.push_back(mail);
    // False sorts before true, so an unclaimed gift from last week stands above a letter read
    // today. The ticks are negated to put the latest first, and mails of the same time keep the
    // mailbox's order.
    std::ranges::stable_sort(_userMails, {}, [](const UserMail& mail) {
        return std::pair(mail.CanDelete(), -mail.SendTime.Ticks());
    });
    _nothingText->SetActive(_userMails.empty());
    _buttonAllGet->SetInteractable(Mails().MailCanRewardCount() > 0);
    _buttonAllDelect->SetInteractable(Mails().MailCanDelectCount() > 0);
    _scrollRectMail->totalCount = int(_userMails.size());
    // Only a longer list is filled anew, as after the first fetch; after a claim or a deletion the
    // cells are just refreshed.
    if (_userMails.size() > before)
        _scrollRectMail->RefillCells();
    else
        _scrollRectMail->RefreshCells();
}

void MailUIPop::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    dynamic_cast<ScrollCell_Mail&>(cell).SetData_ScrollCell(_userMails.at(size_t(e.index)));
}

void MailUIPop::OpenMail(ScrollCellBase&, MyButtonEventArgs e) {
    // The popup opens when the answer is there, for the body comes with it.
    Mails().SendMailOpenPacket(_userMails.at(size_t(e.index)).MailId,
                               [](const ZVRR_MailContent& content) { MailContentUIPop::Open(content); });
}

// ---------------------------------------------------------------- claiming and deleting

// Whoever goes to make room comes back to a mailbox that is as it is then.
static void Leave() {
    auto& manager = *UIManager::Instance();
    if (manager.GetSceneUI<MailContentUIPop>()) manager.CloseUI<MailContentUIPop>(true);
    if (manager.GetSceneUI<MailUIPop>()) manager.CloseUI<MailUIPop>(true);
}

// Both parameters are taken by value because the coroutine outlives the call: while it waits, the
// mail they came from may be changed or removed.
static Task<> Claim(std::vector<ZVItemList> gifts, std::function<Task<bool>()> send) {
    constexpr int kYouGot = 10008, kTitle = 10009_text;
    // Letters bring their monsters into a full house too, but not into an over-full one.
    if (ItemSystem::GetMonsterItemQuantity(gifts) > 0 && !System<ItemSystem>()->HasRoomForMonsters(0, Leave))
        co_return;
    // Shows the gifts as they were before the request, and only if it succeeded.
    if (co_await send()) ShowReceived(gifts, Text(kYouGot), kTitle);
}

static void AskToDelete(int question, std::function<void()> send) {
    GameApplication::Instance()->OpenMessageText2Pop(Text(question), Text(kDelete), Text(kNo), Text(kYes),
                                                     false, {}, std::move(send));
}

void MailUIPop::GetOrDelete(const UserMail& mail) {
    constexpr int kDeleteIt = 10007_text;
    // The id is copied because the mail may be gone by the time the player has answered the
    // question.
    int64_t id = mail.MailId;
    // A mail with unclaimed gifts is claimed here, never deleted.
    if (mail.CanReward())
        Claim(mail.Gifts, [id] { return Mails().SendMailGetRewardPacket(id); });
    else
        AskToDelete(kDeleteIt, [id] { Mails().SendMailRemovePacket(id); });
}

void MailUIPop::GetAll() {
    Claim(Mails().MailRewardAll(), [] { return Mails().SendMailGetRewardAllPacket(); });
}

void MailUIPop::DeleteAll() {
    constexpr int kDeleteRead = 10010_text;
    AskToDelete(kDeleteRead, [] { Mails().SendMailRemoveAllPacket(); });
}

// ---------------------------------------------------------------- a mail in the list

void ScrollCell_Mail::SetData_ScrollCell(const UserMail& userMail) {
    constexpr int kGet = 10004, kDelete = 10005;
    _userMail = userMail;
    bool gift = userMail.CanReward();
    _iconGift->SetActive(gift);
    _iconLetter->SetActive(!gift);
    _imageMask->SetActive(!userMail.IsNew());
    _textTitle->SetText(userMail.Title());
    _textTime->SetText(userMail.SendTime.Local().ToString("yyyy/MM/dd HH:mm"));
    // Cells are reused, so each slot is switched on or off every time.
    for (size_t i = 0; i < _slotItems.size(); ++i) {
        bool shown = gift && i < userMail.Gifts.size();
        _slotItems[i]->SetActive(shown);
        if (shown) _slotItems[i]->SetItem(userMail.Gifts[i]._ItemId, userMail.Gifts[i]._Quantity);
    }
    _textGetOrDelect->SetText(Text(gift ? kGet : kDelete));
    // Leaves out the unopened letter, status 30: its button says delete but stays off until the
    // letter has been read.
    _buttonGetOrDelect->SetInteractable(gift || userMail.CanDelete());
}

COMPONENTS(MailUIPop, ScrollCell_Mail)
