// Mail to a player, with up to five gifts. What the server gives while nobody asks comes this way.
#pragma once

#include "net/records/Mail.h"
#include "server/PlayerStore.h"

struct Letter {
    int title = 0;  // the text MAIL_TITLE_<title>
    std::vector<ZVItemList> items;
    int contentId = 0;    // what the text of that title speaks of, or the number of a text
    std::string content;  // without one
};

void SendMail(Player& player, const Letter& letter);
// Every player has some: the first one welcomes.
ZVRR_MailList& MailsOf(Player& player);
