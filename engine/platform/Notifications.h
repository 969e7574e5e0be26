// Messages that the desktop shows beside all programs, now or later, also when this program has ended by
// then. A desktop without "notify-send" shows none, and a restart of the machine forgets those that are still
// to come.
#pragma once

#include <string>

#include "engine/core/DateTime.h"

struct DesktopNotification {
    std::string title, text;
    DateTime time;
    bool daily = false;  // shown again each day at that time
};

// Gives a number of its own to each.
int ScheduleNotification(const DesktopNotification& notification);
// Whether it is still to come.
bool IsScheduled(int id);
void CancelNotification(int id);
