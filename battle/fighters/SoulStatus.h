// What the battle page shows of soul balls and soul stones: how many of each work on a side, and the seconds
// that are left of them.
#pragma once

#include <cstdint>

struct SoulBollStatus {
    int32_t _72001Quantity = 0, _72001LeftSec = 0, _72002Quantity = 0, _72002LeftSec = 0, _72003Quantity = 0,
            _72003LeftSec = 0, _72004Quantity = 0, _72004LeftSec = 0;
};

struct SoulStoneStatus {
    int32_t _SunstoneQuantity = 0, _SunstoneSec = 0, _CloudstoneQuantity = 0, _CloudstoneSec = 0,
            _WindstoneQuantity = 0, _WindstoneSec = 0, _ThunderstoneQuantity = 0, _ThunderstoneSec = 0,
            _RainstoneQuantity = 0, _RainstoneSec = 0;
};
