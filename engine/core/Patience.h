// For whoever waits while frames pass, such as scripts and tests. A frame counts for a few milliseconds at
// most: on a busy machine frames take longer, and so does all that is waited for.
//
//     for (Patience patience(5000); !done() && !patience.Over();) Loop::Step(0.01);
#pragma once

#include "engine/core/Clock.h"

class Patience {
public:
    explicit Patience(int64_t milliseconds) : _left(milliseconds) {}
    // Ask once a frame.
    bool Over() {
        constexpr int64_t kFrame = 5;
        int64_t now = Clock::Milliseconds();
        _left -= std::min(now - std::exchange(_last, now), kFrame);
        return _left <= 0;
    }

private:
    int64_t _left, _last = Clock::Milliseconds();
};
