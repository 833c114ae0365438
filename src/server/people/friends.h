// Friendships, which are mutual. Players become friends by an invitation link.
//
// Anybody can make accounts and name somebody as their inviter. So a newcomer takes up no place among the inviter's
// friends, and stands behind them, until he has won something.
#pragma once

#include "net/protocol/messages/friends.h"

class ServerPlayer;

bool AreFriends(const ServerPlayer& one, const ServerPlayer& other);
bool HasRoomForFriend(const ServerPlayer& player);
void MakeFriends(ServerPlayer& newcomer, ServerPlayer& inviter, WLClient::FriendsQueryFilter method);
void EndNewcomersTime(const ServerPlayer& newcomer, std::int64_t inviter);
void EndFriendship(const ServerPlayer& one, const ServerPlayer& other);
