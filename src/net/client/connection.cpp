#include "net/client/connection.h"

#include "base/format.h"
#include "base/json.h"
#include "base/log.h"
#include "coreobjects/records/game_config.h"
#include "engine/services/http.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "net/client/c_network_manager.h"

#include <nlohmann/json.hpp>

namespace WLClient {

namespace {

using KESTOVA::Network::Technology::CTechnologyTCP;
using nlohmann::ordered_json;

struct Link
{
    ConnectionStatus Status = ConnectionStatus::INITIAL;
    std::optional<IPEndPoint> Server; // Empty after a disconnection.

    // The last call to Reconnect().
    WLNetGameServerInfo Wanted;
    std::shared_ptr<AsyncEventSimple> Request;

    bool Kicked = false;
    Event<> OnKicked;
};

Link& CurrentLink() { return Session::Current().Get<Link>(); }

bool IsSameServer(const WLNetGameServerInfo& one, const WLNetGameServerInfo& other)
{
    return one.Host == other.Host && one.Port == other.Port && one.Status == other.Status;
}

// Ends early, and closes its connection, once the request has no waiters left.
Routine CoReconnect(std::shared_ptr<AsyncEventSimple> request, WLNetGameServerInfo server)
{
    auto lookUp = CTechnologyTCP::LookUp(server.Host, static_cast<std::uint16_t>(server.Port));
    co_await Until([&] { return lookUp.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    const std::optional<IPEndPoint> address = lookUp.get();
    if (!address) {
        Log::Error(Format("{0} has no address", server.Host));
        request->Finish(ErrorCode::FAILED);
        co_return;
    }

    CNetworkManager& network = CNetworkManager::Instance();
    if (CurrentLink().Server != address && network.isConnected())
        Disconnect();
    if (!network.isConnected()) {
        const FrameConnectionPtr connection = network.Connect(*address);
        co_await NextFrame(); // All who wait for an answer on the old connection see that it's lost.
        co_await Until([&] { return connection->Current() != FrameConnection::State::Connecting; });
        if (!connection->Alive()) {
            request->Finish(ErrorCode::FAILED);
            co_return;
        }
        network.Use(connection);
        CurrentLink().Server = address;
    }
    CurrentLink().Status = server.Status;
    request->Finish(ErrorCode::SUCCEED);
}

struct PublicAddress
{
    std::string Country;
    std::string IP;
};

// Services report the country in different formats. Throws on an unexpected response.
PublicAddress ReadPublicAddress(const std::string& text)
{
    const ordered_json answer = ParseJson(text, JsonErrors::Throw);
    PublicAddress read{.Country = {}, .IP = answer.value("ip", "")};
    if (!answer.contains("country"))
        read.Country = answer.value("country_code", answer.value("country_code2", ""));
    else if (const ordered_json& country = answer["country"]; country.is_object())
        read.Country = country.value("code", "");
    else
        read.Country = country;
    return read;
}

} // namespace

ConnectionStatus CurrentServer() { return CurrentLink().Status; }

NetAsyncOperation Reconnect(const WLNetGameServerInfo& server)
{
    Log::Info(Format("Connect to {0}:{1}", server.Host, server.Port));
    Link& link = CurrentLink();
    if (link.Request && link.Request->isWaiting()) {
        if (IsSameServer(link.Wanted, server))
            return NetAsyncOperation(link.Request);
        link.Request->Finish(ErrorCode::DISCONNECTED);
    }
    const auto request = std::make_shared<AsyncEventSimple>(AsyncEventSimple::NO_CONNECTION_ERROR);
    link.Request = request;
    link.Wanted = server;
    Session::Start(CoReconnect(request, server), [request] { return request->isWaiting(); });
    return NetAsyncOperation(request);
}

void Disconnect()
{
    CNetworkManager::Instance().Disconnect();
    CurrentLink().Server.reset();
    CurrentLink().Status = ConnectionStatus::DISCONNECT;
}

Routine LookupIP(std::string service)
{
    std::optional<PublicAddress> found;
    if (!service.empty()) {
        HttpExchange answer = Http::Send({.Url = service, .TimeOut = 10});
        co_await answer;
        if (answer.Failed()) {
            Log::Error(Format("[WLClient::LookupIP] site:{0}, error:{1}", service, answer.Error()));
        } else {
            Log::Info(Format("[WLClient::LookupIP] site:{0}, result:{1}", service, answer.Text()));
            try {
                found = ReadPublicAddress(answer.Text());
            } catch (const std::exception& error) {
                Log::Error(Format("[WLClient::LookupIP] exception:{0}", error.what()));
            }
        }
    }
    if (!found) {
        const auto& rules = CoreObjects::GameConfig::InForce(0);
        found = PublicAddress{rules.DefaultCountryCode(), rules.DefaultIPAddress()};
        Log::Warning(Format("[WLClient::LookupIP] use default country code {0} and ip {1}", found->Country, found->IP));
    }
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_COUNTRY_CODE, found->Country);
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_PUBLIC_IP, found->IP);
}

bool UserKicked() { return CurrentLink().Kicked; }
Event<>& OnUserKicked() { return CurrentLink().OnKicked; }

void Receive(NetUserKickAck&&)
{
    CurrentLink().Kicked = true;
    OnUserKicked()();
}

} // namespace WLClient
