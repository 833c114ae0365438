// Callbacks by which the map opens features of higher layers. Each fills its own at start-up:
//
//   FILL_LINK(MapLinks::ShowEngageUI, [](Ref<MapAlien> alien) { UILobby::Instance->PostWork(...); });
//
// A window that a zoom has led to calls KSZoomIn::Instance->Out() when it closes; if no window opens, the camera flies
// back by itself.
#pragma once

#include "engine/core/ref.h"
#include "geo/place.h"
#include "lobby/lobby_links.h"

#include <memory>

class MapAlien;

namespace MapLinks {

// The camera has zoomed onto an alien. To engage it: KSGameWorld::EnterCaptureBattle().
inline void (*ShowEngageUI)(Ref<MapAlien> alien) = [](auto) {};

// The camera has zoomed onto a branch; a locked one was tapped.
inline void (*ShowBranchUI)(std::shared_ptr<CPlace> place) = [](auto) {};
inline void (*ShowBranchLockUI)(float delaySeconds) = [](auto) {};

} // namespace MapLinks
