// Starts the social network's SDK a little after the game, once for the whole run.
#pragma once

#include "engine/core/component.h"

#include <functional>
#include <memory>

// The platform's implementation. A desktop has none.
struct SocialNetworkSdk
{
    virtual ~SocialNetworkSdk() = default;
    virtual void Initialize(std::function<void()> done) = 0;
    virtual void AutoLogAppEvents(bool on) = 0;
    virtual void FetchDeferredAppLinkData() = 0;
};

class KSSocialNetworkStarter final : public Component
{
public:
    static inline std::shared_ptr<SocialNetworkSdk> Sdk;
    static inline bool Initialized = false;

    void OnFirstFrame() override { StartTask(CoStart()); }

private:
    static Routine CoStart();
};
