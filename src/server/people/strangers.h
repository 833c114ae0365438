// Whom a player or a guild doesn't know yet.
//
// Anybody can make as many accounts as he likes, so a limit for each sender stops nobody. What reaches a player is
// limited by who receives it: each friend whom he has welcomed counts for himself. All guild mates of some days
// together count as one sender, and all strangers as another.
//
//   RateLimit& windows = limits[{invited.ID(), SenderTo(invited, inviter)}];
#pragma once

#include "server/server_player.h"

constexpr std::int64_t AllStrangers = 0;

// Whom to count for what the sender does to the receiver: his id, that of their guild, or AllStrangers.
std::int64_t SenderTo(const ServerPlayer& receiver, const ServerPlayer& sender);
// The same for what a member does to the whole guild. Its leader is no stranger to it.
std::int64_t SenderTo(const CoreObjects::Guild& guild, const ServerPlayer& sender);

// Whether it is long enough to know somebody, or for an account to be worth something.
bool IsLongAgo(const GameServer& server, std::int64_t date);
