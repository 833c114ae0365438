// Downloads the packages whose version on the server differs from this device's.
#pragma once

#include "kit/assetbundles/package_cache.h"
#include "kit/async_operation.h"

#include <cstdint>
#include <functional>

namespace KESTOVA::AssetBundles {

struct PullInfo
{
    CachedAssetBundle Bundle;
    std::int64_t Size = 0; // In bytes; 0 if unknown.
};

struct RespositoryPullInfo
{
    std::string url;
    // The total. Check the list, not this, for whether there is anything to download.
    std::int64_t pullSize = 0;
    std::vector<PullInfo> pullList;      // What has to be downloaded.
    CachedAssetBundlesManifest manifest; // The packages in use once that is done.
};

using ReportProgress = std::function<void(float progress)>; // From 0 to 1.

// Both throw errors that the player must be shown.
RoutineOf<RespositoryPullInfo> CoPullInfo(PackageCache cache, std::string url, std::string manifestFile,
                                          ReportProgress report);
RoutineOf<Threadings::Nothing> CoPull(PackageCache cache, RespositoryPullInfo info, ReportProgress report);

} // namespace KESTOVA::AssetBundles
