/*
 * Works out from a given time which free draws count, whether a pool is open and whom it features.
 * NextFreeDraws builds on FreeTimeZone's part of the day, and SelectPickUp on a count of whole
 * weeks. The time comes from the caller; no clock is read here.
 */
#include "data/tables/Recruitment.h"

#include "data/state/UserData.h"
#include "data/tables/Answers.h"
#include "data/tables/Growth.h"
#include "data/tables/Shop.h"

TABLES(CachaponPickUpDataModel)

int FreeTimeZone(DateTime now) {
    auto at = [](int hour, int minute) { return TimeSpan::FromMinutes(hour * 60 + minute); };
    TimeSpan time = now.TimeOfDay();
    // The first part begins just after 7:59:00, so 7:59:30 already counts as 1.
    if (time > at(7, 59) && time < at(16, 0)) return 1;
    return time >= at(16, 0) && time <= at(23, 59) ? 2 : 3;
}

DateTime NextFreeDraws(DateTime now) {
    constexpr int kBegins[] = {16, 24, 8};
    TimeSpan next = TimeSpan::FromHours(kBegins[FreeTimeZone(now) - 1]);
    // The night begins a minute before the day that its draws count for.
    return now.Date() + (next > now.TimeOfDay() ? next : TimeSpan::FromHours(24));
}

bool PoolIsOpen(const CachaponDataModel& pool, DateTime now) {
    return pool.StarDay != DateTime() && pool.StarDay <= now && now <= pool.EndDay;
}

bool PoolTakesTickets(const CachaponDataModel& pool) {
    return pool.ItemId != 0 && pool.ItemId != kSoulGold && pool.ItemId != kDiamondBalls;
}

PickUp SelectPickUp(int32_t pool, DateTime now, int32_t stage, int32_t stageOfWeek) {
    constexpr int64_t kWeek = 7 * TimeSpan::kDay;  // year 1 began on a Monday
    auto weeks = SelectRows<CachaponPickUpDataModel>({"CachaponId"}, {pool});
    std::ranges::sort(weeks, {}, &CachaponPickUpDataModel::WeekId);
    auto featuredIn = [&](int64_t week, int32_t stage) {
        auto met = weeks;
        EraseMonstersToCome(met, stage, &CachaponPickUpDataModel::MonsterId);
        if (met.empty()) return CachaponPickUpDataModel();
        // Follows week as the loop below lowers it: week 10 of 4 rows starts at index 2, then
        // tries 1. The loop ends within one round because met is part of weeks and, after the
        // check above, not empty.
        auto row = [&] { return weeks[size_t(week) % weeks.size()]; };
        while (!std::ranges::count(met, row().MonsterId, &CachaponPickUpDataModel::MonsterId)) --week;
        return row();
    };
    int64_t week = now.Ticks() / kWeek;
    auto featured = featuredIn(week, stageOfWeek);
    if (!featured.MonsterId) return {};
    PickUp pick{featured.MonsterId, featured.Parts};
    // Looks less than one round ahead and stops at the first other monster: with 4 rows, at most
    // the next three weeks.
    for (int64_t later = week + 1; later < week + std::ssize(weeks) && !pick.Next; ++later)
        if (int next = featuredIn(later, stage).MonsterId; next != pick.MonsterId)
            pick.End = DateTime((week + 1) * kWeek), pick.Next = next;  // until then it is certain to stay
    return pick;
}
