// Mail to a player. What the server gives while nobody asks comes this way.
#pragma once

#include "net/records/Mail.h"
#include "server/World.h"

struct NewMail {
    int title = 0;  // the text MAIL_TITLE_<title>
    std::vector<ZVItemList> items;
    int contentId = 0;    // what the text of that title speaks of, or the number of a text
    std::string content;  // when there is neither
};

// A mail holds five gifts; more come in several.
void SendMail(World& world, Player& player, const NewMail& mail);
// Those that can be given now: monsters that find no place in the player's house wait in the mailbox.
std::vector<ZVItemList> MailWhatHasNoRoom(World& world, Player& player, std::vector<ZVItemList> items);
// The first one welcomes. A gift's state is 10, opened 20, a letter's 30 and opened 50, a claimed one's 40.
std::vector<ZVUserMailList>& MailsOf(World& world, Player& player);
