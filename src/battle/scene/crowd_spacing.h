// Real-time units pass through each other in the simulation. On the screen they step aside, so that each can be seen.
#pragma once

#include "engine/core/scene_object.h"

#include <span>

struct CrowdMember
{
    Vec3 Place{0}; // In the simulation.
    float Radius = 0;
    bool IsFixed = false; // Buildings don't give way.
    Vec3 Offset{0};       // From the simulated position to the displayed one.
};

// One frame: overlapping members push each other apart, and each is pulled back to its simulated position.
void SpreadCrowd(std::span<CrowdMember* const> crowd, float seconds);
