// Stands on a module that speaks with the lobby. Asks now and then whether the link is still there, and has it restored
// when it isn't.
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

    int pingDurationSecs = 60; // From one ping to the next.
};
