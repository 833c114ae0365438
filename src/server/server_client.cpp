#include "server/server_client.h"

#include "net/protocol/messages/connection.h"
#include "net/protocol/messages/login.h"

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

void ServerClient::SendAhead(MultiCoreObjectSync& updates)
{
    constexpr std::ptrdiff_t most = 200;
    auto& records = updates.UpdateList;
    while (std::ssize(records) > most) {
        WLClient::NetGetPlayerUpdateInfoAck part{};
        const auto end = records.begin() + most;
        std::move(records.begin(), end, std::back_inserter(part.records.UpdateList));
        records.erase(records.begin(), end);
        Connection->Send(PackFrame(part, Server.Records));
    }
}
