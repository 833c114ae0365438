#include "app/start/server_configuration.h"

#include "engine/services/device.h"
#include "net/protocol/shared_version.h"

ServerConfiguration ServerConfiguration::Parse(const std::string& json)
{
    const DataNode content = DataNode::FromJson(json, "server.json");
    if (content.GetKind() != DataNode::Kind::Map)
        throw DataError(content, "this is no configuration");
    ServerConfiguration configuration;
    ReadKnown(configuration, content);
    return configuration;
}

std::string ServerConfiguration::Identity(const std::string& url) const
{
    for (const std::string_view local : {"http://127.0.0.1:", "http://localhost:"})
        if (url.starts_with(local) && url.find_first_not_of("0123456789/", local.size()) == std::string::npos)
            return ServerID.empty() ? "" : "local " + ServerID;
    return url + " " + ServerID;
}

bool ServerConfiguration::FitsThisGame() const
{
    if (SharedVersion.empty()) // An old server, or a file that somebody has written.
        return ServerID.empty();
    return SharedVersion == ::SharedVersion;
}

void ServerConfiguration::DeliverConnectionSettings(WLSettings& settings) const
{
    const bool isInReview =
        InReviewRedirectAndroid && !InReviewVersion.empty() && InReviewVersion == Device::ApplicationVersion();
    const std::string& host = isInReview && !InReviewServerIP.empty() ? InReviewServerIP : DeliveredIP;
    const auto deliver = [&](WLSettings::ServerAddress& address, int port) {
        if (!host.empty())
            address.Host = host;
        if (port != 0)
            address.Port = port;
    };
    deliver(settings.LoginAddress, LoginPort);
    deliver(settings.LobbyAddress, LobbyPort);
}
