// "server.json", the start-up configuration, read before any server is contacted.
#pragma once

#include "app/build_settings.h"

struct ServerConfiguration
{
    static void Describe(auto& type)
    {
        type.Field("ServerID", &ServerConfiguration::ServerID);
        type.Field("SharedVersion", &ServerConfiguration::SharedVersion);
        type.Field("DeliveredIP", &ServerConfiguration::DeliveredIP);
        type.Field("LoginPort", &ServerConfiguration::LoginPort);
        type.Field("LobbyPort", &ServerConfiguration::LobbyPort);
        type.Field("InReviewVersion", &ServerConfiguration::InReviewVersion);
        type.Field("InReviewServerIP", &ServerConfiguration::InReviewServerIP);
        type.Field("InReviewRedirectAndroid", &ServerConfiguration::InReviewRedirectAndroid);
        type.Field("ForceMaintenance", &ServerConfiguration::ForceMaintenance);
    }

    // Unknown keys are ignored. Throws DataError when it is malformed.
    static ServerConfiguration Parse(const std::string& json);

    // Whether this game can play there.
    bool FitsThisGame() const;

    void DeliverConnectionSettings(WLSettings& settings) const;

    // The key under which the device stores its credentials for the server at that address. On this machine, where
    // ports change, only ServerID tells servers apart; any other server can't claim more than its own address.
    std::string Identity(const std::string& url) const;

    std::string ServerID;      // Identifies the server's account database; may be empty.
    std::string SharedVersion; // Of the server: see net/protocol/shared_version.h.

    // Empty or 0 keeps the built-in setting.
    std::string DeliveredIP; // The host of the login server and the lobby.
    int LoginPort = 0, LobbyPort = 0;

    // The version that a store is reviewing has a server of its own.
    std::string InReviewVersion;
    std::string InReviewServerIP;
    bool InReviewRedirectAndroid = false;

    bool ForceMaintenance = false; // The servers are closed.
};
