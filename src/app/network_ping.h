// Keep-alive for modules that use the lobby server: pings it periodically, and immediately when the
// connection has dropped, and reconnects.
#pragma once

#include "engine/core/component.h"

class KSNetworkPing final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Duration", &KSNetworkPing::pingDurationSecs); }

    void OnCreate() override;
    void OnFirstFrame() override { StartTask(CoPing()); }

private:
    Routine CoPing();

    int pingDurationSecs = 60; // The ping interval.
};
