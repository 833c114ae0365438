// The client's one connection to a server. It hands on what has arrived at the beginning of every frame.
#pragma once

#include "engine/core/world.h"
#include "net/client/session.h"
#include "net/transport/technology_tcp.h"

namespace KESTOVA::Network {

class CNetworkManager final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Input;

    // That of the running world.
    static CNetworkManager& Instance();

    // Begins to connect. The new connection serves nobody before it is handed to Use(), and is closed if it never is.
    FrameConnectionPtr Connect(const IPEndPoint& peer);

    // From now on the client speaks over this connection; the one before is closed.
    void Use(FrameConnectionPtr connection);

    // What has arrived before is still handed on.
    void Disconnect();

    // Whether the frame is on its way.
    bool Send(std::string frame);

    // Also while frames of a connection that the server has closed are still to be handed on.
    bool isConnected() const;

    std::string getLocalIP() const; // Empty without a connection.

    WLClient::Session Session;

    void Frame() override;

private:
    bool HandOnFrame();

    std::unique_ptr<Technology::CTechnologyTCP> m_Technology; // Made when it is first needed.
    FrameConnectionPtr m_Current;
    std::vector<FrameConnectionPtr> m_Left; // Closed by the client, the oldest first.
};

} // namespace KESTOVA::Network

using KESTOVA::Network::CNetworkManager;
