// How many frames a second are drawn at most; 0: as many as the display shows. A scene may ask for less.
#pragma once

class FrameRate {
public:
    static int Limit() { return s_limit; }
    static void SetLimit(int frames) { s_limit = frames; }

private:
    inline static int s_limit = 0;
};
