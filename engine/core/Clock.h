// The one source of time. Frames move it: scaled time (affected by the time scale) and real time; between
// frames the steady and the calendar clock run on. A test takes the clock over and moves it by hand.
//
// The game's calendar is UTC+8 on every machine.
#pragma once

#include <cstdint>

class Clock {
public:
    // Seconds of the current frame, and since the start; the first of each pair follows the time scale.
    // While nobody can see the game its frames take no time; RealTime() and Milliseconds() go on.
    static float FrameTime();
    static float RealFrameTime();
    static double Time();
    static double RealTime();
    static int64_t FrameCount();

    static float TimeScale();
    static void SetTimeScale(float scale);  // 0 stands still; below 0 counts as 0

    // Never goes back, and does not follow changes of the calendar clock.
    static int64_t Milliseconds();
    // The calendar, as 100 ns ticks since year 1, in UTC+8.
    static int64_t CalendarTicks();

    // From here on time passes only in frames and by Advance. Calendar ticks as above.
    static void TakeOver(int64_t calendarTicks);
    static void Advance(double seconds);
    static void SetCalendar(int64_t calendarTicks);
    static bool TakenOver();
    static void GiveBack();

    // Called by the frame: how long the last one took, in real seconds, and whether anybody could see it.
    static void BeginFrame(double seconds, bool seen = true);
};
