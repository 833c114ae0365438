// Callbacks by which the lobby and the cards open features of higher layers. Each feature sets its own at start-up:
//
//   FILL_LINK(LobbyLinks::ShowMailWindow, [] { UILobby::Instance->DoWork(ShowWindow("MAIL_WINDOW")); });
#pragma once

#include "app/training_data.h"
#include "coreobjects/records/small_tables.h"
#include "kit/link.h"
#include "net/protocol/messages/matches.h"

namespace LobbyLinks {

inline void (*OpenStall)(CoreObjects::EResourcesType currency) = [](auto) {};
inline void (*ShowUserInfoWindow)(std::int64_t account) = [](auto) {};
inline void (*ShowMailWindow)() = [] {};
inline void (*ShowNews)() = [] {};
inline void (*Match)(WLClient::MatchType type) = [](auto) {};
inline void (*Exersise)(TrainingData training) = [](auto) {};
inline void (*ShowArenaInfo)() = [] {};
inline void (*ShowCampaignAt)(std::int64_t mission) = [](auto) {};     // Scrolled to that stage.
inline void (*ShowCampaignBattle)(std::int64_t mission) = [](auto) {}; // The stage's battle screen.

inline Routine (*ShowAccountUpgradeUI)(float delay) = [](float) -> Routine { co_return; }; // If the level has risen.
inline bool (*HasCameraPermission)() = [] { return false; };

} // namespace LobbyLinks
