#include "net/transport/technology_tcp.h"

#include "net/transport/memory_network.h"
#include "net/transport/tcp_connection.h"
#include "net/transport/tcp_listener.h"

#include <algorithm>

using asio::ip::tcp;

namespace {

std::optional<IPEndPoint> LookUpNow(const std::string& host, std::uint16_t port)
{
    asio::io_context context;
    std::error_code ignored;
    constexpr auto reachable = tcp::resolver::address_configured; // No IPv6 address where there is no IPv6 network.
    const auto addresses = tcp::resolver(context).resolve(host, std::to_string(port), reachable, ignored);
    auto found = std::ranges::find_if(addresses, [](const auto& at) { return at.endpoint().address().is_v6(); });
    if (found == addresses.end())
        found = addresses.begin();
    return found == addresses.end() ? std::nullopt : std::optional(ToEndPoint(found->endpoint()));
}

} // namespace

namespace KESTOVA::Network::Technology {

CTechnologyTCP::CTechnologyTCP(std::chrono::milliseconds idleTimeout) : m_Io(std::make_shared<IoThread>(idleTimeout)) {}

CTechnologyTCP::~CTechnologyTCP() { m_Io->End(); }

std::future<std::optional<IPEndPoint>> CTechnologyTCP::LookUp(const std::string& host, std::uint16_t port)
{
    std::promise<std::optional<IPEndPoint>> result;
    auto answer = result.get_future();
    std::error_code isName;
    asio::ip::make_address(host, isName);
    if (!isName)
        result.set_value(IPEndPoint{host, port});
    else // The resolver blocks and can't be cancelled, so its thread is detached.
        std::thread([=, result = std::move(result)]() mutable { result.set_value(LookUpNow(host, port)); }).detach();
    return answer;
}

FrameConnectionPtr CTechnologyTCP::Connect(const IPEndPoint& peer)
{
    MemoryNetwork* const memory = MemoryNetwork::Current();
    return memory ? memory->Connect(peer) : ConnectTcp(m_Io, peer);
}

std::shared_ptr<FrameListener> CTechnologyTCP::Listen(const IPEndPoint& address)
{
    MemoryNetwork* const memory = MemoryNetwork::Current();
    return memory ? memory->Listen(address) : ListenTcp(m_Io, address);
}

void CTechnologyTCP::Wait(double seconds)
{
    if (!MemoryNetwork::Current()) // On a memory network nothing can arrive while the only thread sleeps.
        m_Io->WaitForWake(seconds);
}

} // namespace KESTOVA::Network::Technology
