// Callbacks by which the map opens features of higher layers. Each sets its own hook once, at start-up:
//
//   FILL_MAP_HOOK(ShowEngageUI, [](Ref<MapAlien> alien) { UILobby::Instance->DoWork(...); });
//
// While a hook is unset, the player sees "Coming soon". A window that a zoom has led to calls KSZoomIn::Instance->Out()
// when it closes; if no window opens, the camera flies back by itself.
#pragma once

#include "base/unique_name.h"
#include "engine/core/ref.h"
#include "geo/place.h"
#include "lobby/lobby_links.h"

#include <memory>

class MapAlien;

namespace MapHooks {

// The camera has zoomed onto an alien. To engage it: KSGameWorld::EnterCaptureBattle().
inline void (*ShowEngageUI)(Ref<MapAlien> alien) = [](auto) { LobbyLinks::ShowComingSoon(); };

// The camera has zoomed onto a branch; a locked one was tapped.
inline void (*ShowBranchUI)(std::shared_ptr<CPlace> place) = [](auto) { LobbyLinks::ShowComingSoon(); };
inline void (*ShowBranchLockUI)(float delaySeconds) = [](auto) { LobbyLinks::ShowComingSoon(); };

} // namespace MapHooks

#define FILL_MAP_HOOK(HOOK, ...) static const bool UNIQUE_NAME(s_MapHook) = (MapHooks::HOOK = __VA_ARGS__, true)
