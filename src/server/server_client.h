// One connection to the server, and who is behind it.
#pragma once

#include "net/protocol/message.h"
#include "net/transport/frame_connection.h"
#include "server/game_server.h"

class ServerClient
{
public:
    ServerClient(GameServer& server, FrameConnectionPtr connection) : Server(server), Connection(std::move(connection))
    {
    }
    ~ServerClient() { LogOut(); }

    GameServer& Server;
    const FrameConnectionPtr Connection;
    ServerPlayer* Player = nullptr; // None until the login.

    void LogIn(ServerPlayer& player);
    void LogOut();

    // Records in the message tell the client all that has changed about its player.
    template <class Message> void Send(Message message)
    {
        ForEachField(message, [this](auto& field) {
            if constexpr (std::is_same_v<std::remove_reference_t<decltype(field)>, MultiCoreObjectSync>)
                if (Player) {
                    Player->AddUpdates(field);
                    SendAhead(field);
                }
        });
        Connection->Send(PackFrame(message, Server.Records));
    }

private:
    // A rich player has more records than a message can hold: all but the last go out in messages of their own.
    void SendAhead(MultiCoreObjectSync& updates);
};
