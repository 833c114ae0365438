#include "app/ks_network_ping.h"

#include "app/wl_client_assistant.h"
#include "engine/core/input.h"
#include "net/client/connection.h"
#include "net/client/login.h"

static const RegisterComponent<KSNetworkPing> registered("NetworkPing");

namespace {

// A module that is being loaded speaks with the lobby itself, and a battle has a server of its own.
bool IsInLobby()
{
    return WLClient::Account() && WLClient::CurrentServer() == WLClient::ConnectionStatus::LOBBY &&
           !WLModuleManager::Instance->isLoading();
}

} // namespace

void KSNetworkPing::OnCreate()
{
    World::Current().Get<Input>().OnPause.Add(*this, [this](bool paused) {
        StopTasks();
        if (!paused)
            StartTask(CoPing()); // At once: much may have happened meanwhile.
    });
}

Routine KSNetworkPing::CoPing()
{
    while (!WLClient::UserKicked()) {
        if (IsInLobby()) {
            auto ping = WLClient::Ping();
            co_await ping;
            if (ping.isLostConnection() && IsInLobby()) {
                co_await WLClientAssistant::Reconnect(ping.error());
                continue;
            }
        }
        co_await Seconds(pingDurationSecs);
    }
}
