// Callbacks by which the social features open each other's windows (kit/link.h), and what they add to a profile.
#pragma once

#include "coreobjects/records/player/views.h"
#include "lobby/lobby_links.h"

namespace SocialLinks {

inline void (*ShowGuildActivityWindow)(std::int64_t guild) = [](auto) {};

} // namespace SocialLinks

// A component below the profile window, which gets the player that is shown.
struct IProfilePart
{
    virtual ~IProfilePart() = default;
    virtual void Assign(const CoreObjects::PlayerView& view) = 0;
};
