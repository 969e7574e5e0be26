// What the client and the server have to see alike when monsters are recruited.
#pragma once

#include "data/tables/Questions.h"

struct CachaponDataModel;

// The free pool gives so many draws in each of the day's three parts.
inline constexpr int kFreeDraws = 3;
// 1 from eight in the morning, 2 from four in the afternoon, 3 at night.
int FreeTimeZone(DateTime now);
// When the next part's are there, for who has used up this one's.
DateTime NextFreeDraws(DateTime now);

// From the midnight that begins its first day to the one that begins its last. Without both days it is never
// open.
bool PoolIsOpen(const CachaponDataModel& pool, DateTime now);
// Paid with an item of its own, it opens for whoever has one, on any day.
bool PoolTakesTickets(const CachaponDataModel& pool);

// Of ten-draws for diamond balls in a row, at the latest this one brings a monster of the highest rarity.
inline constexpr int kCertainTenDraw = 10;
// How many have brought none, after one more.
inline int TenDrawsWithoutUR(int before, bool gotUR) { return gotUR ? 0 : (before + 1) % kCertainTenDraw; }

// Whom a pool features, week by week.
struct CachaponPickUpDataModel {
    TABLE(CachaponPickUpDataModel, "cachaponpickup", key(CachaponId, WeekId),
          ints(CachaponId, WeekId, MonsterId,
               Parts))  // of its rarity's draws; each of the others has one
};
struct PickUp {
    int32_t MonsterId = 0;  // 0: the pool features nobody
    int32_t Parts = 1;
    int32_t Next = 0;  // who follows, if anybody does
    DateTime End;      // with it: the Monday until which this one is sure to stay
};
// For who has come to that stage of the main line, and began the week with the other. Who hasn't met a
// monster yet keeps the one before it.
PickUp SelectPickUp(int32_t pool, DateTime now, int32_t stage, int32_t stageOfWeek);
