#include "app/network_ping.h"

#include "app/login_helpers.h"
#include "engine/core/input.h"
#include "net/client/c_network_manager.h"
#include "net/client/connection.h"
#include "net/client/login.h"

REGISTER_COMPONENT(KSNetworkPing, "NetworkPing");

namespace {

// A loading module logs in by itself, and a battle has its own server.
bool IsInLobby()
{
    return WLClient::Account() && WLClient::CurrentServer() != WLClient::ConnectionStatus::BATTLE &&
           !WLModuleManager::Instance->isLoading();
}

bool IsLinkDown() { return IsInLobby() && !KESTOVA::Network::CNetworkManager::Instance().isConnected(); }

} // namespace

void KSNetworkPing::OnCreate()
{
    World::Current().Get<Input>().OnPause.Add(*this, [this](bool paused) {
        Log::Info(paused ? "KSNetworkPing: Application paused."
                         : "KSNetworkPing: Application resumed. Start coroutine.");
        StopTasks();
        if (!paused)
            StartTask(CoPing()); // Pings immediately: the connection may have dropped meanwhile.
    });
}

Routine KSNetworkPing::CoPing()
{
    while (!WLClient::UserKicked()) {
        if (IsInLobby()) {
            Log::Info("NETWORK PING");
            auto ping = WLClient::Ping();
            co_await ping;
            while (ping.isLostConnection() && IsInLobby()) {
                co_await WLClientAssistant::Reconnect(ping.error());
                Log::Info("NETWORK PING (Retry)");
                ping = WLClient::Ping();
                co_await ping;
            }
        }
        for (int waited = 0; waited == 0 || (waited < pingDurationSecs && !IsLinkDown()); ++waited)
            co_await Seconds(1);
    }
}
