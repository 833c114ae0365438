// One player, online or not.
#pragma once

#include "coreobjects/records/player/account.h"

class GameServer;
class ServerClient;

class ServerPlayer
{
public:
    ServerPlayer(GameServer& server, CoreObjects::Account& account) : Server(server), Account(account) {}
    ServerPlayer(const ServerPlayer&) = delete;

    GameServer& Server;
    CoreObjects::Account& Account;  // Whoever changes it needs nothing else: the database and the client follow.
    ServerClient* Client = nullptr; // None: not logged in.

    std::int64_t ID() const { return Account.SerialNumber(); }

    // ServerClient::Send(), beside which it is defined, if the player is logged in.
    template <class Message> void Send(Message message);
};
