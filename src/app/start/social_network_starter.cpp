#include "app/start/social_network_starter.h"

#include "app/module_manager.h"
#include "base/log.h"

#include <utility>

Routine KSSocialNetworkStarter::CoStart()
{
    co_await Seconds(3);
    if (!Sdk || std::exchange(Initialized, true))
        co_return;
    Log::Info("Starting the social network's SDK");
    Sdk->Initialize([] {
        Log::Info("The social network's SDK has started");
        Sdk->AutoLogAppEvents(WLModuleManager::Settings().AutoLogAppEvents);
        Sdk->FetchDeferredAppLinkData();
    });
}
