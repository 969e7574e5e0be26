#include "server/Festival.h"

#include "server/Mailbox.h"

void MailWhatWasLeft(World& world, Player& player, const std::vector<ZVItemList>& items) {
    constexpr int kFromTheFestival = 60858;  // the title, and the text below it
    constexpr size_t kMost = 5;              // that a mail holds
    std::map<int, int> sums;                 // each item once
    for (const auto& [id, quantity] : items) sums[id] += quantity;
    std::vector<ZVItemList> gifts;
    for (auto sum = sums.begin(); sum != sums.end();) {
        gifts.push_back({sum->first, sum->second});
        if (++sum != sums.end() && gifts.size() < kMost) continue;
        SendMail(world, player, {kFromTheFestival, std::exchange(gifts, {}), kFromTheFestival});
    }
}
