// Days as the game counts them: in UTC+8, weeks from Monday on. What begins anew with a day, a half-day or a
// week, or follows players from minute to minute, stands with the feature that it belongs to:
//
//     RENEWAL(Period::Day, [](World& world, Player& player) {
//     player.Part<ZVRR_AccountAUTH>()._FriendLoveCount = 0; })
//
// It runs before the player's first request of that day is answered, whichever that is: what a login tells is
// today's already.
#pragma once

#include "engine/core/DateTime.h"

class Player;
class World;

enum class Period { Minute, HalfDay, Day, Week };

// How many have begun since year 1, whose first day was a Monday.
constexpr int64_t Count(Period period, int64_t ticks) {
    constexpr int64_t kLengths[] = {TimeSpan::kMinute, TimeSpan::kDay / 2, TimeSpan::kDay,
                                    7 * TimeSpan::kDay};
    return ticks / kLengths[int(period)];
}

bool AddRenewal(Period period, void (*step)(World&, Player&));
#define RENEWAL(period, ...) [[maybe_unused]] static const bool g_renewal = AddRenewal(period, __VA_ARGS__);
// Of all that has begun since the last time.
void Renew(World& world, Player& player);
