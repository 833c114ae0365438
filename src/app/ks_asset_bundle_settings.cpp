#include "app/ks_asset_bundle_settings.h"

#include "base/log.h"

std::shared_ptr<KSAssetBundleSettings> KSAssetBundleSettings::Decode(std::string yaml, const std::string& name)
{
    auto settings = std::make_shared<KSAssetBundleSettings>();
    ReadValue(*settings, DataNode::FromYaml(yaml, name + std::string(Ending)));
    return settings;
}

std::string KSAssetBundleSettings::SourceURL()
{
    if (const auto settings = LoadAsset<KSAssetBundleSettings>("content-source"))
        for (const Source* source : {&settings->Production, &settings->Review, &settings->Hk, &settings->Development})
            if (source->On)
                return source->URL;
    if (AssetBundleServerURL.empty())
        Log::Error("[KSAssetBundleSettings] AssetBundleServerURL not exists in development mode");
    return AssetBundleServerURL;
}
