#include "data/tables/Recruitment.h"

#include "data/state/UserData.h"
#include "data/tables/Shop.h"

int FreeTimeZone(DateTime now) {
    auto at = [](int hour, int minute) { return TimeSpan::FromMinutes(hour * 60 + minute); };
    TimeSpan time = now.TimeOfDay();
    if (time > at(7, 59) && time < at(16, 0)) return 1;
    return time >= at(16, 0) && time <= at(23, 59) ? 2 : 3;
}

bool PoolIsOpen(const CachaponDataModel& pool, DateTime now) {
    return pool.StarDay != DateTime() && pool.StarDay <= now && now <= pool.EndDay;
}

bool PoolTakesTickets(const CachaponDataModel& pool) {
    return pool.ItemId != 0 && pool.ItemId != kSoulGold && pool.ItemId != kDiamondBalls;
}
