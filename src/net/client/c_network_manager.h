// The client's one connection to a server. It dispatches received frames at the start of every frame.
#pragma once

#include "engine/core/world.h"
#include "net/client/session.h"
#include "net/transport/technology_tcp.h"

namespace KESTOVA::Network {

class CNetworkManager final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Input;

    // The current world's instance.
    static CNetworkManager& Instance();

    // Starts to connect. The new connection is unused until it is passed to Use(), and is closed if it never is.
    FrameConnectionPtr Connect(const IPEndPoint& peer);

    // Makes this the current connection and closes the previous one.
    void Use(FrameConnectionPtr connection);

    // Frames already received are still dispatched.
    void Disconnect();

    // Whether the frame was queued.
    bool Send(std::string frame);

    // Stays true while frames of a connection that the server has closed are still to be dispatched.
    bool isConnected() const;

    std::string getLocalIP() const; // Empty without a connection.

    WLClient::Session Session;

    void Frame() override;

private:
    bool DispatchFrame();

    std::unique_ptr<Technology::CTechnologyTCP> m_Technology; // Created lazily.
    FrameConnectionPtr m_Current;
    std::vector<FrameConnectionPtr> m_Left; // Closed by the client, the oldest first.
};

} // namespace KESTOVA::Network

using KESTOVA::Network::CNetworkManager;
