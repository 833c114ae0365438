// The address of a server, as the settings and the server's messages tell it.
#pragma once

#include "net/protocol/codec.h"
#include "net/protocol/error_code.h"

namespace WLClient {

// What the client's one connection is for.
enum class ConnectionStatus
{
    INITIAL = 0, // There was none yet.
    LOGIN = 1,
    LOBBY = 2,
    BATTLE = 3,
    AIBOT = 4,
    MATCHVALIDATOR = 5,
    DISCONNECT = 6
};

} // namespace WLClient

struct WLNetGameServerInfo
{
    std::string Host = {};
    std::int32_t Port = 0;
    std::string Token = {}; // Lets the player into the match.
    std::int64_t MatchID = 0;
    WLClient::ErrorCode ResponseCode = WLClient::ErrorCode::SUCCEED;
    WLClient::ConnectionStatus Status = WLClient::ConnectionStatus::INITIAL; // The client's own, never sent.

    static WLNetGameServerInfo Unpack(MessageReader& reader)
    {
        return {reader.Read<std::string>(),  reader.Read<std::int32_t>(),        reader.Read<std::string>(),
                reader.Read<std::int64_t>(), reader.Read<WLClient::ErrorCode>(), {}};
    }
    void Pack(MessageWriter& writer) const
    {
        writer.Write(Host);
        writer.Write(Port);
        writer.Write(Token);
        writer.Write(MatchID);
        writer.Write(ResponseCode);
    }
};
