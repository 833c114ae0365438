// Push messages: gets the device's registration token, which the login sends to the server.
#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"

#include <functional>
#include <memory>
#include <string>

// The platform's implementation; a desktop has none. It calls back on the main thread.
struct PushService
{
    virtual ~PushService() = default;

    // The status is empty when everything that the service needs is there.
    virtual void CheckDependencies(std::function<void(std::string status)> done) = 0;

    Event<std::string> TokenReceived;
    Event<std::string> MessageReceived; // The sender.
};

class PushMessaging final : public Component
{
public:
    static inline std::shared_ptr<PushService> Service;

    void OnCreate() override;

private:
    void Subscribe();
};
