// Reminds the player of the game while they are elsewhere. Each kind of reminder has at most one that is
// still to come; what was scheduled before a restart counts until it is removed.
#pragma once

#include <map>

#include "engine/core/DateTime.h"
#include "framework/Names.h"
#include "framework/ServiceHost.h"

enum class Enum_PushTriggerType { Cursade_Notification, Active_Notification, OfflineReward_Notification };

class NotificationSystem : public SystemBase {
public:
    // Dropped when one of its kind is still to come.
    void PushNotification(const std::string& msgTitle, const std::string& msgText, DateTime pushTime,
                          Enum_PushTriggerType pushType, bool bDayLoop);
    void RemoveNotification(Enum_PushTriggerType pushType);
    bool CheckNotificationSetStatus(Enum_PushTriggerType pushType) const {
        return _notificationIds.contains(pushType);
    }

protected:
    void Initialize() override;

private:
    std::map<Enum_PushTriggerType, int> _notificationIds;
};
