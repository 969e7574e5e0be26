#include "engine/platform/Notifications.h"

#include <filesystem>

#include "engine/content/ReadFile.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/StoredSettings.h"

static constexpr const char* kLastId = "Notification.LastId";

// A shell waits in our place, for as long as the notification's file is there. It looks at the clock again
// and again, because a sleeping machine stops the time of its programs but not the calendar.
static constexpr const char* kWait = R"sh(
command -v notify-send >/dev/null || exit
(
    at=$2
    while [ -e "$1" ]; do
        left=$((at - $(date +%s)))
        if [ $left -gt 0 ]; then
            sleep $((left < 30 ? left : 30))
        else
            notify-send -- "$3" "$4"
            [ "$5" = daily ] || break
            at=$((at + (86400 - left) / 86400 * 86400))
        fi
    done
    rm -f "$1"
) </dev/null >/dev/null 2>&1 &
)sh";

static std::string FileOf(int id) { return PersistentFolder() + "/Notifications/" + std::to_string(id); }

// Another one each time the machine starts, which ends all that waited.
static std::string ThisStart() { return ReadFile("/proc/sys/kernel/random/boot_id"); }

bool IsScheduled(int id) {
    return std::filesystem::exists(FileOf(id)) && ReadFile(FileOf(id)) == ThisStart();
}

int ScheduleNotification(const DesktopNotification& notification) {
    int id = StoredSettings::GetInt(kLastId) + 1;
    StoredSettings::Set(kLastId, id);
    ReplaceFile(FileOf(id), ThisStart());
    StartProgram({"sh", "-c", kWait, "sh", FileOf(id), std::to_string(notification.time.ToUnixSeconds()),
                  notification.title, notification.text, notification.daily ? "daily" : ""});
    return id;
}

void CancelNotification(int id) {
    std::error_code gone;
    std::filesystem::remove(FileOf(id), gone);
}
