// Schedules the reminders when the game loses the focus or ends, and cancels them when it is in front.
#pragma once

#include "app/notifications/local_notifications.h"
#include "kit/iks_singleton.h"

class WLNotificationService final : public IKSSingleton<WLNotificationService>
{
public:
    // On after the login. While it is off, what an earlier run has scheduled stays.
    void Switch(bool on);
    bool IsOn() const { return m_IsOn; }

    const LocalNotifications& Device() const { return m_Device; }

    void OnDisable() override;

private:
    void Init() override;
    void Register();

    LocalNotifications m_Device;
    bool m_IsOn = false;
};
