// Build settings: content/settings.yaml.
#pragma once

#include "engine/core/described_asset.h"

class WLSettings final : public DescribedAsset<WLSettings>
{
public:
    static constexpr std::string_view Folder = "";

    struct ServerAddress
    {
        static void Describe(auto& type)
        {
            type.Field("Host", &ServerAddress::Host);
            type.Field("Port", &ServerAddress::Port);
        }

        std::string Host;
        int Port = 0;
    };

    static void Describe(auto& type)
    {
        type.Field("LoginAddress", &WLSettings::LoginAddress);
        type.Field("LobbyAddress", &WLSettings::LobbyAddress);
        type.Field("VersionSuffix", &WLSettings::VersionSuffix);
        type.Field("GameConfigID", &WLSettings::GameConfigID);
        type.Field("EnableMapDebugButton", &WLSettings::EnableMapDebugButton);
    }

    ServerAddress LoginAddress, LobbyAddress; // The server's own configuration may name other hosts.
    std::string VersionSuffix;                // Shown behind the version.
    int GameConfigID = 0;                     // The rules in force; 0: the defaults.
    bool EnableMapDebugButton = false;
};
