// Schedules and cancels the reminders of a ReminderPlan.
#pragma once

#include "app/notifications/local_notifications.h"
#include "coreobjects/records/player/account.h"

namespace KSNotification {

// Replaces the pending reminders. Their ids are stored, so that a later run can cancel them.
void Register(LocalNotifications& device, const CoreObjects::Account& account, std::int64_t now);
void Clear(LocalNotifications& device);

} // namespace KSNotification
