// While it lives, this thread's calendar is that far ahead of the machine's: a server whose machine was set
// back still counts its days onwards.
#pragma once

#include <cstdint>

class CalendarAhead {
public:
    explicit CalendarAhead(int64_t ticks);
    ~CalendarAhead();
    CalendarAhead(const CalendarAhead&) = delete;

private:
    int64_t _before;
};
