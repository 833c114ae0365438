#include "app/notifications/reminder_scheduler.h"

#include "app/notifications/reminder_plan.h"
#include "base/strings.h"
#include "coreobjects/number_lists.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"

using KSGlobalDefine::SAVEKEY_NOTIFICATION_CACHE_IDS;

void KSNotification::Register(LocalNotifications& device, const CoreObjects::Account& account, std::int64_t now)
{
    Clear(device);
    ReminderPlan plan(account, now);
    plan.FreeChest();
    plan.SlotChest();
    plan.Shop();
    plan.Fixed();
    plan.Return();
    plan.MissionAssign();
    plan.GuildChest();
    plan.GuildDonateRequest();

    std::vector<std::string> ids;
    for (const LocalNotifications::Notification& reminder : plan.Reminders())
        ids.push_back(std::to_string(device.Schedule(reminder)));
    if (!ids.empty())
        StoredSettings::SetText(SAVEKEY_NOTIFICATION_CACHE_IDS, Strings::Join(ids, ","));
}

void KSNotification::Clear(LocalNotifications& device)
{
    for (const int id : NumberLists::Values(StoredSettings::Text(SAVEKEY_NOTIFICATION_CACHE_IDS)))
        device.Cancel(id);
    StoredSettings::Delete(SAVEKEY_NOTIFICATION_CACHE_IDS);
    StoredSettings::Save(); // At the end of the frame, so with what Register() adds.
}
