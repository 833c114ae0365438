#include "app/notifications/notification_service.h"

#include "app/module_manager.h"
#include "app/notifications/reminder_scheduler.h"
#include "engine/core/clock.h"
#include "engine/core/input.h"
#include "kit/data_cache.h"
#include "net/client/login.h"

void WLNotificationService::Init()
{
    World::Current().Get<Input>().OnFocus.Add(*this, [this](bool inFront) {
        if (m_IsOn && inFront)
            KSNotification::Clear(m_Device);
        else if (m_IsOn)
            Register();
    });
    WLModuleManager::Instance->OnRestart.Add(*this, [this] { Switch(false); });
    KSDataCache::OnClear.Add(*this, [this] { KSNotification::Clear(m_Device); }); // They are another player's.
}

void WLNotificationService::Switch(bool on)
{
    m_IsOn = on;
    if (on)
        KSNotification::Clear(m_Device);
}

void WLNotificationService::OnDisable()
{
    if (std::exchange(m_IsOn, false))
        Register();
}

void WLNotificationService::Register()
{
    if (const CoreObjects::Account* const account = WLClient::Account())
        KSNotification::Register(m_Device, *account, Time::UtcSeconds());
}
