// An in-memory network, for a client and a server that share one thread. While one exists, CTechnologyTCP connects and
// listens on it instead of on sockets. Frames arrive the moment they are sent, so a run is repeatable and never waits.
#pragma once

#include "net/transport/frame_connection.h"

#include <functional>
#include <map>
#include <string_view>

class MemoryNetwork
{
public:
    MemoryNetwork();
    ~MemoryNetwork();
    MemoryNetwork(const MemoryNetwork&) = delete;
    MemoryNetwork& operator=(const MemoryNetwork&) = delete;

    static MemoryNetwork* Current(); // Null: real sockets are used.

    FrameConnectionPtr Connect(const IPEndPoint& peer); // Closed at once when nobody listens on the port.
    std::shared_ptr<FrameListener> Listen(const IPEndPoint& address);

    // Fault injection: sees every frame that a client sends, without its length, and decides its fate.
    enum class Fate
    {
        Deliver,
        DeliverAndCut, // The server gets it, but the connection drops before the answer.
        DropAndCut
    };
    std::function<Fate(std::string_view frame)> Intercept;

    // Slow answers: what a server sends from this port arrives that many seconds later, by the given clock.
    struct Delay
    {
        std::function<double()> Now;
        double Seconds;
    };
    std::map<std::uint16_t, Delay> Delays;

private:
    class Listener;
    std::map<std::uint16_t, std::weak_ptr<Listener>> m_Listeners;
    std::uint16_t m_LastPort = 0;
};
