// The I/O thread that all connections of a client or server share.
#pragma once

#include "net/transport/frame_connection.h"

#include <chrono>
#include <future>

class IoThread;

namespace KESTOVA::Network::Technology {

class CTechnologyTCP
{
public:
    // A peer that reads nothing for this long is disconnected.
    explicit CTechnologyTCP(std::chrono::milliseconds idleTimeout = std::chrono::seconds(10));
    ~CTechnologyTCP(); // Closes all connections. They and the listeners may outlive it.
    CTechnologyTCP(const CTechnologyTCP&) = delete;
    CTechnologyTCP& operator=(const CTechnologyTCP&) = delete;

    // The host's first IPv6 address, or else its first IPv4 address; nullopt when it has no address at all.
    // Asynchronous.
    static std::future<std::optional<IPEndPoint>> LookUp(const std::string& host, std::uint16_t port);

    // Starts an asynchronous connect; poll the connection for the result.
    FrameConnectionPtr Connect(const IPEndPoint& peer);

    // Listens on the address; port 0 is any free one. Throws when the port is taken.
    std::shared_ptr<FrameListener> Listen(const IPEndPoint& address);

    // Blocks until a connection, a frame or a close has arrived since the last call, or until the timeout.
    void Wait(double seconds);

private:
    const std::shared_ptr<IoThread> m_Io;
};

} // namespace KESTOVA::Network::Technology
