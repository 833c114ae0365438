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
    CoreObjects::Account& Account;  // Changes are persisted and sent to the client automatically.
    ServerClient* Client = nullptr; // Null: not logged in.

    std::int64_t ID() const { return Account.SerialNumber(); }

    // Calls ServerClient::Send() if the player is logged in. Defined beside that function.
    template <class Message> void Send(Message message);

    // Records that players share, such as the player's guild, are sent only between these two calls: at first in full,
    // then every change. Both take effect after the commit. A logout unsubscribes, so subscribe again in ON_LOGIN.
    void Subscribe(const CoreObject& record);
    void Unsubscribe(const CoreObject& record);
};
