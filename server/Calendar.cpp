/*
 * Collects the steps that features register for a period, and runs for one player those of each
 * period that has begun since the last call. However many days were missed, the day's steps run
 * once, as only the latest count is kept.
 */
#include "server/Calendar.h"

#include <array>

#include "server/World.h"

struct RenewalStep {
    Period period;
    void (*run)(World&, Player&);
};
// Other files register while their statics are built, so the list is made at its first use,
// whichever file comes first.
static std::vector<RenewalStep>& Steps() {
    static std::vector<RenewalStep> steps;
    return steps;
}
bool AddRenewal(Period period, void (*step)(World&, Player&)) {
    Steps().push_back({period, step});
    return true;
}

// In which minute, half-day, day and week the player was last here.
struct LastHere {
    int64_t _Minute = 0, _HalfDay = 0, _Day = 0, _Week = 0;
    WIRE(LastHere, property(_Minute), property(_HalfDay), property(_Day), property(_Week))
};
WIRE_RECORDS(LastHere)

void Renew(World& world, Player& player) {
    auto& last = player.Part<LastHere>();
    for (auto [period, before] : {std::pair(Period::Minute, &last._Minute),
                                  {Period::HalfDay, &last._HalfDay},
                                  {Period::Day, &last._Day},
                                  {Period::Week, &last._Week}}) {
        int64_t now = Count(period, world.Now());
        if (now <= *before) continue;  // a clock that was set back brings nothing again
        *before = now;
        for (const auto& step : Steps())
            if (step.period == period) step.run(world, player);
    }
}
