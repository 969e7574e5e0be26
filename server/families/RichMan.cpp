// The dice board.
#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "net/packets/RichManPacket.h"
#include "server/GameServer.h"

// When the player last got the day's rolls.
struct RichManDay {
    int64_t _Day = 0;  // counted since year 1
    WIRE(RichManDay, plain(_Day))
};
WIRE_RECORDS(RichManDay)

static ZVRR_RichManUpdateData Update(Player& player, const ZVR_RichManUpdateData&) {
    constexpr int kDailyRolls = 5;
    int64_t today = Clock::CalendarTicks() / TimeSpan::kDay;
    if (std::exchange(player.Part<RichManDay>()._Day, today) != today)
        player.Part<ZVRR_RichManGetData>()._RichManDailyQuantity = kDailyRolls;
    return {};
}

using Purpose = RichManPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Update, Update},
                  {Purpose::GetData, Kept<ZVRR_RichManGetData, ZVR_RichManGetData>})
