#include "net/transport/memory_network.h"

#include <deque>
#include <stdexcept>

namespace {

MemoryNetwork* s_MemoryNetwork = nullptr;

struct MemoryLink
{
    struct Frame
    {
        std::string Bytes;
        double Arrival;
    };
    const std::uint16_t Port;
    std::deque<Frame> ToServer, ToClient;
    bool Open = true;
};

class MemoryConnection final : public FrameConnection
{
public:
    MemoryConnection(std::shared_ptr<MemoryLink> link, bool isClient) : m_Link(std::move(link)), m_IsClient(isClient) {}
    ~MemoryConnection() override { Close(); }

    State Current() const override { return m_Link->Open ? State::Open : State::Closed; }
    void Send(std::string frame) override
    {
        using Fate = MemoryNetwork::Fate;
        if (!m_Link->Open)
            return;
        frame.erase(0, sizeof(std::uint16_t));
        const bool intercepted = m_IsClient && s_MemoryNetwork && s_MemoryNetwork->Intercept;
        const Fate fate = intercepted ? s_MemoryNetwork->Intercept(frame) : Fate::Deliver;
        if (fate != Fate::DropAndCut)
            (m_IsClient ? m_Link->ToServer : m_Link->ToClient).push_back({std::move(frame), Arrival()});
        if (fate != Fate::Deliver)
            Close();
    }
    std::optional<std::string> Take() override
    {
        if (!HasFrames())
            return std::nullopt;
        std::string frame = std::move(Inbox().front().Bytes);
        Inbox().pop_front();
        return frame;
    }
    bool HasFrames() const override
    {
        if (Inbox().empty())
            return false;
        const MemoryNetwork::Delay* const delay = Delay();
        return !m_IsClient || !delay || Inbox().front().Arrival <= delay->Now();
    }
    void Close() override { m_Link->Open = false; }
    IPEndPoint Local() const override { return m_Link->Open ? IPEndPoint{"127.0.0.1", 0} : IPEndPoint(); }

private:
    std::deque<MemoryLink::Frame>& Inbox() const { return m_IsClient ? m_Link->ToClient : m_Link->ToServer; }
    const MemoryNetwork::Delay* Delay() const
    {
        if (!s_MemoryNetwork)
            return nullptr;
        const auto found = s_MemoryNetwork->Delays.find(m_Link->Port);
        return found != s_MemoryNetwork->Delays.end() ? &found->second : nullptr;
    }
    double Arrival() const
    {
        const MemoryNetwork::Delay* const delay = Delay();
        return delay ? delay->Now() + delay->Seconds : 0;
    }

    const std::shared_ptr<MemoryLink> m_Link;
    const bool m_IsClient;
};

} // namespace

class MemoryNetwork::Listener final : public FrameListener
{
public:
    explicit Listener(std::uint16_t port) : m_Port(port) {}

    std::uint16_t Port() const override { return m_Port; }
    FrameConnectionPtr Accept() override
    {
        if (Backlog.empty())
            return nullptr;
        FrameConnectionPtr connection = std::move(Backlog.front());
        Backlog.pop_front();
        return connection;
    }

    std::deque<FrameConnectionPtr> Backlog;

private:
    const std::uint16_t m_Port;
};

MemoryNetwork::MemoryNetwork()
{
    if (s_MemoryNetwork)
        throw std::logic_error("there is a memory network already");
    s_MemoryNetwork = this;
}

MemoryNetwork::~MemoryNetwork() { s_MemoryNetwork = nullptr; }

MemoryNetwork* MemoryNetwork::Current() { return s_MemoryNetwork; }

FrameConnectionPtr MemoryNetwork::Connect(const IPEndPoint& peer)
{
    const auto link = std::make_shared<MemoryLink>(MemoryLink{.Port = peer.Port, .ToServer = {}, .ToClient = {}});
    if (const auto listener = m_Listeners[peer.Port].lock())
        listener->Backlog.push_back(std::make_shared<MemoryConnection>(link, false));
    else
        link->Open = false;
    return std::make_shared<MemoryConnection>(link, true);
}

std::shared_ptr<FrameListener> MemoryNetwork::Listen(const IPEndPoint& address)
{
    const std::uint16_t port = address.Port != 0 ? address.Port : ++m_LastPort;
    if (!m_Listeners[port].expired())
        throw std::runtime_error("port " + std::to_string(port) + " is taken");
    const auto listener = std::make_shared<Listener>(port);
    m_Listeners[port] = listener;
    return listener;
}
