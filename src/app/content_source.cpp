#include "app/content_source.h"

#include "base/log.h"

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
