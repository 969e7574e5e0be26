/*
 * Schedules reminders and holds at most one entry for each kind in a map from kind to notification
 * number. The numbers are stored on the device too, so Initialize can rebuild the map after a
 * restart from those still scheduled.
 */
#include "shell/NotificationSystem.h"

#include "engine/platform/Notifications.h"
#include "engine/platform/StoredSettings.h"

// By kind: where the number of the last one is stored.
static constexpr const char* kKeys[] = {"CursadePlayRefKey", "ActivePlayRefKey", "OfflinePlayRefKey"};

void NotificationSystem::Initialize() {
    // The index doubles as the kind, so kKeys must keep the order of Enum_PushTriggerType.
    for (int kind = 0; kind < int(std::size(kKeys)); ++kind)
        if (IsScheduled(StoredSettings::GetInt(kKeys[kind])))
            _notificationIds[Enum_PushTriggerType(kind)] = StoredSettings::GetInt(kKeys[kind]);
}

void NotificationSystem::PushNotification(const std::string& msgTitle, const std::string& msgText,
                                          DateTime pushTime, Enum_PushTriggerType pushType, bool bDayLoop) {
    if (CheckNotificationSetStatus(pushType)) return;
    int id = ScheduleNotification({msgTitle, msgText, pushTime, bDayLoop});
    _notificationIds[pushType] = id;
    StoredSettings::Set(kKeys[int(pushType)], id);
}

void NotificationSystem::RemoveNotification(Enum_PushTriggerType pushType) {
    // Takes the entry out and hands it over in one step; the result is empty when the kind has
    // none.
    auto scheduled = _notificationIds.extract(pushType);
    if (!scheduled) return;
    CancelNotification(scheduled.mapped());
    StoredSettings::Delete(kKeys[int(pushType)]);
}
