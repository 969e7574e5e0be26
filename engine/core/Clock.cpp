/*
 * Keeps the frame times, which BeginFrame moves, and the steady and calendar clocks, which come
 * from the machine or, after TakeOver, from counters that Advance moves. The manual counters are
 * atomic because other threads read them; the frame values are plain and belong to one thread.
 */
#include "engine/core/Clock.h"

#include <atomic>
#include <chrono>
#include <ctime>

#include "engine/core/CalendarAhead.h"

// Timer threads read the clock while the main thread moves it.
static std::atomic<bool> g_manual = false;
static std::atomic<int64_t> g_manualMicroseconds = 0, g_manualCalendar = 0;
static thread_local int64_t t_ahead = 0;
static float g_scale = 1, g_frame = 0, g_realFrame = 0;
static double g_time = 0, g_realTime = 0;
static int64_t g_frames = 0;

float Clock::FrameTime() { return g_frame; }
float Clock::RealFrameTime() { return g_realFrame; }
double Clock::Time() { return g_time; }
double Clock::RealTime() { return g_realTime; }
int64_t Clock::FrameCount() { return g_frames; }
float Clock::TimeScale() { return g_scale; }
// The comparison is false for NaN too, which thus becomes 0.
void Clock::SetTimeScale(float scale) { g_scale = scale > 0 ? scale : 0; }

int64_t Clock::Milliseconds() {
    if (g_manual) return g_manualMicroseconds / 1000;
    using namespace std::chrono;
    return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
}

static int64_t TicksOf(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return time.tv_sec * 10'000'000LL + time.tv_nsec / 100;
}

// It goes on evenly, also through sleep: when somebody sets the machine's clock, the running game keeps its
// days.
int64_t Clock::CalendarTicks() {
    if (g_manual) return g_manualCalendar + t_ahead;
    constexpr int64_t kUnixEpoch = 621'355'968'000'000'000, kEightHours = 8LL * 3600 * 10'000'000;
    // Worked out once, at the first call. From then on only the boot clock is read, so a later
    // change of the machine's time has no effect.
    static const int64_t boot = TicksOf(CLOCK_REALTIME) - TicksOf(CLOCK_BOOTTIME) + kUnixEpoch + kEightHours;
    return boot + TicksOf(CLOCK_BOOTTIME) + t_ahead;
}

// Keeps the former lead and puts it back at the end, so these may be nested; they must end on the
// same thread, in reverse order.
CalendarAhead::CalendarAhead(int64_t ticks) : _before(std::exchange(t_ahead, ticks)) {}
CalendarAhead::~CalendarAhead() { t_ahead = _before; }

void Clock::TakeOver(int64_t calendarTicks) {
    // Milliseconds() goes on from where it stood. g_manual is set last, so that a thread which
    // sees the switch finds both counters filled.
    g_manualMicroseconds = Milliseconds() * 1000;
    g_manualCalendar = calendarTicks;
    g_manual = true;
}

void Clock::Advance(double seconds) {
    // The half rounds to the nearest unit instead of cutting off: 0.0166667 s counts as 16,667
    // microseconds.
    g_manualMicroseconds += int64_t(seconds * 1e6 + 0.5);
    g_manualCalendar += int64_t(seconds * 1e7 + 0.5);
}

void Clock::SetCalendar(int64_t calendarTicks) { g_manualCalendar = calendarTicks; }
bool Clock::TakenOver() { return g_manual; }
void Clock::GiveBack() { g_manual = false; }

void Clock::BeginFrame(double seconds, bool seen) {
    ++g_frames;
    if (g_manual) Advance(seconds);
    g_realTime += seconds;
    // Only now, after the manual clocks and the real time have moved: an unseen frame counts for
    // those, but not for Time() or the frame times.
    if (!seen) seconds = 0;
    g_realFrame = float(seconds);
    g_frame = g_realFrame * g_scale;
    g_time += seconds * g_scale;
}
