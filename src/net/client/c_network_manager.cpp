#include "net/client/c_network_manager.h"

#include "base/log.h"
#include "net/client/receive.h"

namespace {

REGISTER_SYSTEM(CNetworkManager);

} // namespace

namespace KESTOVA::Network {

CNetworkManager& CNetworkManager::Instance() { return World::Current().Get<CNetworkManager>(); }

FrameConnectionPtr CNetworkManager::Connect(const IPEndPoint& peer)
{
    if (!m_Technology)
        m_Technology = std::make_unique<Technology::CTechnologyTCP>();
    return m_Technology->Connect(peer);
}

void CNetworkManager::Use(FrameConnectionPtr connection)
{
    Disconnect();
    m_Current = std::move(connection);
}

void CNetworkManager::Disconnect()
{
    if (!m_Current)
        return;
    m_Current->Close();
    m_Left.push_back(std::exchange(m_Current, nullptr));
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

bool CNetworkManager::isConnected() const { return m_Current && m_Current->Alive(); }

std::string CNetworkManager::getLocalIP() const { return m_Current ? m_Current->Local().Address : std::string(); }

void CNetworkManager::Frame()
{
    constexpr int maxFrames = 1000; // Caps the work of a frame during a flood.
    for (int left = maxFrames; left > 0 && DispatchFrame(); --left) {
    }
}

bool CNetworkManager::DispatchFrame()
{
    std::erase_if(m_Left, [](const auto& connection) { return !connection->HasFrames(); });
    const FrameConnectionPtr from = m_Left.empty() ? m_Current : m_Left.front(); // A receiver may disconnect.
    const std::optional<std::string> frame = from ? from->Take() : std::nullopt;
    if (!frame)
        return false;
    if (!WLClient::ReceiveFrame(*frame)) { // The stream is unusable after that.
        std::erase(m_Left, from);
        if (m_Current == from)
            m_Current = nullptr;
    }
    return true;
}

} // namespace KESTOVA::Network

WLClient::Session& WLClient::Session::Current() { return CNetworkManager::Instance().Session; }

std::shared_ptr<RoutineTask> WLClient::Session::Start(Routine routine, RoutineTask::KeepWorking keepWorking)
{
    const auto task = std::make_shared<RoutineTask>(std::move(routine), std::move(keepWorking));
    World::Current().Tasks().Start(task);
    return task;
}
