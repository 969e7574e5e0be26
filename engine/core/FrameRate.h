// How many frames a second are shown at most. A scene may ask for another number while it lasts.
#pragma once

#include <algorithm>

class FrameRate {
public:
    static constexpr int kUsual = 60;  // patterns that take a step each frame are made for it
    static int Limit() { return s_limit; }
    static void SetLimit(int frames) { s_limit = std::max(frames, 1); }

private:
    inline static int s_limit = kUsual;
};
