// Callbacks by which the social features open each other's windows (kit/link.h).
#pragma once

#include "lobby/lobby_links.h"

namespace SocialLinks {

inline void (*ShowGuildActivityWindow)(std::int64_t guild) = [](auto) { LobbyLinks::ShowComingSoon(); };

} // namespace SocialLinks
