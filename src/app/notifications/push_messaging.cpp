#include "app/notifications/push_messaging.h"

#include "base/log.h"
#include "net/client/login.h"

#include <utility>

static void OnTokenReceived(std::string token)
{
    Log::Info("Received Registration Token"); // Not the token itself: it lets anyone address this device.
    WLClient::NotificationToken() = std::move(token);
}

static void OnMessageReceived(const std::string& sender) { Log::Info("Received a new message from: " + sender); }

void PushMessaging::OnCreate()
{
    if (!Service)
        return;
    Service->CheckDependencies([self = Ref(this)](const std::string& status) {
        if (!status.empty())
            Log::Error("The push service's dependencies could not be resolved: " + status);
        else if (self)
            self->Subscribe();
    });
}

void PushMessaging::Subscribe()
{
    Service->TokenReceived.Add(*this, OnTokenReceived);
    Service->MessageReceived.Add(*this, OnMessageReceived);
}
