// The client's one connection to a server. It hands on what has arrived at the beginning of every frame.
#pragma once

#include "engine/core/world.h"
#include "net/client/session.h"
#include "net/transport/technology_tcp.h"

#include <functional>
#include <optional>

namespace KESTOVA::Network {

class CNetworkManager final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Input;

    // That of the running world.
    static CNetworkManager& Instance();

    // Called once, at the beginning of a later frame: whether the connection is there. It replaces the one before.
    void Connect(const IPEndPoint& peer, std::function<void(bool connected)> done);
    void Disconnect();

    // Whether the frame is on its way.
    bool Send(std::string frame);

    // Also while frames of a connection that has ended are still to be handed on.
    bool isConnected() const;

    std::string getLocalIP() const; // Empty without a connection.

    KESTOVA::Network::Technology::CTechnologyTCP& Technology();

    WLClient::Session Session;

    // How many frames are handed on in one frame of the picture.
    int PacketNum = 1000;

    void Frame() override;

private:
    std::unique_ptr<KESTOVA::Network::Technology::CTechnologyTCP> m_Technology; // Made when it is first needed.
    FrameConnectionPtr m_Connecting;
    std::function<void(bool)> m_ConnectDone;
    FrameConnectionPtr m_Current;
};

} // namespace KESTOVA::Network

using KESTOVA::Network::CNetworkManager;
