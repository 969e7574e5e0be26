// The mailbox: its gifts are claimed, and what has been read can be deleted.
#include "net/packets/MailPacket.h"
#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/GameServer.h"
#include "server/Mailbox.h"

// Lists, opens, claims and deletes a player's mail, with the status of each mail as the record of
// how far it has come. Opening turns kGift into kOpenedGift and kLetter into kOpenedLetter, while
// claiming ends in kClaimed. GetMails sends the daily gifts first and then keeps the id of the
// last mail in ListedMail, which limits what TakeAllGifts may claim. The other operations find
// mail by id or by status and change the mailbox in place.
enum { kGift = 10, kOpenedGift = 20, kLetter = 30, kClaimed = 40, kOpenedLetter = 50 };

// Opening a gift does not take it, so both gift states count here.
static bool HasGifts(const ZVUserMailList& mail) {
    return mail._MailStatus == kGift || mail._MailStatus == kOpenedGift;
}

// The last one that the player has seen in the list.
struct ListedMail {
    int64_t _MailId = 0;
    WIRE(ListedMail, property(_MailId))
};
WIRE_RECORDS(ListedMail)

// What passes bring comes with the mail, on the first day as soon as the player looks.
static void SendDailyGifts(World& world, Player& player) {
    constexpr int kFromYourPass = 61710, kEveryDay = 61711;
    auto gifts = TakeDailyGifts(player);
    // This runs on every listing too, so without the test a player with no gifts would get an
    // empty mail each time.
    if (!gifts.empty()) SendMail(world, player, {kFromYourPass, std::move(gifts), kEveryDay});
}
RENEWAL(Period::Day, SendDailyGifts)

static ZVRR_MailList GetMails(RequestContext& context, Player& player, const ZVR_MailGetList&) {
    SendDailyGifts(context.world, player);
    const auto& mails = MailsOf(context.world, player);
    // Counts on mail being kept in order of rising id, so that the last id stands for all that was
    // listed. An empty mailbox leaves the old id.
    if (!mails.empty()) player.Part<ListedMail>()._MailId = mails.back()._MailId;
    return {mails};
}

// The result refers to the stored mail, so a caller's change of status lasts. An unknown id
// throws.
static ZVUserMailList& MailOf(RequestContext& context, Player& player, int64_t id) {
    auto& mails = MailsOf(context.world, player);
    auto mail = std::ranges::find(mails, id, &ZVUserMailList::_MailId);
    if (mail == mails.end()) throw ServerError(kNothingToClaim);
    return *mail;
}

static ZVRR_MailContent Open(RequestContext& context, Player& player, const ZVR_MailOpen& request) {
    auto& mail = MailOf(context, player, request._MailId);
    // Mail that is already opened or claimed matches neither test and is shown again with its
    // status unchanged.
    if (mail._MailStatus == kGift) mail._MailStatus = kOpenedGift;
    if (mail._MailStatus == kLetter) mail._MailStatus = kOpenedLetter;
    ZVRR_MailContent content;
    content._MailId = mail._MailId;
    content._MailTitle = mail._MailTitle;
    content._MailContent = mail._MailContent;
    content._MailContentId = mail._MailContentId;
    content._SendTime = mail._SendTime;
    content._MailStatus = mail._MailStatus;
    content._Sender = mail._Sender;
    return content;
}

// ---------------------------------------------------------------- claiming

static void Claim(ZVUserMailList& mail, std::vector<ZVItemList>& items) {
    // Items are appended, so that TakeAllGifts can gather several mails in one list and give them
    // together.
    for (const auto& item : ItemsOf(REWARDS_5(mail._AttachItemId, mail._AttachQuantity)))
        items.push_back(item);
    mail._MailStatus = kClaimed;
}

static ZVRR_MailReward GiveAll(Player& player, const std::vector<ZVItemList>& items) {
    return GiveCounted(player, items);
}

static ZVRR_MailReward TakeGifts(RequestContext& context, Player& player, const ZVR_MailGetReward& request) {
    auto& mail = MailOf(context, player, request._MailId);
    if (!HasGifts(mail)) throw ServerError(kNothingToClaim);
    std::vector<ZVItemList> items;
    Claim(mail, items);
    return GiveAll(player, items);
}

// What came since the player has looked waits until they have seen it.
static ZVRR_MailReward TakeAllGifts(RequestContext& context, Player& player, const ZVR_MailGetAllReward&) {
    std::vector<ZVItemList> items;
    // If the last listed id is 7, a gift with id 8 is passed over until the next listing. With
    // nothing to claim the list stays empty, and no error is thrown as it is for a single mail.
    for (auto& mail : MailsOf(context.world, player))
        if (HasGifts(mail) && mail._MailId <= player.Part<ListedMail>()._MailId) Claim(mail, items);
    return GiveAll(player, items);
}

// ---------------------------------------------------------------- deleting

static ZVRR_ReturnSpace Remove(RequestContext& context, Player& player, const ZVR_MailRemove& request) {
    // A letter may go unread when it is named by id, but gifts must be claimed first.
    if (HasGifts(MailOf(context, player, request._MailId))) throw ServerError(kBadRequest);
    std::erase_if(MailsOf(context.world, player),
                  [&](const auto& mail) { return mail._MailId == request._MailId; });
    return {};
}

static ZVRR_ReturnSpace RemoveAll(RequestContext& context, Player& player, const ZVR_MailRemoveAll&) {
    // Unread letters stay here, unlike in Remove.
    std::erase_if(MailsOf(context.world, player), [](const auto& mail) {
        return mail._MailStatus == kClaimed || mail._MailStatus == kOpenedLetter;
    });
    return {};
}

using Purpose = MailPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::MAIL_GET_ARRAY, GetMails}, {Purpose::MAIL_OPEN, Open},
                  {Purpose::MAIL_GET_REWARD, TakeGifts}, {Purpose::MAIL_GET_REWARD_ALL, TakeAllGifts},
                  {Purpose::MAIL_REMOVE, Remove}, {Purpose::MAIL_REMOVE_ALL, RemoveAll})
