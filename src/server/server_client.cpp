#include "server/server_client.h"

#include "net/protocol/messages/connection.h"

void ServerClient::LogIn(ServerPlayer& player)
{
    if (player.Client && player.Client != this) {
        player.Client->Send(WLClient::NetUserKickAck{});
        player.Client->LogOut();
    }
    LogOut();
    Player = &player;
    player.Client = this;
    player.Account.Status(CoreObjects::EAccountStatus::Online);
    player.ForgetUpdates(); // The last ones may not have arrived.
}

void ServerClient::LogOut()
{
    if (!Player)
        return;
    Server.Matches.Leave(*Player);
    Player->Account.Status(CoreObjects::EAccountStatus::Offline);
    Player->Client = nullptr;
    Player = nullptr;
}
