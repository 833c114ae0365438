// Callbacks by which the lobby and the cards open features of higher layers. Each feature sets its own at start-up:
//
//   FILL_LINK(LobbyLinks::ShowMailWindow, [] { UILobby::Instance->DoWork(ShowWindow("MAIL_WINDOW")); });
#pragma once

#include "app/training_data.h"
#include "coreobjects/records/small_tables.h"
#include "kit/link.h"
#include "net/protocol/messages/matches.h"

namespace LobbyLinks {

void ShowComingSoon();

// Until they are set, these show "Coming soon".
inline void (*OpenStall)(CoreObjects::EResourcesType currency) = [](auto) { ShowComingSoon(); };
inline void (*ShowUserInfoWindow)(std::int64_t account) = [](auto) { ShowComingSoon(); };
inline void (*ShowMailWindow)() = ShowComingSoon;
inline void (*ShowNews)() = ShowComingSoon;
inline void (*Match)(WLClient::MatchType type) = [](auto) { ShowComingSoon(); };
inline void (*Exersise)(TrainingData training) = [](auto) { ShowComingSoon(); };
inline void (*ShowArenaInfo)() = ShowComingSoon;
inline void (*ShowCampaignAt)(std::int64_t mission) = [](auto) { ShowComingSoon(); };     // Scrolled to that stage.
inline void (*ShowCampaignBattle)(std::int64_t mission) = [](auto) { ShowComingSoon(); }; // The stage's battle screen.

inline void (*ShowAccountUpgradeUI)(float delay) = [](float) {}; // If the level has changed.
inline bool (*HasCameraPermission)() = [] { return false; };

} // namespace LobbyLinks
