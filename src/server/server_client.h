// One connection to the server, and its logged-in player.
#pragma once

#include "net/protocol/message.h"
#include "net/transport/frame_connection.h"
#include "server/game_server.h"
#include "server/rate_limit.h"
#include "server/record_updates.h"

// How a connection has authenticated: the account's login code, or only the token of one match.
enum class Access
{
    Lobby,
    Match
};

class ServerClient
{
public:
    ServerClient(GameServer& server, FrameConnectionPtr connection)
        : Server(server), Connection(std::move(connection)), Updates(server.Records, server.Readers)
    {
    }
    ~ServerClient() { LogOut(); }

    GameServer& Server;
    const FrameConnectionPtr Connection;
    ServerPlayer* Player = nullptr;           // Null until the login.
    std::int32_t MatchID = 0;                 // Not 0: it has checked in to that match and may do nothing else.
    std::int64_t RequestNumber = 0;           // Of the request being served: see repeated_requests.h.
    std::vector<std::string>* Sent = nullptr; // Collects what it is sent.
    RecordUpdates Updates;
    int AccountsMade = 0;
    RateLimit Requests;

    // Logs out the player's other connection. Not undone by a rollback: call it after the commit, or last.
    void LogIn(ServerPlayer& player, std::int32_t matchID = 0);
    void LogOut();
    void Kick(); // Logs out, and tells the device so.

    // Sends what others have changed, unless an answer has brought it already.
    void SendChanges();

    // The player, after the daily reset if one is due. Throws Refusal when the connection lacks that access.
    ServerPlayer& Authorize(Access needed);

    // Sent once the transaction has committed. The message's records carry the player's pending delta. Throws
    // std::length_error when the rest of the message is too long for a frame.
    template <class Message> void Send(Message message)
    {
        std::string frame = PackFrame(message, Server.Records);
        if (Sent)
            Sent->push_back(frame);
        Server.Transactions.AfterCommit([this, message = std::move(message), frame = std::move(frame)]() mutable {
            try {
                ForEachField(message, [&](auto& field) {
                    if constexpr (std::is_same_v<std::remove_reference_t<decltype(field)>, MultiCoreObjectSync>) {
                        AddUpdates(field, frame.size());
                        frame = PackFrame(message, Server.Records);
                    }
                });
                Connection->Send(std::move(frame));
            } catch (const std::length_error&) {
                if constexpr (requires { message.errorCode = WLClient::ErrorCode::ERROR_INTERNAL_FATAL; }) {
                    Message failure{};
                    failure.errorCode = WLClient::ErrorCode::ERROR_INTERNAL_FATAL;
                    Connection->Send(PackFrame(failure, Server.Records));
                } else {
                    Connection->Close(); // Not answering would look like a slow server.
                }
                throw; // To the log.
            }
        });
    }

private:
    void AddUpdates(MultiCoreObjectSync& records, std::size_t frameSize);

    double m_NextChanges = 0;
};

template <class Message> void ServerPlayer::Send(Message message)
{
    if (Client)
        Client->Send(std::move(message));
}
