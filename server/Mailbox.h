// Letters that the server writes, with what is attached.
//
//     SendMail(player, kFavourMail, {{201, 10}});
#pragma once

#include "net/records/Rewards.h"
#include "server/PlayerStore.h"

// Titles: the texts MAIL_TITLE_<number>.
enum MailTitle { kWelcomeMail = 50001, kFavourMail = 50010 };

void SendMail(Player& player, int title, const std::vector<ZVItemList>& items);  // at most five
