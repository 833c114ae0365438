#include "app/program.h"

#include "app/analytics/attribution.h"
#include "app/analytics/request_events.h"
#include "app/badges/badge_counts.h"
#include "app/login_helpers.h"
#include "app/module_manager.h"
#include "app/notifications/notification_service.h"
#include "app/notifications/push_messaging.h"
#include "app/start/games_sign_in.h"
#include "app/start/social_network_starter.h"
#include "app/web/invitation_links.h"
#include "datacenters/data_center.h"
#include "engine/core/world.h"
#include "kit/audio/audio_manager.h"
#include "kit/coroutines.h"
#include "kit/event_bus.h"
#include "kit/localization.h"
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
    master.Add<KSDynamicLinksHandler>();
    KSAppsFlyer::Start();
    ReportRequestEvents(master);
    WLNotification::FollowRequests(master);
    WLClient::OnUserKicked().Add(master, [] { WLClient::Session::Start(WLClientAssistant::ShowUserKicked()); });
}
