#include "app/content_source.h"

#include "base/log.h"

Asset<KSAssetBundleSettings> KSAssetBundleSettings::LoadFromResource()
{
    const auto settings = LoadAsset<KSAssetBundleSettings>("content-source");
    return settings ? settings : std::make_shared<KSAssetBundleSettings>();
}

std::string KSAssetBundleSettings::SourceURL()
{
    const auto settings = LoadFromResource();
    for (const Source* source : {&settings->Production, &settings->Review, &settings->Hk, &settings->Development})
        if (source->On)
            return source->URL;
    if (AssetBundleServerURL.empty())
        Log::Error("[KSAssetBundleSettings] AssetBundleServerURL not exists in development mode");
    return AssetBundleServerURL;
}
