// The address of a server, from the settings or a server message.
#pragma once

#include "net/protocol/codec.h"
#include "net/protocol/error_code.h"

namespace WLClient {

// The type of server that the client is connected to.
enum class ConnectionStatus
{
    INITIAL = 0, // Never connected.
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
    std::string Token = {}; // The match's access token.
    std::int64_t MatchID = 0;
    WLClient::ErrorCode ResponseCode = WLClient::ErrorCode::SUCCEED;
    WLClient::ConnectionStatus Status = WLClient::ConnectionStatus::INITIAL; // Client-side only, never sent.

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
