// Where the game fetches its start-up configuration and new content: content/content-source.yaml.
#pragma once

#include "engine/core/assets/described_asset.h"

class KSAssetBundleSettings final : public DescribedAsset<KSAssetBundleSettings>
{
public:
    static constexpr std::string_view Folder = "";

    struct Source
    {
        static void Describe(auto& type)
        {
            type.Field("On", &Source::On);
            type.Field("URL", &Source::URL);
        }

        bool On = false;
        std::string URL; // Ends with "/".
    };

    static void Describe(auto& type)
    {
        type.Field("Production", &KSAssetBundleSettings::Production);
        type.Field("Review", &KSAssetBundleSettings::Review);
        type.Field("Hk", &KSAssetBundleSettings::Hk);
        type.Field("Development", &KSAssetBundleSettings::Development);
    }

    // The first enabled one is used; otherwise the URL below.
    Source Production, Review, Hk, Development;

    // The URL of a local server, set from the command line.
    static inline std::string AssetBundleServerURL;

    static Asset<KSAssetBundleSettings> LoadFromResource(); // Without a file, nothing is enabled.

    // Empty if none is configured.
    static std::string SourceURL();
};
