// Friendships. Players become friends by an invitation link.
//
// Anybody can make accounts and name somebody as their inviter, which he hasn't agreed to. So a newcomer takes up no
// place among the inviter's friends, and stands behind them, until the inviter himself turns to him.
#pragma once

#include "net/protocol/messages/friends.h"

class ServerPlayer;

// Whether the player's list has the other one.
bool HasFriend(const ServerPlayer& player, const ServerPlayer& other);
// Whether the player has agreed to it: time alone makes no friend of a newcomer.
bool HasWelcomed(const ServerPlayer& player, const ServerPlayer& other);
bool HasRoomForFriend(const ServerPlayer& player);

// Returns whether the inviter's list has room for another newcomer today. Otherwise only the newcomer's has the other.
bool MakeFriends(const ServerPlayer& newcomer, const ServerPlayer& inviter, WLClient::FriendsQueryFilter method);
// The player has invited this one to play, accepted his invitation, or collected the reward for him alone.
void Welcome(const ServerPlayer& player, const ServerPlayer& newcomer);
void EndFriendship(const ServerPlayer& one, const ServerPlayer& other);
