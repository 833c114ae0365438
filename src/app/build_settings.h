// Build settings: content/settings.yaml.
#pragma once

#include "engine/core/assets/described_asset.h"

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

    // An external analytics service. Without a key or a URL nothing is sent to it.
    struct EventService
    {
        static void Describe(auto& type)
        {
            type.Field("Key", &EventService::Key);
            type.Field("URL", &EventService::URL);
        }

        std::string Key;
        std::string URL;
    };

    enum class AnalyticsEnvironmentType
    {
        DEV,
        LIVE
    };
    friend EnumNames Names(AnalyticsEnvironmentType) { return {"DEV", "LIVE"}; }

    static void Describe(auto& type)
    {
        type.Field("LoginAddress", &WLSettings::LoginAddress);
        type.Field("LobbyAddress", &WLSettings::LobbyAddress);
        type.Field("VersionSuffix", &WLSettings::VersionSuffix);
        type.Field("GameConfigID", &WLSettings::GameConfigID);
        type.Field("EnableMapDebugButton", &WLSettings::EnableMapDebugButton);
        type.Field("EnableCaptureDebugger", &WLSettings::EnableCaptureDebugger);
        type.Field("SimulateARRoom", &WLSettings::SimulateARRoom);
        type.Field("AnalyticsEnvironment", &WLSettings::AnalyticsEnvironment);
        type.Field("DevAnalytics", &WLSettings::DevAnalytics);
        type.Field("LiveAnalytics", &WLSettings::LiveAnalytics);
        type.Field("EnableAttribution", &WLSettings::EnableAttribution);
        type.Field("Attribution", &WLSettings::Attribution);
        type.Field("AutoLogAppEvents", &WLSettings::AutoLogAppEvents);
        type.Field("OutputDebugLog", &WLSettings::OutputDebugLog);
    }

    ServerAddress LoginAddress, LobbyAddress; // The server's own configuration may name other hosts.
    std::string VersionSuffix;                // Shown after the version.
    int GameConfigID = 0;                     // The active GameConfig; 0: the defaults.

    // For testers.
    bool EnableMapDebugButton = false;  // Also leads to the test aliens.
    bool EnableCaptureDebugger = false; // The tuning panel in the capture HUD.
    bool SimulateARRoom = false;        // AR mode on a desktop, in a simulated room.

    AnalyticsEnvironmentType AnalyticsEnvironment = AnalyticsEnvironmentType::DEV; // Chooses one of the next two.
    EventService DevAnalytics, LiveAnalytics;
    bool EnableAttribution = false;
    EventService Attribution;
    bool AutoLogAppEvents = false; // A setting of the social network's SDK.
    bool OutputDebugLog = false;   // Analytics events are also logged.
};
