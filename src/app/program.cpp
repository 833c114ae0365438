#include "app/program.h"

#include "app/analytics/attribution.h"
#include "app/analytics/request_events.h"
#include "app/badges/wl_notification.h"
#include "app/notifications/push_messaging.h"
#include "app/notifications/wl_notification_service.h"
#include "app/start/ks_social_auth.h"
#include "app/start/ks_social_network_starter.h"
#include "app/wl_client_assistant.h"
#include "app/wl_module_manager.h"
#include "datacenters/data_center.h"
#include "engine/core/world.h"
#include "kit/audio/audio_manager.h"
#include "kit/coroutines.h"
#include "kit/ks_event_manager.h"
#include "kit/wl_localization.h"
#include "net/client/connection.h"
#include "net/client/login.h"

using KESTOVA::Coroutines::CoroutineManager;

void Program::Main()
{
    DataCenter::Outside = {.Account = [] { return WLClient::Account(); },
                           .GameConfigID = [] { return WLModuleManager::Settings().GameConfigID; },
                           .Text = [](std::int64_t id) { return WLLocalization::Get(id); },
                           .UtcSeconds = &Time::UtcSeconds};
    SceneObject& master = World::Current().Create("MASTER");
    master.Add<CoroutineManager>();
    master.Add<KSEventManager>();
    master.Add<AudioManager>();
    master.Add<KsSocialAuth>();
    master.Add<WLModuleManager>();
    master.Add<WLNotificationService>();
    master.Add<PushMessaging>();
    master.Add<KSSocialNetworkStarter>();
    KSAppsFlyer::Start();
    ReportRequestEvents(master);
    WLNotification::FollowRequests(master);
    WLClient::OnUserKicked().Add(master, [] { WLClient::Session::Start(WLClientAssistant::ShowUserKicked()); });
}
