// What players see of each other: profiles, friends, and who they are to one another. This file makes the view records;
// they hold public fields only.
#pragma once

#include "net/protocol/messages/friends.h"
#include "net/protocol/messages/leaderboards.h"
#include "net/protocol/messages/recommendations.h"
#include "server/server_player.h"

WLClient::KSPlayerView MakePlayerView(const ServerPlayer& player);
WLClient::KSFriendListView MakeFriendView(const ServerPlayer& player);

// The icon of its row.
enum class RecommendKind
{
    Invited,  // The viewer has invited the player.
    InvitedBy // The player has invited the viewer.
};
WLClient::KSRecommendView MakeRecommendView(const ServerPlayer& player, RecommendKind kind);

// A player's row on a board that ranks by these trophies.
WLClient::KSLeaderboardInfo::SLeaderboardInfo MakeBoardEntry(const ServerPlayer& player, int trophies);

void FillGuild(WLClient::KSLeaderboardInfo::SLeaderboardInfo& entry, const CoreObjects::Guild& guild);
