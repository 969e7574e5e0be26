// Reward codes: each gives its items once to every player. The codes stand in
// content/server/reward-codes.txt.
#include <sstream>

#include "engine/content/ReadFile.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "net/packets/ItemPacket.h"
#include "server/Belongings.h"
#include "server/GameServer.h"

// Turns a code into items: Redeem looks it up in the text file, asks the store whether this player
// has used it, records the use and hands out the items. An unknown code throws before the store is
// touched.
static std::vector<ZVItemList> ItemsOf(const std::string& code) {
    std::istringstream lines(ReadFile(ContentFolder() + "/server/reward-codes.txt"));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string word;
        // Passes over blank lines and those whose first word is a lone #.
        if (!(words >> word) || word == "#" || word != code) continue;
        std::vector<ZVItemList> items;
        while (words >> word) {
            // "12x3" becomes item 12, quantity 3.
            size_t times = word.find('x');
            items.push_back({Parse<int32_t>(word.substr(0, times)), Parse<int32_t>(word.substr(times + 1))});
        }
        return items;
    }
    throw ServerError(kUnknownCode);
}

static ZVRR_MSerialReward Redeem(RequestContext& context, Player& player, const ZVR_MSerialReward& request) {
    // The comparison is exact, so codes must stand in the file in capitals.
    std::string code = ToUpper(request._Serial);
    ZVRR_MSerialReward answer{ItemsOf(code)};
    auto& file = context.store.File();
    if (file.Query("SELECT 1 FROM redeemed WHERE code = ? AND player = ?", code, player.Id).Next())
        throw ServerError(kCodeUsed);
    file.Run("INSERT INTO redeemed VALUES (?, ?)", code, player.Id);
    Give(player, answer._DataList);
    return answer;
}

SERVER_OPERATIONS({ItemPacket::NetSysEvt::GET_NUMBER, Redeem})
