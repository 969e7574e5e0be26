#include "data/tables/Recruitment.h"

#include "data/state/UserData.h"
#include "data/tables/Shop.h"
#include "engine/core/Errors.h"

int FreeTimeZone(DateTime now) {
    auto at = [](int hour, int minute) { return TimeSpan::FromMinutes(hour * 60 + minute); };
    TimeSpan time = now.TimeOfDay();
    if (time > at(7, 59) && time < at(16, 0)) return 1;
    return time >= at(16, 0) && time <= at(23, 59) ? 2 : 3;
}

static bool IsSet(const std::string& day) { return !day.empty() && day != "0"; }

bool PoolIsOpen(const CachaponDataModel& pool, DateTime now) {
    if (!IsSet(pool.StarDay) || !IsSet(pool.EndDay)) return false;
    constexpr const char* kPattern = "yyyy/MM/dd";
    auto from = DateTime::TryParseExact(pool.StarDay, kPattern);
    auto to = DateTime::TryParseExact(pool.EndDay, kPattern);
    if (!from || !to)
        throw FormatException(pool.StarDay + "或" + pool.EndDay + "非指定日期格式型別yyyy/MM/dd");
    return *from <= now && now <= *to;
}

bool PoolTakesTickets(const CachaponDataModel& pool) {
    return pool.ItemId != 0 && pool.ItemId != kSoulGold && pool.ItemId != kDiamondBalls;
}
