// Friendships, which are mutual. Players become friends by an invitation link.
#pragma once

#include "net/protocol/messages/friends.h"

class ServerPlayer;

bool AreFriends(const ServerPlayer& one, const ServerPlayer& other);
bool HasRoomForFriend(const ServerPlayer& player);
void MakeFriends(ServerPlayer& one, ServerPlayer& other, WLClient::FriendsQueryFilter method);
void EndFriendship(const ServerPlayer& one, const ServerPlayer& other);
