/*
 * Builds mails and keeps them among the player's own records, so that they are saved with the rest
 * of his state. MailsOf hands out the list and puts a welcome in it when the player has none;
 * SendMail adds to it through Write, and MailWhatHasNoRoom sends the monsters that don't fit.
 */
#include "server/Mailbox.h"

#include "data/tables/Items.h"
#include "engine/core/DateTime.h"
#include "server/Belongings.h"

// Numbers mails; none is used again.
struct LastMail {
    int64_t _MailId = 0;
    WIRE(LastMail, property(_MailId))
};
WIRE_RECORDS(LastMail)

static ZVUserMailList Write(World& world, Player& player, const NewMail& mail) {
    enum { kGift = 10, kLetter = 30 };
    ZVUserMailList written;
    written._MailId = ++player.Part<LastMail>()._MailId;
    written._MailTitle = mail.title;
    written._MailContent = mail.content;
    written._MailContentId = mail.contentId;
    written._SendTime = DateTime(world.Now()).ToString(Zavel::Data::kTableTime);
    written._MailStatus = mail.items.empty() ? kLetter : kGift;
    int32_t* places[][2] = {{&written._AttachItemId1, &written._AttachQuantity1},
                            {&written._AttachItemId2, &written._AttachQuantity2},
                            {&written._AttachItemId3, &written._AttachQuantity3},
                            {&written._AttachItemId4, &written._AttachQuantity4},
                            {&written._AttachItemId5, &written._AttachQuantity5}};
    // Callers must pass five items at most, as there are no more places: SendMail cuts its list,
    // and the welcome has two.
    for (size_t i = 0; i < mail.items.size(); ++i)
        std::tie(*places[i][0], *places[i][1]) = std::pair(mail.items[i]._ItemId, mail.items[i]._Quantity);
    return written;
}

std::vector<ZVUserMailList>& MailsOf(World& world, Player& player) {
    constexpr int kWelcome = 50001, kWelcomeText = 60804, kDewGems = 201, kWoodenWhistle = 301;
    return player
        .Part<ZVRR_MailList>([&](ZVRR_MailList& mails) {
            mails._DataList.push_back(
                Write(world, player, {kWelcome, {{kDewGems, 300}, {kWoodenWhistle, 3}}, kWelcomeText}));
        })
        ._DataList;
}

void SendMail(World& world, Player& player, const NewMail& mail) {
    constexpr ptrdiff_t kMost = 5;
    auto first = mail.items.begin(), end = mail.items.end();
    // Runs once even without items, so a plain letter is sent too. Twelve items go out as 5, 5 and
    // 2.
    do {
        auto next = first + std::min(end - first, kMost);
        NewMail part{mail.title, {first, next}, mail.contentId, mail.content};
        // MailsOf is evaluated before Write, so a new player's welcome takes the lower number and
        // stands first.
        MailsOf(world, player).push_back(Write(world, player, part));
        first = next;
    } while (first != end);
}

std::vector<ZVItemList> MailWhatHasNoRoom(World& world, Player& player, std::vector<ZVItemList> items) {
    constexpr int kNoRoom = 50005;
    int room = RoomLeft(player);
    for (auto& [id, quantity] : items) {
        auto item = SelectItem(id);
        if (!item || item->ItemType != int(ItemType::Monster)) continue;
        // With room for 3, five monsters become 3 now and 2 by mail; the next kind finds room 0,
        // is mailed whole and erased below. Other items and unknown ids don't get here and take no
        // room.
        int now = std::clamp(room, 0, quantity);
        if (now < quantity) SendMail(world, player, {kNoRoom, {{id, quantity - now}}});
        room -= now;
        quantity = now;
    }
    std::erase_if(items, [](const ZVItemList& item) { return item._Quantity == 0; });
    return items;
}
