#include "net/client/c_network_manager.h"

#include "base/format.h"
#include "base/log.h"
#include "net/client/receive.h"

namespace {

const RegisterSystem<CNetworkManager> registered;

} // namespace

namespace KESTOVA::Network {

CNetworkManager& CNetworkManager::Instance() { return World::Current().Get<CNetworkManager>(); }

Technology::CTechnologyTCP& CNetworkManager::Technology()
{
    if (!m_Technology)
        m_Technology = std::make_unique<Technology::CTechnologyTCP>();
    return *m_Technology;
}

void CNetworkManager::Connect(const IPEndPoint& peer, std::function<void(bool connected)> done)
{
    if (const auto replaced = std::exchange(m_ConnectDone, std::move(done)))
        replaced(false);
    m_Connecting = Technology().Connect(peer);
}

void CNetworkManager::Disconnect()
{
    if (m_Current)
        m_Current->Close();
    m_Current = nullptr;
}

bool CNetworkManager::Send(std::string frame)
{
    if (!m_Current || m_Current->Current() != FrameConnection::State::Open) {
        Log::Warning("[CTechnologyBase] failed to send, no socket connected");
        return false;
    }
    m_Current->Send(std::move(frame));
    return true;
}

bool CNetworkManager::isConnected() const
{
    return m_Current && (m_Current->Current() == FrameConnection::State::Open || m_Current->HasFrames());
}

std::string CNetworkManager::getLocalIP() const { return m_Current ? m_Current->Local().Address : std::string(); }

void CNetworkManager::Frame()
{
    if (m_Connecting && m_Connecting->Current() != FrameConnection::State::Connecting) {
        const bool connected = m_Connecting->Current() == FrameConnection::State::Open;
        if (connected)
            m_Current = std::move(m_Connecting);
        m_Connecting = nullptr;
        std::exchange(m_ConnectDone, nullptr)(connected);
    }
    for (int left = PacketNum; left > 0; --left) {
        const FrameConnectionPtr from = m_Current; // A receiver may disconnect.
        const std::optional<std::string> frame = from ? from->Take() : std::nullopt;
        if (!frame)
            break;
        if (!WLClient::ReceiveFrame(*frame))
            from->Close();
    }
}

} // namespace KESTOVA::Network

WLClient::Session& WLClient::Session::Current() { return CNetworkManager::Instance().Session; }

std::shared_ptr<RoutineTask> WLClient::Session::Start(Routine routine)
{
    const auto task = std::make_shared<RoutineTask>(std::move(routine));
    World::Current().Tasks().Start(task);
    return task;
}
