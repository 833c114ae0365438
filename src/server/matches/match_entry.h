// The checks for every way of entering a match. They throw Refusal.
#pragma once

#include "datacenters/game_config.h"
#include "server/matches/match_players.h"
#include "server/requests.h"

// With different tables the client would desync.
inline void RefuseVersionMismatch(std::int32_t abVersion)
{
    RefuseUnless(abVersion == KSGameConfigDataCenter::GConfig().ABVersion(),
                 WLClient::ErrorCode::ERROR_ABVERSION_NOT_MATCHED);
}

inline void RefuseUnlessFreeToPlay(const ServerPlayer& player)
{
    RefuseUnless(!player.Server.Matches.FindFor(player), WLClient::ErrorCode::ERROR_MATCH_ALREADY_REGISTERED);
    RefuseUnless(HasCompleteDeck(player), WLClient::ErrorCode::ERROR_INVALID_PARAM);
}
