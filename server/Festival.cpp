#include "server/Festival.h"

#include "server/Mailbox.h"

void MailWhatWasLeft(World& world, Player& player, const std::vector<ZVItemList>& items) {
    constexpr int kFromTheFestival = 60858;  // the title, and the text below it
    std::map<int, int> sums;                 // each item once
    for (const auto& [id, quantity] : items) sums[id] += quantity;
    std::vector<ZVItemList> gifts;
    for (const auto& [id, quantity] : sums) gifts.push_back({id, quantity});
    if (!gifts.empty()) SendMail(world, player, {kFromTheFestival, gifts, kFromTheFestival});
}
